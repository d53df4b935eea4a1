#include "game/career/event_completed_panel.h"

#include "engine/core/log.h"
#include "game/career/main_menu.h"
#include "game/career/map_event.h"
#include "game/career/reward_panel.h"
#include "game/career/scenario_versus.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/game_sounds.h"
#include "game/race/results/results.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"

namespace game {
BEHAVIOUR(EventCompletedPanel, CloseEventCompleted)

namespace {
// Events without a prize for each won race bring this popup only at their end.
bool HasEnded(const MapEvent& event) { return !event.prize || (GMS::raceForMedal && event.medal >= 0); }
}  // namespace

void EventCompletedPanel::OwePrize() {
  auto& event = MapEvent::Entered();
  std::vector<Reward> won;
  if (HasEnded(event)) won.push_back({event.medal, 1});
  if (event.prize) won.push_back(*event.prize);
  RewardPanel::Owe(won, RewardPanel::kEvent);
  GMS::openEventCompleted = true;
}

void EventCompletedPanel::Enabled() {
  SpeakerPanel::Enabled();
  auto& event = MapEvent::Entered();
  bool hasEnded = HasEnded(event);
  titleText->SetKey(hasEnded ? event.endTitle : "ChallengeCompleted");
  bool isChallenge = !hasEnded || MainMenu::menuTournament;
  panelImage->color = buttonImage->color = isChallenge ? ColorsAndSprites::white : ColorsAndSprites::accent;
  GameSounds::CongratulationSound();
}

std::string EventCompletedPanel::Words() {
  auto& event = MapEvent::Entered();
  return Tr(HasEnded(event) ? event.endText : event.stepText) + (event.opensTiers ? Unlocked() : "");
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
  auto& event = MapEvent::Entered();
  if (event.opensTiers && Results::mvWon) ScenarioVersus::BossDefeated();
  if (!event.isOver || *event.isOver) *event.isChosen = false;
}
}  // namespace game
