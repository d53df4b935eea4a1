#include "game/career/rewards.h"

#include <algorithm>
#include <stdexcept>

#include "engine/core/random.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"

namespace game {
namespace {
const struct {
  int& owned;
  const char* icon;
  int amounts[Rewards::maxReward];
} kKinds[] = {{GMS::money, "money", {2500, 5000, 10000, 15000, 20000}},  // Money is multiplied by the stage.
              {GMS::token, "tokens", {3, 5, 8, 12, 20}},
              {GMS::mechanicTuneCount, "mechanic", {1, 1, 3, 3, 5}},
              {GMS::tireGripBonusCount, "grip", {1, 1, 3, 3, 5}},
              {GMS::shiftTimeBonusCount, "shift", {1, 1, 3, 3, 5}},
              {GMS::bronzeMedal, "bronze", {3, 5, 10, 15, 20}},
              {GMS::silverMedal, "silver", {1, 1, 1, 2, 3}},
              {GMS::goldMedal, "gold", {1, 1, 1, 1, 1}}};

bool IsCategory(int category) { return category >= 0 && category < Rewards::maxCategory; }
}  // namespace

const Reward Reward::kEventDone{kTokens, 12, 3};

const std::vector<Rewards::Pile> Rewards::bronzeImageList = [] {
  std::vector<Pile> piles;
  for (auto& kind : kKinds)
    for (int size = 0; size < (&kind == kKinds ? maxMoneySprite + 1 : maxReward); ++size)
      piles.push_back({kind.icon, std::min(size + 1, kind.amounts[std::min(size, maxReward - 1)])});
  return piles;
}();

int Rewards::RewardValue(int category, int reward) {
  if (!IsCategory(category) || reward < 0 || reward >= maxReward) return 0;
  return kKinds[category].amounts[reward] * (category == Reward::kMoney ? GMS::stage : 1);
}

int Rewards::CategoryOf(const int& wallet) {
  auto kind = std::ranges::find(kKinds, &wallet, [](auto& kind) { return &kind.owned; });
  if (kind == std::end(kKinds)) throw std::invalid_argument("this is no wallet");
  return int(kind - kKinds);
}

void Rewards::CollectReward(int category, int amount, const std::string& reason) {
  if (IsCategory(category)) GMS::Earn(kKinds[category].owned, amount, reason);
}

int Rewards::RewardSprite(int category, int reward) {
  if (!IsCategory(category)) return 0;
  if (category == Reward::kMoney) return std::clamp(reward + GMS::stage - 1, 0, maxMoneySprite);
  return maxMoneySprite + (category - 1) * maxReward + 1 + (category >= Reward::kBronze ? 0 : reward);
}

engine::Color Rewards::RewardFontColor(int category) { return ColorsAndSprites::rewardFontColor[category]; }

std::string Rewards::SpriteString(int category) {
  return IsCategory(category) ? std::string("<sprite=") + kKinds[category].icon + ">" : "";
}

Reward Reward::Of(int category, int size) { return {category, Rewards::RewardValue(category, size), size}; }

Reward Reward::Draw(int first, int last) {
  int category = engine::Random::Range(first, last + 1);
  return Of(category, engine::Random::Range(2, Rewards::maxReward));
}

std::string Reward::Icon() const { return kKinds[category].icon; }

std::string Reward::Text() const {
  return GMS::ColorToHexForRichText(Rewards::RewardFontColor(category)) + Rewards::SpriteString(category) +
         GMS::CurrencyFormat(amount);
}

std::string Reward::Name() const { return Tr((amount == 1 ? "Reward_" : "Rewards_") + Icon()); }

std::string Reward::NamedText() const { return Text() + " <size=20>" + Name(); }

int& Reward::Wallet() const { return kKinds[category].owned; }

void Reward::Collect(const std::string& reason) const { Rewards::CollectReward(category, amount, reason); }
}  // namespace game
