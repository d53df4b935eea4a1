#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "game/hub/shared/requested_popups.h"
#include "game/wired.h"

namespace game {

// The hub: a carousel of cars to look at, to buy and to choose, and the ways to all other screens.
class PlayerHome : public engine::Behaviour {
 public:
  inline static engine::Ref<PlayerHome> inst;
  inline static int carDisplay = 0;              // on show; 0 the project car
  inline static bool alreadyBought = true;       // it is the player's
  inline static int totalUpgradesAvailable = 0;  // parts of it for which the player could pay the next kit
  inline static bool carSpecFirstTime = false, fullScreenFirstTime = false, currencyFirstTime = false,
                     redeemFirstTime = false, helpFirstTime = true;  // hints shown
  bool isAnimationFinish = false;                                    // the car has driven in

  void NextCar();
  void BackCar();
  void CarSelected();  // makes it the main car
  void BuyWithMoney();
  void BuyWithToken();
  void BuyWithGoldMedal();

  void Continue();  // to the races
  void GoGarage();  // of the main car, or the builder
  void GoBodyShop();
  void GoTestDrive();
  void OpenTransmissionNote();
  void CloseTransmissionNote();
  void ManualTansmissionTrue();
  void ManualTansmissionFalse();

  void GetIn();   // what the car on show costs, and what must be done for it
  void Titles();  // its name and tier
  void ShowMainCar();
  void StartTutorialAgain();
  void HandleTutorialCauseOfLoadedGame();  // another game was restored
  void RefreshCarAfterSavedGames();

  void Created() override;
  void Started() override;
  void Frame() override;
  void Destroyed() override;

 private:
  using Object = engine::Object;
  using Text = engine::Text;

  Wired<engine::Animator> scrims{this, "scrims"}, transmissionNote{this, "TransmissionNotePanel"};
  Wired<Object> mainSelectionPanel{this, "MainSelectionPanel"}, subMenuPanel{this, "SubMenuPanel"};
  Wired<Text> carNameText{this, "carNameText"}, carTierText{this, "carTierText"};
  Wired<Object> mainCarText{this, "mainCarText"}, projectCarText{this, "projectCarText"};
  Wired<Text> carRequirementPanel{this, "carRequirementPanel"}, purchaseCarText{this, "purchaseCarText"},
      orText{this, "orText"};
  Wired<Text> moneyCarPanel{this, "moneyCarPanel"}, tokenCarPanel{this, "tokenCarPanel"},
      fortuneCarPanel{this, "fortuneCarPanel"};
  Wired<Object> getInCarPanel{this, "GetInButton"}, changeCarPanel{this, "ChangeCarPanel"};
  Wired<engine::Image> sequential{this, "SequentialButton"}, manual{this, "ManualButton"};

  // In this visit.
  bool helperOnlyOnce = false, tutorialOnlyOnce = false, checkForGarageTutorial = false;
  bool hasCountedUpgrades = false;
  RequestedPopups requestedPopups;

  void Browse(int step);
  void ShowCar();
  void ForgetLastValues();
  void Buy(int& wallet, int price, int storePage);
  void BoughtCar();
  void AlreadyBought();
  void ShowTransmission();

  void RefreshCarTier();
  void HasMoneyToUpgradeCar();  // Counts the parts for the garage's badge.
  void ResetGarageNotification();
  void Welcome();
  bool CanShowGarageTutorial() const;
  void ChooseHint();
  void BackKey();
  void EnterMainMenu();
  void Leave();
};

}  // namespace game
