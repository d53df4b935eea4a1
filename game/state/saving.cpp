#include "game/state/saving.h"

#include <nlohmann/json.hpp>

#include "engine/core/clock.h"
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
#include "game/save/my_save_data.h"
#include "game/services/my_analytics_script.h"
#include "game/state/gms.h"
#include "game/state/my_time_manager.h"
#include "game/state/stored.h"
#include "game/state/trusted_utc_clock.h"
#include "game/tutorial/tutorials.h"
#include "platform/device.h"

namespace game {
using engine::Files, engine::Log, engine::Preferences;
namespace {
// "Boss1Intro" to "Boss7Intro"
template <class Each, class Fields>
void ByTier(Each& each, const std::string& before, Fields& fields, const std::string& after) {
  for (int tier = 1; tier <= 7; ++tier) each(before + std::to_string(tier) + after, fields[tier]);
}

// ---------------------------------------------------------------- the main group

constexpr auto kOil = [](auto each) { each("OilLife", GMS::oilLife); };
constexpr auto kLanguage = [](auto each) { each("Language", GMS::language); };
constexpr auto kViews = [](auto each) {
  each("LastXDeg", CameraRotate::lastXDeg);
  each("LastYDeg", CameraRotate::lastYDeg);
  each("LastTimeDistance", CameraRotate::lastTimeDistance);
  each("LastXDegLeft", CameraRotate::lastXDegLeft);
  each("LastYDegLeft", CameraRotate::lastYDegLeft);
  each("LastTimeDistanceLeft", CameraRotate::lastTimeDistanceLeft);
  each("LastCameraView", CameraRace::lastCameraView);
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
  ByTier(each, "Tournament", GMS::tournamentCurrentChallenger, "CurrentChallenger");
  ByTier(each, "Ladder", GMS::ladderCurrentChallenger, "CurrentChallenger");
  ByTier(each, "MV", GMS::mvCurrentChallenger, "CurrentChallenger");
  ByTier(each, "Tier", GMS::tierCurrentChallenger, "CurrentChallenger");
  each("TimeAttackCurrentChallenger", GMS::timeAttackCurrentChallenger);
  each("TimeAttackMileCurrentChallenger", GMS::timeAttackMileCurrentChallenger);
  each("AccelerationAttackCurrentChallenger", GMS::accelerationAttackCurrentChallenger);
  each("SpeedAttackCurrentChallenger", GMS::speedAttackCurrentChallenger);
  each("ManualAttackCurrentChallenger", GMS::manualAttackCurrentChallenger);
  each("FirstCarBought", GMS::firstCarBought);
  each("LastQuarterMileSelected", GMS::lastQuarterMileSelected);
  each("LastQuarterMileSelectedForMultiplayer", GMS::lastQuarterMileSelectedForMultiplayer);
  each("LastTierFilterForMultiplayer", GMS::lastTierFilterForMultiplayer);
  each("LastLanModeForMultiplayer", GMS::lastLanModeForMultiplayer);
  each("LastRankedMatchForMultiplayer", GMS::lastRankedMatchForMultiplayer);
  each("Kph", GMS::kph);
  each("ManualAcceleration", GMS::manualAcceleration);
  each("ManualTransmission", GMS::manualTransmission);
  each("LastRaceByTimeSelected", GMS::lastRaceByTimeSelected);
  each("CurrentStage", GMS::currentStage);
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
constexpr auto kCarSelected = [](auto each) { each("CarSelected", GMS::carSelected); };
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
  each("Level", GMS::level);
};
constexpr auto kMVChampionship = [](auto each) {
  each("Stage", GMS::stage);
  ByTier(each, "Boss", GMS::bossIntro, "Intro");
  ByTier(each, "Boss", GMS::bossDefeated, "Defeated");
  ByTier(each, "Boss", GMS::bossDefeatedAlreadyShown, "DefeatedAlreadyShown");
  each("GameReward0Done", GMS::gameRewardDone[0]);
  ByTier(each, "GameReward", GMS::gameRewardDone, "Done");
};
constexpr auto kEventProgress = [](auto each) {
  each("WeekEndChallengeDone", GMS::weekEndChallengeDone);
  each("WeekEndCurrentChallenger", GMS::weekEndCurrentChallenger,
       Range{1, GMS::weekEndTotalChallengers + 1.});
  each("DailyCurrentChallenger", GMS::dailyCurrentChallenger, Range{1, double(GMS::dailyTotalChallengers)});
  each("CarAttackCurrentChallenger", GMS::carAttackCurrentChallenger,
       Range{1, double(GMS::carAttackTotalChallengers)});
  each("GhostCurrentChallenger", GMS::ghostAttackCurrentChallenger,
       Range{1, double(GMS::ghostAttackTotalChallengers)});
  each("CosmeticCurrentChallenger", GMS::cosmeticAttackCurrentChallenger,
       Range{1, double(GMS::cosmeticAttackTotalChallengers)});
  each("TuneCurrentChallenger", GMS::tuneAttackCurrentChallenger,
       Range{1, double(GMS::tuneAttackTotalChallengers)});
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
  each("LastTimeDaysRemaining", GMS::lastTimeDaysRemaining, Range{-1, 7});
  each("LastDailyOfferDay", GMS::lastDailyOfferDay, Range{-1, 31});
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
constexpr auto kMegaSale = [](auto each) {
  each("MegaSaleOnlyOnce", GMS::megaSaleOnlyOnce);
  each("MegaSaleAlreadyCheckedInApp", GMS::megaSaleAlreadyCheckedInApp);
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

constexpr auto kVersion104 = [](auto each) {
  each("GameDifficultySetting", GMS::gameDifficultySetting, Range{0.75, 1.25});
  each("SoundVolume", GMS::soundVolume);
  each("MusicVolume", GMS::musicVolume);
  each("ScreenBrightness", GMS::screenBrightness, Range{0, 1});
  each("ScreenSizeMultiplicator", GMS::screenSizeMultiplicator, Range{0.125, 2});
  each("UseAdaptiveQuality", GMS::useAdaptiveQuality);
  each("TempQualityLevel", GMS::tempQualityLevel, Range{0, double(GMS::maxQualityLevel)});
  each("TempScreenSizeMultiplicator", GMS::tempScreenSizeMultiplicator, Range{0.125, 2});
  each("QualityLevel", GMS::qualityLevel, Range{0, double(GMS::maxQualityLevel)});
  each("UseFullScreen", GMS::useFullScreen);
};
constexpr auto kVersion108 = [](auto each) {
  each("DetailQualityLevel", GMS::detailQualityLevel, Range{0, double(GMS::maxDetailQualityLevel)});
};
constexpr auto kVersion109 = [](auto each) {
  each("PermissionToWriteToStorageSetToDontAskAgain", GMS::permissionToWriteToStorageSetToDontAskAgain);
};

// The best of all cars, and which car it was.
constexpr auto kRecords = [](auto each) {
  each("CarTimerRecord", CarTimer::recordTime);
  each("CarTimerRecordTrapSpeed", CarTimer::recordTrapSpeed);
  each("CarTimerRecordMile", CarTimer::recordTimeMile);
  each("CarTimerRecordTrapSpeedMile", CarTimer::recordTrapSpeedMile);
  each("ReactionRecord", CarTimerReaction::reactionRecord);
  each("AccelerationRecord", CarTimerTo100::recordTo100);
  each("SpeedRecord", CarControleScript::speedRecord);
  each("CarBestRecord", GMS::carBestRecord);
  each("CarBestRecordMile", GMS::carBestRecordMile);
  each("CarBestTrapSpeed", GMS::carBestTrapSpeed);
  each("CarBestMileTrapSpeed", GMS::carBestMileTrapSpeed);
  each("CarBestSpeedRecord", GMS::carBestSpeedRecord);
  each("CarBestReaction", GMS::carBestReaction);
  each("CarBestRecordTo100", GMS::carBestRecordTo100);
};

// The saved game's fields that bring their own key.
constexpr auto kKeyed = [](auto each) {
  for (auto& field : MySaveData::Fields()) {
    if (field.key.empty()) continue;
    std::visit(
        [&](auto place) {
          if constexpr (requires { each(field.key, *place); }) each(field.key, *place);
        },
        field.place);
  }
};

// ---------------------------------------------------------------- objectives, a file of their own

// A changed list is first committed under this key, together with the prize that it gave, and stays there
// until the file has it.
constexpr const char* kUnwrittenObjectives = "UnwrittenObjectifList";
bool isObjectivesFileDue = false;

std::string ObjectivesFile() { return Files::Data("ObjectifListRemake"); }

std::vector<Objectif> defaultObjectif() {
  std::vector<Objectif> list;
  for (int id = 0; id < ObjectifPanel::maxNumberOfObjectif; ++id) {
    list.push_back(ObjectifPanel::NewObjectif(id));
    Log::Info(id == 0 ? "Added Objectif 0 to default List"
                      : "Added objectif id = " + std::to_string(id) + " to default list");
  }
  return list;
}

void LoadObjectifs() {
  if (auto oldFile = Files::Data("ObjectifList"); Files::Exists(oldFile)) {
    Files::Delete(oldFile);
    Log::Info("Objectif List have been deleted");
  }
  isObjectivesFileDue = Preferences::HasKey(kUnwrittenObjectives);
  auto text =
      isObjectivesFileDue ? Preferences::GetString(kUnwrittenObjectives) : Files::Read(ObjectivesFile());
  if (!text) {
    Log::Info("Objectif List Remake doesn t exist, going to create a new one");
    ObjectifPanel::objectifList.clear();
    ObjectifPanel::CreateObjectivesIfListDoesntExist();
    return;
  }
  std::vector<Objectif> list;
  try {
    for (auto& one : nlohmann::json::parse(*text)) {
      Objectif task = ObjectifPanel::NewObjectif(one.value("id", 0));  // Only its progress can be its own.
      task.isCompleted = one.value("isCompleted", false);
      task.hasBeenClaimed = one.value("hasBeenClaimed", false);
      task.description = one.value("description", "");
      task.count = std::clamp(one.value("count", 0), 0, task.maxCount);
      list.push_back(task);
    }
  } catch (const nlohmann::json::exception& error) {
    Log::Error(std::string("Objectif List Remake: ") + error.what());
    Files::Write(ObjectivesFile() + ".damaged", *text);
    Saving::wereObjectifsDamaged = true;
    list = defaultObjectif();
  }
  ObjectifPanel::objectifList = std::move(list);
  Log::Info("Objectif List Remake have been loaded");
}

// ---------------------------------------------------------------- repairs after loading

// Raises the detail to its maximum once per installation.
void ForceNewDetailQualityLevel() {
  if (Preferences::HasKey("NewDetailQualityLevelDone")) return;
  GMS::detailQualityLevel = GMS::maxDetailQualityLevel;
  Preferences::SetInt("NewDetailQualityLevelDone", 1);
}

// Every start begins with these settings, whatever the player chose last time.
void ForceSettings() {
  GMS::lastRankedMatchForMultiplayer = true;
  GMS::lastTierFilterForMultiplayer = false;
  GMS::soundVolume = engine::Clamp01(GMS::soundVolume);
  GMS::musicVolume = engine::Clamp01(GMS::musicVolume);
  ForceNewDetailQualityLevel();
}

// Uses the device's language until the player has chosen one.
void LoadLanguage() {
  std::string device = platform::Device::Get().Language();
  GMS::language = device == "fr" ? 1 : device == "es" ? 2 : 0;
  kLanguage(Restore{});
  GMS::SetLanguage(GMS::language);
}
}  // namespace

void Saving::LoadGMS() {
  if (Preferences::HasKey("Name")) Log::Info("Load GMS");
  Restore one;
  kViews(Restore{"", Restore::kBuiltIn});
  kMain(one);
  kKeyed(one);
  kRecords(one);

  kMVChampionship(one);
  kCarSelected(one);
  kCurrency(one);
  kCarsBought(one);
  kStore(one);
  kLevel(one);
  kMvPoints(one);

  Tutorials::Load();

  kDailySale(one);
  kWeekEndSale(one);
  kLimitedOffer(one);
  kFirstInAppPurchase(one);
  kMaxMvPoints(one);
  kMVPointBonusActivation(one);
  kEventProgress(one);
  kShowInterstitial(one);
  kRequirementNotificationsSeen(one);
  kTierPurchases(one);
  kLimitedOfferTimers(one);
  LoadVersion104();
  LoadVersion108();
  LoadVersion109();

  FixUnwantedTimes();
  ForceSettings();
  GMS::ApplyGameSettings();
  LoadLanguage();
  isLoaded = true;
  Log::Info("Load GMS done");
}

void Saving::FixUnwantedTimes() {
  for (int car = 0; car <= kCatalogueCars; ++car) CarUpgrades::Of(car).LoadRecords();
  CarTimer::FixUnwantedTimes();
  CarTimerTo100::FixUnwantedTimes();
  SaveRecords();
}

void Saving::SaveGMS() {
  if (!isLoaded) return;
  kMain(Store{});
  kKeyed(Store{});
  Store{}("SoundsOn", GMS::soundsOn);  // Only the volumes are read again.
  Store{}("MusicOn", GMS::musicOn);
  Tutorials::Save(Tutorials::kStory);
  kViews(Store{});
  SavePrivacyPolicy();
  SaveRecords();
  SaveLevel();
  SaveEventProgress();
  SaveRequirementNotificationsSeen();
  SaveVersion104();
  SaveVersion108();
  Log::Info("Save GMS");
}

void Saving::SaveProgress() {
  SaveGMS();
  SaveLevel();
  SaveCurrency();
}

void Saving::LoadVersion104() {
  Restore one;
  GMS::tempQualityLevel = GMS::maxQualityLevel;
  GMS::useAdaptiveQuality = true;
  kVersion104(Restore{"", Restore::kBuiltIn});
  kPerksRemaining(one);
  LoadObjectifs();
  WriteObjectifsFile();
  kStarterPack(one);
  kFreeRewards(one);
}
void Saving::SaveVersion104() {
  kVersion104(Store{});
  SavePerksRemaining();
  SaveObjectifs();
}
void Saving::LoadVersion108() { kVersion108(Restore{}); }
void Saving::SaveVersion108() { kVersion108(Store{}); }
void Saving::LoadVersion109() { kVersion109(Restore{}); }

void Saving::LoadBetaTester() {
  Restore{"", Restore::kBuiltIn}("PlayerNumber", GMS::playerNumber, Range{-1, 3});
}
void Saving::SaveBetaTester() {
  if (Preferences::GetInt("PlayerNumber", -1) >= 0) return;
  Preferences::SetInt("PlayerNumber", GMS::playerNumber);
  MyAnalyticsScript::PlayerGroup();
}

void Saving::SavePerksRemaining() { kPerksRemaining(Store{}); }
void Saving::SaveRecords() {
  kRecords(Store{});
  for (int car = 0; car <= kCatalogueCars; ++car) CarUpgrades::Of(car).SaveRecords();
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
void Saving::LoadPrivacyPolicy() { kPrivacyPolicy(Restore{}); }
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
  if (!Preferences::HasKey(kUnwrittenObjectives) && Files::Read(ObjectivesFile()) == text) return;
  Preferences::SetString(kUnwrittenObjectives, text);
  isObjectivesFileDue = true;
  Log::Info("Objectif List Remake Saved");
}

void Saving::WriteObjectifsFile() {
  if (!isObjectivesFileDue || !Preferences::Commit()) return;
  isObjectivesFileDue = false;
  if (Preferences::HasKey(kUnwrittenObjectives) &&
      Files::Write(ObjectivesFile(), Preferences::GetString(kUnwrittenObjectives)))
    Preferences::DeleteKey(kUnwrittenObjectives);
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
void Saving::SaveMegaSale() { kMegaSale(Store{}); }
void Saving::LoadMegaSale() { kMegaSale(Restore{}); }
void Saving::SaveFreeRewards() {
  kFreeRewards(Store{});
  Log::Info("Save medal");
}
void Saving::SaveFirstInAppPurchase() { kFirstInAppPurchase(Store{}); }

// ---------------------------------------------------------------- time

void Saving::SaveLogOutTime() {
  if (!isLoaded) return;
  SavePlayTimeSoFar();
  SaveMaintenanceTimeStamp();
  if (!GMS::openNotifications) SaveLogOutTimeStamp();  // A gift that waits still needs the old one.
  Log::Info("Save Log out time");
}

void Saving::SaveMaintenanceTimeStamp() {
  if (!MyTimeManager::hasTimeAvailable) return;  // The stored stamp has not been read yet.
  MyTimeManager::maintenance.Save();
  Preferences::SetInt(MyTimeManager::kMaintenanceRuns, MyTimeManager::getMaintenanceStartFirstTimeStamp);
}

void Saving::SavePlayTimeSoFar() {
  if (!isLoaded) return;
  GMS::lastTotalPlayedTime = GMS::totalTimePlayed;
  GMS::lastCurrentTimePlayed = float(engine::Clock::time);
  SaveTotalTimePlayed();
}

void Saving::SaveTotalTimePlayed() {
  if (!GMS::openSavedGamesConflict) Preferences::SetFloat("TotalPlayedTime", GMS::lastTotalPlayedTime);
}

void Saving::SaveLogOutTimeStamp() {
  MyTimeManager::logOutTimeStamp = TrustedUtcClock::NewTimeStamp();
  Preferences::SetString("LogOutTimeStamp", MyTimeManager::logOutTimeStamp);
}

void Saving::LoadLogOutTime() {
  LoadTotalTimePlayed();
  LoadLogOutTimeStamp();
  Log::Info("Load Log out time");
}

void Saving::LoadTotalTimePlayed() { Restore{}("TotalPlayedTime", GMS::lastTotalPlayedTime, Range{0, 1e9}); }

void Saving::LoadLogOutTimeStamp() {
  if (!Preferences::HasKey("LogOutTimeStamp")) return;
  std::string stamp = Preferences::GetString("LogOutTimeStamp");
  if (stamp.empty()) {
    Log::Warning("Saved time stamp invalid.(LogOutTime)");
    return Preferences::DeleteKey("LogOutTimeStamp");
  }
  MyTimeManager::logOutTimeStamp = stamp;
  CheckTotalTimeLogOut();
}

void Saving::CheckTotalTimeLogOut() {
  constexpr int kDay = 86400;
  int away = int(std::clamp(TrustedUtcClock::SecondsSince(MyTimeManager::logOutTimeStamp, -1), -2e9, 2e9));
  GMS::totalTimeLoggedOutForNotification = away;
  int reward = away > 10 * kDay ? 5 : away > 6 * kDay ? 4 : away > 3 * kDay ? 1 : 0;
  if (reward > 0) NotificationPanel::Request(reward);
}
}  // namespace game
