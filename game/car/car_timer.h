#pragma once
#include "engine/core/behaviour.h"
#include "game/records/car_upgrades.h"

namespace game {

// The clock of a run: the engine's own, without the time spent in the pause menu.
class RunClock {
 public:
  void Start();             // Does nothing if it is already running.
  void FollowSlowMotion();  // called every frame, it makes the clock count race time
  float Read() const;
  bool running = false;
  double startTime = 0;
};

// One kind of record: the best of all cars and which of them holds it, and each car's own.
struct RecordKind {
  float& overall;
  float CarUpgrades::*own;
  int& holder;
  bool isSpeed = false;

  static RecordKind Time(bool ofQuarterMile), TrapSpeed(bool ofQuarterMile), Reaction(), To100();
  void Take(float value, int car) const;  // Keeps a value that is better.
};

// Times a race from the start line to the finish line and keeps the records of all cars and of the car that
// ran.
class CarTimer : public engine::Behaviour {
 public:
  inline static engine::Ref<CarTimer> inst;
  inline static float playTime = 0;     // s
  inline static float speedFinish = 0;  // km/h, at the line
  // Best of all cars.
  inline static float recordTime = CarUpgrades::kNoRecord, recordTimeMile = CarUpgrades::kNoRecordMile;
  inline static float recordTrapSpeed = 100, recordTrapSpeedMile = 100;
  // Of the car that runs, over the distance of the race.
  inline static float carBest = CarUpgrades::kNoRecord;

  void StartTimer() { clock.Start(); }
  float GetLastTime() { return clock.Read(); }
  void StopTimer();
  void AbandonTimer() { clock.running = false; }  // The car has not finished, so there is no time.

  static void FixUnwantedTimes();  // of every car, after loading
  static float GetBestQuarterMileTimeFromScripts();
  static float GetBestHalfMileTimeFromScripts();
  static float GetBestQuarterMileTrapSpeedFromScripts();
  static float GetBestHalfMileTrapSpeedFromScripts();
  static void FilterTime(float& quarterMileTime, float& halfMileTime);  // Resets impossible times.

  int Order() const override { return -90; }
  void Created() override;
  void Frame() override;
  void Disabled() override;

 private:
  RunClock clock;
  float lastPlayTime = 0;

  void CarRecords(int car);
};

// Measures the reaction from green until the car moves, or how early a false start was.
class CarTimerReaction : public engine::Behaviour {
 public:
  inline static engine::Ref<CarTimerReaction> inst;
  inline static float playTime1 = 0, falseStartplayTime = 0;
  static constexpr float kNoRecord = 10;           // A slow reaction counts here, though not for a car.
  inline static float reactionRecord = kNoRecord;  // best of all cars

  void StartTimer() { reaction.Start(); }
  float GetLastTime() { return reaction.Read(); }
  void StopTimerReaction();
  void StartTimerFalseStart() { falseStart.Start(); }
  void StopTimerFalseStart();

  int Order() const override { return -90; }
  void Created() override;
  void Frame() override;
  void Disabled() override;

 private:
  RunClock reaction, falseStart;
};

// From the start line to 100 km/h.
class CarTimerTo100 : public engine::Behaviour {
 public:
  inline static engine::Ref<CarTimerTo100> inst;
  inline static float playTime = 0;
  inline static float recordTo100 = CarUpgrades::kNoRecordTo100;  // best of all cars

  void StartTimer() { clock.Start(); }
  float GetLastTime() { return clock.Read(); }
  void StopTimer();
  void AbandonTimer() { clock.running = false; }  // The car has not been that fast, so there is no time.

  static void FixUnwantedTimes();
  static float GetBestTimeTo100FromScripts();
  static void FilterTime(float& timeTo100);  // Resets an impossible time.

  int Order() const override { return -90; }
  void Created() override;
  void Frame() override;
  void Disabled() override;

 private:
  RunClock clock;
};

}  // namespace game
