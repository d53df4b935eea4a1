#include "game/car/car_shift.h"

#include <cmath>

#include "game/car/car_controle_script.h"
#include "game/car/race_time.h"
#include "game/presentation/game_sounds.h"
#include "game/presentation/quality/my_adaptive_quality_script.h"
#include "game/race/hud/comment_panel.h"
#include "game/race/race.h"
#include "game/race/results/race_details.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(CarShift)

namespace {

CarControleScript& Car() { return *CarControleScript::carScript; }

void PlayShift(int gear) { GameSounds::ShiftSound(gear); }

}  // namespace

void CarShift::Created() { inst = this; }

int CarShift::ShiftRating(float rpm, float rpmBestShiftPoint) {
  auto within = [&](int range) {
    return rpm > rpmBestShiftPoint - float(range) && rpm < rpmBestShiftPoint + float(range);
  };
  return within(GMS::perfectShiftRange) ? 3
         : within(GMS::goodShiftRange)  ? 2
         : within(GMS::poorShiftRange)  ? 1
                                        : 0;
}

void CarShift::GearUpTrue() {
  auto& car = Car();
  if (car.accelerate) {
    ++car.powerShiftCount;
    car.powerShift = true;
  }
  if (!GMS::race && !GMS::drive) return;
  if (!checkAverageFps) {
    checkAverageFps = true;
    if (MyAdaptiveQualityScript::inst) MyAdaptiveQualityScript::inst->StartAverage();
  }
  Launch();
  if (car.gear < 2)
    GearUpNeutral();
  else
    Run(GearUp());
}

void CarShift::Launch() {
  if (Race::launch) return;
  Race::launch = true;
  auto& car = Car();
  car.launchRpm = int(car.rpm);
  car.launchPerformance = std::max(ShiftRating(car.rpm, car.rpmBestShiftPoint) - 1, 0);
}

void CarShift::GearUpNeutral() {
  auto& car = Car();
  PlayShift(car.gear);
  car.ChangeGear(1);
  car.gearUp = true;
  car.powerShift = false;
  if (GMS::drive && car.gear == 1) Race::launch = false;
  car.canCheckForSpeedRecord = true;
}

engine::Sequence CarShift::GearUp() {
  auto& car = Car();
  if (car.gear > car.topGear) {
    car.powerShift = false;
    co_return;
  }
  int rating = ShiftRating(car.rpm, car.rpmBestShiftPoint);
  if (rating == 3) ++car.perfectShiftCount;
  CommentPanel::ShiftComment(rating - 1);

  float z = car.object().Position().z;
  RaceDetails::PlaceRpmDot(car.gear, car.rpm, z);
  RaceDetails::PlaceDot(car.gear, car.carSpeed, car.currentTorqueForGraph, car.currentHpForGraph, z);
  car.DistanceFromShift(car.carSpeed);
  PlayShift(car.gear);
  car.shiftUp = false;
  car.ChangeGear(1);
  co_await WaitInRaceTime(car.shiftTime);
  Car().gearUp = true;
  Car().powerShift = false;
  RaceDetails::PlaceEmptyRpmDot(Car().rpm, Car().object().Position().z);
}

void CarShift::GearDownTrue() {
  PlayShift(Car().gear);
  if (GMS::drive && Car().gear == 2)
    GearDownNeutral();
  else if (GMS::race || GMS::drive)
    Run(GearDown());
}

void CarShift::GearDownNeutral() {
  auto& car = Car();
  car.accelerate = false;
  car.ChangeGear(-1);
  car.gearUp = true;
  Race::launch = false;
}

engine::Sequence CarShift::GearDown() {
  auto& car = Car();
  if (car.gear < 3) co_return;  // a race never returns to neutral
  if (GMS::race) car.DistanceFromShift(car.carSpeed);
  car.ChangeGear(-1);
  co_await WaitInRaceTime(car.shiftTime);
  Car().gearUp = true;
}

}  // namespace game
