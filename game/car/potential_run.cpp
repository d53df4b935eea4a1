#include "game/car/potential_run.h"

#include <algorithm>
#include <cmath>

#include "engine/core/log.h"
#include "engine/core/math.h"
#include "game/car/drivetrain.h"
#include "game/state/helpers.h"

namespace game {
namespace {

constexpr float kStep = 0.02f;
constexpr float kMphToMetersPerSecond = 0.44704f;

float Kph(const Drivetrain& car, float rpm, int n) { return car.Mph(rpm, n + 1) * 1.60934f; }

float Force(const Drivetrain& car, float torque, int n) {
  return torque * 1.3558179f * car.gearRatio[n + 1] * car.finalDrive * car.mechanicalEffiency /
         car.rollingRadius;
}

}  // namespace

float PotentialRun::TimeOverDistance() const {
  return Helpers::Proportionalize(kDistance, 0, totalDistance, 0, totalTime);
}

float PotentialRun::ProjectRating() const {
  float meanSpeed = totalDistance / totalTime;
  return Helpers::Proportionalize(1.f / (kDistance / meanSpeed) * 1000.f, 50, 200, 0, 1000);
}

float PotentialRun::CheckPotential(int car, float stage) {
  constexpr struct {
    int last;
    float base, factor;
  } kClasses[] = {{5, 125, 10},  {10, 165, 10}, {15, 200, 11}, {20, 245, 12},
                  {30, 295, 12}, {40, 400, 13}, {60, 500, 14}};
  for (auto& c : kClasses)
    if (car <= c.last) return engine::RoundHalfEven(c.base + c.factor * stage);
  return 0;
}

bool PotentialRun::RunPotentialCalculation(const Drivetrain& car) {
  for (int n = 1; n <= 6 && n <= car.topGear; ++n) {
    if (n > 1 && !gears[n - 1].done) continue;
    if (gears[n].done || totalDistance >= kDistance) continue;
    int lastShift = n < car.topGear ? n : n - 1;  // the last shift point it needs
    if (lastShift >= 1 && !car.shiftSearch[lastShift].done) continue;
    if (n == 1) Launch(car);
    Run(car, n);
    engine::Log::Info("dist " + std::to_string(n) + " = " + std::to_string(totalDistance));
    if (!gears[n - 1].done && n > 1) break;
  }
  if (totalDistance < kDistance) return false;
  totalTime = timeToMaxTorque + car.shiftTime * float(totalShiftsDone);
  for (auto& gear : gears) totalTime += gear.time;
  return true;
}

void PotentialRun::Launch(const Drivetrain& car) {
  constexpr float kLeast = 0.001f;  // m/s², also of a car that can't move
  float acceleration =
      std::max((Force(car, car.Torque(), 1) - car.rollingResistance) / car.carMassEquipped, kLeast);
  timeToMaxTorque = Kph(car, car.maxTorqueRpm, 1) * kMetersPerSecond / acceleration;
  gears[1].shiftDistance = acceleration * 0.5f * timeToMaxTorque * timeToMaxTorque;
  if (gears[1].shiftDistance <= kDistance) return;
  // A very tall first gear reaches its peak torque only after the line, and that speed must not count.
  timeToMaxTorque = std::sqrt(2 * kDistance / acceleration);
  gears[1].shiftDistance = kDistance;
}

void PotentialRun::SumDistance() {
  totalDistance = 0;
  for (auto& gear : gears) totalDistance += gear.distance + gear.shiftDistance;
}

void PotentialRun::Run(const Drivetrain& car, int n) {
  Gear& gear = gears[n];
  Gear& before = gears[n - 1];
  if (gear.rpm == 0) gear.rpm = n == 1 ? car.maxTorqueRpm : car.shiftSearch[n - 1].rpmAfterShiftPoint;
  bool top = n == 6 || n == car.topGear;
  float end = top ? car.engineMaxRpm : car.shiftSearch[n].rpmBestShiftPoint;

  while (!gear.done) {
    if (n > 1) gear.shiftDistance = car.shiftTime * car.Mph(before.rpm, n) * kMphToMetersPerSecond;
    SumDistance();
    if (totalDistance >= kDistance) {
      if (n == 1 || gear.distance != 0) {
        gear.time += (totalDistance - kDistance) / Kph(car, gear.rpm, n);
      } else {  // reached during the shift into this gear
        totalShiftsDone = n - 1;
        gear.time = (totalDistance - kDistance + gear.shiftDistance) / Kph(car, before.rpm, n - 1);
      }
      gear.done = true;
      return;
    }
    totalShiftsDone = n - 1;
    if (gear.rpm >= end) {
      Hold(car, n, car.engineMaxRpm);
    } else if (!Accelerate(car, n)) {
      if (n > 1 && gear.distance == 0) {  // This gear is too tall, so the previous one finishes the run.
        engine::Log::Error("NotEnoughSpeed , returning to last gear");
        gear.shiftDistance = 0;
        gear.done = forceLastGear = true;
        before.done = false;
        return;
      }
      NoMoreAcceleration(n);
      Hold(car, n, gear.rpm);
    }
    if (gear.rpm >= end && !top && !forceLastGear) gear.done = true;
  }
}

// Returns false when the resistance is as large as the driving force.
bool PotentialRun::Accelerate(const Drivetrain& car, int n) {
  Gear& gear = gears[n];
  float speed = Kph(car, gear.rpm, n);
  float force = Force(car, car.Efficiency(gear.rpm) * car.Torque(), n);
  float next = speed + kStep * force / car.carMassEquipped * 3.6f;
  float u = speed * kMetersPerSecond;
  float air = u * u * car.totalFrontalArea * car.dragCoefficient * car.airDensity * 0.5f;
  float acceleration = (force - (car.rollingResistance + air)) / car.carMassEquipped;
  if (acceleration <= 0) return false;
  float time = (next - speed) * kMetersPerSecond / acceleration;
  float last = gear.rpm;
  gear.time += time;
  gear.distance += u * time + acceleration * 0.5f * time * time;
  gear.rpm = next * 0.621371f * car.finalDrive * car.gearRatio[n + 1] * 336.f / car.tireDiameter;
  if (engine::RoundHalfEven(gear.rpm) <= engine::RoundHalfEven(last)) NoMoreAcceleration(n);
  return true;
}

void PotentialRun::Hold(const Drivetrain& car, int n, float rpm) {
  gears[n].time += kStep;
  gears[n].distance += kStep * car.Mph(rpm, n + 1) * kMphToMetersPerSecond;
}

void PotentialRun::NoMoreAcceleration(int n) {
  if (noMoreAccelerationDetected) return;
  noMoreAccelerationDetected = true;
  gearWithNoMoreAcceleration = n;
  rpmWithNoMoreAcceleration = engine::RoundHalfEven(gears[n].rpm);
}

}  // namespace game
