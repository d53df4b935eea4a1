#include "game/presentation/cameras/camera_drive.h"

#include "game/car/cars_in_play.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/presentation/cameras/camera_target_drive.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(CameraDrive, WaitForResultCamera)

void CameraDrive::Created() { inst = this; }

void CameraDrive::AnimationFinish() {
  CameraRace::isAnimationFinish = true;
  cameraView = isInTestDrive ? int(kOrbit) : lastCameraView;
  Show();
  if (isInTestDrive) CameraTargetDrive::inst->CameraTargetCar();
}

void CameraDrive::LateFrame() {
  auto car = PlayerCar();
  if (runner && car) runner->SetPosition({0, CameraRace::runnerHeight, car->Position().z - 0.75f});
  Show();
}

// A test drive must not change the view in which solo challenges begin.
void CameraDrive::Show() {
  int unused = 0;
  ShowView(isInTestDrive ? unused : lastCameraView);
}

}  // namespace game
