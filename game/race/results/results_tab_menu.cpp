#include "game/race/results/results_tab_menu.h"

#include "game/career/main_menu.h"
#include "game/career/map_event.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/online/race/multiplayer_cars.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/presentation/game_sounds.h"
#include "game/race/race.h"
#include "game/race/race_finish.h"
#include "game/race/race_solo.h"
#include "game/race/results/results_screen.h"
#include "game/state/gms.h"
#include "game/state/startup/loading_panel.h"
#include "game/store/watch_ad_for_races_panel.h"
#include "game/tutorial/tutorial_race_panel.h"

namespace game {
BEHAVIOUR(ResultsTabMenu, Skip, ResultsNext, RetryButton, WatchAd)

namespace {
// The compulsory part of the tutorial ends with the results of the first race.
bool EndObligatedTutorial() {
  using Guide = TutorialRacePanel;
  if (!Guide::obligatedPartDone) {
    Guide::number = Guide::kNext;
    Guide::obligatedPartDone = true;
    GMS::SaveRaceTutorial();
  }
  if (!Guide::IsAt(Guide::kNext)) return false;
  Guide::inst->AcceptButton();
  return true;
}
}  // namespace

void ResultsTabMenu::Created() {
  inst = this;
  bar->anchoredPosition = engine::Vec2(GMS::bottomPanelPosition);
}

void ResultsTabMenu::Frame() {
  auto& results = ResultsScreen::inCharge;
  bool isSeen = ResultsScreen::skip && (results->IsSeen() || !ResultsScreen::IsShown());
  GMS::SetActiveSafe(skipButton, results->isActive && GMS::canCheckForResult && !isSeen);
  if (results->IsRead()) retryCosts->SetEnabled(false);  // also after a look at the details
  GMS::TranslatePanel(bar, GMS::bottomPanelPosition, GMS::zeroPosition, ResultsScreen::IsShown(), true,
                      GMS::upDownPanelSpeed);
}

void ResultsTabMenu::Skip() { ResultsScreen::Skip(); }

// A lost race can be retried unless the loss has ended its event or moved it on.
void ResultsTabMenu::RefreshRetryTab() {
  auto* event = MapEvent::Chosen();
  bool isDecided = !event || event->forfeit;
  bool mayRetry = GMS::race ? !isDecided && !RaceFinish::winner : !RaceSolo::challengeCompleted;
  retryButton->SetActive(mayRetry && !GMS::isMultiPlayer);
  // The hint of the first race points at Next from the left.
  nextHintRoom->SetActive(TutorialRacePanel::inst && !TutorialRacePanel::obligatedPartDone);
}

// Perks count only in the races of the tiers.
void ResultsTabMenu::RefreshWatchAdTab() {
  watchAdButton->SetActive(MainMenu::menuRace && !TutorialRacePanel::tutorialIsOn &&
                           WatchAdForRacesPanel::HasSense());
}

bool ResultsTabMenu::IsBusy() {
  return GMS::loading || GMS::openWatchAdForRaces || WatchAdForRacesPanel::adInUse;
}

void ResultsTabMenu::ResultsNext() {
  if (!GMS::race) return ResultsSoloNext();
  if (IsBusy()) return;
  GameSounds::MenuButton();
  if (GMS::isMultiPlayer) return MultiplayerResultsNext();
  GMS::retryRace = false;
  Race::Leave();
  if (EndObligatedTutorial()) MainMenu::menuRace = false;
}

// Both devices leave together.
void ResultsTabMenu::MultiplayerResultsNext() {
  auto& car = MultiplayerCars::playerCarControleScript;
  if (!car || car->readyToLeaveRace) return;
  car->readyToLeaveRace = car->state.ReadyToLeaveRace = true;
  nextButton->interactable = false;
}

void ResultsTabMenu::ResultsSoloNext() {
  if (GMS::loading) return;
  GameSounds::MenuButton();
  Race::Leave();
}

void ResultsTabMenu::RetryChallenge() {
  if (GMS::loading) return;
  CameraRace::isAnimationFinish = false;
  retryButton->SetActive(false);
  GameSounds::MenuButton();
  LoadingPanel::inst->StartLoadingRace();
}

void ResultsTabMenu::RetryButton() {
  if (!GMS::race) return RetryChallenge();
  if (IsBusy()) return;
  GameSounds::MenuButton();
  EndObligatedTutorial();
  GMS::retryRace = true;
  LoadingPanel::inst->StartLoadingRace();
}

void ResultsTabMenu::WatchAd() {
  GameSounds::MenuButton();
  InstantiatePanel::InstantiateWatchAdForRacesPanel();
}

}  // namespace game
