#pragma once
#include "engine/core/behaviour.h"

namespace game {
class TutorialHomePanel : public engine::Behaviour {
 public:
  inline static engine::Ref<TutorialHomePanel> inst;
  inline static bool tutorialIsOn = true;
  inline static int number = 0;  // the current step
  void AcceptButton() {}         // goes on to the next step
};
}  // namespace game
