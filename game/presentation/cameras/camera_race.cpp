#include "game/presentation/cameras/camera_race.h"

#include <algorithm>
#include <cmath>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "game/car/cars_in_play.h"
#include "game/car/drivetrain.h"
#include "game/hub/shared/black_screen.h"
#include "game/presentation/cameras/my_camera_rig_script.h"
#include "game/race/race_finish.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(CameraRace, ChangeCameraBlackScreen, WaitForResultCamera)

using engine::Clock;
using engine::Vec3;

void CameraRace::Created() { inst = this; }

void CameraRace::Started() {
  cameraView = kIntro;
  isAnimationFinish = false;
}

void CameraRace::Disabled() {
  isAnimationFinish = false;
  StopAll();
}

void CameraRace::AnimationFinish() {
  isAnimationFinish = true;
  cameraView = lastCameraView;
  CameraAngleView();  // Otherwise another camera would be seen for a frame.
}

void CameraRace::ChangeCameraBlackScreen() { BlackScreen::inst->CameraChange(); }

void CameraRace::LateFrame() {
  auto player = PlayerCar(), opponent = OpponentCar();
  if (!player || (GMS::isMultiPlayer && !opponent)) return;
  CameraAngleView();
  if (!GMS::pause && opponent) MoveRunner(player->Position(), opponent->Position());
}

// The further the cars are apart, the more the chase camera moves to the middle, up, and towards the one
// behind.
void CameraRace::CameraAngleView() {
  auto player = PlayerCar(), opponent = OpponentCar();
  if (player && opponent && PlayerModel() && OpponentModel()) {
    auto& rig = *MyCameraRigScript::inst;
    float gap = player->Position().z - opponent->Position().z, most = std::abs(gap) * 0.065f;
    float speedGap = PlayerModel()->carSpeed - OpponentModel()->carSpeed;
    rig.autoCamOffsetX = engine::MoveTowards(0, -rig.defaultAutoCamX, most);
    rig.autoCamOffsetY = engine::MoveTowards(0, 0.75f, most);
    rig.autoCamOffsetZ = engine::Lerp(rig.autoCamOffsetZ, gap * 0.5f, Clock::deltaTime * std::abs(speedGap));
  }
  ShowView(lastCameraView);
  if (cameraView == kZoomFinish && !zoomFinishOnlyOnce) {
    zoomFinishOnlyOnce = true;
    Run(ZoomFinishCoroutine());
  }
}

void CameraRace::MoveRunner(Vec3 playerPos, Vec3 computerPos) {
  constexpr float kBehind = 3.5f, kAhead = 3;
  if (cameraView != kZoomFinish) {
    float middle = (playerPos.z + computerPos.z) / 2 - 0.75f;
    float z = playerPos.z >= RaceFinish::inst->checkDistance ? playerPos.z : middle;
    runnerPos = {(playerPos.x - computerPos.x) * 0.5f - playerPos.x, runnerHeight,
                 std::clamp(z, playerPos.z - kBehind, playerPos.z + kAhead)};
    runner->SetPosition(runnerPos);
    return;
  }
  runnerPos.z = std::max(playerPos.z, computerPos.z);
  Vec3 place =
      returningFromZoom ? runnerPos : engine::Lerp(runner->Position(), runnerPos, RaceFinish::zoomRatio);
  if (place.z < playerPos.z) {
    place.z = playerPos.z;
    engine::Log::Info("runner is getting behind player");
  }
  runner->SetPosition(place);
}

engine::Sequence CameraRace::ZoomFinishCoroutine() {
  auto& rig = *MyCameraRigScript::inst;
  rig.TurnOffFinishRaceCamera();
  rig.TurnOnZoomFinishCamera();
  co_await engine::Until([] {
    auto player = PlayerCar(), opponent = OpponentCar();
    return player && opponent && std::min(player->Position().z, opponent->Position().z) > GMS::distance + 1;
  });
  returningFromZoom = true;
  followPlayerFromZoom = PlayerCar()->Position().z > OpponentCar()->Position().z;
  MyCameraRigScript::inst->TurnOffZoomFinishCamera();
  MyCameraRigScript::inst->TurnOnFinishRaceCamera();
}

}  // namespace game
