#include "game/race/race_solo_finish.h"

#include <algorithm>

#include "game/car/car_controle_script.h"
#include "game/car/car_nitro.h"
#include "game/presentation/cameras/camera_drive.h"
#include "game/presentation/game_sounds.h"
#include "game/race/hud/comment_panel.h"
#include "game/race/race.h"
#include "game/race/race_finish.h"
#include "game/race/race_solo.h"
#include "game/race/results/results_solo.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(RaceSoloFinish)

void RaceSoloFinish::Destroyed() { RaceFinish::stopCars = false; }

void RaceSoloFinish::Frame() {
  if (RaceSolo::challengeFinish) return;
  constexpr float kSecondsAhead = 0.35f, kFarthest = 80, kNearest = 10;
  auto& car = *CarControleScript::carScript;
  float line = RaceSolo::inst->distance,
        ahead = std::clamp(car.carSpeed * kSecondsAhead, kNearest, kFarthest);
  if (car.object().Position().z > line - ahead) WaitAtLine();
}

void RaceSoloFinish::WaitAtLine() {
  if (std::exchange(cameraAtLine, true)) return;
  CameraDrive::inst->cameraView = CameraDrive::kFinish;
  windParticle->SetActive(false);
}

void RaceSoloFinish::EndRun(int outcomeComment) {
  WaitAtLine();
  GameSounds::PlayerFinishSound();
  CommentPanel::WhoWonComment(outcomeComment);
  if (GMS::newPersonalBest || GMS::newCarBest) CommentPanel::PersonalBest(GMS::newPersonalBest ? 0 : 1);
  ResultsSolo::inst->Book();
  Run(Finish());
}

engine::Sequence RaceSoloFinish::Finish() {
  co_await GMS::secondDelay;
  Race::finish = true;
  if (CarNitro::nitroOn) CarNitro::inst->NitroActivated();
  co_await GMS::twoSecondDelay;
  ResultsSolo::inst->StartFunction();
  co_await GMS::secondDelay;
  RaceFinish::StopCars();
  co_await GMS::frameDelay;
  FinishPosition();
}

void RaceSoloFinish::FinishPosition() {
  auto& car = CarControleScript::carScript->object();
  auto place = playerWinPosition->Position();
  place.y = car.Position().y;
  car.SetPosition(place);
  car.SetRotation(playerWinPosition->Rotation());
  CameraDrive::inst->cameraView = CameraDrive::kResults;
}

}  // namespace game
