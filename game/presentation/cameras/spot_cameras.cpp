#include "game/presentation/cameras/spot_cameras.h"

#include <utility>

#include "engine/core/clock.h"
#include "engine/input/input.h"
#include "game/bodyshop/body_shop.h"
#include "game/builder/create_car.h"
#include "game/career/main_menu.h"
#include "game/garage/garage_stage.h"
#include "game/presentation/cameras/camera_rotate.h"
#include "game/state/gms.h"
#include "game/state/splash.h"

namespace game {
BEHAVIOUR(CameraCreateCar)
BEHAVIOUR(CameraHome)
BEHAVIOUR(CameraGarage)
BEHAVIOUR(CameraMainMenu)

using engine::Clock, engine::Input, engine::Object, engine::Vec3;

namespace {
float WheelMovement() {
  constexpr float kPerPixel = 0.0025f;  // The wheel arrives as a pinch, so two fingers zoom as well.
  return Input::Pinch() * kPerPixel;
}

engine::Vec2 PointerMovement() {
  constexpr float kPerPixel = 0.001f;
  return Input::Touches()[0].delta * kPerPixel;
}

struct ComponentSpot {
  CarPart::Number part;
  CreateCar::Section section;
  const char *model, *lookedAt, *spot;
};

const ComponentSpot* OpenComponentSpot() {
  static constexpr ComponentSpot kSpots[] = {
      {CarPart::kEngine, CreateCar::kEngine, "EngineModel", "EngineModel", "EngineCameraPosition"},
      {CarPart::kTransmission, CreateCar::kTransmission, "TransmissionModel", "TransmissionModel",
       "TransmissionCameraPosition"},
      {CarPart::kChassis, CreateCar::kChassis, "ChassisModel", "CarBody", "ChassisCameraPosition"},
      {CarPart::kTires, CreateCar::kWheels, "TireModel", "TireModel", "TiresCameraPosition"},
      {CarPart::kNitro, CreateCar::kNitro, "NitroModel", "NitroModel", "NitroCameraPosition"}};
  for (auto& spot : kSpots)
    if (GMS::createCar ? CreateCar::open[spot.section] : GarageStage::open[spot.part]) return &spot;
  return nullptr;
}
}  // namespace

bool SpotCamera::IsHeld() { return !Input::Touches().empty(); }

void SpotCamera::ReadAngles() {
  Vec3 angles = engine::EulerAngles(object().Rotation());
  x = angles.y;
  y = std::remainder(angles.x, 360.f);  // Otherwise a view from below would jump to the upper limit.
}

void SpotCamera::Steer(bool limitsPitch) {
  engine::Vec2 movement = PointerMovement();
  x += movement.x * xSpeed;
  y += movement.y * ySpeed;
  if (limitsPitch) y = std::clamp(y, *yMinLimit, *yMaxLimit);
}

bool SpotCamera::Zoom() {
  float wheel = WheelMovement();
  if (wheel != 0) distance = std::clamp(distance + wheel * scrollSpeed, *minDistance, *maxDistance);
  return wheel != 0;
}

void SpotCamera::Place(const Object& centre, float lift) {
  auto orbit = CameraRotate::inst;  // It knows the floor, the walls and the cars.
  if (orbit) {
    float rise = (CameraRotate::kLowest - centre.Position().y) / distance;
    y = std::max(y, std::asin(std::clamp(rise, -1.f, 1.f)) * engine::kDegrees);
  }
  object().SetRotation(engine::Euler({y, x, 0}));
  Vec3 position = centre.Position() + object().Rotation() * Vec3(0, lift, -distance);
  object().SetPosition(orbit ? orbit->FreePosition(position, centre.Position()) : position);
}

void SpotCamera::StartFrom(const Object& view) {
  object().SetRotation(view.Rotation());
  distance = kUsualDistance;
  ReadAngles();
  Place(*target2, height);
}

// It turns by one degree a second.
void SpotCamera::Circle() {
  auto turn = engine::Euler({0, Clock::deltaTime, 0});
  Vec3 centre = target2->Position(), position = centre + turn * (object().Position() - centre);
  object().SetPosition(CameraRotate::inst ? CameraRotate::inst->FreePosition(position, centre) : position);
  object().SetRotation(turn * object().Rotation());
}

void SpotCamera::SteerOrCircle() {
  ReadAngles();
  bool isZooming = GMS::cameraCheck && Zoom();
  if (!isZooming && IsHeld()) Steer();
  Place(*target2, height);
  if (!isZooming && !IsHeld()) Circle();
}

void SpotCamera::ReturnToSpawnPoint() {
  if (!std::exchange(cameraComeBack, false)) return;
  distance = kUsualDistance;
  if (auto spawnPoint = Object::FindByName("CameraSpawnPoint")) {
    object().SetPosition(spawnPoint->Position());
    object().SetRotation(spawnPoint->Rotation());
  }
}

// Flies one frame's share of the way.
void SpotCamera::FlyTo(const char* targetName, const char* spotName) {
  if (auto found = Object::FindByName(targetName)) target = found;
  if (auto spot = Object::FindByName(spotName))
    object().SetPosition(engine::Lerp(object().Position(), spot->Position(), Clock::deltaTime * cameraSpeed));
}

void CameraCreateCar::Frame() {
  constexpr float kLift = 1.09f;
  ReturnToSpawnPoint();
  if (GMS::cameraCheck) return SteerOrCircle();
  distance = kUsualDistance;
  if (!IsHeld()) return;
  ReadAngles();
  x -= PointerMovement().x * xSpeed;
  y = 0;
  Place(*target, kLift);
}

void CameraHome::Frame() {
  ReturnToSpawnPoint();
  if (!GMS::cameraCheck && GMS::bodyShop) return ShowSection();
  if (!GMS::cameraCheck) distance = kUsualDistance;
  SteerOrCircle();
}

void CameraHome::ShowSection() {
  auto& open = BodyShop::open;
  auto shows = [&](PaintJob::Layer layer) { return open[BodyShop::kLogos] && BodyShop::decals == layer; };
  if (!touchScreen) {
    if (shows(PaintJob::kComplete))
      FlyTo("Complete", "CameraCompletePosition");
    else if (shows(PaintJob::kHood))
      FlyTo("Hood", "CameraHoodPosition");
    else if (shows(PaintJob::kSide))
      FlyTo("Side", "CameraSidePosition");
    else if (open[BodyShop::kWheels])
      FlyTo("WheelFLPosition", "CameraWheelsPosition");
    else if (open[BodyShop::kSpoilers])
      FlyTo("SpoilerPosition", "CameraSpoilerPosition");
    else
      FlyTo("Player1", "CameraSpawnPoint");
    distance = glm::distance(object().Position(), target->Position());
    object().LookAt(target->Position());
  }
  touchScreen = IsHeld();
  if (!touchScreen) return;
  ReadAngles();
  Steer(false);
  Place(*target, 0);
}

void CameraGarage::Frame() {
  auto* open = OpenComponentSpot();
  if (std::exchange(cameraComeBack, false) && open) FlyTo(open->model, open->spot);
  if (GMS::cameraCheck) {
    if (auto start = Object::FindByName("CarStartPoint")) target = start;
    return IsHeld() || WheelMovement() != 0 ? SteerOrCircle() : Circle();
  }
  if (!touchScreen) {
    if (auto model = open ? Object::FindByName(open->lookedAt) : nullptr) target = model;
    object().LookAt(target->Position());
  }
  ReadAngles();
  bool isZooming = Zoom();
  if (!isZooming && IsHeld()) {
    distance = glm::distance(object().Position(), target->Position());
    Steer();
  }
  touchScreen = isZooming || IsHeld();
  if (touchScreen) Place(*target, 0);
}

// This runs before MainMenu starts and clears its flag.
void CameraMainMenu::Created() {
  if (!MainMenu::firstTime && pos.z > 0) mapScroll->localPosition = pos;
}

void CameraMainMenu::Frame() {
  constexpr float kBehindPanel = 334;
  float wheel = Splash::keyboardControls && Input::Wheel() ? WheelMovement() : 0;
  bool tryingToZoom = Input::Touches().size() == 2 || (Input::Pinch() != 0 && wheel == 0);
  differentDistance = Splash::touchControls && tryingToZoom ? differentDistance - Input::Pinch() : 0;
  pos = mapScroll->localPosition;
  pos.z = MainMenu::inst && MainMenu::inst->animatePanel
              ? kBehindPanel
              : std::clamp(pos.z - wheel * zoomStep + differentDistance * zoomStepMobile, *minPosZ, *maxPosZ);
  mapScroll->localPosition = engine::Lerp(mapScroll->localPosition, pos, Clock::deltaTime * zoomSpeed);
}

}  // namespace game
