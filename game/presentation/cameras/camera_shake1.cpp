#include "game/presentation/cameras/camera_shake1.h"

#include "engine/core/clock.h"
#include "engine/core/random.h"

namespace game {
BEHAVIOUR(CameraShake1)

using engine::Random;
using engine::Vec3;

void CameraShake1::Created() {
  myCameraShake = this;
  startPosition = object().Position();
}

void CameraShake1::ShakeCamera(float power, float seconds) {
  amount = power;
  timer = seconds;
}

void CameraShake1::PhysicsStep() {
  constexpr float kReturn = 6;  // of the way back, a second
  float step = engine::Clock::fixedDeltaTime;
  Vec3 place = object().Position();
  if (timer < 0) {
    object().SetPosition(engine::Lerp(place, startPosition, step * kReturn));
    return;
  }
  float turn = Random::Range(0.f, 2 * engine::kPi), far = std::sqrt(Random::Value()) * amount;
  object().SetPosition(place + Vec3(std::cos(turn) * far * 0.3f, std::sin(turn) * far, 0));
  timer -= step;
}

}  // namespace game
