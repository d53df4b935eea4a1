#include "game/presentation/cameras/camera_target_body_shop.h"

#include <utility>

#include "game/bodyshop/body_shop.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/cameras/camera_rotate.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(CameraTargetBodyShop)

namespace {
enum { kComplete, kHood, kSide, kWheels, kBody, kSpoilers, kClosed = -1 };
constexpr float kSmallPart = 0.4f;  // The length of a wheel or spoiler in focus, in metres.
}  // namespace

struct CameraTargetBodyShop::View {
  const char* shown;  // A path below the car.
  float xDeg, yDeg, xMin, xMax, yMin, yMax, minDistance, maxDistance, desiredDistance;
};

const CameraTargetBodyShop::View CameraTargetBodyShop::kViews[] = {
    {"CarBodyWithWheels/CarBody", -180, 90, -180, -180, 45, 90, 9, 16, 12.5f},
    {"CarBodyWithWheels/CarBody/HoodPosition", -180, 80, -180, -180, 45, 90, 3, 6, 4.5f},
    {"CarCenter", -90, 0, -135, -45, 0, 0, 5, 9, 6.5f},
    {"CarBodyWithWheels/WheelColliders/WheelFL_collider", 120, 0, 45, 135, -10, 60, 1.25f, 2.5f, 2},
    {"CarCenter", -145, 2, -360, 360, -10, 90, 0, 8, 6},
    {"CarBodyWithWheels/CarBody/SpoilerPosition", 55, 32, -120, 120, 0, 90, 2, 4.5f, 3}};

void CameraTargetBodyShop::Show(int number) {
  auto& view = kViews[number == kClosed ? int(kBody) : number];
  auto& orbit = *CameraRotate::inst;
  lastMenuNumber = number;
  destination = view.shown;
  if (number == kWheels && !PartOfCar(destination)) {  // A car without wheels keeps the view that it has.
    destination = kViews[kComplete].shown;
    return;
  }
  orbit.xDeg = view.xDeg, orbit.yDeg = view.yDeg;
  orbit.xMinLimit = view.xMin, orbit.xMaxLimit = view.xMax;
  orbit.yMinLimit = view.yMin, orbit.yMaxLimit = view.yMax;
  orbit.minDistance = view.minDistance, orbit.maxDistance = view.maxDistance;
  orbit.desiredDistance = view.desiredDistance;
}

void CameraTargetBodyShop::CamTarget() {
  auto& open = BodyShop::open;
  int number = !BodyShop::showTabMenu      ? int(kClosed)
               : open[BodyShop::kLogos]    ? int(BodyShop::decals)
               : open[BodyShop::kWheels]   ? int(kWheels)
               : open[BodyShop::kSpoilers] ? int(kSpoilers)
                                           : int(kBody);
  bool isAlways = number == kClosed || number == kHood || number == kSide;
  if (isAlways || number != lastMenuNumber) Show(number);

  bool isSmall = number == kWheels || number == kSpoilers, isPoint = number == kComplete || number == kHood;
  ShowLength(isSmall ? -kSmallPart : isPoint ? 0 : Wheelbase());
}

void CameraTargetBodyShop::CamTargetAnew() {
  lastMenuNumber = kClosed;
  CamTarget();
}

void CameraTargetBodyShop::BackUpForBetterView() {
  auto& open = BodyShop::open;
  if (lastMenuNumber == kClosed) {
    if (open[BodyShop::kWheels] || open[BodyShop::kLogos] || open[BodyShop::kSpoilers]) CamTarget();
    return;
  }
  auto& orbit = *CameraRotate::inst;
  float yaw = orbit.xDeg, pitch = orbit.yDeg;
  Show(kClosed);
  orbit.xDeg = yaw, orbit.yDeg = pitch;
  ShowLength(Wheelbase());
}

void CameraTargetBodyShop::Frame() {
  if (showRoom)
    showRoom->SetRotation(GMS::QuaternionSafeLookRotation(object().Forward() * engine::Vec3(-1, 0, -1)));
  // The photo view shows the whole car, however it is entered and left.
  bool isPhoto = GMS::cameraCheck && !InstantiatePanel::IsAPanelActive();
  if (std::exchange(wasPhoto, isPhoto) != isPhoto) {
    auto& orbit = *CameraRotate::inst;
    if (isPhoto)
      viewBefore = {orbit.xDeg, orbit.yDeg, orbit.desiredDistance};
    else
      orbit.xDeg = viewBefore.x, orbit.yDeg = viewBefore.y, orbit.desiredDistance = viewBefore.z;
    BackUpForBetterView();
  }
  auto part = destination ? PartOfCar(destination) : nullptr;
  if (!part) return;
  Slide(*part, offsetX);
  targetDestination = part->Position();
  MoveTarget();
}

}  // namespace game
