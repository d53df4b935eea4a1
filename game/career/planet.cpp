#include "game/career/planet.h"

#include "engine/core/clock.h"
#include "engine/core/random.h"
#include "game/career/main_menu.h"
#include "game/presentation/cameras/camera_rotate.h"
#include "game/state/gms.h"

namespace game {
using engine::Clock, engine::Vec3;
BEHAVIOUR(Planet)

void Planet::Created() {
  inst = this;
  if (sunAngle < 0) sunAngle = float(engine::Random::Range(0, 360));
}

void Planet::Frame() {
  constexpr float kDegreesPerSecond = 0.36f;
  float turn = Clock::deltaTime * kDegreesPerSecond;
  sunAngle = std::fmod(sunAngle + turn, 360.f);
  Vec3 angles = sun->LocalEuler();
  sun->SetLocalEuler({angles.x, sunAngle, angles.z});
  if (GMS::qualityLevel > 0) clouds->localRotation = clouds->localRotation * engine::Euler({0, turn, 0});
}

// What the camera looks at moves to the free part of the screen while an event's panel stands on the right.
void Planet::LateFrame() {
  constexpr float kFree = 0.27f;
  float goal = MainMenu::aPanelIsActive() ? kFree : 0;
  aside = engine::Lerp(aside, goal, GMS::subPanelSpeed * Clock::deltaTime);
  CameraRotate::inst->targetOffset = cam->Right() * -aside;
}
}  // namespace game
