#include "game/presentation/cameras/camera_rotate.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "engine/core/clock.h"
#include "engine/input/input.h"
#include "game/car/cars_in_play.h"
#include "game/car/drivetrain.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/models/car_model.h"
#include "game/presentation/cameras/my_camera_rig_script.h"
#include "game/state/gms.h"
#include "game/state/splash.h"
#include "game/tutorial/tutorial_main_menu_panel.h"

namespace game {
BEHAVIOUR(CameraRotate)

using engine::Clock;
using engine::Vec3;

namespace {
constexpr Vec3 kForward{0, 0, 1}, kRight{1, 0, 0};

struct View {
  float &xDeg, &yDeg, &distance;
};

// The view to remember for the lane of the player's car; none before it is known.
std::optional<View> RaceView() {
  if (!PlayerCar()) return {};
  if (!MyCameraRigScript::IsRightSide())
    return View{CameraRotate::lastXDegLeft, CameraRotate::lastYDegLeft, CameraRotate::lastTimeDistanceLeft};
  return View{CameraRotate::lastXDeg, CameraRotate::lastYDeg, CameraRotate::lastTimeDistance};
}

// Drags and pinches turn as far on every screen.
float ScreenRatio() { return GMS::targetDPI / 160; }
}  // namespace

bool CameraRotate::IsInRace() const { return GMS::race || GMS::drive; }

void CameraRotate::Started() {
  if (auto camera = engine::Object::FindByName("Orbit Main Camera"))
    mainCamera = camera->Get<engine::VirtualCamera>();
  Init();
  minPerspective = MyCameraRigScript::FocalLengthToVerticalFOV(45, 24);
  maxPerspective = MyCameraRigScript::FocalLengthToVerticalFOV(30, 24);
  perspective = minPerspective;
}

void CameraRotate::Init() {
  auto look = [this](float yaw, float pitch, float distance) {
    xDeg = yaw, yDeg = pitch, currentDistance = desiredDistance = distance;
  };
  if (IsInRace()) {
    if (auto view = RaceView()) look(view->xDeg, view->yDeg, view->distance);
  } else if (GMS::garage || GMS::createCar) {
    look(-205, 35, averageDistance);
  } else if (GMS::lobby) {
    look(245, 1.5f, averageDistance);
    SetEnabled(false);
  } else if (GMS::playerHome || GMS::bodyShop) {
    look(-145, 2, averageDistance);
  } else if (!GMS::mainMenu) {
    look(-205, 2.5f, averageDistance);
  }
  desiredRotation = rotation;
  if (!GMS::bodyShop) xMinLimit = -360, xMaxLimit = 360;
}

// While it was off, others moved it.
void CameraRotate::Enabled() { rotation = object().Rotation(); }

void CameraRotate::ResetLens() {
  if (mainCamera) mainCamera->fieldOfView = minPerspective;
}

// ---------------------------------------------------------------- each frame

void CameraRotate::LateFrame() {
  float easing = GMS::pause ? 0.1f : 5 * Clock::deltaTime;
  Remember();
  if (IsInRace()) FollowCar();
  if (!targetObject) return;
  if (GMS::touchZone)
    Drag();
  else if (GMS::playerHome)
    TurnByItself();
  Turn(easing);
  Pinch();
  Place(easing);
  if (!GMS::mainMenu && GMS::timeWithNoTouch < GMS::timeWithNoTouchThreshold) KeepClear();

  float angle = std::abs(glm::dot(currentRotation, desiredRotation));
  angle = angle > 0.999999f ? 0 : 2 * std::acos(std::min(angle, 1.f)) * engine::kDegrees;
  hasReachedPosition = !GMS::touchZone && angle + std::abs(currentDistance - desiredDistance) < 0.01f;
}

void CameraRotate::Remember() {
  auto keep = [this](const View& view) {
    view.xDeg = xDeg, view.yDeg = yDeg, view.distance = desiredDistance;
  };
  if (GMS::mainMenu) keep({lastMenuXDeg, lastMenuYDeg, lastTimeMenuDistance});
  if (!IsInRace()) return;
  if (auto view = RaceView()) keep(*view);
}

void CameraRotate::FollowCar() {
  constexpr float kFastest = 300;  // km/h
  if (auto car = PlayerCar(); car && !targetObject) {
    targetObject = car->Find("CarCenter");
    if (mainCamera) mainCamera->lookAt = targetObject;
  }
  if (auto* car = PlayerModel())
    perspective = car->gearUp
                      ? GMS::Proportionalize(car->carSpeed, 0, kFastest, minPerspective, maxPerspective)
                      : engine::Lerp(perspective, minPerspective, Clock::deltaTime);
}

void CameraRotate::Drag() {
  constexpr float kDegreesPerPixel = 0.0025f;
  idleTimer = idleSmooth = 0;
  if (touchedGround || touchedCar) return;
  if (!Splash::touchControls) return;
  for (auto& touch : engine::Input::Touches()) {
    xDeg += touch.delta.x * xSpeed * kDegreesPerPixel / ScreenRatio();
    yDeg += touch.delta.y * ySpeed * kDegreesPerPixel / ScreenRatio();
  }
}

void CameraRotate::TurnByItself() {
  constexpr float kTick = 0.02f;  // a frame
  if (InstantiatePanel::IsAPanelActive()) idleTimer = idleSmooth = 0;
  idleTimer += kTick;
  if (rotateOnOff <= 0 || idleTimer <= rotateOnOff) return;
  idleSmooth = std::clamp(idleSmooth + (idleSmooth + kTick) * 0.005f, 0.f, *rotationSpeed);
  xDeg += idleSmooth * xSpeed * 0.001f;
}

float CameraRotate::ClampAngle(float angle, float min, float max) {
  if (angle < -360) angle += 360;
  if (angle > 360) angle -= 360;
  return std::min(std::max(angle, min), max);
}

void CameraRotate::Turn(float easing) {
  if (Splash::keyboardControls) {
    float step = 0.025f / ScreenRatio();
    auto axis = [](const char* more, const char* less) {
      return float(engine::Input::Key(more)) - float(engine::Input::Key(less));
    };
    xDeg += axis("Left", "Right") * step * xSpeed;
    yDeg += axis("Up", "Down") * step * ySpeed;
  }
  yDeg = ClampAngle(yDeg, yMinLimit, yMaxLimit);
  xDeg = ClampAngle(xDeg, xMinLimit, xMaxLimit);
  desiredRotation = engine::Euler({yDeg, xDeg, 0});
  currentRotation = rotation;
  float side = glm::dot(currentRotation, desiredRotation) < 0 ? -1.f : 1.f;
  rotation = glm::normalize(engine::Lerp(currentRotation, desiredRotation * side, easing));
  object().SetRotation(rotation);
}

void CameraRotate::Pinch() {
  if (!Splash::touchControls) return;
  if (touchedGround || touchedCar) return;
  float change = engine::Input::Pinch();
  bool isPinching = engine::Input::Touches().size() == 2 || change != 0;
  if (!isPinching) {
    pinchFrom = currentDistance;
    pinched = 0;
  } else if (!GMS::mainMenu || TutorialMainMenuPanel::number > 1) {
    pinched += change;
    desiredDistance = pinchFrom - pinched * 0.01f / ScreenRatio();
  }
}

void CameraRotate::Place(float easing) {
  desiredDistance = std::clamp(desiredDistance, *minDistance, *maxDistance);
  currentDistance = engine::Lerp(currentDistance, desiredDistance, easing);
  Vec3 forward = rotation * kForward;
  Vec3 place = targetObject->Position() - (forward * currentDistance + targetOffset);
  if (IsInRace() && mainCamera) {
    constexpr Vec3 kAboveControls{0, -0.4f, 0};  // the car stands higher in the picture
    place += forward * shiftZoomDif;
    mainCamera->lookOffset = kAboveControls - targetOffset;
    mainCamera->fieldOfView = engine::Lerp(mainCamera->fieldOfView, perspective, Clock::deltaTime);
  }
  object().SetPosition(place);
}

// The nearest point between the walls and under the ceiling. Plan views look in through the roof.
Vec3 CameraRotate::InsideStage(Vec3 point) const {
  constexpr float kPlanViewPitch = 45;
  if (yMinLimit >= kPlanViewPitch) return point;
  return glm::min(glm::max(point, Vec3(stageFrom->x, point.y, stageFrom->z)), *stageTo);
}

// Keeps the camera out of the floor, and a metre away from the cars and the stage.
void CameraRotate::KeepClear() {
  constexpr float kLowest = 0.15f;
  Vec3 place = object().Position();
  touchedGround = place.y < kLowest;
  if (touchedGround) {
    object().SetPosition({place.x, kLowest, place.z});
    yDeg += 1;
  }
  touchedCar = false;
  if (GMS::garage || GMS::createCar) return;
  object().SetPosition(InsideStage(object().Position()));
  if (hasReachedPosition) return;
  // These probes start where the camera is heading; otherwise its easing would carry it much too close.
  auto meetsStage = [&](Vec3 direction) {
    Vec3 end = place + rotation * (direction - kForward * (desiredDistance - currentDistance));
    return InsideStage(end) != end;
  };
  auto meets = [&](Vec3 direction) {
    for (auto& car : {PlayerCar(), OpponentCar()})
      if (car && MeetBody(*car, place, rotation * direction) <= 1) return true;
    return false;
  };
  touchedCar = true;
  if (meets(kForward))
    desiredDistance += 0.1f;
  else if (meets(-kRight))
    xDeg -= 0.5f;
  else if (meets(kRight))
    xDeg += 0.5f;
  else if (desiredDistance > minDistance && meetsStage(-kForward))
    desiredDistance -= 0.1f;
  else if (yDeg < yMaxLimit && meetsStage({0, -1, 0}))
    yDeg += 0.5f;
  else
    touchedCar = false;
}

}  // namespace game
