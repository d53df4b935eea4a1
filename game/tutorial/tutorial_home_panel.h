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
  bool redeemTab = false, redeemButton = false;  // the store, its page of medals was opened from the hint
  bool redeemDone = false;                       // those hints are over

  // The player may pass the hint by, so the 3D view takes touches.
  static bool closeAnyways() { return !inst || !inst->hint || inst->hint->manner & kClosable; }
  void AcceptButton() override;
  void AboutToResetTutorial() { CloseHint(); }

  void Enabled() override;

 private:
  unsigned shown = 0;  // steps, in this visit
  void ShowMore();
  void AcceptRedeem();
};

}  // namespace game
