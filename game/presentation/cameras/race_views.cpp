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
  } else if (!resultsAreOn) {
    rig.TurnOffFinishRaceCamera();
  }
  if (cameraView != kResults) return rig.TurnOffResultCamera();
  if (!resultsAreOn) {
    resultsAreOn = true;
    if (GMS::race && GMS::aTutorialIsOn)
      rig.TurnOnResultCamera();
    else
      rig.TurnOnResultsPlayableDirector();
  }
  waitForResultCamera += engine::Clock::deltaTime;
  if (waitForResultCamera > kBeforeResults) GMS::canCheckForResult = true;
}

}  // namespace game
