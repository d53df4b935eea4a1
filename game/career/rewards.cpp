#include "game/career/rewards.h"

#include <algorithm>

#include "engine/core/random.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"

namespace game {
namespace {
const struct {
  int& owned;
  const char* icon;
  int amounts[Reward::kSizes];
} kKinds[] = {{GMS::money, "money", {2500, 5000, 10000, 15000, 20000}},  // times the stage
              {GMS::token, "tokens", {3, 5, 8, 12, 20}},
              {GMS::mechanicTuneCount, "mechanic", {1, 1, 3, 3, 5}},
              {GMS::tireGripBonusCount, "grip", {1, 1, 3, 3, 5}},
              {GMS::shiftTimeBonusCount, "shift", {1, 1, 3, 3, 5}},
              {GMS::bronzeMedal, "bronze", {3, 5, 10, 15, 20}},
              {GMS::silverMedal, "silver", {1, 1, 1, 2, 3}},
              {GMS::goldMedal, "gold", {1, 1, 1, 1, 1}}};
}  // namespace

const Reward Reward::kEventDone{kTokens, 12};

Reward Reward::Of(int category, int size) {
  int amount = kKinds[category].amounts[size];
  return {category, category == kMoney ? amount * GMS::stage : amount};
}

Reward Reward::Draw(int first, int last) {
  int category = engine::Random::Range(first, last + 1);
  return Of(category, engine::Random::Range(2, kSizes));
}

std::string Reward::Icon() const { return kKinds[category].icon; }

std::string Reward::Text() const {
  return GMS::ColorToHexForRichText(ColorsAndSprites::rewardFontColor[category]) + "<sprite=" + Icon() + ">" +
         GMS::CurrencyFormat(amount);
}

std::string Reward::Name() const { return Tr("Reward_" + Icon()); }

std::string Reward::NamedText() const { return Text() + " <size=20>" + Name(); }

int Reward::Pile() const {
  constexpr int kSteps[] = {2, 5, 10, 15};
  int units = category == kMoney ? amount / 5000 : amount;
  return int(std::upper_bound(std::begin(kSteps), std::end(kSteps), units) - kSteps) + 1;
}

int& Reward::Wallet() const { return kKinds[category].owned; }

void Reward::Collect() const { Wallet() += amount; }
}  // namespace game
