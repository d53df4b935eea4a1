#include "game/career/map_event.h"

#include <algorithm>
#include <stdexcept>

#include "game/career/attack_panels.h"
#include "game/career/main_menu.h"
#include "game/career/solo_challenge_panel.h"
#include "game/career/special_event_panels.h"
#include "game/online/lobby/my_lobby_manager.h"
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
constexpr const char *kTier = "Tier", *kSpecial = "Special", *kChallenge = "Challenge";

const MapEvent kEvents[] = {
    {"Races", &Map::menuRace, "RacePanelMainText", kTier, "race"},
    {"Ladder", &Map::menuLadder, "LadderPanelMainText", kTier, "up", &Map::ladderCurrentChallengerRef,
     nullptr, &GMS::ladderTotalChallengers},
    {"Tournament", &Map::menuTournament, "TournamentPanelMainText", kTier, "versus",
     &Map::tournamentCurrentChallengerRef, nullptr, &GMS::tournamentTotalChallengers},
    {"Championship", &Map::menuMV, "ChampionshipPanelMainText", kTier, "10", &Map::mvCurrentChallengerRef,
     nullptr, &GMS::mvTotalChallengers},
    {"TierCup", &Map::menuTier, "TierCupMainTextPart1", kTier, "cup", &Map::tierCurrentChallengerRef, nullptr,
     &GMS::tierTotalChallengers},
    {"DailyChallenge", &Map::menuDaily, "DailyPanelMainText", kSpecial, "calendar", nullptr,
     &GMS::dailyCurrentChallenger, &GMS::dailyTotalChallengers, true, &GMS::dailyChallengeDone,
     &DailyChallengePanel::showInterstitial, &Time::daily},
    {"WeekEndChallenge", &Map::menuWeekEnd, "WeekEndPanelMainText", kSpecial, "star", nullptr,
     &GMS::weekEndCurrentChallenger, &GMS::weekEndTotalChallengers, true, &GMS::weekEndChallengeDone,
     &WeekEndChallengePanel::showInterstitial},
    {"CarAttack", &Map::menuCarAttack, "CarAttackPanelMainText", kSpecial, "wholecar", nullptr,
     &GMS::carAttackCurrentChallenger, &GMS::carAttackTotalChallengers, true, &GMS::carChallengeDone,
     &CarAttackPanel::showInterstitial, &Time::carAttack},
    {"TimeAttack", &Map::menuTimeAttack, "TimeAttackPanelMainText", kChallenge, "timer", nullptr,
     &GMS::timeAttackCurrentChallenger, &GMS::timeAttackTotalChallengers},
    {"TimeAttackMile", &Map::menuTimeAttackMile, "TimeAttackMilePanelMainText", kChallenge, "timer", nullptr,
     &GMS::timeAttackMileCurrentChallenger, &GMS::timeAttackMileTotalChallengers},
    {"AccelerationAttack", &Map::menuAccelerationAttack, "AccelerationAttackMphPanelMainText", kChallenge,
     "gauge", nullptr, &GMS::accelerationAttackCurrentChallenger, &GMS::accelerationAttackTotalChallengers},
    {"SpeedAttack", &Map::menuSpeedAttack, "SpeedAttackPanelMainText", kChallenge, "wind", nullptr,
     &GMS::speedAttackCurrentChallenger, &GMS::speedAttackTotalChallengers},
    {"GhostAttack", &Map::menuGhostAttack, "GhostAttackPanelMainText", kChallenge, "ghost", nullptr,
     &GMS::ghostAttackCurrentChallenger, &GMS::ghostAttackTotalChallengers, true, &GMS::ghostAttackDone,
     &GhostAttackPanel::showInterstitial, &Time::ghost},
    {"CosmeticAttack", &Map::menuCosmeticAttack, "CosmeticAttackPanelMainText", kChallenge, "palette",
     nullptr, &GMS::cosmeticAttackCurrentChallenger, &GMS::cosmeticAttackTotalChallengers, true,
     &GMS::cosmeticAttackDone, &CosmeticAttackPanel::showInterstitial, &Time::cosmetic},
    {"TuneAttack", &Map::menuTuneAttack, "TuneAttackPanelMainText", kChallenge, "specs", nullptr,
     &GMS::tuneAttackCurrentChallenger, &GMS::tuneAttackTotalChallengers, true, &GMS::tuneAttackDone,
     &TuneAttackPanel::showInterstitial, &Time::tune},
    {"ManualAttack", &Map::menuManualAttack, "ManualAttackPanelMainText", kChallenge, "transmission", nullptr,
     &GMS::manualAttackCurrentChallenger, &GMS::manualAttackTotalChallengers},
    {"Multiplayer", &Map::menuMultiPlayer, "MultiplayerPanelMainText", "Online", "person", nullptr, nullptr,
     nullptr, true},
    {"NewChallenger", &Map::menuChallenger, "", kChallenge, "versus"},
};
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

int MapEvent::Challenger(int tier) const { return counters ? (*counters)[tier] : counter ? *counter : 0; }

float MapEvent::Progress(int tier) const { return total ? float(Challenger(tier) - 1) / float(*total) : 0.f; }

bool MapEvent::IsComplete(int tier) const {
  if (isDone && *isDone) return true;
  if (isChosen == &Map::menuMV) return GMS::stage > tier;
  return total && Challenger(tier) > *total;
}

bool MapEvent::CanEnter(int tier) const {
  if (isChosen == &Map::menuWeekEnd && !GMS::isWeekEnd) return false;
  if (isChosen == &Map::menuMV && GMS::stage < tier)
    return false;  // The tier was bought ahead of the career.
  return !IsComplete(tier);
}

bool MapEvent::IsOffline() const {
  if (isChosen == &Map::menuMultiPlayer) return !MyLobbyManager::HasNetwork();
  return isOnline && !GMS::internetConnection;
}

int* MapEvent::TokenPrize() const {
  const std::pair<const EventChoice&, int&> prizes[] = {
      {Map::menuTimeAttack, GMS::timeAttackPrize},
      {Map::menuTimeAttackMile, GMS::timeAttackMilePrize},
      {Map::menuAccelerationAttack, GMS::accelerationAttackPrize},
      {Map::menuSpeedAttack, GMS::speedAttackPrize},
      {Map::menuGhostAttack, GMS::ghostAttackPrize},
      {Map::menuCosmeticAttack, GMS::cosmeticAttackPrize},
      {Map::menuTuneAttack, GMS::tuneAttackPrize},
      {Map::menuManualAttack, GMS::manualAttackPrize}};
  for (auto& [flag, prize] : prizes)
    if (&flag == isChosen) return &prize;
  return nullptr;
}

std::string MapEvent::Title() const {
  return isChosen == &Map::menuTier ? Tr("Tier") + " " + Tr("Cup") : Tr(name);
}

std::string MapEvent::ShortTitle(int tier) const {
  if (isChosen == &Map::menuRace) return Tr("Race");
  if (isChosen == &Map::menuTier) return Tr("Tier") + " " + std::to_string(tier);
  if (isChosen == &Map::menuCosmeticAttack) return Tr("Cosmetic");
  return isChosen == &Map::menuTuneAttack ? Tr("Tune") : Title();
}

std::string MapEvent::Explanation() const {
  if (isChosen == &Map::menuTier)
    return Tr(text) + " " + std::to_string(GMS::currentStage) + Tr("TierCupMainTextPart3") + " " +
           std::to_string(GMS::maxCarStage) + ". " + Tr("TierCupMainTextPart4");
  std::string key = text;
  if (isChosen == &Map::menuMV && GMS::maxStage == GMS::stage) key += "2";  // No tier follows it.
  if (isChosen == &Map::menuAccelerationAttack && GMS::kph) key = "AccelerationAttackKphPanelMainText";
  auto run = GMS::GroupedText(SpeedAttackPanel::distanceForSpeed * GMS::distance4Conversion) + " " +
             GMS::distance4Text;
  return Tr(key, {run});
}
}  // namespace game
