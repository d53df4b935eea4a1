#include "game/presentation/cameras/camera_target_drive.h"

#include "engine/core/random.h"
#include "game/car/cars_in_play.h"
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

void CameraTargetDrive::Started() {
  if (!shots.empty() && engine::Random::Range(0, 2) == 0) shots[0]->Parent()->localScale.x = -1;
}

void CameraTargetDrive::CameraTargetCar() { ShowLength(Wheelbase()); }

void CameraTargetDrive::LateFrame() {
  auto car = PlayerCar();
  if (!car) return;
  if (CameraRace::isAnimationFinish)
    Slide(*car, 0);
  else if (intro.Play(car->Position().z, shots, object()))
    CameraDrive::inst->AnimationFinish();
}

}  // namespace game
