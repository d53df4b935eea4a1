#pragma once
#include "game/car/drivetrain.h"
#include "game/constants.h"

namespace game {

// A run down the strip in numbers alone, without scene, picture or sound, driven as well as the shift points
// say.
struct StripRun {
  float time = 0;       // s from the start line to the finish line
  float trapSpeed = 0;  // km/h
  float to100 = 0;      // s, 0 when never reached
  bool finished = false;

  // The car ready to race on its first set of wheels: a catalogue car with these upgrades, or the project
  // car.
  static Drivetrain Prepare(int car, const UpgradeValues& upgrades = {});
  static StripRun Simulate(Drivetrain car, float distance = kQuarterMile, float frameTime = 1.f / 60.f);
};

// Power, top speed, quarter mile and rating of all cars, stock and fully upgraded, on standard output.
int PrintCars();

}  // namespace game
