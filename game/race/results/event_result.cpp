#include "game/race/results/event_result.h"

#include <algorithm>

#include "game/career/attack_panels.h"
#include "game/career/event_completed_panel.h"
#include "game/career/main_menu.h"
#include "game/career/new_challenger_panel.h"
#include "game/career/objectif_panel.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/opponent/computer_design.h"
#include "game/race/instantiate_cars.h"
#include "game/race/results/results.h"
#include "game/services/my_analytics_script.h"
#include "game/state/gms.h"
#include "game/state/my_time_manager.h"

namespace game {
namespace {
using Map = MainMenu;
using Cars = InstantiateCars;
using Design = ComputerDesign;
using Objectives = ObjectifPanel;
enum { kDailyObjective = 2, kTournamentObjective = 4, kHardRaceObjective = 5 };

Popup* Completed() {
  EventCompletedPanel::OwePrize();
  return &InstantiatePanel::eventCompletedPanel;
}

// The last opponent of a tournament or a championship pays for all of them.
void FinalPay(EventResult& result, int prize, int pot, int xpPot, int challenger) {
  result.money = prize + pot;
  result.xp = GMS::xpGain + GMS::xpGain / 5 * float(challenger - 1) + float(xpPot);
}

// ---------------------------------------------------------------- events of a tier

void Ladder(EventResult& result, int tier) {
  Cars::ResetComputerBody(Cars::resetLadderComputer);
  Design::ResetDesign(Design::ladderLastComputerDesign);
  result.money = GMS::ladderBet;
  if (GMS::ladderCurrentChallenger[tier]++ != GMS::ladderTotalChallengers) return;
  MyAnalyticsScript::LadderDone(tier);
  result.popup = Completed();
}

void TierCup(EventResult& result, int tier) {
  Design::ResetDesign(Design::tierLastComputerDesign);
  result.money = GMS::tierBet;
  if (GMS::tierCurrentChallenger[tier]++ != GMS::tierTotalChallengers) return;
  MyAnalyticsScript::TierCupDone(tier);
  result.popup = Completed();
}

void Tournament(EventResult& result, int tier, bool won) {
  int& challenger = GMS::tournamentCurrentChallenger[tier];
  result.xp = 0;
  if (!won) {
    if (challenger == 1) return;
    GMS::openTournamentResults = true;
    result.popup = &InstantiatePanel::tournamentResultsPanel;
    return;
  }
  Cars::ResetComputerBody(Cars::resetTournamentComputer);
  Design::ResetDesign(Design::tournamentLastComputerDesign);
  if (challenger != GMS::tournamentTotalChallengers) {
    ++challenger;
    return;
  }
  FinalPay(result, GMS::tournamentPrize, GMS::tournamentCurrentMoneyPot, GMS::tournamentCurrentXpPot,
           challenger);
  GMS::tournamentPrize += GMS::tournamentCurrentMoneyPot;
  ++GMS::tournamentWins;
  challenger = 1;
  Objectives::AddToObjectifCount(kTournamentObjective);
  result.popup = Completed();
}

void Championship(EventResult& result, int tier, bool won) {
  int& challenger = GMS::mvCurrentChallenger[tier];
  result.xp = 0;
  if (!won) {
    if (challenger == 1) return;
    GMS::openMVResults = true;
    GMS::bossChallenged[tier] = false;
    result.popup = &InstantiatePanel::mvResultsPanel;
    return;
  }
  Design::ResetDesign(Design::mvLastComputerDesign);
  if (challenger++ != GMS::mvTotalChallengers) return;
  FinalPay(result, GMS::mvChampionshipPrize, GMS::mvCurrentMoneyPot, GMS::mvCurrentXpPot, challenger - 1);
  GMS::mvChampionshipPrize += GMS::mvCurrentMoneyPot;
  GMS::bossDefeated[tier] = GMS::gameRewardDone[tier] = true;
  GMS::stage = std::max(GMS::stage, tier + 1);
  GMS::SaveMVChampionShip();
  MyAnalyticsScript::ChampionshipDone(tier);
  Results::mvWon = true;
  result.popup = Completed();
}

// ---------------------------------------------------------------- events of several days

void WeekEndDone() {
  ++GMS::weekEndCurrentChallenger;
  GMS::weekEndChallengeDone = true;
  MyTimeManager::weekEndCoolDown.Start();
}

// A won race always brings a prize; the last opponent ends the event until it returns.
struct Series {
  EventChoice& menu;
  int &challenger, &total, &totalDone;
  bool& completed;
  void (*done)();
  void (*prepare)(bool won);  // the next race
  bool passesLosers = false;  // to the next opponent
};

const Series* ChosenSeries() {
  static const Series all[] = {
      {Map::menuDaily, GMS::dailyCurrentChallenger, GMS::dailyTotalChallengers, GMS::totalDailyDone,
       Results::dailyCompleted,
       [] {
         MyTimeManager::DailyDone();
         Objectives::AddToObjectifCount(kDailyObjective);
       },
       [](bool) { Cars::resetDailyComputer = true; }, true},
      {Map::menuCarAttack, GMS::carAttackCurrentChallenger, GMS::carAttackTotalChallengers,
       GMS::totalCarAttackDone, Results::carAttackCompleted, MyTimeManager::CarAttackDone,
       [](bool won) {
         if (!won) return;
         Cars::resetCarAttackComputer = true;
         Design::carAttackLastComputerDesign = 0;
       },
       true},
      {Map::menuWeekEnd, GMS::weekEndCurrentChallenger, GMS::weekEndTotalChallengers, GMS::totalWeekEndDone,
       Results::weekEndCompleted, WeekEndDone, [](bool won) { Cars::resetWeekEndComputer |= won; }},
      {Map::menuGhostAttack, GMS::ghostAttackCurrentChallenger, GMS::ghostAttackTotalChallengers,
       GMS::totalGhostDone, Results::ghostAttackCompleted, MyTimeManager::GhostDone, [](bool) {}},
      {Map::menuCosmeticAttack, GMS::cosmeticAttackCurrentChallenger, GMS::cosmeticAttackTotalChallengers,
       GMS::totalCosmeticDone, Results::cosmeticAttackCompleted, MyTimeManager::CosmeticDone,
       [](bool won) {
         if (won) CosmeticAttackPanel::RandomizeCosmeticRequirements();
       }},
      {Map::menuTuneAttack, GMS::tuneAttackCurrentChallenger, GMS::tuneAttackTotalChallengers,
       GMS::totalTuneDone, Results::tuneAttackCompleted, MyTimeManager::TuneDone, [](bool won) {
         if (!won) return;
         Design::tuneAttackLastComputerDesign = 0;
         TuneAttackPanel::RandomizeTuneRequirements();
       }}};
  auto chosen = std::ranges::find_if(all, [](auto& series) { return bool(series.menu); });
  return chosen == std::end(all) ? nullptr : chosen;
}

void BookSeries(EventResult& result, const Series& series, bool won) {
  if (won || series.passesLosers) {
    if (series.challenger == series.total) {
      series.done();
      ++series.totalDone;
      if (won)
        series.completed = true;
      else
        series.menu = false;
    } else {
      ++series.challenger;
    }
  }
  series.prepare(won);
  if (won) result.popup = Completed();
}
}  // namespace

void EventResult::CountOutcome(bool won, bool byTime) {
  GMS::CountRace(won);
  if (byTime)
    ++(won ? GMS::winByTime : GMS::losesByTime);
  else
    ++(won ? GMS::winByDistance : GMS::losesByDistance);
}

EventResult EventResult::Book(bool won) {
  EventResult result;
  if (Map::menuManualAttack) {  // It counts in no statistic, and its popup brings the prize.
    if (!won) return result;
    ++GMS::manualAttackCurrentChallenger;
    result.popup = Completed();
    return result;
  }
  CountOutcome(won, GMS::raceByTime);
  const int tier = GMS::currentStage;
  result.xp = GMS::xpGain * float(GMS::difficulty) * (won ? 1 : 0.5f);

  if (Map::menuTournament) Tournament(result, tier, won);
  if (Map::menuMV) Championship(result, tier, won);
  if (auto* series = ChosenSeries()) BookSeries(result, *series, won);
  if (Map::menuChallenger && !won) {
    result.xp = GMS::xpGain * 0.5f;
    NewChallengerPanel::showInterstitial = true;
    Map::menuChallenger = false;
  }
  if (!won) return result;

  if (Map::menuRace || Map::menuLeader) {
    result.money = GMS::moneyBet;
    GMS::Earn(GMS::bronzeMedal, 1, "Race");
    if (GMS::difficulty == 3) Objectives::AddToObjectifCount(kHardRaceObjective);
  }
  if (Map::menuLadder) Ladder(result, tier);
  if (Map::menuTier) TierCup(result, tier);
  if (Map::menuDaily) result.money = GMS::dailyBet;
  if (Map::menuChallenger) result.popup = Completed();
  return result;
}

}  // namespace game
