#include "game/career/map_event.h"

#include <algorithm>
#include <stdexcept>

#include "game/career/attack_panels.h"
#include "game/career/main_menu.h"
#include "game/career/new_challenger_panel.h"
#include "game/career/rewards.h"
#include "game/career/solo_challenge_panel.h"
#include "game/career/special_event_panels.h"
#include "game/online/lobby/my_lobby_manager.h"
#include "game/race/results/results.h"
#include "game/race/results/results_solo.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "game/state/my_time_manager.h"

namespace game {
const PerTier<int>& MainMenu::ladderCurrentChallengerRef = GMS::ladderCurrentChallenger;
const PerTier<int>& MainMenu::tournamentCurrentChallengerRef = GMS::tournamentCurrentChallenger;
const PerTier<int>& MainMenu::tierCurrentChallengerRef = GMS::tierCurrentChallenger;
const PerTier<int>& MainMenu::mvCurrentChallengerRef = GMS::mvCurrentChallenger;

namespace {
using Map = MainMenu;
using Time = MyTimeManager;
using Solo = ResultsSolo;
constexpr int kSilver = Reward::kSilver, kGold = Reward::kGold;
constexpr const char *kTier = "Tier", *kSpecial = "Special", *kChallenge = "Challenge";

std::string AboutChampionship() {
  return Tr(GMS::maxStage == GMS::stage ? "ChampionshipPanelMainText2" : "ChampionshipPanelMainText");
}

std::string AboutTierCup() {
  return Tr("TierCupMainTextPart1") + " " + std::to_string(GMS::currentStage) + Tr("TierCupMainTextPart3") +
         " " + std::to_string(GMS::maxCarStage) + ". " + Tr("TierCupMainTextPart4");
}

std::string AboutAccelerationAttack() {
  return Tr(GMS::kph ? "AccelerationAttackKphPanelMainText" : "AccelerationAttackMphPanelMainText");
}

std::string AboutSpeedAttack() {
  auto run = GMS::GroupedText(SpeedAttackPanel::distanceForSpeed * GMS::distance4Conversion) + " " +
             GMS::distance4Text;
  return Tr("SpeedAttackPanelMainText", {run});
}

std::string DaysToWeekEnd() {
  return std::to_string(GMS::daysRemaining) + " " + Tr(GMS::daysRemaining > 1 ? "days" : "day");
}

// clang-format off
const MapEvent kEvents[] = {
    {.name = "Races", .isChosen = &Map::menuRace, .zone = kTier, .icon = "race", .text = "RacePanelMainText",
     .shortTitle = [](int) { return Tr("Race"); },
     .strip = MapEvent::kTierStrip,
     .hasStakes = true},
    {.name = "Ladder", .isChosen = &Map::menuLadder, .zone = kTier, .icon = "up",
     .text = "LadderPanelMainText", .counters = &Map::ladderCurrentChallengerRef,
     .total = &GMS::ladderTotalChallengers,
     .strip = MapEvent::kTierStrip, .medal = kGold,
     .endText = "EventCompleteLadderMainText"},
    {.name = "Tournament", .isChosen = &Map::menuTournament, .zone = kTier, .icon = "versus",
     .text = "TournamentPanelMainText", .counters = &Map::tournamentCurrentChallengerRef,
     .total = &GMS::tournamentTotalChallengers,
     .strip = MapEvent::kTierStrip, .medal = kSilver,
     .endText = "EventCompleteTournamentMainText", .endTitle = "TournamentCompleted"},
    {.name = "Championship", .isChosen = &Map::menuMV, .zone = kTier, .icon = "10",
     .explanation = AboutChampionship, .counters = &Map::mvCurrentChallengerRef,
     .total = &GMS::mvTotalChallengers,
     .strip = MapEvent::kTierStrip, .medal = kGold,
     .endText = "EventCompleteChampionshipMainText", .endTitle = "ChampionshipCompleted",
     .opensTiers = true},
    {.name = "TierCup", .isChosen = &Map::menuTier, .zone = kTier, .icon = "cup",
     .shortTitle = [](int tier) { return Tr("Tier") + " " + std::to_string(tier); },
     .explanation = AboutTierCup, .counters = &Map::tierCurrentChallengerRef,
     .total = &GMS::tierTotalChallengers,
     .strip = MapEvent::kTierStrip, .medal = kGold,
     .endText = "EventCompleteTierMainText"},
    {.name = "DailyChallenge", .isChosen = &Map::menuDaily, .zone = kSpecial, .icon = "calendar",
     .text = "DailyPanelMainText", .counter = &GMS::dailyCurrentChallenger,
     .total = &GMS::dailyTotalChallengers,
     .rating = 2, .prize = &DailyChallengePanel::randomReward, .isOver = &Results::dailyCompleted,
     .stepText = "EventCompleteDailyMainText",
     .isOnline = true, .isDone = &GMS::dailyChallengeDone,
     .cooldown = &Time::daily, .showInterstitial = &DailyChallengePanel::showInterstitial, .loadsAd = true,
     .iconNumber = &GMS::day, .isQuiet = true},
    {.name = "WeekEndChallenge", .isChosen = &Map::menuWeekEnd, .zone = kSpecial, .icon = "star",
     .text = "WeekEndPanelMainText", .counter = &GMS::weekEndCurrentChallenger,
     .total = &GMS::weekEndTotalChallengers,
     .rating = 2, .prize = &WeekEndChallengePanel::randomReward, .medal = kGold,
     .isOver = &Results::weekEndCompleted,
     .stepText = "EventCompleteWeekEndMainText",
     .endText = "EventCompleteWeekEndCompleteMainText",
     .isOnline = true, .isOpen = &GMS::isWeekEnd,
     .closedText = DaysToWeekEnd, .isDone = &GMS::weekEndChallengeDone,
     .showInterstitial = &WeekEndChallengePanel::showInterstitial, .clicksFirst = true},
    {.name = "CarAttack", .isChosen = &Map::menuCarAttack, .zone = kSpecial, .icon = "wholecar",
     .text = "CarAttackPanelMainText", .counter = &GMS::carAttackCurrentChallenger,
     .total = &GMS::carAttackTotalChallengers,
     .rating = 2, .prize = &CarAttackPanel::randomReward, .isOver = &Results::carAttackCompleted,
     .stepText = "EventCompleteCarAttackMainText",
     .isOnline = true, .isDone = &GMS::carChallengeDone,
     .cooldown = &Time::carAttack, .showInterstitial = &CarAttackPanel::showInterstitial, .isQuiet = true},
    {.name = "TimeAttack", .isChosen = &Map::menuTimeAttack, .zone = kChallenge, .icon = "timer",
     .text = "TimeAttackPanelMainText", .counter = &GMS::timeAttackCurrentChallenger,
     .total = &GMS::timeAttackTotalChallengers, .tokens = &GMS::timeAttackPrize,
     .strip = MapEvent::kSolo, .prize = &Reward::kEventDone, .medal = kGold,
     .isOver = &Solo::timeAttackCompleted,
     .stepText = "EventCompleteTimeAttackMainText",
     .endText = "EventCompleteTimeAttackCompletedMainText"},
    {.name = "TimeAttackMile", .isChosen = &Map::menuTimeAttackMile, .zone = kChallenge, .icon = "timer",
     .text = "TimeAttackMilePanelMainText", .counter = &GMS::timeAttackMileCurrentChallenger,
     .total = &GMS::timeAttackMileTotalChallengers, .tokens = &GMS::timeAttackMilePrize,
     .strip = MapEvent::kSolo, .prize = &Reward::kEventDone, .medal = kGold,
     .isOver = &Solo::timeAttackMileCompleted,
     .stepText = "EventCompleteTimeAttackMileMainText",
     .endText = "EventCompleteTimeAttackMileCompletedMainText"},
    {.name = "AccelerationAttack", .isChosen = &Map::menuAccelerationAttack, .zone = kChallenge,
     .icon = "gauge", .explanation = AboutAccelerationAttack,
     .counter = &GMS::accelerationAttackCurrentChallenger, .total = &GMS::accelerationAttackTotalChallengers,
     .tokens = &GMS::accelerationAttackPrize,
     .strip = MapEvent::kSolo, .prize = &Reward::kEventDone, .medal = kGold,
     .isOver = &Solo::accelerationAttackCompleted,
     .stepText = "EventCompleteAccelerationAttackMainText",
     .endText = "EventCompleteAccelerationAttackCompletedMainText"},
    {.name = "SpeedAttack", .isChosen = &Map::menuSpeedAttack, .zone = kChallenge, .icon = "wind",
     .explanation = AboutSpeedAttack, .counter = &GMS::speedAttackCurrentChallenger,
     .total = &GMS::speedAttackTotalChallengers, .tokens = &GMS::speedAttackPrize,
     .strip = MapEvent::kSolo, .prize = &Reward::kEventDone, .medal = kGold,
     .isOver = &Solo::speedAttackCompleted,
     .stepText = "EventCompleteSpeedAttackMainText",
     .endText = "EventCompleteSpeedAttackCompletedMainText"},
    {.name = "GhostAttack", .isChosen = &Map::menuGhostAttack, .zone = kChallenge, .icon = "ghost",
     .text = "GhostAttackPanelMainText", .counter = &GMS::ghostAttackCurrentChallenger,
     .total = &GMS::ghostAttackTotalChallengers, .tokens = &GMS::ghostAttackPrize,
     .strip = MapEvent::kOnlineStrip, .rating = 3, .prize = &GhostAttackPanel::randomReward,
     .medal = kSilver, .isOver = &Results::ghostAttackCompleted,
     .stepText = "EventCompleteGhostAttackMainText",
     .endText = "EventCompleteGhostAttackCompletedMainText",
     .isOnline = true,
     .isDone = &GMS::ghostAttackDone, .cooldown = &Time::ghost,
     .showInterstitial = &GhostAttackPanel::showInterstitial, .loadsAd = true},
    {.name = "CosmeticAttack", .isChosen = &Map::menuCosmeticAttack, .zone = kChallenge, .icon = "palette",
     .text = "CosmeticAttackPanelMainText", .shortTitle = [](int) { return Tr("Cosmetic"); },
     .counter = &GMS::cosmeticAttackCurrentChallenger, .total = &GMS::cosmeticAttackTotalChallengers,
     .tokens = &GMS::cosmeticAttackPrize,
     .strip = MapEvent::kOnlineStrip, .rating = 3, .prize = &Reward::kEventDone, .medal = kGold,
     .isOver = &Results::cosmeticAttackCompleted,
     .stepText = "EventCompleteCosmeticAttackMainText",
     .endText = "EventCompleteCosmeticAttackCompletedMainText",
     .isOnline = true, .isDone = &GMS::cosmeticAttackDone,
     .cooldown = &Time::cosmetic, .showInterstitial = &CosmeticAttackPanel::showInterstitial,
     .loadsAd = true},
    {.name = "TuneAttack", .isChosen = &Map::menuTuneAttack, .zone = kChallenge, .icon = "specs",
     .text = "TuneAttackPanelMainText", .shortTitle = [](int) { return Tr("Tune"); },
     .counter = &GMS::tuneAttackCurrentChallenger, .total = &GMS::tuneAttackTotalChallengers,
     .tokens = &GMS::tuneAttackPrize,
     .strip = MapEvent::kOnlineStrip, .rating = 3, .prize = &Reward::kEventDone, .medal = kGold,
     .isOver = &Results::tuneAttackCompleted,
     .stepText = "EventCompleteTuneAttackMainText",
     .endText = "EventCompleteTuneAttackCompletedMainText",
     .isOnline = true, .isDone = &GMS::tuneAttackDone,
     .doneText = "Completed", .cooldown = &Time::tune, .showInterstitial = &TuneAttackPanel::showInterstitial,
     .loadsAd = true},
    {.name = "ManualAttack", .isChosen = &Map::menuManualAttack, .zone = kChallenge, .icon = "transmission",
     .text = "ManualAttackPanelMainText", .counter = &GMS::manualAttackCurrentChallenger,
     .total = &GMS::manualAttackTotalChallengers, .tokens = &GMS::manualAttackPrize,
     .strip = MapEvent::kOnlineStrip, .prize = &Reward::kEventDone, .medal = kGold,
     .stepText = "EventCompleteManualAttackMainText",
     .endText = "EventCompleteManualAttackCompletedMainText"},
    {.name = "Multiplayer", .isChosen = &Map::menuMultiPlayer, .zone = "Online", .icon = "person",
     .text = "MultiplayerPanelMainText", .isOnline = true, .isMultiplayer = true,
     .isOpen = &GMS::multiplayerAvailable, .closedText = [] { return "<uppercase>" + Tr("NotAvailable"); }},
    {.name = "NewChallenger", .isChosen = &Map::menuChallenger, .zone = kChallenge, .icon = "versus",
     .prize = &NewChallengerPanel::randomReward,
     .stepText = "EventCompleteNewChallengerMainText"},
};
// clang-format on
}  // namespace

std::span<const MapEvent> MapEvent::All() { return kEvents; }

const MapEvent& MapEvent::Named(std::string_view name) {
  for (auto& event : kEvents)
    if (event.name == name) return event;
  throw std::out_of_range("there is no event " + std::string(name));
}

const MapEvent* MapEvent::Chosen() {
  auto chosen =
      std::ranges::find_if(kEvents, [](auto& event) { return event.isChosen == EventChoice::chosen; });
  return chosen == std::end(kEvents) ? nullptr : chosen;
}

const MapEvent& MapEvent::Entered() {
  if (auto* event = Chosen()) return *event;
  throw std::logic_error("no event of the map is chosen");
}

int MapEvent::Challenger(int tier) const { return counters ? (*counters)[tier] : counter ? *counter : 0; }

float MapEvent::Progress(int tier) const { return total ? float(Challenger(tier) - 1) / float(*total) : 0.f; }

bool MapEvent::IsComplete(int tier) const {
  if (isDone && *isDone) return true;
  if (opensTiers) return GMS::stage > tier;
  return total && Challenger(tier) > *total;
}

bool MapEvent::CanEnter(int tier) const {
  bool isAhead = opensTiers && GMS::stage < tier;  // The tier was bought ahead of the career.
  return IsOpen() && !isAhead && !IsComplete(tier);
}

bool MapEvent::IsOffline() const {
  return isMultiplayer ? !MyLobbyManager::HasNetwork() : isOnline && !GMS::internetConnection;
}

std::string MapEvent::Title() const { return Tr(name); }
std::string MapEvent::ShortTitle(int tier) const { return shortTitle ? shortTitle(tier) : Title(); }
std::string MapEvent::Explanation() const { return explanation ? explanation() : Tr(text); }
}  // namespace game
