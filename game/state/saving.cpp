#include "game/state/saving.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/storage/files.h"
#include "game/car/car_timer.h"
#include "game/career/notification_panel.h"
#include "game/career/objectif_panel.h"
#include "game/records/car_upgrades.h"
#include "game/services/my_analytics_script.h"
#include "game/state/gms.h"
#include "game/state/languages.h"
#include "game/state/my_time_manager.h"
#include "game/state/trusted_utc_clock.h"
#include "game/tutorial/tutorials.h"
#include "platform/device.h"

namespace game {
using engine::Files, engine::Log, engine::Preferences;
namespace {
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
  GMS::useAdaptiveQuality = true;
  GMS::lastRankedMatchForMultiplayer = true;
  GMS::lastTierFilterForMultiplayer = false;
  GMS::soundVolume = engine::Clamp01(GMS::soundVolume);
  GMS::musicVolume = engine::Clamp01(GMS::musicVolume);
  ForceNewDetailQualityLevel();
}

// Uses the device's language until the player has chosen one.
void LoadLanguage() {
  auto device = std::ranges::find(kLanguages, platform::Device::Get().Language(), &Language::code);
  GMS::language = device == std::end(kLanguages) ? 0 : int(device - kLanguages);
  Stored::Load(Stored::kLanguage);
  GMS::SetLanguage(GMS::language);
}
}  // namespace

void Saving::LoadGMS() {
  if (Preferences::HasKey("Name")) Log::Info("Load GMS");
  using enum Stored::Group;
  // The first four follow below in an order of their own, the next four are loaded when they are asked for,
  // and the others with their car.
  constexpr Stored::Group kLoadedElsewhere[] = {
      kLanguage,  kVersion104, kVersion108, kVersion109, kPrivacyPolicy, kPlayTime,   kPlayerGroup,
      kMegaSale,  kPaint,      kDecals,     kChassis,    kWheels,        kSpoiler,    kSpoilerPosition,
      kPaidRange, kBuild,      kKits,       kTune,       kLaunchLimit,   kCarRecords, kNitro};
  Stored::LoadAllBut(kLoadedElsewhere);
  Tutorials::Load();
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
  SaveChoices();
  for (auto group : {Stored::kMain, Stored::kStory, Stored::kViews}) Stored::Save(group);
  SaveMaintenance();
  SavePrivacyPolicy();
  SaveRecords();
  SaveLevel();
  SaveEventProgress();
  SaveRequirementNotificationsSeen();
  SaveVersion104();
  Log::Info("Save GMS");
}

void Saving::SaveChoices() {
  if (!isLoaded) return;
  for (auto group : {Stored::kChoices, Stored::kLanguage, Stored::kVersion104, Stored::kVersion108})
    Stored::Save(group);
}

void Saving::SaveProgress() {
  SaveGMS();
  SaveLevel();
  SaveCurrency();
}

void Saving::LoadVersion104() {
  GMS::tempQualityLevel = GMS::maxQualityLevel;
  Stored::Load(Stored::kVersion104);
  LoadObjectifs();
  WriteObjectifsFile();
}
void Saving::SaveVersion104() {
  SavePerksRemaining();
  SaveObjectifs();
}

void Saving::SaveBetaTester() {
  if (Preferences::GetInt("PlayerNumber", -1) >= 0) return;
  Stored::Save(Stored::kPlayerGroup);
  MyAnalyticsScript::PlayerGroup();
}

void Saving::SaveRecords() {
  Stored::Save(Stored::kRecords);
  for (int car = 0; car <= kCatalogueCars; ++car) CarUpgrades::Of(car).SaveRecords();
}
void Saving::SaveMvPoints() {
  GMS::maxMvPoints = std::max(GMS::maxMvPoints, GMS::mvPoints);
  Stored::Save(Stored::kMvPoints);
}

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

// The file is safe from a power cut, so the prize of a goal that it ticks off has to be as well.
void Saving::WriteObjectifsFile() {
  if (!isObjectivesFileDue || !Preferences::Flush()) return;
  isObjectivesFileDue = false;
  if (Preferences::HasKey(kUnwrittenObjectives) &&
      Files::Write(ObjectivesFile(), Preferences::GetString(kUnwrittenObjectives)))
    Preferences::DeleteKey(kUnwrittenObjectives);
}

void Saving::SaveDailySale() {
  if (GMS::day != 0) GMS::lastDailyOfferDay = GMS::day;
  Stored::Save(Stored::kDailySale);
}
void Saving::SaveFreeRewards() {
  Stored::Save(Stored::kFreeRewards);
  Log::Info("Save medal");
}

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
  if (!GMS::openSavedGamesConflict) Stored::Save(Stored::kPlayTime);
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
