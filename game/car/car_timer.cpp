#include "game/car/car_timer.h"

#include <algorithm>

#include "engine/core/clock.h"
#include "game/car/car_controle_script.h"
#include "game/car/race_time.h"
#include "game/online/race/multiplayer_cars.h"
#include "game/race/hud/comment_panel.h"
#include "game/race/hud/top_panel_race.h"
#include "game/race/race.h"
#include "game/race/race_finish.h"
#include "game/race/solo_challenge.h"
#include "game/records/car_upgrades.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(CarTimer)
BEHAVIOUR(CarTimerReaction)
BEHAVIOUR(CarTimerTo100)

using engine::Clock;

namespace {

constexpr float kShortest = 0.001f, kLongest = 59.999f;

// The car that is timed, and the state that an online car sends to the other device.
Drivetrain& TimedCar() {
  if (GMS::isMultiPlayer) return *MultiplayerCars::playerCarControleScript;
  return *CarControleScript::carScript;
}
PlayerCarSetUp* OnlineState() {
  return GMS::isMultiPlayer ? &MultiplayerCars::playerCarControleScript->state : nullptr;
}

void Show(float seconds) {
  if (!TopPanelRace::inst) return;
  auto& text = GMS::isMultiPlayer && TopPanelRace::inst->multiplayerTimerText
                   ? TopPanelRace::inst->multiplayerTimerText
                   : TopPanelRace::inst->timerText;
  text->text = seconds > kLongest ? "59:999" : GMS::Format(seconds);
}

float Best(float CarUpgrades::*time) {
  float best = CarUpgrades::Of(0).*time;
  for (int car = 1; car <= kCatalogueCars; ++car) best = std::min(best, CarUpgrades::Of(car).*time);
  return best;
}

float Fastest(float CarUpgrades::*speed) {
  float best = 0;
  for (int car = 0; car <= kCatalogueCars; ++car) best = std::max(best, CarUpgrades::Of(car).*speed);
  return best;
}

}  // namespace

void RunClock::Start() {
  if (running) return;
  running = true;
  startTime = Clock::time;
}

void RunClock::FollowSlowMotion() { startTime += Clock::deltaTime - RaceDeltaTime(); }

float RunClock::Read() const { return float(Clock::time - startTime) - GMS::pauseTime; }

// --- the records

RecordKind RecordKind::Time(bool ofQuarterMile) {
  if (ofQuarterMile) return {CarTimer::recordTime, &CarUpgrades::record, GMS::carBestRecord};
  return {CarTimer::recordTimeMile, &CarUpgrades::recordMile, GMS::carBestRecordMile};
}

RecordKind RecordKind::TrapSpeed(bool ofQuarterMile) {
  if (ofQuarterMile)
    return {CarTimer::recordTrapSpeed, &CarUpgrades::recordTrapSpeed, GMS::carBestTrapSpeed, true};
  return {CarTimer::recordTrapSpeedMile, &CarUpgrades::recordMileTrapSpeed, GMS::carBestMileTrapSpeed, true};
}

RecordKind RecordKind::Reaction() {
  return {CarTimerReaction::reactionRecord, &CarUpgrades::recordReaction, GMS::carBestReaction};
}

RecordKind RecordKind::To100() {
  return {CarTimerTo100::recordTo100, &CarUpgrades::recordTo100, GMS::carBestRecordTo100};
}

void RecordKind::Take(float value, int car) const {
  auto isBetter = [&](float than) { return isSpeed ? value > than : value < than; };
  if (isBetter(overall)) overall = value, holder = car;
  if (CarUpgrades::Has(car))
    if (float& best = CarUpgrades::Of(car).*own; isBetter(best)) best = value;
  GMS::SaveRecords();
}

// --- the race

void CarTimer::Created() {
  inst = this;
  playTime = 0;
}

void CarTimer::Disabled() { inst = nullptr; }

void CarTimer::Frame() {
  if (!clock.running) return;
  playTime += RaceDeltaTime();
  if (playTime == lastPlayTime) return;
  Show(playTime);
  lastPlayTime = playTime;
}

void CarTimer::StopTimer() {
  if (!clock.running) return;
  clock.running = false;
  // During slow motion the clock runs ahead of the car, so the summed race time is kept.
  if (!(GMS::race && RaceFinish::zoomHasBeenActivated)) playTime = clock.Read();

  Drivetrain& car = TimedCar();
  playTime = GMS::RegularizeTime(playTime, car.time, car.finishPosZ, car.posZ, GMS::distance);
  speedFinish = GMS::RegularizeSpeed(car.speedFinish, car.speed, car.finishPosZ, car.posZ, GMS::distance);
  if (auto* state = OnlineState()) {
    state->CarTimer = playTime;
    state->CarTrapSpeed = speedFinish;
    MultiplayerCars::playerCarControleScript->SendReliableEvents();
  }
  if (playTime <= kShortest)
    GMS::LogException(
        "version: " + std::to_string(GMS::versionNumber) +
        " -- is multiplayer: " + (GMS::isMultiPlayer ? "True" : "False") + " -- scene: " + GMS::sceneName +
        " -- pauseTime: " + std::to_string(GMS::pauseTime) +
        " -- pauseStartTime: " + std::to_string(GMS::pauseStartTime) +
        " -- startTime: " + std::to_string(clock.startTime) + " -- lastTime: " + std::to_string(car.time) +
        " -- timeTime: " + std::to_string(Clock::time) + " -- positionZ: " + std::to_string(car.finishPosZ) +
        " -- lastPositionZ: " + std::to_string(car.posZ));
  playTime = std::clamp(playTime, kShortest, kLongest);
  if (TopPanelRace::inst) TopPanelRace::inst->timerText->text = GMS::Format(playTime);
  CarRecords(GMS::CarToDisplay());
}

void CarTimer::CarRecords(int car) {
  auto time = RecordKind::Time(GMS::quarterMile);
  float personalBest = time.overall;
  if (playTime < carBest) GMS::newCarBest = true;
  if (playTime < personalBest) GMS::newPersonalBest = true;
  time.Take(playTime, car);
  RecordKind::TrapSpeed(GMS::quarterMile).Take(speedFinish, car);
}

void CarTimer::FilterTime(float& quarterMileTime, float& halfMileTime) {
  if (quarterMileTime <= kShortest) quarterMileTime = CarUpgrades::kNoRecord;
  if (halfMileTime <= 5) halfMileTime = CarUpgrades::kNoRecordMile;
}

void CarTimer::FixUnwantedTimes() {
  for (int car = 0; car <= kCatalogueCars; ++car)
    FilterTime(CarUpgrades::Of(car).record, CarUpgrades::Of(car).recordMile);
  recordTime = GetBestQuarterMileTimeFromScripts();
  recordTimeMile = GetBestHalfMileTimeFromScripts();
}

float CarTimer::GetBestQuarterMileTimeFromScripts() { return Best(&CarUpgrades::record); }
float CarTimer::GetBestHalfMileTimeFromScripts() { return Best(&CarUpgrades::recordMile); }
float CarTimer::GetBestQuarterMileTrapSpeedFromScripts() { return Fastest(&CarUpgrades::recordTrapSpeed); }
float CarTimer::GetBestHalfMileTrapSpeedFromScripts() { return Fastest(&CarUpgrades::recordMileTrapSpeed); }

// --- the reaction

void CarTimerReaction::Created() {
  inst = this;
  playTime1 = falseStartplayTime = 0;
}

void CarTimerReaction::Disabled() { inst = nullptr; }

void CarTimerReaction::Frame() {
  if (reaction.running) playTime1 = reaction.Read();
  if (!falseStart.running) return;
  falseStartplayTime = falseStart.Read();
  if (auto* state = OnlineState()) state->CarFalseStartTimer = falseStartplayTime;
}

void CarTimerReaction::StopTimerReaction() {
  if (!reaction.running) return;
  reaction.running = false;
  Drivetrain& car = TimedCar();
  playTime1 =
      GMS::RegularizeTime(reaction.Read(), car.timeReaction, car.reactionFinishPosZ, car.posZReaction, 0.02f);
  CommentPanel::ReactionComment(car.launchPerformance, playTime1, car.launchRpm);
  if (auto* state = OnlineState()) state->CarReactionTimer = playTime1;
  playTime1 = std::clamp(playTime1, kShortest, 9.999f);
  RecordKind::Reaction().Take(playTime1, GMS::CarToDisplay());
}

void CarTimerReaction::StopTimerFalseStart() {
  if (!falseStart.running) return;
  falseStart.running = false;
  falseStartplayTime = falseStart.Read();
  CommentPanel::ReactionComment(-1, falseStartplayTime, TimedCar().launchRpm);
}

// --- to 100 km/h

void CarTimerTo100::Created() {
  inst = this;
  playTime = 0;
}

void CarTimerTo100::Disabled() { inst = nullptr; }

void CarTimerTo100::Frame() {
  if (!clock.running) return;
  clock.FollowSlowMotion();
  playTime = clock.Read();
  if (SoloChallenge::Is(SoloChallenge::kTo100)) Show(playTime);
}

void CarTimerTo100::StopTimer() {
  if (!clock.running) return;
  clock.running = false;
  Drivetrain& car = TimedCar();
  playTime =
      GMS::RegularizeTimeTo100(clock.Read(), car.timeTo100, car.accelerationSpeedFinish, car.speedTo100);
  if (auto* state = OnlineState()) state->CarAccelerationTimer = playTime;
  playTime = std::clamp(playTime, kShortest, 19.999f);
  if (SoloChallenge::Is(SoloChallenge::kTo100)) Show(playTime);
  RecordKind::To100().Take(playTime, GMS::CarToDisplay());
}

void CarTimerTo100::FilterTime(float& timeTo100) {
  if (timeTo100 <= kShortest) timeTo100 = CarUpgrades::kNoRecordTo100;
}

void CarTimerTo100::FixUnwantedTimes() {
  for (int car = 0; car <= kCatalogueCars; ++car) FilterTime(CarUpgrades::Of(car).recordTo100);
  recordTo100 = GetBestTimeTo100FromScripts();
}

float CarTimerTo100::GetBestTimeTo100FromScripts() { return Best(&CarUpgrades::recordTo100); }

}  // namespace game
