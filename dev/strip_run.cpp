/*
 * Drives cars down the strip in a plain loop and prints what they reach. Prepare() builds a
 * drivetrain with its shift points and peak values worked out, Simulate() steps a copy of it frame
 * by frame and shifts its gears, and PrintCars() does both for each car and adds the rating.
 * Simulate() relies on values that Prepare() has found, such as maxTorqueRpm and the shift points,
 * so a car has to go through Prepare() first.
 */
#include "dev/strip_run.h"

#include <algorithm>
#include <chrono>
#include <cstdio>

#include "engine/core/math.h"
#include "game/car/car_set_up.h"
#include "game/car/potential_run.h"
#include "game/car/torque_curves_list.h"
#include "game/car/wheel_script.h"
#include "game/models/design.h"
#include "game/records/car_upgrades.h"
#include "game/state/helpers.h"

namespace game {

Drivetrain StripRun::Prepare(int number, const UpgradeValues& upgrades) {
  Drivetrain car;
  static_cast<UpgradeValues&>(car) = upgrades;
  car.car = car.curveType = number;
  if (number == 0)
    CarSetUp::Project(car);
  else
    CarSetUp::Upgraded(number, upgrades, car);
  // C and B add up to L, so L must have its value by now.
  car.C = car.L * PlanOf(number).frontShare;
  car.B = car.L - car.C;
  car.ApplyUpgrades();
  car.rpm = car.idle;
  TorqueCurvesList::SelectCurveForCar(car);
  car.RestartShiftSearch();
  car.driving = true;
  car.Evaluate(0);
  constexpr int kFirstWheels = 1;
  car.wheelMass =
      WheelScript::BaseWheelWeight(kFirstWheels) * WheelScript::MassRatio(car.tireDiameter, car.tireWidth);
  car.extraTireGrip = WheelScript::BaseTireGrip(WheelScript::CorrespondingTire(kFirstWheels));
  // Every gear below the top one needs a shift point. Evaluate(0) carries the search on without
  // letting time pass, so this repeats until each search reports that it is done.
  for (int n = 1; n < car.topGear; ++n)
    while (!car.shiftSearch[n].done) car.Evaluate(0);
  // Power is torque times engine speed, so its peak can't lie below the torque peak; that makes it
  // a fitting value to begin with.
  car.maxHpRpm = car.maxTorqueRpm;
  car.MaxHp();
  car.MaxSpeed();
  return car;
}

// The car is taken by value: the run changes its gear, speed and rpm, while the caller's car stays
// as prepared for the rating.
StripRun StripRun::Simulate(Drivetrain car, float distance, float frameTime) {
  constexpr float kStartLine = 0.02f, kLongest = 60;
  StripRun run;
  float z = 0, shiftLeft = 0, started = -1;
  float lastZ = 0, lastSpeed = 0;
  car.accelerate = true;
  car.TPS = 1;
  car.rpm = car.maxTorqueRpm;
  car.ChangeGear(1);
  car.gearUp = car.canCheckForSpeedRecord = true;

  // A car that doesn't arrive within kLongest seconds leaves the loop with finished false and time
  // 0.
  for (int frame = 0; float(frame) * frameTime < kLongest; ++frame) {
    float clock = float(frame) * frameTime;
    car.carSpeed = car.speedMeter.Measure(z, frameTime);
    car.Accelerate(frameTime);
    car.VolumetricEffiency();
    car.Evaluate(frameTime);
    car.CheckAcceleration(frameTime);
    z += car.currentSpeed * frameTime;
    car.CheckWheelSpin(true);

    // The clock starts in the first frame beyond the start line, not when the throttle opens.
    if (started < 0 && z > kStartLine) started = clock;
    if (started >= 0) {
      float time = clock - started;
      if (run.to100 == 0 && car.carSpeed >= 100)
        run.to100 = Helpers::RegularizeTimeTo100(time, time - frameTime, car.carSpeed, lastSpeed);
      if (z >= distance) {
        run.time = Helpers::RegularizeTime(time, time - frameTime, z, lastZ, distance);
        run.trapSpeed = Helpers::RegularizeSpeed(car.carSpeed, lastSpeed, z, lastZ, distance);
        run.finished = true;
        break;
      }
    }
    lastZ = z;
    lastSpeed = car.carSpeed;

    if (!car.gearUp) {
      shiftLeft -= frameTime;
      // With a shift time of 0.2 s and 60 frames a second, shiftLeft starts at 13 frames' worth
      // and runs out in the 13th frame after the shift. The small tolerance keeps rounding errors
      // from costing one frame more.
      if (shiftLeft <= 0.0001f) car.gearUp = true;
    } else if (car.gear <= car.topGear && car.speedRpm >= car.rpmBestShiftPoint - 50.f) {
      car.ChangeGear(1);
      shiftLeft = car.shiftTime + frameTime;  // the frame of the shift itself does not count
    }
  }
  return run;
}

int PrintCars() {
  CarUpgrades full;
  // This 7 and the stage 7 in the loop below stand for the same full upgrade, so they have to
  // change together.
  full.upgrade.fill(7);
  std::printf("%25s | %-41s | fully upgraded\n", "", "stock");
  std::printf("%-3s %-16s %4s | %5s %5s %7s %6s %7s %6s | %5s %5s %7s %6s %7s %6s\n", "car", "name", "tier",
              "hp", "km/h", "402 m", "trap", "0-100", "rating", "hp", "km/h", "402 m", "trap", "0-100",
              "rating");
  auto start = std::chrono::steady_clock::now();
  int runs = 0;
  for (int number = 0; number <= kCatalogueCars; ++number) {
    const CarUpgrades& record = CarUpgrades::Of(number);
    std::printf("%-3d %-16s %4d", number, record.carName.c_str(), record.carTier);
    for (float stage : {0.f, 7.f}) {
      if (number == 0 && stage > 0) break;  // the project car is built, not upgraded
      Drivetrain car = StripRun::Prepare(number, stage > 0 ? full.Values() : UpgradeValues{});
      StripRun run = StripRun::Simulate(car);
      ++runs;
      PotentialRun potential;
      potential.RunPotentialCalculation(car);
      // The lower limit counts: if maxSpeed is 300 but the top gear ends at 280, the table shows
      // 280.
      float top = std::min(car.maxSpeed, car.maxSpeedInGear[car.topGear]);
      std::printf(" | %5.0f %5.0f %7.3f %6.1f %7.3f %6.0f", car.maxHp, top, run.time, run.trapSpeed,
                  run.to100,
                  number ? PotentialRun::CheckPotential(number, stage) : potential.ProjectRating());
    }
    std::printf("\n");
  }
  std::chrono::duration<double> took = std::chrono::steady_clock::now() - start;
  std::printf("%d runs in %.0f ms: %.0f a minute\n", runs, took.count() * 1000, runs * 60 / took.count());
  return 0;
}

}  // namespace game
