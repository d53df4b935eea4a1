#pragma once
#include "engine/core/behaviour.h"

namespace game {

// Guides over the world map to the first race.
class TutorialMainMenuPanel : public engine::Behaviour {
 public:
  inline static engine::Ref<TutorialMainMenuPanel> inst;
  inline static bool tutorialIsOn = true;
  inline static int number = -1;  // the current step: -1 tier, 0 race, 1 GO, 2 and above: done

  static bool IsLeading() { return inst && tutorialIsOn; }
  // What the hint asks for was done; false while it doesn't ask for it yet.
  static bool Accept(int step) {
    if (number != step || !inst->hintPanel || !inst->hintPanel->activeInHierarchy() || !inst->readyToLerp)
      return false;
    inst->AcceptButton();
    return true;
  }
  void AcceptButton() {}  // goes on to the next step

  bool readyToLerp = false;  // the hint has appeared
  engine::Ref<engine::Object> hintPanel;
};

}  // namespace game
