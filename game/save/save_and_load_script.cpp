#include "game/save/save_and_load_script.h"

#include <set>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "game/builder/create_car.h"
#include "game/car/car_timer.h"
#include "game/career/attack_panels.h"
#include "game/career/main_menu.h"
#include "game/career/zone.h"
#include "game/hub/player_home.h"
#include "game/presentation/cameras/camera_rotate.h"
#include "game/race/instantiate_cars.h"
#include "game/records/car_logos.h"
#include "game/records/car_upgrades.h"
#include "game/save/mv2_saved_game.h"
#include "game/services/mv2_achievements_and_leaderboards.h"
#include "game/state/gms.h"
#include "game/state/owed.h"
#include "game/state/stored.h"

namespace game {
namespace {
void LoadCar(int car) {
  CarLogos::Of(car).Load();
  auto& kept = CarUpgrades::Of(car);
  kept.LoadCar();
  kept.LoadNitro();
  kept.LoadRecords();
  kept.LoadCarTune();
}

bool IsRestored(const MySaveData::Field& field) {
  return field.since <= SaveAndLoadScript::version && field.since <= GMS::versionNumber;
}

// What the old game had beside its stored state ends with it, too.
void ForgetOldGame() {
  Owed::CancelAll();
  GMS::openLevelUp = false;
  GMS::winningStreak = GMS::losingStreak = GMS::todayRaces = 0;
  InstantiateCars::DrawAnew();
  CosmeticAttackPanel::RandomizeCosmeticRequirements();
  TuneAttackPanel::RandomizeTuneRequirements();
  if (auto zone = Zone::InFront(); !zone || !zone->IsReached()) CameraRotate::ShowWholeMap();
}

void ReturnToFactory(int car) {
  static_cast<CarLook&>(CarLogos::Of(car)) = CarLook::Factory(car);
  CarUpgrades::Of(car) = CarUpgrades::Factory(car);
}

// Games saved earlier have a borrowed car's record only among those of all cars.
void ReturnBorrowedRecords() {
  const std::tuple<int, float, float CarUpgrades::*> best[] = {
      {GMS::carBestRecord, CarTimer::recordTime, &CarUpgrades::record},
      {GMS::carBestRecordMile, CarTimer::recordTimeMile, &CarUpgrades::recordMile},
      {GMS::carBestRecordTo100, CarTimerTo100::recordTo100, &CarUpgrades::recordTo100}};
  for (auto& [car, time, own] : best)
    if (car > 1 && !GMS::carBought[car])
      CarUpgrades::Of(car).*own = std::min(CarUpgrades::Of(car).*own, time);
}

// Writes the restored state to the preferences, so that the next start loads it.
void StoreEverything() {
  CreateCar::SaveChanges();
  std::set<std::pair<Stored::Group, int>> restored;
  for (auto& field : Stored::InSavedGame()) restored.emplace(field.group, field.car);
  for (auto [group, car] : restored) Stored::Save(group, car);
  GMS::SaveMvPoints();
  GMS::SaveTotalTimePlayed();
  GMS::FixUnwantedTimes();  // The best times of all cars are those of one of them.
}
}  // namespace

// The cars are read from their stored keys. What the player is still trying out is put back afterwards, since
// the test drive needs it.
MySaveData SaveAndLoadScript::SaveGame() {
  std::vector<std::pair<CarUpgrades, CarLogos>> live;
  for (int car = 0; car <= kCatalogueCars; ++car) {
    live.emplace_back(CarUpgrades::Of(car), CarLogos::Of(car));
    LoadCar(car);
  }

  auto& fields = MySaveData::Fields();
  MySaveData data;
  CreateCar::WithInstalledBuild([&] {
    for (size_t i = 0; i < fields.size(); ++i)
      if (!fields[i].NeedsCar() || GMS::carBought[fields[i].car]) data.values[i] = fields[i].Now();
  });
  for (auto& [upgrades, look] : live) {
    CarUpgrades::Of(look.car) = upgrades;
    CarLogos::Of(look.car) = look;
  }
  return data;
}

bool SaveAndLoadScript::LoadGame(const MySaveData& data) {
  float written = data.Get<float>("versionNumber");
  if (!(written >= 1)) return false;
  float before = std::exchange(version, MV2SavedGame::isSavedGameLowerThanVersion104 ? 1.03f : written);
  auto& fields = MySaveData::Fields();
  // A field that was added after the game was saved.
  auto isNew = [&](size_t i) { return i >= MySaveData::kInEveryGame && data.values[i].index() == 0; };
  for (size_t i = 0; i < fields.size(); ++i) {
    if (!IsRestored(fields[i]) || isNew(i) || fields[i].Fits(data.values[i])) continue;
    engine::Log::Warning("The saved game can't be used: " + fields[i].name);
    version = before;
    return false;
  }

  engine::Log::Info("data.totalTimePlayed = " + std::to_string(data.Get<float>("totalTimePlayed")));
  auto owned = data.Get<std::vector<bool>>("carBought");
  for (int car = 2; car <= kCatalogueCars; ++car)
    if (!owned[car]) ReturnToFactory(car);
  for (size_t i = 0; i < fields.size(); ++i)
    if (IsRestored(fields[i]) && (!fields[i].NeedsCar() || owned[fields[i].car]))
      fields[i].Set(isNew(i) ? fields[i].initial : data.values[i]);
  if (std::min(version, GMS::versionNumber) >= 1.04f) engine::Log::Info("Load wheels in version 1.04");
  ForgetOldGame();
  ReturnBorrowedRecords();
  // A game saved by an old version does not say which car is selected.
  if (GMS::carSelected > 0 && !GMS::carBought[GMS::carSelected]) GMS::carSelected = 1;

  GMS::totalTimePlayed = GMS::lastTotalPlayedTime = GMS::totalTimePlayedFromSavedGame;
  GMS::lastCurrentTimePlayed = float(engine::Clock::time);
  GMS::SetLanguage(GMS::language);
  StoreEverything();
  GMS::FullNitro();
  GMS::RefreshTexts();
  MV2AchievementsAndLeaderboards::UnlockRestoredAchievements();
  HandleLoadedTutorials();
  RefreshSceneAndPanels();
  return true;
}

void SaveAndLoadScript::HandleLoadedTutorials() {
  if (GMS::loading) return;
  if (auto hub = PlayerHome::inst; hub && GMS::playerHome) hub->HandleTutorialCauseOfLoadedGame();
  if (auto map = MainMenu::inst; map && GMS::mainMenu) map->HandleTutorialCauseOfLoadedGame();
}

void SaveAndLoadScript::RefreshSceneAndPanels() {
  if (auto hub = PlayerHome::inst) hub->RefreshCarAfterSavedGames();
  engine::Log::Info("Finish loading refreshing GMS panel");
}
}  // namespace game
