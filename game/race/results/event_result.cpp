#include "game/race/results/event_result.h"

#include <algorithm>

#include "game/career/event_completed_panel.h"
#include "game/career/main_menu.h"
#include "game/career/map_event.h"
#include "game/career/new_challenger_panel.h"
#include "game/career/objectif_panel.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/opponent/computer_design.h"
#include "game/race/results/results.h"
#include "game/services/my_analytics_script.h"
#include "game/state/gms.h"
#include "game/state/my_time_manager.h"

namespace game {
namespace {
using Objectives = ObjectifPanel;
enum { kDailyObjective = 2, kTournamentObjective = 4, kHardRaceObjective = 5 };

void MoveOn(const MapEvent& event, bool won) {
  bool isLast = event.IsLast();
  if (isLast && event.totalDone) ++*event.totalDone;
  if (isLast && won && event.isOver) *event.isOver = true;
  if (isLast && !won) *event.isChosen = false;
  if (isLast && event.rest)
    MyTimeManager::EventDone(event);
  else if (int* next = event.Next())
    ++*next;
}

void CountOutcome(bool won, bool byTime) {
  GMS::CountRace(won);
  if (byTime)
    ++(won ? GMS::winByTime : GMS::losesByTime);
  else
    ++(won ? GMS::winByDistance : GMS::losesByDistance);
}

// The last opponent of a tournament or a championship pays for all of them.
void FinalPay(EventResult& result, int prize, int pot, int xpPot, int challenger) {
  result.money = prize + pot;
  result.xp = GMS::xpGain + GMS::xpGain / 5 * float(challenger - 1) + float(xpPot);
}
}  // namespace

void EventResult::Complete() {
  EventCompletedPanel::OwePrize();
  popup = &InstantiatePanel::eventCompletedPanel;
}

EventResult EventResult::Book(bool won) {
  auto& event = MapEvent::Entered();
  EventResult result;
  if (event.isCounted) {
    CountOutcome(won, event.solo || GMS::raceByTime);
    result.xp = GMS::xpGain * float(GMS::difficulty) * (won ? 1 : 0.5f);
  }
  if (won && event.money) result.money = *event.money;
  if (won && event.look) event.look().number = 0;
  if (won && event.drawAnew) event.drawAnew();
  (result.*event.book)(won);
  return result;
}

void EventResult::PassChallenger() {
  auto& event = MapEvent::Entered();
  if (event.drawAnew) event.drawAnew();
  MoveOn(event, false);
}

// ---------------------------------------------------------------- how events take a result

void EventResult::Step(bool won) {
  auto& event = MapEvent::Entered();
  bool isRewarded = won && (event.prize || event.IsLast());
  if (isRewarded && event.report)
    event.report(event.counters ? GMS::currentStage : event.Challenger(GMS::currentStage));
  if (won || event.forfeit) MoveOn(event, won);
  if (isRewarded) Complete();
}

void EventResult::Race(bool won) {
  if (!won) return;
  GMS::Earn(GMS::bronzeMedal, 1, "Race");
  if (GMS::difficulty == 3) Objectives::AddToObjectifCount(kHardRaceObjective);
}

void EventResult::Tournament(bool won) {
  int& challenger = GMS::tournamentCurrentChallenger[GMS::currentStage];
  xp = 0;
  if (!won) {
    if (challenger == 1) return;
    GMS::openTournamentResults = true;
    popup = &InstantiatePanel::tournamentResultsPanel;
    return;
  }
  if (challenger != GMS::tournamentTotalChallengers) {
    ++challenger;
    return;
  }
  FinalPay(*this, GMS::tournamentPrize, GMS::tournamentCurrentMoneyPot, GMS::tournamentCurrentXpPot,
           challenger);
  GMS::tournamentPrize += GMS::tournamentCurrentMoneyPot;
  ++GMS::tournamentWins;
  challenger = 1;
  Objectives::AddToObjectifCount(kTournamentObjective);
  Complete();
}

void EventResult::Championship(bool won) {
  int tier = GMS::currentStage, &challenger = GMS::mvCurrentChallenger[tier];
  xp = 0;
  GMS::bossChallenged[tier] = false;  // Otherwise everybody would look like him in another saved game.
  if (!won) {
    if (challenger == 1) return;
    GMS::openMVResults = true;
    popup = &InstantiatePanel::mvResultsPanel;
    return;
  }
  if (challenger++ != GMS::mvTotalChallengers) return;
  FinalPay(*this, GMS::mvChampionshipPrize, GMS::mvCurrentMoneyPot, GMS::mvCurrentXpPot, challenger - 1);
  GMS::mvChampionshipPrize += GMS::mvCurrentMoneyPot;
  GMS::bossDefeated[tier] = GMS::gameRewardDone[tier] = true;
  GMS::stage = std::max(GMS::stage, tier + 1);
  GMS::SaveMVChampionShip();
  MyAnalyticsScript::ChampionshipDone(tier);
  Results::mvWon = true;
  Complete();
}

void EventResult::Daily(bool won) {
  auto& event = MapEvent::Entered();
  if (!won) event.drawAnew();
  if (event.IsLast()) Objectives::AddToObjectifCount(kDailyObjective);
  Step(won);
}

void EventResult::WeekEnd(bool won) {
  if (won && MapEvent::Entered().IsLast()) {
    GMS::weekEndChallengeDone = true;
    MyTimeManager::weekEndCoolDown.Start();
  }
  Step(won);
}

void EventResult::NewChallenger(bool won) {
  if (won) return Complete();
  xp = GMS::xpGain * 0.5f;
  NewChallengerPanel::showInterstitial = true;
  MainMenu::menuChallenger = false;
}
}  // namespace game
