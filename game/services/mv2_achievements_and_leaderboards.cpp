#include "game/services/mv2_achievements_and_leaderboards.h"

#include <initializer_list>

#include "game/car/car_controle_script.h"
#include "game/car/car_timer.h"
#include "game/career/main_menu.h"
#include "game/garage/garage_stage.h"
#include "game/hub/shared/gms_panel.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/race/solo_challenge.h"
#include "game/records/car_upgrades.h"
#include "game/save/mv2_saved_game.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "game/tutorial/tutorial_race_panel.h"
#include "platform/game_services.h"

namespace game {
using platform::GameServices;
using Services = MV2AchievementsAndLeaderboards;
BEHAVIOUR(MV2AchievementsAndLeaderboards)

namespace {
constexpr const char* kWorldRanking = "World ranking";
constexpr float kBroken = 0.001f;  // Impossible times are clamped to this value.

bool IsSignedIn() { return GameServices::Get().IsReady() && GMS::playerLoginSucceeded; }

// While the account's game may be another one, this device's scores would take ranked points from it.
bool CanReport() { return IsSignedIn() && !MV2SavedGame::isThereAConflictSavedGame; }

// ---------------------------------------------------------------- scores

long long Milliseconds(float seconds) { return int(seconds * 1000); }

bool Always() { return true; }
bool IsRecord(float time, float none) { return time != kBroken && time < none; }

struct Board {
  const char* name;
  long long (*score)();
  bool (*exists)() = Always;          // Whether there is a valid score.
  bool (*canHaveChanged)() = Always;  // Whether the last race can have changed it.
  long long last = 0;                 // The score last reported after a race.
};

Board boards[] = {
    {"Winning streak", [] { return (long long)GMS::recordWinningStreak; }},
    {"Richest", [] { return (long long)GMS::maxMoney; }},
    {"Most game played", [] { return (long long)GMS::totalRaces(); }},
    {"Experienced racer", [] { return (long long)GMS::level; }},
    {"Fastest 1/4 mile", [] { return Milliseconds(CarTimer::recordTime); },
     [] { return IsRecord(CarTimer::recordTime, CarUpgrades::kNoRecord); }, [] { return GMS::quarterMile; }},
    {"Fastest 1/2 mile", [] { return Milliseconds(CarTimer::recordTimeMile); },
     [] { return CarTimer::recordTimeMile > 5 && CarTimer::recordTimeMile < CarUpgrades::kNoRecordMile; },
     [] { return !GMS::quarterMile; }},
    {"Fastest 0 - 62 mph", [] { return Milliseconds(CarTimerTo100::recordTo100); },
     [] { return IsRecord(CarTimerTo100::recordTo100, CarUpgrades::kNoRecordTo100); }},
    {"Fastest racer", [] { return (long long)engine::RoundHalfEven(CarControleScript::speedRecord); },
     [] { return CarControleScript::speedRecord > 0; }},
    {kWorldRanking, [] { return (long long)GMS::mvPoints; }, Always, [] { return GMS::isMultiPlayer; }}};

// ---------------------------------------------------------------- achievements

bool OwnsCars(int first) {
  for (int car = first; car < first + 5; ++car)
    if (!GMS::carBought[car]) return false;
  return true;
}

// The groups are checked in this order.
enum Group {
  kWins,
  kTournament,
  kStreak,
  kBoss,
  kCarPack,
  kCarStage,
  kLevel,
  kMileTime,
  kMisc,
  kQuarterMileTime,
  kReaction,
  kTo100,
  kStore,
  kLicensePlate,
  kFirstCar,
  kSpeed,
  kGroups
};

struct Achievement {
  Group group;
  int slot;  // Index in achievementDone. With 0 it is unlocked at every check.
  const char* name;
  bool (*isEarned)();
  int tier = 0;        // If set, it is hidden until that tier is open.
  int revealSlot = 0;  // Index in achievementRevealDone.
};

// clang-format off
constexpr Achievement kAchievements[] = {
    {kWins, 1, "Break the ice", [] { return GMS::wins > 0; }},
    {kWins, 2, "Newbies On the road", [] { return GMS::wins > 49; }},
    {kWins, 3, "More wins", [] { return GMS::wins > 99; }},
    {kWins, 4, "And still going up", [] { return GMS::wins > 249; }},
    {kWins, 5, "Real racers can't stop", [] { return GMS::wins > 999; }},
    {kTournament, 6, "Beginners luck", [] { return GMS::tournamentWins > 0; }},
    {kTournament, 7, "Bring it on", [] { return GMS::tournamentWins > 9; }},
    {kTournament, 8, "I'm on top of my game", [] { return GMS::tournamentWins > 24; }},
    {kTournament, 9, "Nobody can stop me", [] { return GMS::tournamentWins > 49; }},
    {kTournament, 10, "All time champ", [] { return GMS::tournamentWins > 99; }},
    {kStreak, 11, "Winning streak", [] { return GMS::recordWinningStreak > 4; }},
    {kStreak, 12, "Can't stop winning", [] { return GMS::recordWinningStreak > 9; }},
    {kStreak, 13, "More and more and more ...", [] { return GMS::recordWinningStreak > 24; }},
    {kStreak, 14, "I'm here to win", [] { return GMS::recordWinningStreak > 49; }},
    {kStreak, 15, "Was it that hard?", [] { return GMS::recordWinningStreak > 99; }},

    {kBoss, 21, "Tier 1 leader", [] { return GMS::bossDefeated[1]; }},
    {kBoss, 22, "Tier 2 leader", [] { return GMS::bossDefeated[2]; }},
    {kBoss, 23, "Tier 3 leader", [] { return GMS::bossDefeated[3]; }},
    {kBoss, 24, "Tier 4 leader", [] { return GMS::bossDefeated[4]; }},
    {kBoss, 25, "Tier 5 leader", [] { return GMS::bossDefeated[5]; }},
    {kBoss, 68, "Tier 6 leader", [] { return GMS::bossDefeated[6]; }, 6, 1},
    {kBoss, 69, "Tier 7 leader", [] { return GMS::bossDefeated[7]; }, 7, 2},
    {kCarPack, 0, "Car collection 1", [] { return OwnsCars(1); }},
    {kCarPack, 0, "Car collection 2", [] { return OwnsCars(6); }},
    {kCarPack, 0, "Car collection 3", [] { return OwnsCars(11); }},
    {kCarPack, 0, "Car collection 4", [] { return OwnsCars(16); }},
    {kCarPack, 0, "Car collection 5", [] { return OwnsCars(21); }},
    {kCarPack, 0, "Car collection 6", [] { return OwnsCars(31); }, 6},
    {kCarPack, 0, "Car collection 7", [] { return OwnsCars(41); }, 7},
    {kCarStage, 0, "Tuning kit stage 1", [] { return GarageStage::carStage >= 1; }},
    {kCarStage, 0, "Tuning kit stage 2", [] { return GarageStage::carStage >= 2; }},
    {kCarStage, 0, "Tuning kit stage 3", [] { return GarageStage::carStage >= 3; }},
    {kCarStage, 0, "Tuning kit stage 4", [] { return GarageStage::carStage >= 4; }},
    {kCarStage, 0, "Tuning kit stage 5", [] { return GarageStage::carStage >= 5; }},
    {kCarStage, 0, "Tuning kit stage 6", [] { return GarageStage::carStage >= 6; }, 6},
    {kCarStage, 0, "Tuning kit stage 7", [] { return GarageStage::carStage >= 7; }, 7},

    {kLevel, 16, "Happy birthday", [] { return GMS::level > 0; }},
    {kLevel, 17, "Watch me evolve", [] { return GMS::level > 9; }},
    {kLevel, 18, "A grown up racer", [] { return GMS::level > 24; }},
    {kLevel, 19, "I've been there, done that", [] { return GMS::level > 49; }},
    {kLevel, 20, "A legend is born", [] { return GMS::level > 99; }},

    {kMileTime, 46, "Under 23 sec", [] { return CarTimer::recordTimeMile < 23; }},
    {kMileTime, 47, "Under 21 sec", [] { return CarTimer::recordTimeMile < 21; }},
    {kMileTime, 48, "Under 19 sec", [] { return CarTimer::recordTimeMile < 19; }},
    {kMileTime, 49, "Under 17 sec", [] { return CarTimer::recordTimeMile < 17; }},
    {kMileTime, 50, "Under 15 sec", [] { return CarTimer::recordTimeMile < 15; }},
    {kMileTime, 76, "Under 14 seconds", [] { return CarTimer::recordTimeMile < 14; }, 6, 9},
    {kMileTime, 77, "Under 13 seconds", [] { return CarTimer::recordTimeMile < 13; }, 7, 10},
    {kMisc, 58, "Over 200 kph", [] { return GMS::quarterMile && CarTimer::recordTrapSpeed > 200; }},
    {kMisc, 59, "Over 300 kph", [] { return !GMS::quarterMile && CarTimer::recordTrapSpeedMile > 300; }},
    {kMisc, 61, "Millionaire", [] { return GMS::money > 999999; }},
    {kMisc, 62, "Token collectioner", [] { return GMS::token > 999; }},
    {kMisc, 66, "World tour", [] { return GMS::mvPoints > 9999; }},
    {kMisc, 67, "Big fan", [] { return GMS::totalTimePlayed > 144000; }},
    {kQuarterMileTime, 41, "Under 14 sec", [] { return CarTimer::recordTime < 14; }},
    {kQuarterMileTime, 42, "Under 12 sec", [] { return CarTimer::recordTime < 12; }},
    {kQuarterMileTime, 43, "Under 10 sec", [] { return CarTimer::recordTime < 10; }},
    {kQuarterMileTime, 44, "Under 9 sec", [] { return CarTimer::recordTime < 9; }},
    {kQuarterMileTime, 45, "Under 8 sec", [] { return CarTimer::recordTime < 8; }},
    {kQuarterMileTime, 74, "Under 7.5", [] { return CarTimer::recordTime < 7.5f; }, 6, 7},
    {kQuarterMileTime, 75, "Under 7", [] { return CarTimer::recordTime < 7; }, 7, 8},

    {kReaction, 36, "Still need to work on it", [] { return CarTimerReaction::reactionRecord < 0.5f; }},
    {kReaction, 37, "Better but still late", [] { return CarTimerReaction::reactionRecord < 0.25f; }},
    {kReaction, 38, "Shhh....i'm focusing", [] { return CarTimerReaction::reactionRecord < 0.1f; }},
    {kReaction, 39, "Cats eyes", [] { return CarTimerReaction::reactionRecord < 0.05f; }},
    {kReaction, 40, "Lightning fast reflex", [] { return CarTimerReaction::reactionRecord < 0.01f; }},
    {kTo100, 51, "Are you serious?", [] { return CarTimerTo100::recordTo100 < 7; }},
    {kTo100, 52, "I can do better", [] { return CarTimerTo100::recordTo100 < 6; }},
    {kTo100, 53, "Really!!!", [] { return CarTimerTo100::recordTo100 < 5; }},
    {kTo100, 54, "Funny faces starts here", [] { return CarTimerTo100::recordTo100 < 4; }},
    {kTo100, 55, "Seat gluer", [] { return CarTimerTo100::recordTo100 < 3; }},
    {kTo100, 78, "In a blink", [] { return CarTimerTo100::recordTo100 < 2.5f; }, 6, 11},
    {kTo100, 79, "Ready to take off", [] { return CarTimerTo100::recordTo100 < 2; }, 7, 12},

    {kStore, 0, "Donation", [] { return GMS::firstInAppPurchased; }},
    {kStore, 0, "Racing made easy", [] { return GMS::firstInAppPurchased; }},
    {kLicensePlate, 0, "Hello, my name is:", [] { return GMS::licensePlateRename; }},
    {kFirstCar, 0, "First love", [] { return GMS::firstCarBought; }},
    {kSpeed, 0, "Catch me if you can", [] { return CarControleScript::speedRecord > 300; }},
    {kSpeed, 0, "Catch me if you can 2", [] { return CarControleScript::speedRecord > 400; }, 6},
};
// clang-format on

void Reveal(const Achievement& one) {
  if (!one.tier || GMS::maxStage < one.tier) return;
  bool wasRevealed = one.revealSlot && std::exchange(Services::achievementRevealDone[one.revealSlot], true);
  if (wasRevealed && one.group != kBoss) return;
  GameServices::Get().Reveal(one.name);
}

void Reveal(Group group) {
  if (!IsSignedIn()) return;
  for (auto& one : kAchievements)
    if (one.group == group) Reveal(one);
}

void Check(Group group) {
  if (!IsSignedIn() || group == (GMS::quarterMile ? kMileTime : kQuarterMileTime)) return;
  for (auto& one : kAchievements) {
    if (one.group != group || GMS::maxStage < one.tier) continue;
    if (group == kSpeed) Reveal(one);  // Nothing else reveals these.
    if ((one.slot && Services::achievementDone[one.slot]) || !one.isEarned()) continue;
    if (group != kSpeed) Reveal(one);
    if (one.slot) Services::achievementDone[one.slot] = true;
    GameServices::Get().Unlock(one.name);
  }
}

void CheckAll(std::initializer_list<Group> groups) {
  if (!TutorialRacePanel::obligatedPartDone) return;
  for (Group group : groups) Check(group);
}

// Signs in if needed. Returns false while the sign-in is running, or if it has failed.
bool SignsIn() {
  auto& services = GameServices::Get();
  if (services.IsReady()) return true;
  services.Start();
  if (services.HasAnswered() && !services.IsReady())
    InstantiatePanel::InstantiateInformationPanel(Tr("UserLoginFailedText"), 1);
  return services.IsReady();
}

void ShowBoard(const std::string& board) {
  if (!SignsIn()) return;
  Services::SubmitScore();  // The test drive sets records, too, and reports none.
  GameServices::Get().ShowBoard(board);
}
}  // namespace

void Services::Started() {
  for (auto& board : boards) board.last = board.score();
}

void Services::Refreshed() {
  TellPlayerName();
  GameServices::speedConversion = GMS::speedConversion;
  GameServices::speedUnit = GMS::speedMinusculeText;
}

void Services::TellPlayerName() {
  GameServices::Get().SetPlayerName(GMS::playerName);
  if (!IsSignedIn()) return;
  GMS::playerProfileName = GameServices::Get().ProfileName();
  if (auto bar = GMSPanel::inst) bar->RefreshGlobalRanking();
}

void Services::UnlockRestoredAchievements() {
  if (!IsSignedIn()) return;
  for (auto& one : kAchievements) {
    if (one.revealSlot && achievementRevealDone[one.revealSlot]) GameServices::Get().Reveal(one.name);
    if (one.slot && achievementDone[one.slot]) GameServices::Get().Unlock(one.name);
  }
  int kits = 0;  // Kits are installed stage by stage, so the best car has earned every stage up to its own.
  for (int car = 1; car <= kCatalogueCars; ++car)
    kits = std::max(kits, GarageStage::CarStage(CarUpgrades::Of(car).upgrade));
  for (int stage = 1; stage <= std::min(kits, GMS::maxStage); ++stage)
    GameServices::Get().Unlock("Tuning kit stage " + std::to_string(stage));
  CheckForAchievements();
}

void Services::SubmitScore() {
  if (!CanReport()) return;
  for (auto& board : boards)
    if (board.exists()) GameServices::Get().Report(board.name, board.score());
  AskForWorldRanking();
}

void Services::SubmitScoreInRace() {
  if (!CanReport()) return;
  for (auto& board : boards) {
    if (!board.exists() || !board.canHaveChanged() || board.score() == board.last) continue;
    board.last = board.score();
    GameServices::Get().Report(board.name, board.last);
  }
}

void Services::CheckForAchievements() {
  if (!TutorialRacePanel::obligatedPartDone) return;
  for (int group = 0; group < kGroups; ++group) Check(Group(group));
}

void Services::CheckForAchievementsInRace() {
  CheckAll({kWins});
  if (MainMenu::menuTournament) CheckAll({kTournament});
  if (MainMenu::menuMV) CheckAll({kBoss});
  CheckAll({kStreak, kMisc, kQuarterMileTime, kMileTime, kReaction, kTo100, kSpeed});
}

void Services::CheckForAchievementsInChallenges() {
  CheckAll({kWins, kStreak, kMisc, kQuarterMileTime, kMileTime});
  if (SoloChallenge::Is(SoloChallenge::kTo100)) CheckAll({kTo100});
  CheckAll({kSpeed});
}

void Services::AchievementsLevel() { Check(kLevel); }
void Services::AchievementsFirstCarBought() { Check(kFirstCar); }
void Services::AchievementsCarPack() {
  RevealCarCollection();
  Check(kCarPack);
}
void Services::AchievementsCarStage() { Check(kCarStage); }
void Services::AchievementsLicensePlate() { Check(kLicensePlate); }
void Services::AchievementsInApp() { Check(kStore); }

void Services::RevealBossLeader() { Reveal(kBoss); }
void Services::RevealCarCollection() { Reveal(kCarPack); }
void Services::RevealTuningKitStages() { Reveal(kCarStage); }
void Services::RevealRecordQuarterMile() { Reveal(kQuarterMileTime); }
void Services::RevealRecordMile() { Reveal(kMileTime); }
void Services::RevealAccelerationRecord() { Reveal(kTo100); }

// ---------------------------------------------------------------- what the player sees

void Services::ShowWorldRanking() { ShowBoard(kWorldRanking); }
void Services::ShowLeaderboards() { ShowBoard(""); }

void Services::ShowAchievements() {
  if (SignsIn()) GameServices::Get().ShowAchievements();
}

void Services::AskForWorldRanking() {
  if (IsSignedIn())
    GameServices::Get().LoadRank(kWorldRanking,
                                 [](int rank) { GMS::OnLocalUserScoreLoaded(kWorldRanking, rank); });
}
}  // namespace game
