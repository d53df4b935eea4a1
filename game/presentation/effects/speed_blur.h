#pragma once
#include "engine/core/behaviour.h"

namespace game {

// How much what rushes past the player's car is blurred: more from the side than along the car.
class SpeedBlur : public engine::Behaviour {
 public:
  inline static float blend = 0, maxBlend = 1;
  inline static bool isBlurring = false;  // the car is under way

  void Started() override { DisableBlend(); }
  void Frame() override;
  void Disabled() override { DisableBlend(); }

 private:
  void DisableBlend();
};

}  // namespace game
