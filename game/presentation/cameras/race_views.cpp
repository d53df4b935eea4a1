#include "game/presentation/cameras/race_views.h"

#include "engine/core/clock.h"
#include "game/presentation/cameras/camera_rotate.h"
#include "game/presentation/cameras/my_camera_rig_script.h"
#include "game/race/race.h"
#include "game/state/gms.h"

namespace game {

void RaceViews::ShowView(int& lastCameraView) {
  constexpr float kBeforeResults = 1.5f;
  auto& rig = *MyCameraRigScript::inst;
  auto orbit = CameraRotate::inst;
  if (cameraView == kZoomFinish) return;

  if (orbit) orbit->SetEnabled(cameraView == kOrbit);
  if (cameraView == kOrbit || cameraView == kAutomatic) lastCameraView = cameraView;
  if (cameraView == kAutomatic) {
    rig.TurnOnAutomaticRaceCamera();
    if (orbit) orbit->ResetLens();
  } else {
    rig.TurnOffAutomaticRaceCamera();
  }
  if (cameraView == kFinish) {
    rig.TurnOnFinishRaceCamera();
    Race::isFinishingRace = true;
  } else if (cameraView != kResults) {
    rig.TurnOffFinishRaceCamera();
  }
  if (cameraView != kResults) return;
  if (!std::exchange(camResultsOnlyOnce, true)) ShowResults();
  waitForResultCamera += engine::Clock::deltaTime;
  if (waitForResultCamera > kBeforeResults) GMS::canCheckForResult = true;
}

void RaceViews::ShowResults() {
  auto& rig = *MyCameraRigScript::inst;
  rig.TurnOffFinishRaceCamera();
  if (GMS::race && GMS::aTutorialIsOn)
    rig.TurnOnResultCamera();
  else
    rig.TurnOnResultsPlayableDirector();
}

engine::Sequence RaceViews::WaitForResultCamera() {
  ShowResults();
  co_await GMS::secondDelay;
  co_await GMS::halfSecondDelay;
  GMS::canCheckForResult = true;
}

}  // namespace game
