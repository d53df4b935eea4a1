#include "game/career/event_completed_panel.h"

#include <algorithm>

#include "engine/core/log.h"
#include "game/career/attack_panels.h"
#include "game/career/main_menu.h"
#include "game/career/new_challenger_panel.h"
#include "game/career/reward_panel.h"
#include "game/career/scenario_versus.h"
#include "game/career/special_event_panels.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/game_sounds.h"
#include "game/race/results/results.h"
#include "game/race/results/results_solo.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"

namespace game {
BEHAVIOUR(EventCompletedPanel, CloseEventCompleted)

struct EventCompletedPanel::Ending {
  EventChoice& menu;
  const char* name;         // It is part of the keys of its texts.
  const Reward* prize;      // Paid for each won race; null if only the last race pays.
  int medal = -1;           // Paid for the last race; -1 if there is no medal.
  const bool* isOver = {};  // The event stays chosen until this is true; null ends it at once.
};

const EventCompletedPanel::Ending& EventCompletedPanel::Chosen() {
  using Map = MainMenu;
  using Solo = ResultsSolo;
  constexpr int kSilver = Reward::kSilver, kGold = Reward::kGold;
  static const Ending all[] = {
      {Map::menuMV, "Championship", nullptr, kGold},
      {Map::menuTournament, "Tournament", nullptr, kSilver},
      {Map::menuTier, "Tier", nullptr, kGold},
      {Map::menuLadder, "Ladder", nullptr, kGold},
      {Map::menuChallenger, "NewChallenger", &NewChallengerPanel::randomReward},
      {Map::menuDaily, "Daily", &DailyChallengePanel::randomReward, -1, &Results::dailyCompleted},
      {Map::menuCarAttack, "CarAttack", &CarAttackPanel::randomReward, -1, &Results::carAttackCompleted},
      {Map::menuWeekEnd, "WeekEnd", &WeekEndChallengePanel::randomReward, kGold, &Results::weekEndCompleted},
      {Map::menuGhostAttack, "GhostAttack", &GhostAttackPanel::randomReward, kSilver,
       &Results::ghostAttackCompleted},
      {Map::menuCosmeticAttack, "CosmeticAttack", &Reward::kEventDone, kGold,
       &Results::cosmeticAttackCompleted},
      {Map::menuTuneAttack, "TuneAttack", &Reward::kEventDone, kGold, &Results::tuneAttackCompleted},
      {Map::menuManualAttack, "ManualAttack", &Reward::kEventDone, kGold},
      {Map::menuTimeAttack, "TimeAttack", &Reward::kEventDone, kGold, &Solo::timeAttackCompleted},
      {Map::menuTimeAttackMile, "TimeAttackMile", &Reward::kEventDone, kGold, &Solo::timeAttackMileCompleted},
      {Map::menuAccelerationAttack, "AccelerationAttack", &Reward::kEventDone, kGold,
       &Solo::accelerationAttackCompleted},
      {Map::menuSpeedAttack, "SpeedAttack", &Reward::kEventDone, kGold, &Solo::speedAttackCompleted}};
  auto chosen = std::ranges::find_if(all, [](auto& ending) { return bool(ending.menu); });
  return chosen == std::end(all) ? all[3] : *chosen;
}

void EventCompletedPanel::OwePrize() {
  auto& ending = Chosen();
  std::vector<Reward> won;
  if (!ending.prize || (GMS::raceForMedal && ending.medal >= 0)) won.push_back({ending.medal, 1});
  if (ending.prize) won.push_back(*ending.prize);
  RewardPanel::Owe(won, RewardPanel::kEvent);
  GMS::openEventCompleted = true;
}

void EventCompletedPanel::Enabled() {
  SpeakerPanel::Enabled();
  auto& ending = Chosen();
  bool isLast = GMS::raceForMedal && ending.medal >= 0;
  bool isStep = ending.medal < 0 || (ending.prize && !isLast);
  titleText->SetKey(isStep                     ? "ChallengeCompleted"
                    : MainMenu::menuMV         ? "ChampionshipCompleted"
                    : MainMenu::menuTournament ? "TournamentCompleted"
                                               : "EventCompleted");
  bool isChallenge = isStep || MainMenu::menuTournament;
  panelImage->color = buttonImage->color = isChallenge ? ColorsAndSprites::white : ColorsAndSprites::accent;
  GameSounds::CongratulationSound();
}

std::string EventCompletedPanel::Words() {
  auto& ending = Chosen();
  bool isLast = GMS::raceForMedal && ending.medal >= 0 && ending.prize;
  const char* end = !isLast ? "MainText" : MainMenu::menuWeekEnd ? "CompleteMainText" : "CompletedMainText";
  return Tr("EventComplete" + std::string(ending.name) + end) + (MainMenu::menuMV ? Unlocked() : "");
}

// Returns the lines that tell what a won championship has unlocked.
std::string EventCompletedPanel::Unlocked() {
  auto line = [](engine::Color color, const std::string& text) {
    return "\n" + GMS::ColorToHexForRichText(color) + "** " + text + " **</color>";
  };
  static constexpr const char* kProjectCar[] = {"FinalDriveUnlocked", "NitroPressureUnlocked",
                                                "DragCoefficientUnlocked", "DriveTypeUnlocked",
                                                "LaunchRpmLimiterUnlocked"};
  int next = GMS::stage, tier = next;
  if (next == 6) tier = GMS::hasUnlockTier6 ? 6 : GMS::hasUnlockTier7 ? 7 : 0;
  std::string text;
  auto gold = ColorsAndSprites::headersColors[0];
  if (next == 8)
    text = line(gold, Tr("GameFinishText"));
  else if (tier)
    text = line(gold, Tr("Tier") + " " + std::to_string(tier) + " " + Tr("IsNowUnlocked"));
  if (next >= 2 && next <= 6)
    text += line(ColorsAndSprites::currentChallengerColor, Tr(kProjectCar[next - 2]));
  return text;
}

void EventCompletedPanel::CloseEventCompleted() {
  GameSounds::EntrySound();
  RewardPanel::ShowReward(ShowNext, RewardPanel::kEvent);
  InstantiatePanel::DisableEventCompletedPanel();
}

// An event that goes on stays chosen: its panel is open again on the map.
void EventCompletedPanel::ShowNext() {
  engine::Log::Info("Event completed panel is active and show next");
  GMS::raceForMedal = false;
  if (MainMenu::menuMV && Results::mvWon) ScenarioVersus::BossDefeated();
  auto& ending = Chosen();
  if (!ending.isOver || *ending.isOver) ending.menu = false;
}
}  // namespace game
