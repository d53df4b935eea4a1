#include "game/opponent/computer_timer.h"

#include <utility>

#include "game/car/race_time.h"
#include "game/opponent/computer_controle_script.h"
#include "game/race/race_finish.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(ComputerTimer)
BEHAVIOUR(ComputerTimerReaction)
BEHAVIOUR(ComputerTimerTo100)

namespace {
const Drivetrain& Car() { return *ComputerControleScript::computerScript; }
}  // namespace

void ComputerTimer::Created() {
  inst = this;
  playTime = speedFinish = 0;
}

void ComputerTimer::Frame() {
  if (clock.running) playTime += RaceDeltaTime();
}

void ComputerTimer::StopTimer() {
  if (!std::exchange(clock.running, false) || !Car().carFinish) return;
  // During slow motion the clock runs ahead of the car, so the summed race time is kept.
  if (!RaceFinish::zoomHasBeenActivated) playTime = clock.Read();
  const Drivetrain& car = Car();
  playTime = GMS::RegularizeTime(playTime, car.time, car.finishPosZ, car.posZ, GMS::distance);
  speedFinish = GMS::RegularizeSpeed(car.speedFinish, car.speed, car.finishPosZ, car.posZ, GMS::distance);
}

void ComputerTimerReaction::Created() {
  inst = this;
  playTime1 = 0;
}

void ComputerTimerReaction::StopTimerReaction() {
  if (!std::exchange(clock.running, false)) return;
  const Drivetrain& car = Car();
  playTime1 =
      GMS::RegularizeTime(clock.Read(), car.timeReaction, car.reactionFinishPosZ, car.posZReaction, 0.02f);
}

void ComputerTimerTo100::Created() {
  inst = this;
  playTime = 0;
}

void ComputerTimerTo100::StopTimer() {
  if (!std::exchange(clock.running, false)) return;
  const Drivetrain& car = Car();
  playTime =
      GMS::RegularizeTimeTo100(clock.Read(), car.timeTo100, car.accelerationSpeedFinish, car.speedTo100);
}

}  // namespace game
