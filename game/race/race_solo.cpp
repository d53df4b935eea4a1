#include "game/race/race_solo.h"

#include <algorithm>
#include <cmath>

#include "engine/core/clock.h"
#include "engine/graphics/camera.h"
#include "engine/ui/widgets.h"
#include "game/car/car_controle_script.h"
#include "game/car/car_timer.h"
#include "game/career/main_menu.h"
#include "game/career/map_event.h"
#include "game/career/solo_challenge_panel.h"
#include "game/hub/shared/black_screen.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/models/strip.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/presentation/cameras/my_camera_rig_script.h"
#include "game/race/hud/top_panel_race.h"
#include "game/race/race.h"
#include "game/race/race_solo_finish.h"
#include "game/race/results/results_solo.h"
#include "game/race/solo_challenge.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(RaceSolo)

using Challenge = SoloChallenge;
using engine::Clock;

void RaceSolo::Reset() {
  startChallenge = challengeFinish = challengeCompleted = false;
  Race::finish = Race::isFinishingRace = Race::resultsPanelOn = CameraRace::isAnimationFinish = false;
}

void RaceSolo::Created() {
  inst = this;
  Reset();
  if (!MainMenu::IsSoloChallenge()) MainMenu::menuTimeAttack = true;  // The scene was started directly.
  challenge = MapEvent::Entered().solo;
}

// A run is lost if the window is closed before its end.
void RaceSolo::Quitting() {
  if (!GMS::loading && BlackScreen::isFinish && !challengeFinish) ResultsSolo::inst->Book();
}

void RaceSolo::Destroyed() { Reset(); }

void RaceSolo::Started() {
  engine::Interface::dragThreshold = float(GMS::eventDragRatio);
  bool isSpeed = challenge->measure == Challenge::kSpeed;
  distance = isSpeed ? SpeedAttackPanel::distanceForSpeed : GMS::distance;
  timeToBeat = isSpeed ? 0 : challenge->target;
  targetText->icon = ColorsAndSprites::gameModeIconSprites[isSpeed ? 2 : 0];
  if (Strip::inst) Strip::inst->SetDistance(distance);
  MyCameraRigScript::inst->PlayIntroAnimation();
}

void RaceSolo::Refreshed() {
  targetTitleText->text = challenge->Title();
  playerNameText->text = GMS::PlayerNameShown();
  targetText->text = challenge->Text(challenge->target);
}

void RaceSolo::Frame() {
  if (GMS::loading || !BlackScreen::isFinish) return;
  startMessageText->color.a = 1 - std::abs(std::fmod(glow += Clock::deltaTime, 2.f) - 1);
  GMS::SetActiveSafe(runner, IsRunning());
  GMS::SetActiveSafe(secondsStrip, IsRunning());
  GMS::SetActiveSafe(startMessage, CameraRace::isAnimationFinish && !startChallenge);
  if (!CameraRace::isAnimationFinish) return;
  GMS::TranslatePanel(startPanel, GMS::topPanelPosition, GMS::zeroPosition, !startChallenge, true,
                      GMS::upDownPanelSpeed);

  auto& car = *CarControleScript::carScript;
  float z = car.object().Position().z;
  if (IsRunning()) playTime += Clock::deltaTime;
  if (!startChallenge && z > CarControleScript::kStartLine) Launch();
  if (IsRunning()) Watch(car, z);
  if (!challengeFinish) return;
  car.carFinish = true;
  car.canCheckForSpeedRecord = false;
}

void RaceSolo::Launch() {
  startChallenge = true;
  if (challenge->measure == Challenge::kTime) CarTimer::inst->StartTimer();
  if (challenge->measure == Challenge::kTo100) CarTimerTo100::inst->StartTimer();
}

// Stores the last sample before the end in the car. The timers interpolate the exact moment from it.
void RaceSolo::Watch(Drivetrain& car, float z) {
  bool isOver = z >= distance;
  if (challenge->measure == Challenge::kTo100) isOver |= car.carSpeed >= 100;
  if (challenge->measure == Challenge::kSpeed)
    isOver |= engine::RoundHalfEven(car.carSpeed) >= challenge->target;
  if (isOver) {
    challengeCompleted = Finish(car, z);
    challengeFinish = true;
    challengeCompleted ? RaceSoloFinish::inst->ChallengeCompleted() : RaceSoloFinish::inst->ChallengeFinish();
    return;
  }
  car.posZ = z;
  car.time = CarTimer::inst->GetLastTime();
  car.timeTo100 = CarTimerTo100::inst->GetLastTime();
  car.speed = car.speedTo100 = car.carSpeed;
}

bool RaceSolo::Finish(Drivetrain& car, float z) {
  if (challenge->measure == Challenge::kSpeed) {
    bool isReached = z < distance;
    // The target is reached by rounded km/h. In mph the same speed could read lower than the target.
    trapSpeed = isReached ? std::max(car.carSpeed, challenge->target)
                          : GMS::RegularizeSpeed(car.carSpeed, car.speed, z, car.posZ, distance);
    return isReached || trapSpeed >= challenge->target;
  }
  if (challenge->measure == Challenge::kTime) {
    car.finishPosZ = z;
    car.speedFinish = car.carSpeed;
    CarTimer::inst->StopTimer();
    playTime = CarTimer::playTime;
  } else if (car.carSpeed < 100) {
    CarTimerTo100::inst->AbandonTimer();
    playTime = CarTimerTo100::playTime;
    return false;
  } else {
    car.accelerationSpeedFinish = car.carSpeed;
    CarTimerTo100::inst->StopTimer();
    playTime = CarTimerTo100::playTime;
  }
  return playTime <= timeToBeat;
}

// In a time challenge the ghost covers the distance in the target time. Otherwise it stays ahead of the car.
void RaceSolo::LateFrame() {
  if (!IsRunning() || !CameraRace::isAnimationFinish) return;
  auto& car = *CarControleScript::carScript;
  auto place = runner->Position();
  if (challenge->measure == Challenge::kTime) {
    timer += Clock::deltaTime / timeToBeat;
    place.z = distance * std::min(timer, 1.f);
  } else {
    constexpr float kAhead = 10;
    place.z = car.object().Position().z + kAhead;
  }
  runner->SetPosition(place);

  float left = challenge->target - (challenge->measure == Challenge::kTime    ? CarTimer::playTime
                                    : challenge->measure == Challenge::kTo100 ? CarTimerTo100::playTime
                                                                              : car.carSpeed);
  bool isTime = challenge->measure != Challenge::kSpeed;
  if (!isTime) TopPanelRace::inst->timerText->text = GMS::Format(playTime);
  targetDisplayWorld->text = isTime && left < 0 ? "+" + GMS::Format(-left) : challenge->Text(left);
  targetDisplayWorld->color = left > 0.25f * timeToBeat ? ColorsAndSprites::white : ColorsAndSprites::red;
}

}  // namespace game
