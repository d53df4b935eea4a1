#pragma once
#include "game/tutorial/tutorial_panel.h"

namespace game {

// Leads a new player from the hub to the map; on later visits shows what else there is, one thing a visit.
class TutorialHomePanel : public TutorialOf<TutorialHomePanel> {
 public:
  enum Step {
    kStart,
    kMainCar,
    kRace,
    kFirstStepsDone,
    kRedeem = kFirstStepsDone,
    kName = 5,
    kCarSpec,
    kFullScreen,
    kCurrency = 9,
    kBuilder,
    kGarage,
    kBodyShop,
    kTestDrive
  };
  bool redeemTab = false, redeemButton = false;  // The hint has led to the store, or to its loot tab.
  bool redeemDone = false;                       // The redeem hints are over.

  // The player may pass the hint by, so the 3D view takes touches.
  static bool closeAnyways() { return !inst || !inst->hint || inst->hint->manner & kClosable; }
  void AcceptButton() override;
  void AboutToResetTutorial() { CloseHint(); }

  void Created() override;
  void Enabled() override;

 private:
  unsigned shown = 0;  // One bit for each step that was shown in this visit.
  void ShowMore();
  void AcceptRedeem();
};

}  // namespace game
