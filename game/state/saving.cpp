#include "game/state/saving.h"

#include <nlohmann/json.hpp>

#include "engine/core/log.h"
#include "engine/storage/files.h"
#include "game/car/car_controle_script.h"
#include "game/car/car_timer.h"
#include "game/career/attack_panels.h"
#include "game/career/notification_panel.h"
#include "game/career/objectif_panel.h"
#include "game/career/requirement_script.h"
#include "game/career/special_event_panels.h"
#include "game/presentation/cameras/camera_drive.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/presentation/cameras/camera_rotate.h"
#include "game/records/car_upgrades.h"
#include "game/state/gms.h"
#include "game/state/my_time_manager.h"
#include "game/state/stored.h"
#include "game/state/trusted_utc_clock.h"
#include "game/tutorial/tutorials.h"
#include "platform/device.h"

namespace game {
using engine::Files, engine::Log, engine::Preferences;
namespace {
constexpr int kNoMost = 2147483647;

// Reads a group if its guard, one of its keys, was ever written.
template <class Group>
void Load(const char* guard, Group group) {
  if (Preferences::HasKey(guard)) group(Restore{});
}

// "Boss1Intro" to "Boss7Intro"
template <class Each, class Fields, class... Range>
void ByTier(Each& each, const std::string& before, Fields& fields, const std::string& after, Range... range) {
  for (int tier = 1; tier <= 7; ++tier) each(before + std::to_string(tier) + after, fields[tier], range...);
}

// ---------------------------------------------------------------- what is written when the game is left

constexpr auto kOil = [](auto each) { each("OilLife", GMS::oilLife); };
constexpr auto kLanguage = [](auto each) { each("Language", GMS::language, 0, 2); };
constexpr auto kViews = [](auto each) {
  each("LastXDeg", CameraRotate::lastXDeg);
  each("LastYDeg", CameraRotate::lastYDeg);
  each("LastTimeDistance", CameraRotate::lastTimeDistance);
  each("LastXDegLeft", CameraRotate::lastXDegLeft);
  each("LastYDegLeft", CameraRotate::lastYDegLeft);
  each("LastTimeDistanceLeft", CameraRotate::lastTimeDistanceLeft);
  each("LastCameraView", CameraRace::lastCameraView, 1, 2);
  each("LastDriveCameraView", CameraDrive::lastCameraView);
};
constexpr auto kMain = [](auto each) {
  each("Name", GMS::playerName);
  each("MaxMoney", GMS::maxMoney);
  each("MaxToken", GMS::maxToken);
  each("MaxBronzeMedal", GMS::maxBronzeMedal);
  each("MaxSilverMedal", GMS::maxSilverMedal);
  each("MaxGoldMedal", GMS::maxGoldMedal);
  each("MaxMechanicTuneCount", GMS::maxMechanicTuneCount);
  each("MaxTireGripBonusCount", GMS::maxTireGripBonusCount);
  each("MaxShiftBonusCount", GMS::maxShiftBonusCount);
  kOil(each);
  ByTier(each, "Tournament", GMS::tournamentCurrentChallenger, "CurrentChallenger", 1, kNoMost);
  ByTier(each, "Ladder", GMS::ladderCurrentChallenger, "CurrentChallenger", 1, kNoMost);
  ByTier(each, "MV", GMS::mvCurrentChallenger, "CurrentChallenger", 1, kNoMost);
  ByTier(each, "Tier", GMS::tierCurrentChallenger, "CurrentChallenger", 1, kNoMost);
  each("TimeAttackCurrentChallenger", GMS::timeAttackCurrentChallenger, 1, kNoMost);
  each("TimeAttackMileCurrentChallenger", GMS::timeAttackMileCurrentChallenger, 1, kNoMost);
  each("AccelerationAttackCurrentChallenger", GMS::accelerationAttackCurrentChallenger, 1, kNoMost);
  each("SpeedAttackCurrentChallenger", GMS::speedAttackCurrentChallenger, 1, kNoMost);
  each("ManualAttackCurrentChallenger", GMS::manualAttackCurrentChallenger, 1, kNoMost);
  each("FirstCarBought", GMS::firstCarBought);
  each("LastQuarterMileSelected", GMS::lastQuarterMileSelected);
  each("LastQuarterMileSelectedForMultiplayer", GMS::lastQuarterMileSelectedForMultiplayer);
  each("LastTierFilterForMultiplayer", GMS::lastTierFilterForMultiplayer);
  each("LastLanModeForMultiplayer", GMS::lastLanModeForMultiplayer);
  each("LastRankedMatchForMultiplayer", GMS::lastRankedMatchForMultiplayer);
  each("Kph", GMS::kph);
  each("SoundsOn", GMS::soundsOn);
  each("MusicOn", GMS::musicOn);
  each("ManualAcceleration", GMS::manualAcceleration);
  each("LastRaceByTimeSelected", GMS::lastRaceByTimeSelected);
  each("CurrentStage", GMS::currentStage, 1, 7);
  each("Wins", GMS::wins);
  each("Loses", GMS::loses);
  each("WinsOnline", GMS::winsOnline);
  each("LosesOnline", GMS::losesOnline);
  each("WinByTime", GMS::winByTime);
  each("WinByTimeOnline", GMS::winByTimeOnline);
  each("LosesByTime", GMS::losesByTime);
  each("LosesByTimeOnline", GMS::losesByTimeOnline);
  each("WinByDistance", GMS::winByDistance);
  each("WinByDistanceOnline", GMS::winByDistanceOnline);
  each("LosesByDistance", GMS::losesByDistance);
  each("LosesByDistanceOnline", GMS::losesByDistanceOnline);
  each("TotalRacesOnline", GMS::totalRacesOnline);
  each("TotalPrivateRacesOnline", GMS::totalPrivateRacesOnline);
  each("TotalDailyDone", GMS::totalDailyDone);
  each("TotalWeekEndDone", GMS::totalWeekEndDone);
  each("TotalCarAttackDone", GMS::totalCarAttackDone);
  each("TotalGhostDone", GMS::totalGhostDone);
  each("TotalTuneDone", GMS::totalTuneDone);
  each("TotalCosmeticDone", GMS::totalCosmeticDone);
  each("RecordWinningStreak", GMS::recordWinningStreak);
  each("RecordLosingStreak", GMS::recordLosingStreak);
  each("TournamentWins", GMS::tournamentWins);
  each("TournamentLoses", GMS::tournamentLoses);
  each("TournamentTotalRaces", GMS::tournamentTotalRaces);
  each("LastDifficultySelected", GMS::lastDifficultySelected);
  for (int zone = 2; zone <= 7; ++zone)
    each("ShowedFirstTimeZone" + std::to_string(zone), GMS::showedFirstTimeZone[zone]);
  each("CarBestRecord", GMS::carBestRecord, 0, kCatalogueCars);
  each("CarBestRecordMile", GMS::carBestRecordMile, 0, kCatalogueCars);
  each("CarBestTrapSpeed", GMS::carBestTrapSpeed, 0, kCatalogueCars);
  each("CarBestMileTrapSpeed", GMS::carBestMileTrapSpeed, 0, kCatalogueCars);
  each("CarBestSpeedRecord", GMS::carBestSpeedRecord, 0, kCatalogueCars);
  each("CarBestReaction", GMS::carBestReaction, 0, kCatalogueCars);
  each("CarBestRecordTo100", GMS::carBestRecordTo100, 0, kCatalogueCars);
  each("SpeedRecord", CarControleScript::speedRecord);
  kLanguage(each);
  each("NotificationOn", GMS::notificationOn);
};

// ---------------------------------------------------------------- what is written when it changes

constexpr auto kCurrency = [](auto each) {
  each("Money", GMS::money);
  each("Token", GMS::token);
  each("BronzeMedal", GMS::bronzeMedal);
  each("SilverMedal", GMS::silverMedal);
  each("GoldMedal", GMS::goldMedal);
  each("MechanicTuneCount", GMS::mechanicTuneCount);
  each("TireGripBonusCount", GMS::tireGripBonusCount);
  each("ShiftBonusCount", GMS::shiftTimeBonusCount);
};
constexpr auto kCarSelected = [](auto each) { each("CarSelected", GMS::carSelected, -1, kCatalogueCars); };
constexpr auto kCarsBought = [](auto each) { each("CarBought", GMS::carBought); };
constexpr auto kStore = [](auto each) {
  each("ColorBought", GMS::colorBought);
  each("CompleteLogoBought", GMS::completeLogoBought);
  each("HoodLogoBought", GMS::hoodLogoBought);
  each("SideLogoBought", GMS::sideLogoBought);
  each("WheelsBought", GMS::wheelsBought);
  each("SpoilerBought", GMS::spoilerBought);
};
constexpr auto kLevel = [](auto each) {
  each("Xp", GMS::xp);
  each("xpForNextLvl", GMS::xpForNextLvl);
  each("xpForLastLvl", GMS::xpForLastLvl);
  each("Level", GMS::level, 0, kNoMost);
};
constexpr auto kMVChampionship = [](auto each) {
  each("Stage", GMS::stage, 1, 8);
  ByTier(each, "Boss", GMS::bossIntro, "Intro");
  ByTier(each, "Boss", GMS::bossDefeated, "Defeated");
  ByTier(each, "Boss", GMS::bossDefeatedAlreadyShown, "DefeatedAlreadyShown");
  each("GameReward0Done", GMS::gameRewardDone[0]);
  ByTier(each, "GameReward", GMS::gameRewardDone, "Done");
};
constexpr auto kEventProgress = [](auto each) {
  each("WeekEndChallengeDone", GMS::weekEndChallengeDone);
  each("WeekEndCurrentChallenger", GMS::weekEndCurrentChallenger, 1, kNoMost);
  each("DailyCurrentChallenger", GMS::dailyCurrentChallenger, 1, kNoMost);
  each("CarAttackCurrentChallenger", GMS::carAttackCurrentChallenger, 1, kNoMost);
  each("GhostCurrentChallenger", GMS::ghostAttackCurrentChallenger, 1, kNoMost);
  each("CosmeticCurrentChallenger", GMS::cosmeticAttackCurrentChallenger, 1, kNoMost);
  each("TuneCurrentChallenger", GMS::tuneAttackCurrentChallenger, 1, kNoMost);
};
constexpr auto kShowInterstitial = [](auto each) {
  each("DailyShowInterstitial", DailyChallengePanel::showInterstitial);
  each("CarAttackShowInterstitial", CarAttackPanel::showInterstitial);
  each("WeekEndShowInterstitial", WeekEndChallengePanel::showInterstitial);
  each("GhostAttackShowInterstitial", GhostAttackPanel::showInterstitial);
  each("CosmeticAttackShowInterstitial", CosmeticAttackPanel::showInterstitial);
  each("TuneAttackShowInterstitial", TuneAttackPanel::showInterstitial);
};
constexpr auto kMvPoints = [](auto each) {
  each("MVPoints", GMS::mvPoints);
  each("LastOnlineRacesAnalyticBracket", GMS::lastOnlineRacesAnalyticBracket);
  each("LastOnlinePrivateRacesAnalyticBracket", GMS::lastOnlinePrivateRacesAnalyticBracket);
};
constexpr auto kMaxMvPoints = [](auto each) { each("MaxMVPoints", GMS::maxMvPoints); };
constexpr auto kMVPointBonusActivation = [](auto each) {
  each("MVPointsBonusActivation", GMS::mvPointsBonusActivated);
};
constexpr auto kRequirementNotificationsSeen = [](auto each) {
  each("CarsRequirementNotificationSeen", RequirementScript::cars.isSeen);
  each("CarPaintRequirementNotificationSeen", RequirementScript::carPaint.isSeen);
  each("CompleteRequirementNotificationSeen", RequirementScript::complete.isSeen);
  each("HoodRequirementNotificationSeen", RequirementScript::hood.isSeen);
  each("SideRequirementNotificationSeen", RequirementScript::side.isSeen);
  each("ChassisRequirementNotificationSeen", RequirementScript::chassis.isSeen);
  each("WheelsRequirementNotificationSeen", RequirementScript::wheels.isSeen);
  each("SpoilerRequirementNotificationSeen", RequirementScript::spoiler.isSeen);
};
constexpr auto kPrivacyPolicy = [](auto each) {
  each("FirstLaunch", GMS::firstLaunch);
  each("NotificationConsent", GMS::notificationConsent);
  each("AnalyticsOn", GMS::analyticsOn);
  each("AdsConsent", GMS::adsConsent);
};

constexpr auto kTierPurchases = [](auto each) {
  each("Tier6Purchased", GMS::hasUnlockTier6);
  each("Tier7Purchased", GMS::hasUnlockTier7);
};

// ---------------------------------------------------------------- offers and rewards

constexpr auto kDailySale = [](auto each) {
  each("LastTimeDaysRemaining", GMS::lastTimeDaysRemaining);
  each("LastDailyOfferDay", GMS::lastDailyOfferDay);
  each("DailyOfferAlreadyCheckedInApp", GMS::dailyOfferAlreadyCheckedInApp);
  each("DailyOfferTokenAlreadyCheckedInApp", GMS::dailyOfferTokenAlreadyCheckedInApp);
  each("DailyOfferMedalAlreadyCheckedInApp", GMS::dailyOfferMedalAlreadyCheckedInApp);
};
constexpr auto kWeekEndSale = [](auto each) {
  each("WeekEndSaleAlreadyShown", GMS::weekEndSaleAlreadyShown);
  each("WeekEndOfferAlreadyBought", GMS::weekEndOfferAlreadyBought);
};
constexpr auto kLimitedOffer = [](auto each) {
  each("LimitedOfferAlreadyShown", GMS::limitedOfferAlreadyShown);
  each("LimitedOfferAlreadyBought", GMS::limitedOfferAlreadyBought);
  each("LimitedOfferAlreadyCheckedInApp", GMS::limitedOfferAlreadyCheckedInApp);
};
constexpr auto kLimitedOfferTimers = [](auto each) {
  each("LimitedOfferStartedInBackground", GMS::limitedOfferStartedInBackground);
  each("LimitedOfferAgainStartedInBackground", GMS::limitedOfferAgainStartedInBackground);
};
constexpr auto kStarterPack = [](auto each) {
  each("StarterPackAlreadyBought", GMS::starterPackAlreadyBought);
};
constexpr auto kFreeRewards = [](auto each) {
  each("FreeRedeemMedalIsOnCoolDown", GMS::freeRedeemMedalIsOnCoolDown);
  each("FreeDailyRewardIsOnCoolDown", GMS::freeDailyRewardIsOnCoolDown);
  each("WatchAdIsOnCoolDown", GMS::watchAdIsOnCoolDown);
};
constexpr auto kFirstInAppPurchase = [](auto each) {
  each("FirstInAppPurchased", GMS::firstInAppPurchased);
  each("FirstInAppPurchasedTime", GMS::firstInAppPurchasedTime);
};
constexpr auto kPerksRemaining = [](auto each) {
  each("SessionForMedal", GMS::sessionForMedal);
  each("SessionForXp", GMS::sessionForXp);
  each("sessionForBonus", GMS::sessionForBonus);
};

constexpr auto kSettings = [](auto each) {
  each("GameDifficultySetting", GMS::gameDifficultySetting);
  each("SoundVolume", GMS::soundVolume);
  each("MusicVolume", GMS::musicVolume);
  each("ScreenBrightness", GMS::screenBrightness);
  each("ScreenSizeMultiplicator", GMS::screenSizeMultiplicator);
  each("UseAdaptiveQuality", GMS::useAdaptiveQuality);
  each("TempQualityLevel", GMS::tempQualityLevel, 0, GMS::maxQualityLevel);
  each("TempScreenSizeMultiplicator", GMS::tempScreenSizeMultiplicator);
  each("QualityLevel", GMS::qualityLevel, 0, GMS::maxQualityLevel);
  each("UseFullScreen", GMS::useFullScreen);
  each("DetailQualityLevel", GMS::detailQualityLevel, 0, GMS::maxDetailQualityLevel);
  each("PermissionToWriteToStorageSetToDontAskAgain", GMS::permissionToWriteToStorageSetToDontAskAgain);
};
constexpr auto kRaceRecords = [](auto each) {
  each("CarTimerRecord", CarTimer::recordTime);
  each("CarTimerRecordTrapSpeed", CarTimer::recordTrapSpeed);
  each("CarTimerRecordMile", CarTimer::recordTimeMile);
  each("CarTimerRecordTrapSpeedMile", CarTimer::recordTrapSpeedMile);
};
constexpr auto kReactionRecord = [](auto each) { each("ReactionRecord", CarTimerReaction::reactionRecord); };
constexpr auto kAccelerationRecord = [](auto each) {
  each("AccelerationRecord", CarTimerTo100::recordTo100);
};

// ---------------------------------------------------------------- objectives, a file of their own

std::string ObjectivesFile() { return Files::Data("ObjectifListRemake"); }

void LoadObjectifs() {
  Files::Delete(Files::Data("ObjectifList"));  // of an early version
  auto text = Files::Read(ObjectivesFile());
  if (!text) {
    Log::Info("Objectif List Remake doesn t exist, going to create a new one");
    ObjectifPanel::objectifList.clear();
    ObjectifPanel::CreateObjectivesIfListDoesntExist();
    return;
  }
  std::vector<Objectif> list;
  try {
    for (auto& one : nlohmann::json::parse(*text))
      list.push_back({.id = one.value("id", 0),
                      .isCompleted = one.value("isCompleted", false),
                      .hasBeenClaimed = one.value("hasBeenClaimed", false),
                      .description = one.value("description", ""),
                      .count = one.value("count", 0),
                      .maxCount = one.value("maxCount", 1),
                      .rewardCategory = one.value("rewardCategory", 0),
                      .reward = one.value("reward", 0)});
  } catch (const nlohmann::json::exception& error) {
    Log::Error(std::string("Objectif List Remake: ") + error.what());
    list.clear();
    for (int id = 0; id < ObjectifPanel::maxNumberOfObjectif; ++id)
      list.push_back(ObjectifPanel::NewObjectif(id));
  }
  ObjectifPanel::objectifList = std::move(list);
}

// ---------------------------------------------------------------- repairs after loading

// Records that no car can have driven.
void FixUnwantedTimes() {
  for (int car = 0; car <= kCatalogueCars; ++car) CarUpgrades::Of(car).LoadRecords();
  CarTimer::FixUnwantedTimes();
  CarTimer::SaveBestTime();
  CarTimerTo100::FixUnwantedTimes();
  CarTimerTo100::SaveBestTime();
  for (int car = 0; car <= kCatalogueCars; ++car) CarUpgrades::Of(car).SaveRecords();
}

// What every start begins with, whatever was chosen last.
void ForceSettings() {
  GMS::useAdaptiveQuality = true;
  GMS::lastRankedMatchForMultiplayer = true;
  GMS::lastTierFilterForMultiplayer = false;
  GMS::lastQuarterMileSelectedForMultiplayer = GMS::lastQuarterMileSelected;
  GMS::soundVolume = engine::Clamp01(GMS::soundVolume);
  GMS::musicVolume = engine::Clamp01(GMS::musicVolume);
  if (!Preferences::HasKey("NewDetailQualityLevelDone")) {
    GMS::detailQualityLevel = GMS::maxDetailQualityLevel;
    Preferences::SetInt("NewDetailQualityLevelDone", 1);
  }
}

// The player's choice, else that of the device.
void LoadLanguage() {
  std::string device = platform::Device::Get().Language();
  GMS::language = device == "fr" ? 1 : device == "es" ? 2 : 0;
  Load("Language", kLanguage);
  GMS::SetLanguage(GMS::language);
}
}  // namespace

void Saving::LoadGMS() {
  kViews(Restore{.keeps = true});  // without a distance the camera would stand in the car
  Load("Name", kMain);
  Load("CarTimerRecord", kRaceRecords);
  Load("ReactionRecord", kReactionRecord);
  Load("AccelerationRecord", kAccelerationRecord);

  Load("Stage", kMVChampionship);
  Load("CarSelected", kCarSelected);
  Load("Money", kCurrency);
  Load("CarBought", kCarsBought);
  Load("ColorBought", kStore);
  Load("Xp", kLevel);
  Load("MVPoints", kMvPoints);

  Tutorials::Load();

  Load("LastTimeDaysRemaining", kDailySale);
  Load("WeekEndSaleAlreadyShown", kWeekEndSale);
  Load("LimitedOfferAlreadyShown", kLimitedOffer);
  Load("FirstInAppPurchased", kFirstInAppPurchase);
  Load("SessionForMedal", kPerksRemaining);

  // Each key of these stands for itself.
  Restore one{.keeps = true};
  kMaxMvPoints(one);
  kMVPointBonusActivation(one);
  kEventProgress(one);
  kShowInterstitial(one);
  kRequirementNotificationsSeen(one);
  kTierPurchases(one);
  kLimitedOfferTimers(one);
  kStarterPack(one);
  kFreeRewards(one);
  GMS::tempQualityLevel = GMS::maxQualityLevel;
  kSettings(one);

  LoadObjectifs();
  FixUnwantedTimes();
  ForceSettings();
  GMS::ApplyGameSettings();
  LoadLanguage();
  isLoaded = true;
  Log::Info("Load GMS done");
}

void Saving::SaveGMS() {
  if (!isLoaded) return;
  kMain(Store{});
  Tutorials::Save(Tutorials::kStory);
  kViews(Store{});
  kPerksRemaining(Store{});
  kSettings(Store{});
  SavePrivacyPolicy();
  SaveLevel();
  SaveEventProgress();
  SaveRequirementNotificationsSeen();
  SaveObjectifs();
  Log::Info("Save GMS");
}

void Saving::SaveCurrency() { kCurrency(Store{}); }
void Saving::SaveCarSelected() { kCarSelected(Store{}); }
void Saving::SaveCarsBought() { kCarsBought(Store{}); }
void Saving::SaveStore() { kStore(Store{}); }
void Saving::SaveLevel() { kLevel(Store{}); }
void Saving::SaveMaintenance() { kOil(Store{}); }
void Saving::SaveMVChampionShip() { kMVChampionship(Store{}); }
void Saving::SaveEventProgress() { kEventProgress(Store{}); }
void Saving::SaveShowInterstitial() { kShowInterstitial(Store{}); }
void Saving::SaveMvPoints() {
  GMS::maxMvPoints = std::max(GMS::maxMvPoints, GMS::mvPoints);
  kMvPoints(Store{});
  kMaxMvPoints(Store{});
}
void Saving::SaveMVPointBonusActivation() { kMVPointBonusActivation(Store{}); }
void Saving::SaveRequirementNotificationsSeen() { kRequirementNotificationsSeen(Store{}); }
void Saving::SavePrivacyPolicy() { kPrivacyPolicy(Store{}); }
void Saving::LoadPrivacyPolicy() { Load("FirstLaunch", kPrivacyPolicy); }
void Saving::SaveTierPurchases() { kTierPurchases(Store{}); }

void Saving::SaveObjectifs() {
  auto list = nlohmann::ordered_json::array();
  for (auto& one : ObjectifPanel::objectifList)
    list.push_back({{"id", one.id},
                    {"isCompleted", one.isCompleted},
                    {"hasBeenClaimed", one.hasBeenClaimed},
                    {"description", one.description},
                    {"count", one.count},
                    {"maxCount", one.maxCount},
                    {"rewardCategory", one.rewardCategory},
                    {"reward", one.reward}});
  std::string text = list.dump(-1, ' ', false, nlohmann::json::error_handler_t::replace);
  if (Files::Read(ObjectivesFile()) == text) return;  // writing waits for the disk
  if (!Files::Write(ObjectivesFile(), text))
    Log::Error("The objectives can't be written to " + ObjectivesFile());
}

void Saving::SaveHomeTutorial() { Tutorials::Save(Tutorials::kHome | Tutorials::kVisited); }
void Saving::SaveMainMenuTutorial() { Tutorials::Save(Tutorials::kMainMenu | Tutorials::kVisited); }
void Saving::SaveScenarioMecanoIntroduction() { Tutorials::Save(Tutorials::kMecano); }
void Saving::SaveTuneTutorial() { Tutorials::Save(Tutorials::kTune); }
void Saving::SaveGarageTutorial() { Tutorials::Save(Tutorials::kGarage); }
void Saving::SaveBodyshopTutorial() { Tutorials::Save(Tutorials::kBodyShop); }
void Saving::SaveRaceTutorial() { Tutorials::Save(Tutorials::kRace); }

void Saving::SaveDailySale() {
  if (GMS::day != 0) GMS::lastDailyOfferDay = GMS::day;
  kDailySale(Store{});
}
void Saving::SaveWeekEndSale() { kWeekEndSale(Store{}); }
void Saving::SaveLimitedOffer() {
  kLimitedOffer(Store{});
  kLimitedOfferTimers(Store{});
}
void Saving::SaveStarterPack() { kStarterPack(Store{}); }
void Saving::SaveFreeRewards() { kFreeRewards(Store{}); }
void Saving::SaveFirstInAppPurchase() { kFirstInAppPurchase(Store{}); }

// ---------------------------------------------------------------- time

void Saving::SaveLogOutTime() {
  if (!isLoaded) return;
  GMS::lastTotalPlayedTime = GMS::totalTimePlayed;
  GMS::lastCurrentTimePlayed += GMS::currentTimePlayed;
  SaveTotalTimePlayed();
  MyTimeManager::maintenance.Save();
  SaveLogOutTimeStamp();
}

void Saving::SaveTotalTimePlayed() {
  if (!GMS::openSavedGamesConflict) Preferences::SetFloat("TotalPlayedTime", GMS::lastTotalPlayedTime);
}

void Saving::SaveLogOutTimeStamp() {
  MyTimeManager::logOutTimeStamp = TrustedUtcClock::NewTimeStamp();
  Preferences::SetString("LogOutTimeStamp", MyTimeManager::logOutTimeStamp);
}

void Saving::LoadLogOutTime() {
  GMS::lastTotalPlayedTime = Preferences::GetFloat("TotalPlayedTime", GMS::lastTotalPlayedTime);
  std::string stamp = Preferences::GetString("LogOutTimeStamp");
  if (stamp.empty()) return;
  MyTimeManager::logOutTimeStamp = stamp;
  CheckTotalTimeLogOut();
}

void Saving::CheckTotalTimeLogOut() {
  constexpr int kDay = 86400;
  int away = int(std::clamp(TrustedUtcClock::SecondsSince(MyTimeManager::logOutTimeStamp, -1), -2e9, 2e9));
  GMS::totalTimeLoggedOutForNotification = away;
  int reward = away > 10 * kDay ? 5 : away > 6 * kDay ? 4 : away > 3 * kDay ? 1 : 0;
  if (reward == 0) return;
  GMS::openNotifications = true;
  NotificationPanel::reward = reward;
}
}  // namespace game
