#include "game/opponent/opponent.h"

#include <algorithm>

#include "engine/core/random.h"
#include "game/bodyshop/car_style.h"
#include "game/career/map_event.h"
#include "game/constants.h"
#include "game/models/car_model.h"
#include "game/race/instantiate_cars.h"
#include "game/state/gms.h"

namespace game {
namespace {
using Cars = InstantiateCars;
int FirstOfTier(int tier = GMS::currentStage) { return kCarsPerTier * (tier - 1) + 1; }

// He has another car than the one before him, and keeps it until he is beaten.
int CarUntilBeaten(PerTier<bool>& reset, PerTier<int>& last) {
  int tier = GMS::currentStage, first = FirstOfTier();
  if (reset[tier]) last[tier] = GMS::RandomRange(first, first + kCarsPerTier, last[tier]);
  reset[tier] = false;
  return last[tier];
}
}  // namespace

void Opponent::Expect(int tier) {
  CarModel::Expect(Cars::ModelOf(GMS::CarToDisplay()));
  for (int car = 0; car < kCarsPerTier; ++car) CarModel::Expect(FirstOfTier(tier) + car);
}

Opponent Opponent::Last() { return {GMS::difficulty, GMS::computerStage, Cars::computerCarBodyNumber}; }

Opponent Opponent::Stranger() {
  int first = FirstOfTier();
  return {GMS::difficulty, GMS::computerStage, engine::Random::Range(first, first + kCarsPerTier)};
}

Opponent Opponent::OfTournament() {
  int best = GMS::maxCarStage, round = GMS::tournamentCurrentChallenger[GMS::currentStage],
      third = GMS::tournamentTotalChallengers / 3;
  int stage = round <= third ? 0 : round <= 2 * third ? best - 3 : best;
  return {3, stage, CarUntilBeaten(Cars::resetTournamentComputer, Cars::tournamentLastComputerSelected)};
}

Opponent Opponent::OfLadder() {
  int best = GMS::maxCarStage, rung = GMS::ladderCurrentChallenger[GMS::currentStage],
      step = std::max(GMS::ladderTotalChallengers / (best + 1), 1);
  return {std::clamp(rung / best, 2, 3), std::clamp(rung / step, 0, best),
          CarUntilBeaten(Cars::resetLadderComputer, Cars::ladderLastComputerSelected)};
}

Opponent Opponent::NextOfTier() {
  return {3, GMS::maxCarStage, FirstOfTier() - 1 + *MapEvent::Entered().Next()};
}

Opponent Opponent::Twin() { return {2, GMS::carStage(), GMS::CarToDisplay()}; }
Opponent Opponent::InWantedCar() { return {2, GMS::carStage(), GMS::carAttackRandomCarSelected}; }

Opponent Opponent::Ghost() {
  if (GMS::carSelected == 0) return {3, 0, CarStyle::chassisNumber, 0};
  return {3, GMS::carStage(), GMS::carSelected};
}
}  // namespace game
