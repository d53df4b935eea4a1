#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "game/hub/shared/main_selection_panel.h"
#include "game/hub/shared/requested_popups.h"
#include "game/wired.h"

namespace game {

// The hub: a carousel of cars to look at, to buy and to choose, and the ways to all other screens.
class PlayerHome : public engine::Behaviour {
 public:
  inline static engine::Ref<PlayerHome> inst;
  inline static int carDisplay = 0;              // The car on show; 0 is the project car.
  inline static bool alreadyBought = true;       // The player owns it.
  inline static int totalUpgradesAvailable = 0;  // How many of its parts have an affordable kit.
  // True once the hint for that feature is no longer needed.
  inline static bool carSpecFirstTime = false, fullScreenFirstTime = false, currencyFirstTime = false,
                     redeemFirstTime = false, helpFirstTime = true;
  // The hub's panels are up, from the end of the intro until the player leaves.
  inline static bool showTabMenu = false;
  // The chosen tab. The block with the car's name and price shows only with the first.
  inline static bool cars = true, leaderboards = false, settings = false, redeemMedal = false;
  bool isAnimationFinish = false;  // The car has driven in.

  void NextCar();
  void BackCar();
  void CarSelected();  // Makes the car on show the main car.
  void BuyWithMoney();
  void BuyWithToken();
  void BuyWithGoldMedal();

  void Continue();  // Leads to the world map.
  void GoGarage();  // Leads to the builder if the main car is the project car.
  void GoBodyShop();
  void GoTestDrive();
  void OpenTransmissionNote();
  void ManualTansmissionTrue();
  void ManualTansmissionFalse();

  void Cars();
  void Leaderboards() { ChooseTab(leaderboards); }
  void Settings() { ChooseTab(settings); }
  void RedeemMedal() { ChooseTab(redeemMedal); }
  void TouchZoneTrue();
  void TouchZonefalse();
  void DontHaveEnoughMoney();
  void PlayStartEngineSound();  // The engine starts a second later.

  void GetIn();   // Shows the price and the requirement of the car on show.
  void Titles();  // Shows its name and tier.
  void ShowMainCar();
  void StartTutorialAgain();
  void HandleTutorialCauseOfLoadedGame();  // Called after a saved game was restored.
  void RefreshCarAfterSavedGames();

  void Created() override;
  void Started() override;
  void Refreshed() override;
  void Frame() override;
  void Destroyed() override;

 private:
  using Object = engine::Object;
  using Text = engine::Text;

  Wired<engine::Animator> scrims{this, "scrims"}, skipHint{this, "skipHint"};
  MainSelectionPanel mainSelectionPanel{this};
  Wired<Text> carNameText{this, "carNameText"}, carTierText{this, "carTierText"};
  Wired<Object> skipRide{this, "SkipRide"}, transmissionNote{this, "TransmissionNotePanel"};
  Wired<Object> mainCarText{this, "mainCarText"}, projectCarText{this, "projectCarText"};
  Wired<Text> carRequirementPanel{this, "carRequirementPanel"}, purchaseCarText{this, "purchaseCarText"},
      orText{this, "orText"};
  Wired<Text> moneyCarPanel{this, "moneyCarPanel"}, tokenCarPanel{this, "tokenCarPanel"},
      fortuneCarPanel{this, "fortuneCarPanel"};
  Wired<Object> getInCarPanel{this, "GetInButton"}, changeCarPanel{this, "ChangeCarPanel"};
  Wired<engine::Image> sequential{this, "SequentialButton"}, manual{this, "ManualButton"};

  // These last for one visit.
  float rideSeconds = 0;  // Since the car can be seen driving in.
  float menuSeconds = 0;  // Since then it has stood.
  float untouchedFor = 0;
  bool helperOnlyOnce = false, tutorialOnlyOnce = false, checkForGarageTutorial = false;
  RequestedPopups requestedPopups;

  void CoverMenu();
  static void ChooseTab(bool& tab);
  engine::Sequence StartEngineSoon();
  static int Neighbour(int step);  // of the car on show
  void Browse(int step);
  void ShowCar();
  void ForgetLastValues();
  void Buy(int& wallet, int price);
  void BoughtCar();
  void AlreadyBought();
  void ShowTransmission();

  void RefreshCarTier();
  void HasMoneyToUpgradeCar();  // Counts the parts for the garage's badge.
  void Welcome();
  bool CanShowGarageTutorial() const;
  void ChooseHint();
  void BackKey();
  void EnterMainMenu();
  void Leave();
};

}  // namespace game
