#pragma once

namespace game {
// Stores and loads the state. Code that changes a value calls its saver; the main group is written after each
// booking, at each scene change and when the game is left. All that one frame saves is committed together.
struct Saving {
  static void LoadGMS();  // Loads everything, once at the start.
  static void SaveGMS();
  // Resets records that no car can have driven, and takes those of all cars from each car's own.
  static void FixUnwantedTimes();
  static void SaveProgress();           // After a booking: the main group, the level and the currencies.
  inline static bool isLoaded = false;  // Saving earlier would overwrite stored values with defaults.

  static void SaveRecords();   // Of every car. Whoever takes a record calls it at once.
  static void SaveCurrency();  // Includes the boosts.
  static void SaveCarSelected();
  static void SaveCarsBought();
  static void SaveStore();  // The items bought in the body shop.
  static void SaveLevel();
  static void SaveMaintenance();  // The oil level.
  static void SaveMVChampionShip();
  static void SaveEventProgress();     // daily, week-end, car, ghost, cosmetic and tune attack
  static void SaveShowInterstitial();  // of the same events
  static void SaveMvPoints();
  static void SaveMVPointBonusActivation();
  static void SaveRequirementNotificationsSeen();
  static void SavePrivacyPolicy();
  static void LoadPrivacyPolicy();
  static void SaveTierPurchases();
  static void SaveBetaTester();  // The player's analytics group, once per installation.
  static void LoadBetaTester();
  // The settings, named after the version that brought them.
  static void SaveVersion104();
  static void LoadVersion104();
  static void SaveVersion108();
  static void LoadVersion108();
  static void LoadVersion109();
  static void SavePerksRemaining();
  static void SaveObjectifs();
  static void WriteObjectifsFile();  // Commits, so it must not be called in the middle of a booking.
  inline static bool wereObjectifsDamaged = false;

  static void SaveHomeTutorial();
  static void SaveMainMenuTutorial();
  static void SaveScenarioMecanoIntroduction();
  static void SaveTuneTutorial();
  static void SaveGarageTutorial();
  static void SaveBodyshopTutorial();
  static void SaveRaceTutorial();

  static void SaveDailySale();
  static void SaveWeekEndSale();
  static void SaveLimitedOffer();
  static void SaveStarterPack();
  // The game itself keeps the mega sale's two flags for one run only.
  static void SaveMegaSale();
  static void LoadMegaSale();
  static void SaveFreeRewards();  // medal redeem, daily reward, watched ad
  static void SaveFirstInAppPurchase();

  // Play time, and the time away from the game.
  static void SavePlayTimeSoFar();
  static void SaveLogOutTime();
  static void LoadLogOutTime();
  static void SaveTotalTimePlayed();
  static void LoadTotalTimePlayed();
  static void SaveMaintenanceTimeStamp();
  static void SaveLogOutTimeStamp();
  static void LoadLogOutTimeStamp();
  static void CheckTotalTimeLogOut();
};
}  // namespace game
