#include "game/presentation/cameras/camera_target_drive.h"

#include "engine/core/clock.h"
#include "engine/core/random.h"
#include "engine/graphics/camera.h"
#include "game/car/cars_in_play.h"
#include "game/garage/car_panel.h"
#include "game/garage/test_drive/test_drive.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/cameras/camera_drive.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(CameraTargetDrive)

namespace {
constexpr std::array<DriveIn::Shot, DriveIn::kShots> kDriveShots{
    {{-16, 3.6f, 0}, {-12, -3.6f, 0}, {-4, -6, 0.35f}, {-0.02f, -6, 1}}};
}

CameraTargetDrive::CameraTargetDrive() : intro(kDriveShots, -14) {}

void CameraTargetDrive::Created() {
  inst = this;
  CameraRace::isAnimationFinish = false;
}

void CameraTargetDrive::Disabled() { CameraRace::isAnimationFinish = false; }

void CameraTargetDrive::Started() {
  if (!shots.empty() && engine::Random::Range(0, 2) == 0) shots[0]->Parent()->localScale.x = -1;
}

void CameraTargetDrive::CamTargetPosition() {
  if (auto wheel = PartOfCar("CarBodyWithWheels/WheelColliders/WheelFL_collider"))
    maxOffsetX = std::abs(wheel->Position().x) * 0.5f;
}

void CameraTargetDrive::CameraTargetCar() {
  CamTargetPosition();
  ShowLength(Wheelbase());
}

// In the test drive the whole car stays clear of the panels around it.
void CameraTargetDrive::Aim(const engine::Object& car) {
  constexpr float kZoomBetweenPanels = 0.58f, kAwayFromReadOuts = -0.15f;
  auto& director = *CameraDrive::inst;
  if (!director.isInTestDrive) return Slide(car, 0);
  Slide(car, TestDrive::showTabMenu ? -maxOffsetX * glm::dot(object().Forward(), car.Forward()) : 0);
  auto camera = GMS::myMainCamera;
  if (!camera || !camera->enabled) return;  // Behind a popup the view stands still.
  bool hasPanels = !GMS::cameraCheck, isOrbiting = director.cameraView == CameraDrive::kOrbit;
  float step = engine::Clock::unscaledDeltaTime * camSpeed;
  camera->zoom = engine::Lerp(camera->zoom, hasPanels && isOrbiting ? kZoomBetweenPanels : 1, step);
  bool isLeftFree = !CarPanel::showTabMenu && !InstantiatePanel::testDriveTimePanel;
  camera->shift.x = engine::Lerp(camera->shift.x, hasPanels && isLeftFree ? kAwayFromReadOuts : 0, step);
}

// The orbit camera takes over before it moves, so that no frame is left without a view.
void CameraTargetDrive::Frame() {
  auto car = PlayerCar();
  if (car && !CameraRace::isAnimationFinish && intro.IsOver(car->Position().z))
    CameraDrive::inst->AnimationFinish();
}

void CameraTargetDrive::LateFrame() {
  auto car = PlayerCar();
  if (!car) return;
  if (CameraRace::isAnimationFinish)
    Aim(*car);
  else
    intro.Play(shots, object());
}

}  // namespace game
