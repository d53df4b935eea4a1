#pragma once
#include <array>

namespace game {
class Drivetrain;

// Estimates, gear by gear, how long a car takes over 402 m from a standing start.
class PotentialRun {
 public:
  static constexpr float kDistance = 402;

  // Runs every gear whose shift points are known. True once the distance is reached.
  bool RunPotentialCalculation(const Drivetrain& car);

  float totalDistance = 0, totalTime = 0;
  float TimeOverDistance() const;  // the time, scaled to the distance exactly

  // Ratings from 0 to 1000: the project car's by this run, a catalogue car's by its class and the mean stage
  // of engine, transmission and chassis.
  float ProjectRating() const;
  static float CheckPotential(int car, float stage);

  // The first step that did not raise the engine speed.
  bool noMoreAccelerationDetected = false;
  int gearWithNoMoreAcceleration = 0;
  float rpmWithNoMoreAcceleration = 0;

 private:
  struct Gear {
    float rpm = 0;
    float time = 0, distance = 0;
    float shiftDistance = 0;  // of the shift into it; gear 1: of the launch
    bool done = false;
  };
  std::array<Gear, 7> gears{};  // forward gears 1..6
  float timeToMaxTorque = 0;
  int totalShiftsDone = 0;
  bool forceLastGear = false;  // A gear was too tall, so the previous one finishes the run.

  void Launch(const Drivetrain& car);
  void Run(const Drivetrain& car, int n);
  bool Accelerate(const Drivetrain& car, int n);
  void Hold(const Drivetrain& car, int n, float rpm);
  void NoMoreAcceleration(int n);
  void SumDistance();
};

}  // namespace game
