#include "game/race/race_bonus.h"

#include <algorithm>

#include "game/car/car_controle_script.h"
#include "game/car/car_timer.h"
#include "game/opponent/computer_controle_script.h"
#include "game/opponent/computer_timer.h"
#include "game/race/race.h"
#include "game/state/gms.h"

namespace game {

RaceDrive RaceDrive::Last() {
  auto& car = *CarControleScript::carScript;
  return {.stage = GMS::currentStage,
          .byTime = GMS::raceByTime,
          .falseStart = Race::falseStartOn,
          .nitroUsed = Race::nitroUsed,
          .isProjectCar = GMS::CarToDisplay() == 0,
          .usedAutomaticAcceleration = car.usedAutomaticAcceleration,
          .time = CarTimer::playTime,
          .computerTime = ComputerTimer::playTime,
          .progression = CarControleScript::progression,
          .computerProgression = ComputerControleScript::progression,
          .reaction = CarTimerReaction::playTime1,
          .launchPerformance = car.launchPerformance,
          .perfectShiftCount = car.perfectShiftCount};
}

RaceBonus RaceBonus::Of(const RaceDrive& drive) {
  const int unit = 50 * drive.stage;
  auto upToUnit = [&](float value) { return std::clamp(value, 0.f, float(unit)); };
  RaceBonus bonus;
  if (!drive.falseStart) {
    float lead = drive.progression - drive.computerProgression, ahead = drive.computerTime - drive.time;
    bonus.distance = upToUnit(engine::RoundHalfEven(lead) * float(drive.stage));
    bonus.time = upToUnit(engine::RoundHalfEven(ahead * 50 * float(drive.stage)));
    if (lead >= 0 && ahead >= 0) bonus.duo = unit;
  }
  if (drive.isProjectCar) bonus.playerCar = unit;
  if (!drive.usedAutomaticAcceleration) bonus.manual = unit;
  if (!drive.nitroUsed) bonus.nitro = unit;
  bonus.shift = drive.perfectShiftCount * unit;

  bonus.launch = drive.launchPerformance * unit;
  if (!drive.byTime) {
    int reaction = drive.reaction <= 0.1f ? unit : drive.reaction <= 0.5f ? unit / 2 : 0;
    bonus.launch = drive.falseStart ? 0 : (reaction + bonus.launch) / 2;
  }
  return bonus;
}

}  // namespace game
