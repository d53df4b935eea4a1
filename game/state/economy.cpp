#include "game/state/economy.h"

#include <algorithm>

#include "engine/core/log.h"
#include "game/builder/create_car.h"
#include "game/car/car_nitro.h"
#include "game/career/level_up_panel.h"
#include "game/career/rewards.h"
#include "game/garage/upgrades.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/online/race/car_multiplayer_nitro.h"
#include "game/records/car_upgrades.h"
#include "game/services/mv2_achievements_and_leaderboards.h"
#include "game/services/my_analytics_script.h"
#include "game/state/gms.h"
#include "game/state/stored.h"
#include "game/store/dont_have_enough_panel.h"
#include "game/store/in_app.h"
#include "game/store/mv2_in_app.h"

namespace game {
void Economy::Earn(int& wallet, int amount, const std::string& reason) {
  auto kind = Reward{Rewards::CategoryOf(wallet)}.Icon();
  wallet = std::min(wallet + amount, int(Stored::kLargestCount));  // A saved game holds no more.
  CheckMaxCurrency();
  engine::Log::Info(reason + ": " + std::to_string(amount) + " " + kind + ", now " + std::to_string(wallet));
  GMS::SaveCurrency();
}

bool Economy::Spend(int& wallet, int price, const std::string& reason) {
  if (wallet < price) {
    DontHaveEnoughPanel::Show(&wallet == &money   ? InApp::kMoneyPage
                              : &wallet == &token ? InApp::kTokenPage
                                                  : InApp::kMedalPage);
    return false;
  }
  Earn(wallet, -price, reason);
  return true;
}

float Economy::BaseUpgradeCost(int tier, int baseCost) {
  static constexpr float kMultiple[] = {0, 1, 2.5f, 5, 10, 15, 20, 25};
  if (tier < 1 || tier > 7) return 1;
  return float(baseCost) * kMultiple[tier] * GMS::gameDifficultySetting;
}

int Economy::StageMultiplicator(int stage, float baseCost) {
  static constexpr float kMultiple[] = {0, 1, 2, 3, 6, 8, 11, 14};
  if (stage < 1 || stage > 7) return 0;
  return int(baseCost * kMultiple[stage] * GMS::gameDifficultySetting);
}

void Economy::CarPrices() {
  for (int car = 1; car <= kCatalogueCars; ++car) carPrice[car] = CarUpgrades::Of(car).price;
}

void Economy::MaxItems() {
  int count = 0;
  if (GMS::isInDevelopment)
    count = 50;
  else if (GMS::maxStage == 5)
    count = GMS::stage5Part == 1 ? 25 : 30;
  else if (GMS::maxStage == 6)
    count = GMS::stage6Part == 1 ? 35 : 40;
  else
    count = GMS::stage7Part == 1 ? 45 : GMS::stage7Part == 2 ? 50 : GMS::stage7Part == 3 ? 55 : 60;
  numberOfCars = numberOfCarPaintDecals = numberOfDecals = numberOfChassis = numberOfWheels =
      numberOfSpoilers = count;
}

void Economy::BetMediumValue() {
  static constexpr float kBets[] = {0, 1200, 2100, 4000, 6700, 11500, 18000, 25500};
  int stage = GMS::currentStage;
  if (stage >= 1 && stage <= 7) betMedium = int(kBets[stage] * GMS::gameDifficultySetting);
}

float Economy::MinPotentialOnTier(int tier) {
  static constexpr float kBounds[] = {125, 125, 165, 200, 245, 295, 345, 400};
  return kBounds[tier >= 1 && tier <= 7 ? tier : 1];
}

float Economy::MaxPotentialOnTier(int tier) {
  static constexpr float kBounds[] = {190, 190, 225, 265, 320, 360, 415, 475};
  return kBounds[tier >= 1 && tier <= 7 ? tier : 1] + (GMS::maxStage == 7 ? 20 : GMS::maxStage == 6 ? 10 : 0);
}

int Economy::ItemTier(int number) {
  static constexpr int kLast[] = {5, 10, 15, 20, 30, 40};
  return int(std::lower_bound(std::begin(kLast), std::end(kLast), number) - kLast) + 1;
}

void Economy::LevelUp() {
  oilLife = oilLifeCapacity;
  FullNitro();
  ++level;
  xpForLastLvl = xpForNextLvl;
  xpForNextLvl = 0;
  for (int i = 0; i <= level; ++i) xpForNextLvl += xpGain * float(i) + 1000.f;
  // Since the difficulty was lowered, the player may already have more than that.
  xpForNextLvl = std::max(xpForNextLvl, xpForLastLvl + xpGain * float(level) + 1000.f);
  GMS::openLevelUp = true;
  GMS::SaveMaintenance();
  LevelUpPanel::OweGifts();
  if (GMS::mainMenu) InstantiatePanel::InstantiateLevelUpPanel();
  MyAnalyticsScript::LevelUp();
  MV2AchievementsAndLeaderboards::AchievementsLevel();
}

void Economy::CheckMaxCurrency() {
  auto raise = [](int& most, int now) { most = std::max(most, now); };
  raise(maxMoney, money);
  raise(maxToken, token);
  raise(maxBronzeMedal, bronzeMedal);
  raise(maxSilverMedal, silverMedal);
  raise(maxGoldMedal, goldMedal);
  raise(maxMechanicTuneCount, mechanicTuneCount);
  raise(maxTireGripBonusCount, tireGripBonusCount);
  raise(maxShiftBonusCount, shiftTimeBonusCount);
}

void Economy::CheckWatchAdForRacesActivation() {
  doubleBronzeMedalActivated = sessionForMedal > 0;
  doubleXpActivated = sessionForXp > 0;
  doubleBonusActivated = sessionForBonus > 0;
}

void Economy::FullNitro() {
  float most = CarNitro::defaultCapacity + Upgrades::UpgradeNitroCapacity(GMS::maxCarStage);
  auto allowed = [most](float capacity) { return std::clamp(capacity, CarNitro::defaultCapacity, most); };
  for (int car = 0; car <= kCatalogueCars; ++car) {
    auto& kept = CarUpgrades::Of(car);
    kept.LoadNitro();
    kept.LoadCar();
    kept.nitroCapacity =
        car == 0 ? allowed(CreateCar::nitroCapacity)
                 : CarNitro::defaultCapacity + Upgrades::UpgradeNitroCapacity(kept.upgrade[CarPart::kNitro]);
    kept.nitroX = kept.nitroCapacity;
    kept.SaveNitro();
  }
  int live = GMS::CarToDisplay();
  if (CarUpgrades::Has(live)) CarNitro::nitroCapacity = CarUpgrades::Of(live).nitroCapacity;
  engine::Log::Info("Full Nitro check nitroCapacity = " + GMS::ShortText(CarNitro::nitroCapacity, 2));
  CarNitro::X = CarNitro::nitroCapacity = allowed(CarNitro::nitroCapacity);
  CarMultiplayerNitro::nitroCapacity = CarNitro::nitroCapacity;
}

bool Offers::IsDailyOfferAvailable() {
  return MV2InApp::IsInitialized() && !GMS::megaSaleOn && firstInAppPurchased && hasTriedToCheckToday &&
         GMS::totalTimePlayed - firstInAppPurchasedTime > firstInAppPurchaseTimeWait;
}
}  // namespace game
