#pragma once
#include "engine/core/behaviour.h"

namespace game {

// Shakes the camera on its object; the title does so.
class CameraShake1 : public engine::Behaviour {
 public:
  inline static engine::Ref<CameraShake1> myCameraShake;
  void ShakeCamera(float power, float seconds);

  void Created() override;
  void PhysicsStep() override;
  void Disabled() override { myCameraShake = nullptr; }

 private:
  engine::Vec3 startPosition{0};
  float timer = -1, amount = 0;
};

}  // namespace game
