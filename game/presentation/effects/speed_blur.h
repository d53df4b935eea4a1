#pragma once
#include "engine/core/behaviour.h"

namespace game {

// Computes the motion blur from the player's speed. It is stronger from the side than along the car.
class SpeedBlur : public engine::Behaviour {
 public:
  inline static float blend = 0, maxBlend = 1;
  inline static bool isBlurring = false;  // True while the car is moving.

  void Started() override { DisableBlend(); }
  void Frame() override;
  void Disabled() override { DisableBlend(); }

 private:
  void DisableBlend();
};

}  // namespace game
