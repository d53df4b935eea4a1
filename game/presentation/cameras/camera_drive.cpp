#include "game/presentation/cameras/camera_drive.h"

#include "game/presentation/cameras/camera_race.h"
#include "game/presentation/cameras/camera_target_drive.h"
#include "game/presentation/player_car.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(CameraDrive)

void CameraDrive::Created() { inst = this; }

void CameraDrive::AnimationFinish() {
  CameraRace::isAnimationFinish = true;
  cameraView = isInTestDrive ? int(kOrbit) : lastCameraView;
  ShowView(lastCameraView);
  if (isInTestDrive) CameraTargetDrive::inst->CameraTargetCar();
}

void CameraDrive::LateFrame() {
  auto car = PlayerCar();
  if (runner && car) runner->SetPosition({0, CameraRace::runnerHeight, car->Position().z - 0.75f});
  ShowView(lastCameraView);
}

}  // namespace game
