#pragma once
#include "engine/core/behaviour.h"
#include "game/garage/car_panel.h"

namespace game {

// While it is switched on, its text pulses in step with the others on the spec panel.
class SpecAnimationScript : public engine::Behaviour {
 public:
  void Frame() override { object().localScale = CarPanel::animationVector; }
  void Disabled() override { object().localScale = CarPanel::defaultVector; }
};

}  // namespace game
