// Prices the changes of a build.
#include <cmath>
#include <numeric>

#include "engine/core/log.h"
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
float PerPotentialBracket() {
  if (!GMS::tuneCostPerPotential) return 1 + 0.25f * float(std::clamp(GMS::stage, 1, 7) - 1);
  int tier = 1;
  while (tier < 7 && GMS::potential >= GMS::MaxPotentialOnTier(tier)) ++tier;
  return 1 + 0.12f * float(tier - 1);
}

// Returns the best value that the career allows. For the dyno's points that is the limit of the graph.
float Best(const BuildValue& value) {
  if (value.section == CreateCar::kDyno)
    return value.unit.factor ? CreateCar::currentMaximumGraphTorque : CreateCar::currentMaximumGraphRpm;
  return value.price.isLessBetter ? value.Least() : value.Most();
}

int StepsToBest(const BuildValue& value, float from) {
  float way = value.price.isLessBetter ? from - Best(value) : Best(value) - from;
  return int(engine::RoundHalfEven(way / value.step));
}

int MaxNumberOfUpgrades(const BuildValue& value) { return StepsToBest(value, value.first); }

// Returns how many steps an amount lies above a new player's build.
int StepIndex(const BuildValue& value, float amount) {
  return MaxNumberOfUpgrades(value) - StepsToBest(value, amount);
}
}  // namespace

float SaveTune::Cost(int number) {
  auto& value = BuildValue::Of(number);
  auto& price = value.price;
  float now = value.Rounded(value.field), paid = value.Rounded(CreateCar::installed[number]);
  if (now == paid || (number == Build::kLaunchRpm && value.IsLocked())) return 0;
  if (value.step == 0) return price.rate;
  if (price.step == 0) return std::abs(now - paid) * price.rate;

  auto& range = CreateCar::paidRange[number];
  float mostPaid = price.isLessBetter ? range.lowest : range.highest;
  auto isBetterThan = [&](float before) {
    float least = value.decimals == 0 ? 1 : value.step / 2;
    return (price.isLessBetter ? before - now : now - before) > least;
  };
  if (!isBetterThan(paid) || !isBetterThan(mostPaid))
    return PerPotentialBracket() * std::abs(now - paid) * price.rate;

  return std::abs(paid - mostPaid) * price.rate +
         PerPotentialBracket() * Accumulation(MaxNumberOfUpgrades(value), StepIndex(value, paid),
                                              StepIndex(value, now), int(price.step));
}

void SaveTune::LogHeightPrice() {
  auto& height = BuildValue::Of(Build::kHeight);
  float now = height.field, paid = CreateCar::installed[Build::kHeight];
  const std::pair<const char*, float> lines[] = {
      {"carHeight heightMaxNumberOfUpgrades = ", float(MaxNumberOfUpgrades(height))},
      {"carHeight currentBracket = ", float(StepIndex(height, now))},
      {"carHeight startBracket = ", float(StepIndex(height, paid))},
      {"carHeight = ", now},
      {"carHeight start = ", paid},
      {"carHeightLowestValue = ", CreateCar::paidRange[Build::kHeight].lowest}};
  for (auto [label, figure] : lines) engine::Log::Info(label + GMS::ShortText(figure, 3));
}

}  // namespace game
