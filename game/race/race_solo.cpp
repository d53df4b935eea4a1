#include "game/race/race_solo.h"

#include "game/car/car_controle_script.h"
#include "game/presentation/cameras/my_camera_rig_script.h"
#include "game/presentation/game_sounds.h"
#include "game/race/race.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(RaceSolo)

void RaceSolo::Created() {
  inst = this;
  challengeFinish = false;
}

void RaceSolo::Started() {
  distance = GMS::distance;
  MyCameraRigScript::inst->PlayIntroAnimation();
}

void RaceSolo::Frame() {
  auto& car = *CarControleScript::carScript;
  if (challengeFinish || car.object().Position().z < distance) return;
  challengeFinish = car.carFinish = true;
  GameSounds::inst->PlayerFinishSound();
  Run(Finish());
}

engine::Sequence RaceSolo::Finish() {
  co_await GMS::twoSecondDelay;
  Race::Leave();
}

}  // namespace game
