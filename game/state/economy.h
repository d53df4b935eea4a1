#pragma once
#include <string>

#include "engine/core/event.h"
#include "game/car/part.h"
#include "game/state/numbered.h"

namespace game {
// Wealth, experience, bets and prizes, oil, prices, ownership, boosts and perks.
struct Economy {
  inline static int money = 1000, token = 3;
  inline static int bronzeMedal = 0, silverMedal = 0, goldMedal = 0;
  inline static int maxMoney = 0, maxToken = 0, maxBronzeMedal = 0, maxSilverMedal = 0, maxGoldMedal = 0;

  inline static int level = 0;
  inline static float xp = 0, xpForNextLvl = 1000, xpForLastLvl = 0;
  inline static float defaultXpGain = 100, xpGain = 100;
  inline static int tokenRatio = 250, goldMedalRatio = 25000;  // Money per token and per gold medal.
  inline static int bronzeMedalCost = 20;                      // Bronze medals per redeem.
  static int bronzeMedalNotification() { return bronzeMedal / bronzeMedalCost; }  // redeems that he can pay
  inline static Numbered<int, 3> randomRedeemMedalReward{1, 6, 7};

  inline static int moneyBet = 500, betMedium = 1000;
  inline static int tournamentCurrentMoneyPot = 0, tournamentCurrentXpPot = 0;
  inline static int tournamentPrize = 0;
  inline static int mvCurrentMoneyPot = 0, mvCurrentXpPot = 0, mvChampionshipPrize = 0;
  inline static int ladderBet = 500, tierBet = 500, dailyBet = 5000;
  inline static int multiplayerGainPoints = 20;

  inline static bool freeDailyRewardAvailable = true, freeDailyRewardIsOnCoolDown = false;
  inline static bool freeDailyRewardAlreadyCheckedInApp = false;
  inline static int freeDailyRewardTimeInterval = 3600;
  inline static bool freeRedeemMedal = true, freeRedeemMedalIsOnCoolDown = false;
  inline static bool freeRedeemMedalAlreadyCheckedInApp = false;
  inline static int freeRedeemMedalTimeInterval = 10800;

  inline static float oilLife = 100, oilLifeCapacity = 100;
  inline static float oilCost = 10;    // what a race asks for, and what a timed refill adds
  inline static float oilRefill = 30;  // what a collected refill adds
  inline static int oilRefillTimeInterval = 600;
  inline static int oilTokenRefillCost = 12;         // for 100 units
  inline static engine::Event<> maintenanceChanged;  // Raised when the top bar refreshes oil and nitro.

  // By part of the selected car.
  inline static Numbered<int, CarPart::kCount> baseCost{2400, 1850, 1500, 1200, 1750};
  inline static Numbered<int, CarPart::kCount> upgradeCost{}, upgradeTokenCost{};  // of the next kit

  inline static Numbered<int, 100> carPrice{};
  inline static int carTokenPrice = 250, goldMedalCost = 10;  // of the car shown in the hub
  inline static bool tuneCostPerPotential = true;  // Otherwise build prices follow the career stage.

  inline static Owned carBought{};
  inline static Owned colorBought{}, completeLogoBought{}, hoodLogoBought{}, sideLogoBought{};
  inline static Owned wheelsBought{}, spoilerBought{};
  inline static int numberOfCars = 25;
  inline static int numberOfCarPaintDecals = 25, numberOfDecals = 25, numberOfChassis = 25;
  inline static int numberOfWheels = 25, numberOfSpoilers = 25;

  // For each boost: the number owned, and its effect on the running race.
  inline static int mechanicTuneCount = 1, maxMechanicTuneCount = 0, mechanicTuneCountCapacity = 99;
  inline static float mechanicTuneAcceleration = 1;
  inline static int tireGripBonusCount = 1, maxTireGripBonusCount = 0;
  inline static float tireGripBonus = 1;
  inline static int shiftTimeBonusCount = 1, maxShiftBonusCount = 0;
  inline static float shiftTimeBonus = 0;

  // Perks for watching an ad: races left, and whether they are in force.
  inline static int bonusSessionDuration = 10;
  inline static int sessionForMedal = 0, sessionForXp = 0, sessionForBonus = 0;
  inline static bool doubleBronzeMedalActivated = false, doubleXpActivated = false,
                     doubleBonusActivated = false;
  inline static int totalMoneyBonus = 0, totalXpBonus = 0;  // percent, from the livery of the raced car

  // Tiers 6 and 7 can also be bought.
  inline static bool hasUnlockTier6 = false, hasUnlockTier7 = false;
  inline static int purchaseTier = 6;
  inline static int tierPurchaseGoldMedalCost = 10, tierPurchaseTokenCost = 100;
  inline static int tierPurchaseMoneyCost = 1000000;

  // The event panels write these when they open.
  inline static int tournamentBet = 500, mvBet = 500;
  inline static int timeAttackPrize = 5000, timeAttackMilePrize = 5000, accelerationAttackPrize = 5000;
  inline static int speedAttackPrize = 5000, tuneAttackPrize = 5000, manualAttackPrize = 5000;
  inline static int cosmeticAttackPrize = 5000, ghostAttackPrize = 5000;
  inline static bool canRaceInCosmeticAttack = false, canRaceInTuneAttack = false;

  // Every change of a wallet, such as `money`, goes through these. They log the reason and save the wallets.
  static void Earn(int& wallet, int amount, const std::string& reason);
  // Returns false if the wallet holds too little; the player is then shown where the store sells more.
  static bool Spend(int& wallet, int price, const std::string& reason);

  static float BaseUpgradeCost(int tier, int baseCost);      // a part's base cost for a car of that tier
  static int StageMultiplicator(int stage, float baseCost);  // the price of one stage kit
  static void CarPrices();                                   // fills carPrice
  static void MaxItems();                                    // how many cars and items are on offer
  static void BetMediumValue();                              // for the current stage
  static float MinPotentialOnTier(int tier);
  static float MaxPotentialOnTier(int tier);
  static int ItemTier(int number);
  static void LevelUp();
  static void CheckMaxCurrency();
  static void CheckWatchAdForRacesActivation();
  static void FullNitro();  // fills the tank of every car
};
}  // namespace game
