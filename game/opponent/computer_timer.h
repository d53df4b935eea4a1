#pragma once
#include "game/car/car_timer.h"

namespace game {

// The opponent's timers. They mirror the player's in car_timer.h.
class ComputerTimer : public engine::Behaviour {
 public:
  inline static engine::Ref<ComputerTimer> inst;
  inline static float playTime = 0;     // s from the start line to the finish line
  inline static float speedFinish = 0;  // km/h at the line, 0 until it is there

  void StartTimer() { clock.Start(); }
  float GetLastTime() const { return clock.Read(); }
  void StopTimer();

  int Order() const override { return -90; }
  void Created() override;
  void Frame() override;

 private:
  RunClock clock;
};

// From green to the start line.
class ComputerTimerReaction : public engine::Behaviour {
 public:
  inline static engine::Ref<ComputerTimerReaction> inst;
  inline static float playTime1 = 0;

  void StartTimer() { clock.Start(); }
  float GetLastTime() const { return clock.Read(); }
  void StopTimerReaction();

  void Created() override;

 private:
  RunClock clock;
};

// From the start line to 100 km/h.
class ComputerTimerTo100 : public engine::Behaviour {
 public:
  inline static engine::Ref<ComputerTimerTo100> inst;
  inline static float playTime = 0;

  void StartTimer() { clock.Start(); }
  float GetLastTime() const { return clock.Read(); }
  void StopTimer();

  int Order() const override { return -90; }
  void Created() override;
  void Frame() override { clock.FollowSlowMotion(); }

 private:
  RunClock clock;
};

}  // namespace game
