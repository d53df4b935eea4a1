#pragma once
#include "engine/core/behaviour.h"

namespace game {

// Guides through the first kit: open a part, look at its next stage, pay.
class TutorialGaragePanel : public engine::Behaviour {
 public:
  inline static engine::Ref<TutorialGaragePanel> inst;
  inline static bool tutorialIsOn = true;
  enum Step { kOpenPart, kNextStage, kPay, kDone };
  inline static int number = kOpenPart;
  inline static int part = 0;  // which it shows; CarPart::kCount: there is none left to upgrade

  // Meanwhile only the control that it points at does something.
  static bool IsLeading() { return tutorialIsOn && inst; }
  void AcceptButton() {}  // goes on to the next step
};

}  // namespace game
