#pragma once
#include "engine/core/behaviour.h"

namespace game {

// What a race brought; it leads back to the menus.
class Results : public engine::Behaviour {
 public:
  inline static engine::Ref<Results> inst;
  bool isActive = false;

  void StartFunction();  // the race is decided
  void Next();
  void SetWorldCanvasTime(bool playForComputer, bool isRightSide) {}  // the caption of the car on show

  void Created() override { inst = this; }
};

}  // namespace game
