#pragma once
#include "engine/core/behaviour.h"

namespace game {

// Computes the motion blur from the player's speed. It is stronger from the side than along the car.
class SpeedBlur : public engine::Behaviour {
 public:
  inline static float blend = 0, maxBlend = 1;
  inline static bool isBlurring = false;  // True while the car is moving.

  int Order() const override { return 20; }  // After the race's views, which may cut to the finish line.
  void Started() override { DisableBlend(); }
  void LateFrame() override;
  void Disabled() override { DisableBlend(); }

 private:
  void DisableBlend();
};

}  // namespace game
