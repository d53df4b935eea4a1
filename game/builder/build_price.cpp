// Prices the changes of a build.
#include <cmath>
#include <numeric>

#include "game/builder/build_value.h"
#include "game/builder/save_tune.h"
#include "game/state/gms.h"

namespace game {

float SaveTune::Accumulation(int maxNumberOfUpgrades, int start, int current, int cost) {
  float sum = 0;
  for (int step = std::max(start + 1, 0); step <= std::min(current, maxNumberOfUpgrades); ++step)
    sum += float(step * cost);
  return sum;
}

namespace {
// Changes cost more on a faster car, or optionally at a later career stage.
float Bracket() {
  if (!GMS::tuneCostPerPotential) return 1 + 0.25f * float(std::clamp(GMS::stage, 1, 7) - 1);
  int tier = 1;
  while (tier < 7 && GMS::potential >= GMS::MaxPotentialOnTier(tier)) ++tier;
  return 1 + 0.12f * float(tier - 1);
}

// The best that the career allows; the torque points and their revs all go as far as the dyno.
float Best(const BuildValue& value) {
  if (value.section == CreateCar::kDyno)
    return value.unit.factor ? CreateCar::currentMaximumGraphTorque : CreateCar::currentMaximumGraphRpm;
  return value.price.isLessBetter ? value.Least() : value.Most();
}
}  // namespace

float SaveTune::Cost(int number) {
  auto& value = BuildValue::Of(number);
  auto& price = value.price;
  float now = value.Rounded(value.field), paid = start[number];
  if (now == paid || (number == Build::kLaunchRpm && value.IsLocked())) return 0;
  if (value.step == 0) return price.rate;
  if (price.step == 0) return std::abs(now - paid) * price.rate;

  auto& range = CreateCar::paidRange[number];
  float mostPaid = price.isLessBetter ? range.lowest : range.highest;
  auto isBetterThan = [&](float before) {
    float least = value.decimals == 0 ? 1 : value.step / 2;
    return (price.isLessBetter ? before - now : now - before) > least;
  };
  if (!isBetterThan(paid) || !isBetterThan(mostPaid)) return Bracket() * std::abs(now - paid) * price.rate;

  auto stepsLeft = [&](float from) {
    float way = price.isLessBetter ? from - Best(value) : Best(value) - from;
    return int(engine::RoundHalfEven(way / value.step));
  };
  int steps = stepsLeft(value.first);
  return std::abs(paid - mostPaid) * price.rate +
         Bracket() * Accumulation(steps, steps - stepsLeft(paid), steps - stepsLeft(now), int(price.step));
}

}  // namespace game
