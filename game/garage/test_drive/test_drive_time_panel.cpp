#include "game/garage/test_drive/test_drive_time_panel.h"

#include <algorithm>
#include <cmath>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "game/car/car_controle_script.h"
#include "game/car/car_timer.h"
#include "game/constants.h"
#include "game/garage/car_panel.h"
#include "game/garage/test_drive/car_test_specifications.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/presentation/game_sounds.h"
#include "game/race/hud/christmas_tree_panel.h"
#include "game/race/hud/comment_panel.h"
#include "game/race/race.h"
#include "game/records/car_upgrades.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"

namespace game {
BEHAVIOUR(TestDriveTimePanel, StartCountDownButton)

using engine::Clock;

namespace {
constexpr float kMoved = 0.02f;                          // m
constexpr float kShortest = 0.001f, kLongest = 59.999f;  // s

CarControleScript& DrivenCar() { return *CarControleScript::carScript; }
float CarPosition() { return DrivenCar().object().Position().z; }

// The board rounds a time, and the records cut it off. Just above a thousandth, both read the same.
float Measured(float time, float longest) {
  return std::clamp((std::round(time * 1000) + 0.05f) / 1000, kShortest, longest);
}

}  // namespace

std::string TestDriveTimePanel::Format(float time) {
  int milliseconds = int(std::lround(time * 1000)) % 60000;
  char text[16];
  std::snprintf(text, sizeof text, "%02d.%03d", milliseconds / 1000, milliseconds % 1000);
  return text;
}

// ---------------------------------------------------------------- the board

void TestDriveTimePanel::Created() {
  inst = this;
  object().rectangle->anchoredPosition = engine::Vec2(GMS::topPanelPosition);
  startTimerText->SetKey("StartTimer");
  ResetTimer();
}

void TestDriveTimePanel::Refreshed() {
  Titles();
  for (auto* row : {&quarterMile, &halfMile})
    if (row->playTime > 0) ShowResult(*row);
}

void TestDriveTimePanel::Titles() {
  std::string seconds = GMS::SpecUnitString(" s"), withSpeed = GMS::SpecUnitString(" s @ " + GMS::speedText);
  auto distance = [&](const char* metres, const char* miles) {
    return (GMS::kph ? metres + GMS::fullDistanceText : miles + Tr("mile")) + withSpeed;
  };
  reaction.title->text = Tr("Reaction") + seconds;
  timeTo100.title->text = GMS::generalAccelerationText + seconds;
  quarterMile.title->text = distance("402 ", "1/4 ");
  halfMile.title->text = distance("804 ", "1/2 ");
}

void TestDriveTimePanel::ResetTimer() {
  go = falseStart = christmasTreeStarted = christmasTreeEnded = Race::launch = false;
  startTime = 0;
  playTime = GMS::pauseTime = GMS::pauseStartTime = 0;
  ResetValues();
}

void TestDriveTimePanel::ResetValues() {
  timerValueText->text = "00:000";
  for (auto* row : rows) {
    row->isArmed = go;
    row->playTime = row->lastTime = 0;
    row->value->text = "--";
    row->value->color = ColorsAndSprites::timerColors[0];
    row->fill->color = ColorsAndSprites::timerColors[0];
    row->fill->fillAmount = 0;
  }
}

// ---------------------------------------------------------------- start

void TestDriveTimePanel::StartCountDownButton() {
  GameSounds::EntrySound();
  GMS::pause = false;
  Clock::timeScale = 1;
  ResetTimer();
  lastPosition = CarPosition();
  const std::pair<const char*, float> markers[] = {
      {"CheckerStart", 0}, {"CheckerQuarterMile", kQuarterMile}, {"CheckerHalfMile", kHalfMile}};
  for (auto& [name, metres] : markers)
    if (auto marker = engine::Object::FindByName(name))
      marker->SetPosition({0, 0.01f, lastPosition + metres});

  bool isWaiting = DrivenCar().carSpeed < 1 && DrivenCar().gear == 1;
  startTimerText->SetKey(isWaiting ? "Reset" : "StartTimer");
  Run(isWaiting ? StartCountDown() : PreRequisit());
}

engine::Sequence TestDriveTimePanel::PreRequisit() {
  auto& car = DrivenCar();
  car.canCheckForSpeedRecord = car.accelerate = false;
  car.currentSpeed = 0;
  car.gear = 1;
  startTimerButton->interactable = false;  // A second press would start a second countdown.
  CarTestSpecifications::resetAll = true;
  co_await GMS::halfSecondDelay;
  DrivenCar().canCheckForSpeedRecord = true;
  StartCountDownButton();
}

engine::Sequence TestDriveTimePanel::StartCountDown() {
  christmasTreeStarted = true;
  startTimerButton->interactable = false;
  ChristmasTreePanel::isChristmasTreeOn = true;
  co_await GMS::secondDelay;
  co_await ChristmasTreePanel::CountDown(&falseStart);
  if (!falseStart) StartTimer();
  christmasTreeEnded = true;
  startTimerButton->interactable = true;
  co_await GMS::secondDelay;
  ChristmasTreePanel::inst->ResetTree();
}

void TestDriveTimePanel::StartTimer() {
  if (startTime > 0) return;
  go = true;
  startTime = Clock::time;
  playTime = GMS::pauseTime = GMS::pauseStartTime = 0;
  ResetValues();
}

void TestDriveTimePanel::StopTimer() {
  if (!go) return;
  go = christmasTreeStarted = false;
  startTimerText->SetKey("StartTimer");
}

float TestDriveTimePanel::Elapsed() const { return float(Clock::time - startTime) - GMS::pauseTime; }

// ---------------------------------------------------------------- under way

void TestDriveTimePanel::Frame() {
  GMS::TranslatePanel(object().rectangle, GMS::topPanelPosition, GMS::zeroPosition,
                      CameraRace::isAnimationFinish && !GMS::cameraCheck && !CarPanel::showTabMenu, true,
                      GMS::upDownPanelSpeed);
  if (!christmasTreeStarted || !CarControleScript::carScript) return;
  float distance = CarPosition() - lastPosition;
  if (go && !GMS::pause) RunClock();
  if (distance > kMoved) {
    StartTimer();  // A false start also starts the clock.
    if (!christmasTreeEnded && !falseStart) {
      falseStart = true;
      ChristmasTreePanel::inst->ShowFalseStart();
    }
  }
  TakeReaction(distance);
  TakeDistance(quarterMile, kQuarterMile, distance);
  TakeTo100();
  TakeDistance(halfMile, kHalfMile, distance);
  FillAmount(distance);
}

void TestDriveTimePanel::RunClock() {
  playTime = std::min(playTime + Clock::deltaTime, kLongest);
  timerValueText->text = Format(playTime);
  if (playTime == kLongest) go = false;
}

void TestDriveTimePanel::TakeReaction(float distance) {
  auto& row = reaction;
  if (distance <= kMoved || !row.isArmed) {
    row.lastDistance = distance;
    row.lastTime = Elapsed();
    return;
  }
  row.isArmed = false;
  if (falseStart) {
    row.value->text = "N/A";
    for (auto* each : rows) each->value->color = ColorsAndSprites::timerColors[1];
    row.fill->color = ColorsAndSprites::timerColors[1];
    return CommentPanel::ReactionComment(-1, 0, DrivenCar().launchRpm);
  }
  engine::Log::Info("Clock = " + std::to_string(Clock::time));
  engine::Log::Info("startTime = " + std::to_string(startTime));
  engine::Log::Info("timeReaction = " + std::to_string(row.lastTime));
  row.playTime =
      Measured(GMS::RegularizeTime(Elapsed(), row.lastTime, distance, row.lastDistance, kMoved), 9.999f);
  row.value->text = Format(row.playTime);
  CommentPanel::ReactionComment(DrivenCar().launchPerformance, row.playTime, DrivenCar().launchRpm);
  RecordKind::Reaction().Take(row.playTime, GMS::carSelected);
}

// The time counts from the moment the car moved.
void TestDriveTimePanel::TakeDistance(Row& row, float mark, float distance) {
  float time = Elapsed() - reaction.playTime, speed = DrivenCar().carSpeed;
  if (distance < mark || !row.isArmed) {
    row.lastDistance = distance;
    row.lastTime = time;
    row.lastSpeed = speed;
    return;
  }
  row.isArmed = false;
  row.playTime =
      Measured(GMS::RegularizeTime(time, row.lastTime, distance, row.lastDistance, mark), kLongest);
  row.trapSpeed = GMS::RegularizeSpeed(speed, row.lastSpeed, distance, row.lastDistance, mark);
  ShowResult(row);
  bool isQuarter = mark == kQuarterMile;
  RecordKind::Time(isQuarter).Take(row.playTime, GMS::carSelected);
  RecordKind::TrapSpeed(isQuarter).Take(engine::RoundHalfEven(row.trapSpeed), GMS::carSelected);
  if (!isQuarter) StopTimer();
}

void TestDriveTimePanel::ShowResult(Row& row) {
  row.value->text = Format(row.playTime) + " @ " +
                    std::to_string(int(engine::RoundHalfEven(row.trapSpeed * GMS::speedConversion)));
}

void TestDriveTimePanel::TakeTo100() {
  auto& row = timeTo100;
  float time = Elapsed() - reaction.playTime, speed = DrivenCar().carSpeed;
  if (speed < 100 || !row.isArmed) {
    row.lastSpeed = speed;
    row.lastTime = time;
    return;
  }
  row.isArmed = false;
  row.playTime = Measured(GMS::RegularizeTimeTo100(time, row.lastTime, speed, row.lastSpeed), 19.999f);
  row.value->text = Format(row.playTime);
  RecordKind::To100().Take(row.playTime, GMS::carSelected);
}

void TestDriveTimePanel::FillAmount(float distance) {
  reaction.fill->fillAmount = falseStart ? 1 : reaction.playTime;
  timeTo100.fill->fillAmount = timeTo100.playTime / 10;
  if (quarterMile.isArmed) quarterMile.fill->fillAmount = distance / kQuarterMile;
  if (halfMile.isArmed) halfMile.fill->fillAmount = distance / kHalfMile;
}

}  // namespace game
