#include "game/presentation/camera_race.h"

#include "engine/graphics/rig.h"
#include "game/race/instantiate_cars.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(CameraRace)

void CameraRace::Started() {
  inst = this;
  isAnimationFinish = false;
  intro1->SetActive(true);
  intro1->Get<engine::Cutscene>()->Play();
}

void CameraRace::LateFrame() {
  auto& car = InstantiateCars::inst->playerCar;
  if (!car) return;
  auto scene = intro1->Get<engine::Cutscene>();
  if (!isAnimationFinish && scene->time >= scene->duration - 0.2f) {
    isAnimationFinish = true;
    cameraView = lastCameraView;
    intro1->SetActive(false);
  }
  float z = car->Position().z;
  runner->SetPosition({0, 0.5f, z - 0.75f});
  GMS::SetActiveSafe(finishRaceCamera, cameraView == 5);
  GMS::SetActiveSafe(automaticRaceCamera, cameraView == 1 || cameraView == 2);
  auto camera = automaticRaceCamera->GetInChildren<engine::VirtualCamera>();
  camera->pathPosition = z / camera->PathLength() * camera->PathMaximum();
}

}  // namespace game
