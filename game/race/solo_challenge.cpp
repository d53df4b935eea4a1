#include "game/race/solo_challenge.h"

#include <algorithm>

#include "engine/core/math.h"
#include "game/career/main_menu.h"
#include "game/career/solo_challenge_panel.h"
#include "game/race/results/results_solo.h"
#include "game/services/my_analytics_script.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"

namespace game {

const SoloChallenge& SoloChallenge::Chosen() {
  using Map = MainMenu;
  using Report = MyAnalyticsScript;
  static const SoloChallenge all[] = {
      {Map::menuTimeAttack, kTime, TimeAttackPanel::timeToBeat, GMS::timeAttackCurrentChallenger,
       GMS::timeAttackTotalChallengers, ResultsSolo::timeAttackCompleted, Report::TimeAttackChallengeDone},
      {Map::menuTimeAttackMile, kTime, TimeAttackMilePanel::timeToBeat, GMS::timeAttackMileCurrentChallenger,
       GMS::timeAttackMileTotalChallengers, ResultsSolo::timeAttackMileCompleted,
       Report::TimeAttackMileChallengeDone},
      {Map::menuAccelerationAttack, kTo100, AccelerationAttackPanel::accelerationTimeToBeat,
       GMS::accelerationAttackCurrentChallenger, GMS::accelerationAttackTotalChallengers,
       ResultsSolo::accelerationAttackCompleted, Report::AccelerationAttackChallengeDone},
      {Map::menuSpeedAttack, kSpeed, SpeedAttackPanel::speedToBeat, GMS::speedAttackCurrentChallenger,
       GMS::speedAttackTotalChallengers, ResultsSolo::speedAttackCompleted,
       Report::SpeedAttackChallengeDone}};
  auto chosen = std::ranges::find_if(all, [](auto& challenge) { return bool(challenge.menu); });
  return chosen == std::end(all) ? all[0] : *chosen;
}

std::string SoloChallenge::Title() const {
  if (measure == kSpeed) return Tr("TopSpeed");
  if (measure == kTo100) return GMS::generalAccelerationText;
  if (GMS::kph) return (GMS::quarterMile ? "402 " : "804 ") + GMS::fullDistanceText;
  return (GMS::quarterMile ? "1/4 " : "1/2 ") + Tr("mile");
}

std::string SoloChallenge::Text(float result) const {
  if (measure != kSpeed) return GMS::Format(result);
  return std::to_string(int(engine::RoundHalfEven(result * GMS::speedConversion))) + " " + GMS::speedText;
}

}  // namespace game
