/*
 * Turns the planet's sun and clouds each frame and slides the planet aside while an event's panel
 * is open. LateFrame eases room towards 0 or 1, and Distance and IsMakingRoom read how far that
 * has come. The sun's angle is static, so a new planet carries on from the last one.
 */
#include "game/career/planet.h"

#include "engine/core/clock.h"
#include "engine/core/random.h"
#include "engine/graphics/renderables.h"
#include "game/career/main_menu.h"
#include "game/presentation/cameras/camera_rotate.h"
#include "game/state/gms.h"

namespace game {
using engine::Clock, engine::Vec3;
BEHAVIOUR(Planet)

static constexpr float kDistanceBesidePanel = 3.45f;

void Planet::SelectTier1ForTutorial() {
  auto& view = *CameraRotate::inst;
  view.xDeg = -200, view.yDeg = 45, view.desiredDistance = 5;
}

void Planet::Created() {
  inst = this;
  if (sunAngle < 0) sunAngle = float(engine::Random::Range(0, 360));
}

void Planet::Frame() {
  constexpr float kDegreesPerSecond = 0.36f;
  float turn = Clock::deltaTime * kDegreesPerSecond;
  // At 0.36 degrees a second a full turn takes 1000 seconds. The wrap keeps the angle from growing
  // without end.
  sunAngle = std::fmod(sunAngle + turn, 360.f);
  Vec3 angles = sun->LocalEuler();
  sun->SetLocalEuler({angles.x, sunAngle, angles.z});
  for (auto& part : object().GetAllInChildren<engine::MeshRenderer>())
    part->OwnMaterial().vectors["_SunAt"] = engine::Vec4(-sun->Forward(), 0);
  if (GMS::qualityLevel > 0) clouds->localRotation = clouds->localRotation * engine::Euler({0, turn, 0});
}

// The easing only nears its goal, so a small tolerance decides when the move is over.
bool Planet::IsMakingRoom() const { return std::abs(room - float(MainMenu::aPanelIsActive())) > 0.005f; }

float Planet::Distance() const {
  return engine::Lerp(CameraRotate::inst->currentDistance, kDistanceBesidePanel, room);
}

// While an event's panel stands on the right, the whole planet is seen beside it.
void Planet::LateFrame() {
  constexpr float kAside = 0.87f;
  bool makesRoom = MainMenu::aPanelIsActive();
  room = engine::Lerp(room, makesRoom ? 1.f : 0.f, GMS::subPanelSpeed * Clock::deltaTime);
  // With room at 0 both terms vanish and the camera's target is not shifted.
  CameraRotate::inst->targetOffset =
      cam->Forward() * (Distance() - CameraRotate::inst->currentDistance) - cam->Right() * kAside * room;
}
}  // namespace game
