#pragma once
#include <array>

#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "game/car/part.h"
#include "game/garage/garage_part_panel.h"
#include "game/hub/shared/car_screen.h"
#include "game/records/car_upgrades.h"

namespace game {
// The garage. Every part of the car has three stages: the one installed and the highest one bought, both kept
// in the car's record, and the one being browsed. Nothing is installed before it is paid.
// Arrays and arguments called `part` go by CarPart::kEngine ...
class GarageStage : public CarScreen {
 public:
  template <class T>
  using PerPart = std::array<T, CarPart::kCount>;
  inline static engine::Ref<GarageStage> inst;
  inline static PerPart<bool> open{};      // The part whose page is shown.
  inline static bool showTabMenu = false;  // A page is open.
  inline static const OfCarInPlay<&CarUpgrades::unlock> canTune;
  inline static bool alreadyBought = false;  // All kits of the open part are bought.

  // The installed, highest bought and browsed stage, and the distance from installed to browsed.
  inline static PerPart<int> upgradeInstalled{}, topUpgrade{}, upgradeDif{};
  PerPart<int> currentUpgrade{};
  inline static PerPart<bool> isChanging{};
  inline static bool isChangingAnUpgrade = false;
  inline static PerPart<int> upgradesAvailable{};  // Further stages that the player can afford.
  inline static int carStage = 0;
  static int CarStage(const PerPart<int>& installed);  // This one counts for the achievements.

  inline static bool showAll = true;  // The x-ray view shows all parts.
  inline static int xray = 0;         // Its look: 0 plain, 1 see-through, 2 stage colours.
  float glowSpeed = 0.25f;            // The pulse step of parts that are about to change.
  engine::Ref<engine::Object> particlesTarget;

  // The tune values being edited: launch rpm limit, final drive, drag, driven wheels and
  // nitro ratio. SaveTuneRegularCar holds the paid and the default values.
  PerPart<float> currentTune{};

  bool backPressed = false;  // The player has asked to leave.

  // --- the screen
  static int ShownPart();  // CarPart::kCount on the overview
  void OpenPart(int part);
  void ClosePart();
  void NextMode() { Turn(1); }
  void BackMode() { Turn(-1); }
  void XRay();
  void ShowAll();
  void HelpButton();
  void GoSaveTuneRegularCars();  // Leaves, asking first about unpaid changes.
  void GarageBack();
  void StartTest();

  // --- kits: prices and stages
  static int UpgradeCost(int topBoughtStage, int currentStage, float baseCost);
  void NextStage(int part) { Browse(part, 1); }
  void BackStage(int part) { Browse(part, -1); }
  void StageKitText();            // Updates prices, change flags and the open page.
  void MaxPurchasableUpgrades();  // Counts upgradesAvailable.
  static bool HasChanges();       // Returns whether the cart has content.

  // --- kits: buying and installing
  void BuyWithMoney();
  void BuyWithToken();
  // A purchase puts the next stage or the tuning under the finger, where a double tap would hit it too.
  bool HasJustBought() const { return time < boughtAt + 1; }
  void InstallKit(int part);
  void UpgradeInstalled();
  void ShowEffectsAfterInstalls();
  static void SaveChanges();

  // --- tuning
  void SetupSliders();
  void SliderTouched();
  void ChooseWheels(int type);  // 0 rear, 1 front, 2 all
  void ReSetupCar();            // Refreshes all that depends on the kits and the tune.
  void Reset(int part);
  void Default(int part);
  float DefaultTune(int part) const;
  static constexpr int goldMedalCost = 3;  // The price of unlocking a part's tuning.
  void BuyTuneMedal(int part);
  void UnlockTune(int part);
  void InstallTune(int part);
  static void SaveTuneChanges();

  void Created() override;
  void Started() override;
  void Refreshed() override { RefreshLater(); }
  void Frame() override;
  void Disabled() override;

 private:
  engine::WiredList<GaragePartPanel> pages{this, "partPanels"};
  engine::WiredList<engine::Image> wheelTypes{this, "wheelType"};
  engine::Wired<engine::Button> showAllButton{this, "ShowAll"};
  engine::Wired<engine::Object> saveTunePanel{this, "saveTunePanel"}, helpButton{this, "helpButton"},
      orText{this, "BuyWithToken"};
  engine::Wired<engine::Animator> buyPanel{this, "GarageBuyPanel"};

  static CarUpgrades& Record();  // of the selected car
  void Browse(int part, int by);
  void Buy(int& wallet, const int* prices);
  static void SetupUpgrades();
  static void ResetCarPanelSpecs();
  void ButtonAndPriceDisplay();
  void RefreshLater();
  engine::Sequence WaitABit();
  void Turn(int by);
  void UpgradeBought(int part);
  static void InstallTopUpgrade(int part);
  static void SaveAndFullNitro();
  engine::Sequence PlayExplodePartSound();
  void ShakeCamera();
  void ResetScrollRectPosition();
  engine::Sequence WaitAfterUpgrade();

  float boughtAt = -1;
  bool waitABitOnlyOnce = false, startShakeCamera = false;
  engine::Vec3 startCameraOffSet{0};
};

}  // namespace game
