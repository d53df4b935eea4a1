#pragma once
#include "game/state/stored.h"

namespace game {
// Stores and loads the state. Code that changes a value calls its saver; the main group is written after each
// booking, at each scene change and when the game is left. All that one frame saves is committed together.
struct Saving {
  static void LoadGMS();  // Loads everything, once at the start.
  static void SaveGMS();
  // Resets records that no car can have driven, and takes those of all cars from each car's own.
  static void FixUnwantedTimes();
  static void SaveChoices();            // In every frame, so whoever changes a setting needn't call it.
  static void SaveProgress();           // After a booking: the main group, the level and the currencies.
  inline static bool isLoaded = false;  // Saving earlier would overwrite stored values with defaults.

  static void SaveRecords();  // Of every car. Whoever takes a record calls it at once.
  static void SaveCurrency() { Stored::Save(Stored::kCurrency); }  // Includes the boosts.
  static void SaveCarSelected() { Stored::Save(Stored::kCarSelected); }
  static void SaveCarsBought() { Stored::Save(Stored::kCarsBought); }
  static void SaveStore() { Stored::Save(Stored::kStore); }  // The items bought in the body shop.
  static void SaveLevel() { Stored::Save(Stored::kLevel); }
  static void SaveMaintenance() { Stored::Save(Stored::kMaintenance); }  // The oil level.
  static void SaveMVChampionShip() { Stored::Save(Stored::kChampionship); }
  // These two are of the daily, week-end, car, ghost, cosmetic and tune attack.
  static void SaveEventProgress() { Stored::Save(Stored::kEventProgress); }
  static void SaveShowInterstitial() { Stored::Save(Stored::kShowInterstitial); }
  static void SaveMvPoints();
  static void SaveMVPointBonusActivation() { Stored::Save(Stored::kMvPointBonus); }
  static void SaveRequirementNotificationsSeen() { Stored::Save(Stored::kRequirementsSeen); }
  static void SavePrivacyPolicy() { Stored::Save(Stored::kPrivacyPolicy); }
  static void LoadPrivacyPolicy() { Stored::Load(Stored::kPrivacyPolicy); }
  static void SaveTierPurchases() { Stored::Save(Stored::kTierPurchases); }
  static void SaveBetaTester();  // The player's analytics group, once per installation.
  static void LoadBetaTester() { Stored::Load(Stored::kPlayerGroup); }
  // The settings, named after the version that brought them.
  static void SaveVersion104();
  static void LoadVersion104();
  static void LoadVersion108() { Stored::Load(Stored::kVersion108); }
  static void LoadVersion109() { Stored::Load(Stored::kVersion109); }
  static void SavePerksRemaining() { Stored::Save(Stored::kPerks); }
  static void SaveObjectifs();
  static void WriteObjectifsFile();  // Commits, so it must not be called in the middle of a booking.
  inline static bool wereObjectifsDamaged = false;

  static void SaveHomeTutorial() { Stored::Save(Stored::kHomeTutorial), Stored::Save(Stored::kFound); }
  static void SaveMainMenuTutorial() { Stored::Save(Stored::kMapTutorial), Stored::Save(Stored::kFound); }
  static void SaveScenarioMecanoIntroduction() { Stored::Save(Stored::kMecano); }
  static void SaveTuneTutorial() { Stored::Save(Stored::kTuneTutorial); }
  static void SaveGarageTutorial() { Stored::Save(Stored::kGarageTutorial); }
  static void SaveBodyshopTutorial() { Stored::Save(Stored::kBodyShopTutorial); }
  static void SaveRaceTutorial() { Stored::Save(Stored::kRaceTutorial), Stored::Save(Stored::kFound); }

  static void SaveDailySale();
  static void SaveWeekEndSale() { Stored::Save(Stored::kWeekEndSale); }
  static void SaveLimitedOffer() { Stored::Save(Stored::kLimitedOffer); }
  static void SaveStarterPack() { Stored::Save(Stored::kStarterPack); }
  // The game itself keeps the mega sale's two flags for one run only.
  static void SaveMegaSale() { Stored::Save(Stored::kMegaSale); }
  static void LoadMegaSale() { Stored::Load(Stored::kMegaSale); }
  static void SaveFreeRewards();  // medal redeem, daily reward, watched ad
  static void SaveFirstInAppPurchase() { Stored::Save(Stored::kFirstPurchase); }

  // Play time, and the time away from the game.
  static void SavePlayTimeSoFar();
  static void SaveLogOutTime();
  static void LoadLogOutTime();
  static void SaveTotalTimePlayed();
  static void LoadTotalTimePlayed() { Stored::Load(Stored::kPlayTime); }
  static void SaveMaintenanceTimeStamp();
  static void SaveLogOutTimeStamp();
  static void LoadLogOutTimeStamp();
  static void CheckTotalTimeLogOut();
};
}  // namespace game
