#pragma once

namespace game {
// What outlives a run. Each group of values is written by whoever changes it and read back at the start;
// a group that was never written keeps its initial values.
struct Saving {
  static void LoadGMS();
  static void SaveGMS();

  static void SaveCurrency(), LoadCurrency();
  static void SaveCarSelected(), LoadCarSelected();
  static void SaveCarsBought(), LoadCarsBought();
  static void SaveStore(), LoadStore();  // what the body shop sold
  static void SaveLevel(), LoadLevel();
  static void SaveMaintenance();  // oil
  static void SaveMVChampionShip(), LoadMVChampionship();
  static void SaveWeekEndProgress(), LoadWeekEndProgress();
  static void SaveDailyProgress(), LoadDailyProgress();
  static void SaveCarAttackProgress(), LoadCarAttackProgress();
  static void SaveGhostProgress(), LoadGhostProgress();
  static void SaveCosmeticProgress(), LoadCosmeticProgress();
  static void SaveTuneProgress(), LoadTuneProgress();
  static void SaveMvPoints(), LoadMvPoints();
  static void SaveMVPointBonusActivation(), LoadMVPointBonusActivation();
  static void SaveRequirementNotificationsSeen(), LoadRequirementNotificationsSeen();
  static void SavePrivacyPolicy(), LoadPrivacyPolicy();
  static void SaveBetaTester(), LoadBetaTester();
  static void SaveTier6Purchase(), LoadTier6Purchase();
  static void SaveTier7Purchase(), LoadTier7Purchase();

  static void SaveHomeTutorial(), LoadHomeTutorial();
  static void SaveMainMenuTutorial(), LoadMainMenuTutorial();
  static void SaveScenarioMecanoIntroduction(), LoadScenarioMecanoIntroduction();
  static void SaveTuneTutorial(), LoadTuneTutorial();
  static void SaveGarageTutorial(), LoadGarageTutorial();
  static void SaveBodyshopTutorial(), LoadBodyshopTutorial();
  static void SaveRaceTutorial(), LoadRaceTutorial();

  static void SaveDailySale(), LoadDailySale();
  static void SaveWeekEndSale(), LoadWeekEndSale();
  static void SaveLimitedOffer(), LoadLimitedOffer();
  static void SaveStarterPack(), LoadStarterPack();
  static void SaveMegaSale(), LoadMegaSale();
  static void SaveFreeRedeemMedal(), LoadFreeRedeemMedal();
  static void SaveFreeDailyReward(), LoadFreeDailyReward();
  static void SaveWatchAd(), LoadWatchAd();
  static void SaveFirstInAppPurchase(), LoadFirstInAppPurchase();
  static void SavePerksRemaining(), LoadPerksRemaining();
  static void SaveShowInterstitialDaily(), LoadShowInterstitialDaily();
  static void SaveShowInterstitialCarAttack(), LoadShowInterstitialCarAttack();
  static void SaveShowInterstitialWeekEnd(), LoadShowInterstitialWeekEnd();
  static void SaveShowInterstitialGhostAttack(), LoadShowInterstitialGhostAttack();
  static void SaveShowInterstitialCosmeticAttack(), LoadShowInterstitialCosmeticAttack();
  static void SaveShowInterstitialTuneAttack(), LoadShowInterstitialTuneAttack();

  static void SaveVersion104(), LoadVersion104();  // settings, perks, objectives, rewards
  static void SaveVersion108(), LoadVersion108();  // detail
  static void LoadVersion109();                    // storage permission
  static void SaveObjectifs(), LoadObjectifs();    // a file of their own
  static void LoadLanguage();

  // Repairs after loading.
  static void FixUnwantedTimes();
  static void ForceSettings();
  static void SaveAllCarsRecords(), LoadAllCarsRecords();

  // Play time, and the time away from the game.
  static void SaveLogOutTime(), LoadLogOutTime();
  static void SaveTotalTimePlayed(), LoadTotalTimePlayed();
  static void SaveMaintenanceTimeStamp();
  static void SaveLogOutTimeStamp(), LoadLogOutTimeStamp();
  static void CheckTotalTimeLogOut();
};
}  // namespace game
