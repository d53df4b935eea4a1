#pragma once
#include "engine/core/behaviour.h"

namespace game {

// Guides through the car builder. The changes that it asks for are taken back in the end.
class TutorialTunePanel : public engine::Behaviour {
 public:
  inline static engine::Ref<TutorialTunePanel> inst;
  inline static bool tutorialIsOn = true;
  enum Step {
    kOpenDyno,
    kScroll,
    kEndTorque,
    kMaxRpm,
    kOpenChassis,
    kWeight,
    kOpenWheels,
    kGrip,
    kPay
  };
  inline static int number = kOpenDyno;

  // Meanwhile only the control that it points at does something.
  static bool IsLeading() { return tutorialIsOn && inst; }
  // What the step asks for was done; false while it asks for something else.
  static bool Accept(int step) {
    if (!IsLeading()) return true;
    if (number != step) return false;
    inst->AcceptButton();
    return true;
  }
  void AcceptButton() {}  // goes on to the next step
};

}  // namespace game
