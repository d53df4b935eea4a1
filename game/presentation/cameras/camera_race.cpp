#include "game/presentation/cameras/camera_race.h"

#include <algorithm>
#include <cmath>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "game/car/cars_in_play.h"
#include "game/car/drivetrain.h"
#include "game/presentation/cameras/my_camera_rig_script.h"
#include "game/race/race_finish.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(CameraRace)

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
  CameraAngleView();  // at once: nothing else may be seen for a frame
}

void CameraRace::LateFrame() {
  auto player = PlayerCar(), opponent = OpponentCar();
  if (!player || (GMS::isMultiPlayer && !opponent)) return;
  CameraAngleView();
  if (!GMS::pause && opponent) MoveRunner(player->Position(), opponent->Position());
}

// The further the cars are apart, the more the chase moves to the middle, up, and towards the one behind.
void CameraRace::CameraAngleView() {
  auto player = PlayerCar(), opponent = OpponentCar();
  if (player && opponent && PlayerModel() && OpponentModel()) {
    auto& rig = *MyCameraRigScript::inst;
    float gap = player->Position().z - opponent->Position().z, most = std::abs(gap) * 0.065f;
    float speedGap = PlayerModel()->carSpeed - OpponentModel()->carSpeed;
    rig.autoCamOffset = {
        engine::MoveTowards(0, -rig.defaultAutoCamX, most), engine::MoveTowards(0, 0.75f, most),
        engine::Lerp(rig.autoCamOffset.z, gap * 0.5f, Clock::deltaTime * std::abs(speedGap))};
  }
  ShowView(lastCameraView);
  if (cameraView == kZoomFinish && !zoomFinishOnlyOnce) {
    zoomFinishOnlyOnce = true;
    Run(ZoomFinishCoroutine());
  }
}

void CameraRace::MoveRunner(Vec3 player, Vec3 opponent) {
  constexpr float kBehind = 3.5f, kAhead = 3;
  if (cameraView != kZoomFinish) {
    float middle = (player.z + opponent.z) / 2 - 0.75f;
    float z = player.z >= RaceFinish::inst->checkDistance ? player.z : middle;
    runnerPos = {(player.x - opponent.x) * 0.5f - player.x, runnerHeight,
                 std::clamp(z, player.z - kBehind, player.z + kAhead)};
    runner->SetPosition(runnerPos);
    return;
  }
  runnerPos.z = std::max(player.z, opponent.z);
  Vec3 place =
      returningFromZoom ? runnerPos : engine::Lerp(runner->Position(), runnerPos, RaceFinish::zoomRatio);
  place.z = std::max(place.z, player.z);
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
  MyCameraRigScript::inst->TurnOffZoomFinishCamera();
  MyCameraRigScript::inst->TurnOnFinishRaceCamera();
}

}  // namespace game
