#include "game/presentation/cameras/camera_rotate.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "engine/core/clock.h"
#include "engine/graphics/renderables.h"
#include "engine/input/input.h"
#include "engine/ui/widgets.h"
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

// Returns the remembered view of the player's lane, or nothing while there is no car.
std::optional<View> RaceView() {
  if (!PlayerCar()) return {};
  if (!MyCameraRigScript::IsRightSide())
    return View{CameraRotate::lastXDegLeft, CameraRotate::lastYDegLeft, CameraRotate::lastTimeDistanceLeft};
  return View{CameraRotate::lastXDeg, CameraRotate::lastYDeg, CameraRotate::lastTimeDistance};
}

// The box around a car's body, with room for a camera's near plane.
struct CarBox {
  engine::Ref<engine::Object> body;
  engine::Mesh::Box box;  // In the body's own space.

  static std::optional<CarBox> Near(const engine::Ref<engine::Object>& car, Vec3 point) {
    constexpr float kMargin = 0.5f, kReach = 8;
    if (!car || glm::distance(car->Position(), point) > kReach) return {};
    auto body = car->Find("CarBodyWithWheels/CarBody");
    auto renderer = body ? body->Get<engine::MeshRenderer>() : nullptr;
    if (!renderer) return {};
    auto bounds = renderer->mesh->Bounds();
    return CarBox{body, {bounds.min - Vec3(kMargin, 1, kMargin), bounds.max + kMargin}};
  }
};

// Moves a camera that is inside the car back along its view until it is outside.
Vec3 BackOutOf(const CarBox& car, Vec3 eye, Vec3 focus) {
  Vec3 at = car.body->PointToLocal(eye), back = at - car.body->PointToLocal(focus);
  if (glm::clamp(at, car.box.min, car.box.max) != at) return eye;
  float way = 1e6f;
  for (int axis = 0; axis < 3; ++axis)
    if (back[axis] != 0)
      way = std::min(way, ((back[axis] > 0 ? car.box.max : car.box.min)[axis] - at[axis]) / back[axis]);
  return car.body->PointToWorld(at + back * way);
}

// Lifts a camera smoothly over a car that passes it.
Vec3 LiftOver(const CarBox& car, Vec3 eye) {
  constexpr float kRamp = 1.5f;  // metres
  Vec3 at = car.body->PointToLocal(eye);
  float gap = glm::distance(at, glm::clamp(at, car.box.min, car.box.max));
  at.y = engine::Lerp(std::max(at.y, car.box.max.y), at.y, engine::SmoothStep(0, kRamp, gap));
  return car.body->PointToWorld(at);
}
}  // namespace

bool CameraRotate::IsInRace() const { return GMS::race || GMS::drive; }

void CameraRotate::Started() {
  if (auto camera = engine::Object::FindByName("Orbit Main Camera")) {
    mainCamera = camera->Get<engine::VirtualCamera>();
    lens = mainCamera->fieldOfView;
  }
  Init();
  minPerspective = MyCameraRigScript::FocalLengthToVerticalFOV(45, 24);
  maxPerspective = MyCameraRigScript::FocalLengthToVerticalFOV(30, 24);
  perspective = minPerspective;
}

void CameraRotate::Init() {
  screenRatio = GMS::targetDPI / 160;
  auto look = [this](float yaw, float pitch, float distance) {
    xDeg = yaw, yDeg = pitch, currentDistance = desiredDistance = distance;
  };
  if (IsInRace()) {
    RecallRaceView();
    currentDistance = desiredDistance;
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

void CameraRotate::RecallRaceView() {
  if (auto view = RaceView()) xDeg = view->xDeg, yDeg = view->yDeg, desiredDistance = view->distance;
}

// Others may have moved the camera while it was off. While time stands still no blend leads to its view, so
// it is there at once.
void CameraRotate::Enabled() {
  rotation = object().Rotation();
  if (!mainCamera || Clock::timeScale > 0) return;
  if (IsInRace()) FollowCar();
  if (!targetObject) return;
  rotation = engine::Euler({yDeg, xDeg, 0});
  currentDistance = desiredDistance;
  Place();
}

// It takes a moment, as a blend from this camera still shows its lens.
void CameraRotate::ResetLens() {
  if (mainCamera)
    mainCamera->fieldOfView = engine::Lerp(mainCamera->fieldOfView, minPerspective, 3 * Clock::deltaTime);
}

// ---------------------------------------------------------------- each frame

void CameraRotate::LateFrame() {
  zoomDampening = GMS::pause ? 0.1f : 5 * Clock::deltaTime;
  Remember();
  if (IsInRace()) FollowCar();
  if (!targetObject) return;
  if (takesInput && Splash::keyboardControls) ReadKeyboardAndMouse();
  if (takesInput && GMS::touchZone)
    Drag();
  else if (GMS::playerHome)
    TurnByItself();
  Turn();
  if (takesInput && Splash::touchControls) Pinch();
  Place();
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

void CameraRotate::ShowWholeMap() {
  lastMenuXDeg = -200, lastMenuYDeg = 45, lastTimeMenuDistance = 5;
  if (GMS::mainMenu && inst)
    inst->xDeg = lastMenuXDeg, inst->yDeg = lastMenuYDeg, inst->desiredDistance = lastTimeMenuDistance;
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

bool CameraRotate::CanZoom() const {
  return !touchedCar && (!GMS::mainMenu || TutorialMainMenuPanel::HasLedToRace());
}

void CameraRotate::ReadKeyboardAndMouse() {
  using engine::Input;
  constexpr float kAxisPerPixel = 0.1f, kWheelPerPixel = 0.0025f;  // The wheel arrives as a pinch.
  auto axis = [](const char* more, const char* less) { return float(Input::Key(more) - Input::Key(less)); };
  float step = 0.025f / screenRatio * keyboardRotateSpeed;
  xDeg += axis("Left", "Right") * step * xSpeed;
  yDeg += axis("Up", "Down") * step * ySpeed;

  engine::Vec2 mouse = Input::MouseMovement() * engine::Vec2(1, -1) * kAxisPerPixel;
  float zoomStep = -0.02f * zoomSpeed * std::abs(desiredDistance);
  if (Input::Key("Middle Mouse") && Input::Key("Left Alt") && Input::Key("Left Ctrl")) {
    desiredDistance += mouse.y * zoomStep * 0.125f;
  } else if (GMS::touchZone && !touchedGround && !touchedCar) {
    xDeg += mouse.x * xSpeed * 0.01f / screenRatio;
    yDeg -= mouse.y * ySpeed * 0.01f / screenRatio;
  }
  if (Input::Wheel() && CanZoom()) desiredDistance += Input::TakePinch() * kWheelPerPixel * zoomStep;
}

void CameraRotate::Drag() {
  constexpr float kDegreesPerPixel = 0.0025f;
  idleTimer = idleSmooth = 0;
  if (touchedGround || touchedCar || !Splash::touchControls || engine::Interface::IsPointerOver()) return;
  for (auto& touch : engine::Input::Touches()) {
    xDeg += touch.delta.x * xSpeed * kDegreesPerPixel / screenRatio;
    yDeg += touch.delta.y * ySpeed * kDegreesPerPixel / screenRatio;
  }
}

void CameraRotate::TurnByItself() {
  constexpr float kTick = 0.02f;  // It counts frames, not seconds.
  if (!takesInput || InstantiatePanel::IsAPanelActive()) idleTimer = idleSmooth = 0;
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

void CameraRotate::Turn() {
  yDeg = ClampAngle(yDeg, yMinLimit, yMaxLimit);
  xDeg = ClampAngle(xDeg, xMinLimit, xMaxLimit);
  desiredRotation = engine::Euler({yDeg, xDeg, 0});
  currentRotation = rotation;
  float side = glm::dot(currentRotation, desiredRotation) < 0 ? -1.f : 1.f;
  rotation = glm::normalize(engine::Lerp(currentRotation, desiredRotation * side, zoomDampening));
  object().SetRotation(rotation);
}

// It only adds to where the camera is sent: while a thumb rests on the screen, the other may tap a place.
void CameraRotate::Pinch() {
  if (touchedGround || touchedCar || !CanZoom()) return;
  desiredDistance -= engine::Input::Pinch() * 0.01f / screenRatio;
}

void CameraRotate::Place() {
  desiredDistance = std::clamp(desiredDistance, *minDistance, *maxDistance);
  currentDistance = engine::Lerp(currentDistance, desiredDistance, zoomDampening);
  Vec3 forward = rotation * kForward;
  Vec3 place = targetObject->Position() - (forward * currentDistance + targetOffset);
  if (IsInRace() && mainCamera) {
    constexpr Vec3 kAboveControls{0, -0.4f, 0};  // The car stays above the race controls.
    place += forward * shiftZoomDif;
    mainCamera->lookOffset = kAboveControls - targetOffset;
    mainCamera->fieldOfView = engine::Lerp(mainCamera->fieldOfView, perspective, Clock::deltaTime);
  }
  if (GMS::mainMenu) return object().SetPosition(place);
  Vec3 focus = place + forward * currentDistance;
  object().SetPosition(FreePosition(place, focus));
  if (mainCamera && !IsInRace())
    mainCamera->fieldOfView = WidenedLens(lens, currentDistance, glm::distance(object().Position(), focus));
}

float CameraRotate::WidenedLens(float lens, float wanted, float distance) {
  float widening = std::max(wanted / distance, 1.f);
  return 2 * std::atan(std::tan(lens / 2 * engine::kRadians) * widening) * engine::kDegrees;
}

// The probes below only nudge the camera, so a quick drag or zoom would outrun them.
Vec3 CameraRotate::FreePosition(Vec3 eye, Vec3 focus) const {
  if (auto car = CarBox::Near(PlayerCar(), eye)) eye = BackOutOf(*car, eye, focus);
  Vec3 inside = InsideStage(eye);
  float share = 1;
  for (int axis = 0; axis < 3; ++axis)
    if (inside[axis] != eye[axis] && eye[axis] != focus[axis])
      share = std::min(share, (inside[axis] - focus[axis]) / (eye[axis] - focus[axis]));
  if (share < 1) eye = InsideStage(engine::Lerp(focus, eye, share));
  if (auto car = CarBox::Near(OpponentCar(), eye)) eye = LiftOver(*car, eye);
  return eye;
}

// Plan views may leave the hall, whose roof and walls are hidden for them. From there the camera comes down
// gradually.
Vec3 CameraRotate::InsideStage(Vec3 point) const {
  if (yMinLimit >= kPlanViewPitch) return point;
  Vec3 most = *stageTo;
  most.y = std::max(most.y, engine::Lerp(object().Position().y, most.y, zoomDampening));
  return glm::min(glm::max(point, Vec3(stageFrom->x, point.y, stageFrom->z)), most);
}

// Keeps the camera out of the floor, and a metre away from the cars and the walls.
void CameraRotate::KeepClear() {
  Vec3 place = object().Position();
  touchedGround = place.y < kLowest;
  if (touchedGround) {
    object().SetPosition({place.x, kLowest, place.z});
    yDeg += 1;
  }
  touchedCar = false;
  if (GMS::garage || GMS::createCar || hasReachedPosition) return;
  // These probes start where the camera is heading; otherwise its easing would carry it much too close. Below
  // the ceiling it keeps its distance and the lens widens, see Place().
  auto meetsWall = [&](Vec3 direction) {
    Vec3 end = targetObject->Position() - targetOffset + rotation * (direction - kForward * desiredDistance);
    Vec3 inside = InsideStage(end);
    return inside.x != end.x || inside.z != end.z;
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
  else if (desiredDistance > minDistance && meetsWall(-kForward))
    desiredDistance -= 0.1f;
  else if (yDeg < yMaxLimit && meetsWall({0, -1, 0}))
    yDeg += 0.5f;
  else
    touchedCar = false;
}

}  // namespace game
