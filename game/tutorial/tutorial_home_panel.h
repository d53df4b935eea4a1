#pragma once
#include "engine/core/behaviour.h"

namespace game {

// Shows a new player around in the hub, one hint at a time.
class TutorialHomePanel : public engine::Behaviour {
 public:
  inline static engine::Ref<TutorialHomePanel> inst;
  inline static bool tutorialIsOn = true;
  // The hint on show. Until kFirstStepsDone the player is led by the hand.
  enum Step {
    kMainCar = 1,
    kRace,
    kFirstStepsDone,
    kRedeem = kFirstStepsDone,
    kName = 5,
    kCarSpec,
    kFullScreen,
    kNotes,
    kCurrency,
    kBuilder,
    kGarage,
    kBodyShop,
    kTestDrive
  };
  inline static int number = 0;

  // The player has done what that hint asks for.
  static void Done(int step) {
    if (inst && tutorialIsOn && number == step) inst->AcceptButton();
  }
  bool redeemTab = false, redeemDone = false;  // the store was opened from the hint; those hints are over

  void AcceptButton() {}          // goes on to the next step
  void AboutToResetTutorial() {}  // takes the hint away
  void RefreshTraduction() {}
};

}  // namespace game
