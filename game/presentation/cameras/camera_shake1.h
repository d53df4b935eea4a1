#pragma once
#include <optional>

#include "engine/core/behaviour.h"

namespace game {

// Shakes the camera on its object, which then eases back to where it began.
class CameraShake1 : public engine::Behaviour {
 public:
  inline static engine::Ref<CameraShake1> myCameraShake;
  // Without a direction every step takes a random one. The camera turns towards the Euler angles `rot`.
  void ShakeCamera(float shakePwr, float shakeDur, std::optional<engine::Vec2> dir = {},
                   engine::Vec3 rot = engine::Vec3(0));

  void Created() override;
  void PhysicsStep() override;
  void Disabled() override { myCameraShake = nullptr; }

 private:
  engine::Vec3 startPos{0}, startRot{0}, rotationPos{0};
  std::optional<engine::Vec2> direction;
  float shakeTimer = -1, maxTime = 0, shakeAmount = 0;
};

}  // namespace game
