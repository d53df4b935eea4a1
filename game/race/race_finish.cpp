#include "game/race/race_finish.h"

#include <algorithm>
#include <cmath>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "game/car/car_controle_script.h"
#include "game/car/car_timer.h"
#include "game/car/cars_in_play.h"
#include "game/hub/shared/black_screen.h"
#include "game/online/race/car_multiplayer_nitro.h"
#include "game/online/race/multiplayer_cars.h"
#include "game/online/race/multiplayer_results.h"
#include "game/opponent/computer_controle_script.h"
#include "game/opponent/computer_timer.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/presentation/cameras/my_camera_rig_script.h"
#include "game/presentation/game_sounds.h"
#include "game/race/race.h"
#include "game/race/results/event_result.h"
#include "game/race/results/results.h"
#include "game/state/gms.h"
#include "game/tutorial/tutorial_race_panel.h"

namespace game {
BEHAVIOUR(RaceFinish)

using engine::Clock;

namespace {
constexpr float kSuspense = 2;  // s from the player's finish to the decision

// Returns the time from the last sample to the line, at the car's speed and acceleration in that sample.
float TimeToLine(const Drivetrain& car) {
  float way = GMS::distance - car.posZ, speed = car.speed * kMetersPerSecond;
  return 2 * way / (speed + std::sqrt(std::max(speed * speed + 2 * car.lastCarAcceleration * way, 0.f)));
}
float PlaceAfter(const Drivetrain& car, float time) {
  return car.posZ + car.speed * kMetersPerSecond * time + 0.5f * car.lastCarAcceleration * time * time;
}
}  // namespace

void RaceFinish::Created() { inst = this; }

void RaceFinish::Started() {
  zoomHasBeenActivated = isZoomFinishOn = winner = winnerByTime = winnerByDistance = false;
}

void RaceFinish::Disabled() {
  GMS::myZoomTimeScale = 1;
  zoomHasBeenActivated = false;
}

// Closing the window decides a race that has faded in: whoever isn't over the line yet has lost it.
void RaceFinish::Quitting() {
  auto* player = PlayerModel();
  if (GMS::isMultiPlayer) return EndEarly(RaceEnd::kPlayerLeft);
  if (!player || GMS::loading) return;
  if (player->carFinish) return Decide();
  if (!BlackScreen::isFinish || TutorialRacePanel::IsObligatory()) return;
  EventResult::Book(false);
  GMS::SaveProgress();
}

bool RaceFinish::Car::HasFinished() const { return isThere() && model->carFinish; }

void RaceFinish::LateFrame() {
  Car player{PlayerCar(), PlayerModel()}, computer{OpponentCar(), OpponentModel()};
  if (!player.isThere() || !(computer.isThere() || GMS::isMultiPlayer)) return;

  checkDistance = std::clamp(GMS::distance - player.model->carSpeed * checkDistanceFinishRatio,
                             GMS::distance - 80, GMS::distance - 10);
  if (Race::christmasStart && computer.isThere()) ZoomFinish(player, computer);

  GMS::isMultiPlayer ? MultiplayerGame(player, computer) : RegularGame(player, computer);
  if (player.HasFinished()) waitToDisplayWhoWon += Clock::deltaTime;
  WatchLine(player, computer);
}

// The race counts as soon as both are over the line. The frame in which the first one gets there still
// settles their places.
void RaceFinish::RegularGame(const Car& player, const Car& computer) {
  bool hasWaited = waitToDisplayWhoWon > kSuspense;
  if (hasWaited || (waitToDisplayWhoWon > 0 && computer.HasFinished())) Decide();
  if (hasWaited) Race::inst->DisplayWhoWon();
  if (isEnded && player.HasFinished() && computer.HasFinished()) CameraResult(player, computer);
}

void RaceFinish::Decide() {
  if (std::exchange(isDecided, true)) return;
  Results::StopOpponent();
  WhoWon();
  Results::inst->Book();
}

// Online, a car may get its results without having finished.
void RaceFinish::MultiplayerGame(const Car& player, const Car& computer) {
  if (player.HasFinished() && computer.HasFinished()) StartFinishMultiplayer();
  if (isEnded) CameraResult(player, computer);
}

void RaceFinish::StartFinishMultiplayer() {
  if (!std::exchange(bothCarsFinisedOnlyOnce, true)) Run(FinishMultiplayer());
}

void RaceFinish::WatchLine(const Car& player, const Car& computer) {
  if (!computerOver && computer.isThere() && computer.Z() >= GMS::distance) {
    computerOver = true;
    GameSounds::PlayerFinishSound();
  }
  if (player.Z() > checkDistance && !Race::finish && !isZoomFinishOn) WaitAtLine();
  if (playerOver || player.Z() < GMS::distance || (isZoomFinishOn && !GMS::isMultiPlayer)) return;
  playerOver = true;
  GameSounds::PlayerFinishSound();
  if (GMS::isMultiPlayer) {
    Race::finish = true;
    StopNitro();  // The challenger may take a while.
  } else {
    Run(Finish());
  }
}

void RaceFinish::WaitAtLine() {
  if (cameraAtLine) return;
  cameraAtLine = true;
  CameraRace::inst->cameraView = CameraRace::kFinish;
  windParticle->SetActive(false);
}

// A close finish runs in slow motion. Only the race time slows down, not the engine's clock.
void RaceFinish::ZoomFinish(const Car& player, const Car& computer) {
  constexpr float kSecondsAhead = 0.15f, kClose = 5, kOver = 1;
  // A car that only creeps over the line must not hold up the results.
  if (std::min(player.Z(), computer.Z()) >= GMS::distance + kOver || waitToDisplayWhoWon > kSuspense) {
    GMS::myZoomTimeScale = engine::MoveTowards(GMS::myZoomTimeScale, 1, Clock::deltaTime);
    isZoomFinishOn = false;
    zoomRatio = 1;
    return;
  }
  const Car& leader = player.Z() > computer.Z() ? player : computer;
  float ahead = leader.model->carSpeed * kSecondsAhead;
  if (!isZoomFinishOn) {
    computerProximity = std::abs(player.Z() - computer.Z());
    float left = GMS::distance - leader.Z();
    // So shortly before the line that its camera would only whip past the cars, it doesn't begin any more.
    if (left >= ahead || left < ahead / 2 || computerProximity >= kClose) return;
    distanceMinus = left;
    isZoomFinishOn = zoomHasBeenActivated = true;
    CameraRace::inst->cameraView = CameraRace::kZoomFinish;
  }
  float slow = 0.02f * computerProximity + 1 / (ahead / 3.6f);
  GMS::myZoomTimeScale =
      std::clamp(engine::Lerp(GMS::myZoomTimeScale, slow, Clock::deltaTime * 3.6f), 0.1f, 1.f);
  zoomRatio = 1 - (GMS::distance - leader.Z()) / distanceMinus;
}

void RaceFinish::StopNitro() {
  if (CarNitro::nitroOn) CarNitro::inst->NitroActivated();
  if (CarMultiplayerNitro::nitroOn) CarMultiplayerNitro::inst->NitroActivated();
}

engine::Sequence RaceFinish::Finish() {
  GMS::myZoomTimeScale = 1;
  StopNitro();
  co_await GMS::secondDelay;
  Race::finish = true;
  co_await GMS::twoSecondDelay;
  if (GMS::isMultiPlayer)
    MultiplayerResults::inst->StartFunction();
  else
    Results::inst->StartFunction();
  co_await GMS::secondDelay;
  StopCars();
  co_await GMS::frameDelay;
  isEnded = true;
}

engine::Sequence RaceFinish::FinishMultiplayer() {
  co_await engine::Until([] { return inst && inst->HaveBothTold(); });
  WhoWonMultiplayer(RaceEnd::kTimeOver);
  Race::inst->DisplayWhoWonMultiplayer();
  co_await Finish();
}

void RaceFinish::RaceMultiplayerTimerDone() {
  engine::Log::Info("The finish countdown has run out");
  auto& car = *MultiplayerCars::playerCarControleScript;
  if (!car.carFinish) {
    windParticle->SetActive(false);
    Race::finish = true;
    StopNitro();
    car.canCheckForSpeedRecord = false;
    CarTimer::inst->AbandonTimer();
    car.SendReliableEvents();
  }
  StartFinishMultiplayer();
}

void RaceFinish::WhoWon() {
  if (!GMS::raceByTime) {
    winner = !Race::falseStartOn && CarControleScript::progression >= ComputerControleScript::progression;
    return;
  }
  winner = CarTimer::playTime <= ComputerTimer::playTime;
}

bool RaceFinish::HaveBothTold() const {
  return readyToShowWinner && MultiplayerCars::playerCarControleScript->HasToldResult();
}

// Works out who has won, and books it.
void RaceFinish::WhoWonMultiplayer(RaceEnd end) {
  auto& player = MultiplayerCars::playerCarControleScript;
  auto& other = MultiplayerCars::computerCarControleScript;
  winnerByTime = winnerByDistance = winner = false;
  if (!other) return;
  isDecided = true;
  // Both devices agree on these times, while the other car's position is only approximate.
  auto known = [](const CarControleMultiplayerScript& car, float time) {
    return KnownRun{car.carFinish, car.carFalseStart, time, car.SinceGreen(time)};
  };
  auto own = known(*player, CarTimer::playTime), his = known(*other, other->carTimerMultiplayer);
  // For the challenger there is no finish that he hasn't been told.
  own.hasFinished &= !Network::IsLineDead() || player->HasToldResult();
  auto verdict = Judge(end, own, his);
  winnerByTime = verdict.byTime;
  winnerByDistance = verdict.byDistance;
  winner = winnerByTime || winnerByDistance;

  // In a close finish the later car is over the line before it hears of the first one.
  auto place = [](const CarControleMultiplayerScript& car, float late) {
    if (late <= 0) return GMS::distance;
    if (car.progression < GMS::distance) return car.progression;
    return std::max(GMS::distance - late * car.state.CarTrapSpeed * kMetersPerSecond, 0.f);
  };
  if (own.hasFinished && his.hasFinished) {
    player->progression = place(*player, own.sinceGreen - his.sinceGreen);
    other->progression = place(*other, his.sinceGreen - own.sinceGreen);
  }
  MultiplayerResults::inst->Book(verdict.hasPoints);
}

// Before green there is nothing to win.
void RaceFinish::EndEarly(RaceEnd end) {
  if (Race::christmasEnded && !isDecided) WhoWonMultiplayer(end);
}

void RaceFinish::WhoWonProgression() {
  const Drivetrain &player = *CarControleScript::carScript,
                   &computer = *ComputerControleScript::computerScript;
  float playerTime = TimeToLine(player), computerTime = TimeToLine(computer);
  CarControleScript::progression = ComputerControleScript::progression = GMS::distance;
  // Rounding must not put the later car ahead.
  auto behind = [](float place, const char* error) {
    if (place > GMS::distance) engine::Log::Error(error);
    return place < GMS::distance ? place : GMS::distance - 0.001f;
  };
  if (playerTime < computerTime)
    ComputerControleScript::progression = behind(
        PlaceAfter(computer, playerTime), "Mauvais calcul, le player devrai gagner le computer en distance");
  else if (computerTime < playerTime)
    CarControleScript::progression = behind(
        PlaceAfter(player, computerTime), "Mauvais calcul, le computer devrai gagner le player en distance");
}

void RaceFinish::StopCars() {
  stopCars = true;
  for (Drivetrain* car : {PlayerModel(), OpponentModel()}) {
    if (!car) continue;
    car->canCheckForSpeedRecord = false;
    car->currentSpeed = car->carSpeed = car->wheelRotationPerSeconds = car->driveWheelRotationPerSeconds = 0;
    car->gear = 1;
    car->rpm = car->idle;
  }
  auto& computer = ComputerControleScript::computerScript;
  if (computer && !GMS::isMultiPlayer) computer->CarFinish();
}

void RaceFinish::CameraResult(const Car& player, const Car& computer) {
  if (std::exchange(isPlaced, true)) return;
  auto put = [](const Car& car, const engine::Object& place) {
    if (!car.body) return;
    auto at = place.Position();
    at.y = car.body->Position().y;
    car.body->SetPosition(at);
    car.body->SetRotation(place.Rotation());
  };
  bool isRight = MyCameraRigScript::IsRightSide();
  put(player, isRight ? *playerWinPosition : *computerWinPosition);
  put(computer, isRight ? *computerLosePosition : *playerLosePosition);
  CameraRace::inst->cameraView = CameraRace::kResults;
}

}  // namespace game
