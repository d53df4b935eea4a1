#include "game/presentation/cameras/camera_shake1.h"

#include "engine/core/clock.h"
#include "engine/core/random.h"

namespace game {
BEHAVIOUR(CameraShake1)

using engine::Vec2;
using engine::Vec3;

void CameraShake1::Created() {
  myCameraShake = this;
  startPos = object().Position();
  startRot = object().LocalEuler();
}

void CameraShake1::ShakeCamera(float shakePwr, float shakeDur, std::optional<Vec2> dir, Vec3 rot) {
  shakeAmount = shakePwr;
  shakeTimer = maxTime = shakeDur;
  direction = dir;
  rotationPos = rot;
}

void CameraShake1::PhysicsStep() {
  constexpr float kReturn = 6;  // The share of the way back per second.
  float step = engine::Clock::fixedDeltaTime;
  auto turn = [this](Vec3 angles, float share) {
    object().SetRotation(glm::normalize(engine::Lerp(object().Rotation(), engine::Euler(angles), share)));
  };
  if (shakeTimer < 0 || maxTime == 0) {
    object().SetPosition(engine::Lerp(object().Position(), startPos, step * kReturn));
    return turn(startRot, step * kReturn);
  }
  float angle = engine::Random::Range(0.f, 2 * engine::kPi), radius = std::sqrt(engine::Random::Value());
  Vec2 shakePos = shakeAmount * direction.value_or(radius * Vec2(std::cos(angle), std::sin(angle)));
  object().SetPosition(object().Position() + Vec3(shakePos.x * 0.3f, shakePos.y, 0));
  turn(rotationPos, 1 - shakeTimer / maxTime);
  shakeTimer -= step;
}

}  // namespace game
