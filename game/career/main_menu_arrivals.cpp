// The ads, introductions and popups that greet the player on the world map.
#include <algorithm>

#include "engine/core/clock.h"
#include "engine/core/random.h"
#include "engine/core/world.h"
#include "engine/input/input.h"
#include "engine/ui/widgets.h"
#include "game/career/main_menu.h"
#include "game/career/map_event.h"
#include "game/career/new_challenger_panel.h"
#include "game/career/requirement_script.h"
#include "game/career/scenario_versus.h"
#include "game/career/zone.h"
#include "game/hub/shared/black_screen.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/hub/shared/ui_panel_control_script.h"
#include "game/presentation/cameras/camera_rotate.h"
#include "game/race/instantiate_cars.h"
#include "game/save/mv2_saved_game.h"
#include "game/services/mv2_achievements_and_leaderboards.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "game/state/my_time_manager.h"
#include "game/store/mv2_ads.h"
#include "game/tutorial/scenario_helper.h"
#include "game/tutorial/tutorial_main_menu_panel.h"
#include "platform/ads.h"

namespace game {
using Panels = InstantiatePanel;
using MapPanels = InstantiateMainMenuPanel;

void MainMenu::Started() {
  RequirementScript::ConstructAllRequirements();
  ShowInterstitial();
  engine::Interface::dragThreshold = float(GMS::eventDragRatio);
  DrawNewChallenger();
  auto& view = *CameraRotate::inst;
  view.xDeg = CameraRotate::lastMenuXDeg, view.yDeg = CameraRotate::lastMenuYDeg;
  view.currentDistance = view.desiredDistance = CameraRotate::lastTimeMenuDistance;
  if (TutorialMainMenuPanel::HasLedToRace()) {
    GMS::obligatedUpdate = false;
    OpenZones();
  }
  firstTime = false;
  MV2AchievementsAndLeaderboards::RevealBossLeader();
}

// Shows one interstitial ad for each finished event.
void MainMenu::ShowInterstitial() {
  // The next challenger must not wait for an ad that never comes.
  if (!platform::Ads::Get().Serves(platform::Ads::kInterstitial))
    NewChallengerPanel::showInterstitial = false;
  for (auto& event : MapEvent::All()) {
    if (!event.showInterstitial || *event.showInterstitial || !event.IsDone()) continue;
    if (!event.IsOpen()) continue;
    if (!MV2Ads::IsAnInterstitialAdReady()) return;
    *event.showInterstitial = true;
    GMS::SaveShowInterstitial();
    return MV2Ads::ShowInterstitialAds();
  }
  if (!NewChallengerPanel::showInterstitial || !MV2Ads::IsAnInterstitialAdReady()) return;
  NewChallengerPanel::showInterstitial = false;
  MV2Ads::ShowInterstitialAds();
}

void MainMenu::DrawNewChallenger() {
  int draw = engine::Random::Range(0, 8);
  // Where interstitials are served, one must be ready to follow his race.
  bool isReady = GMS::internetConnection && !MV2Ads::IsAnInterstitialAdAwaited();
  GMS::openNewChallenger = isReady && !NewChallengerPanel::showInterstitial &&
                           GMS::totalTimePlayed > GMS::timePlayedToShowAnyOffers && draw == 5 &&
                           GMS::todayRaces >= 3 && GMS::todayRaces % 5 == 0;
}

// ---------------------------------------------------------------- popups, one at a time

// The manager explains the map on the first visit.
bool MainMenu::Introduce() {
  if (ScenarioHelper::helperScenario1Done || std::exchange(isIntroduced, true)) return false;
  ScenarioHelper::helperScenarioNumber = 1;
  Panels::InstantiateScenarioHelperPanel();
  return true;
}

void MainMenu::ShowPopups() {
  GMS::SetActiveSafe(tutorialHelperPanel, TutorialMainMenuPanel::tutorialIsOn);
  if (requestedPopups.AsksForGame()) return;
  if (!Introduce()) {
    if (!std::exchange(hasStartedEffects, true)) UI_PanelControlScript::canStartEffect = true;
    if (TutorialMainMenuPanel::HasLedToRace() && TutorialMainMenuPanel::tutorialIsOn) {
      TutorialMainMenuPanel::tutorialIsOn = false;
      GMS::SaveMainMenuTutorial();
    }
  }

  bool isBusy = !TutorialMainMenuPanel::HasLedToRace() || MapPanels::IsAPanelActive();
  if (requestedPopups.ShowNext(isBusy)) ShowOwnPopup();
}

void MainMenu::ShowOwnPopup() {
  if (ScenarioVersus::OpenMissedDefeat()) return;
  if (requestedPopups.Once(GMS::openMVWatchAd)) return Panels::InstantiateMVWatchAdPanel();
  if (GMS::oilLife < GMS::oilCost || aPanelIsActive() || !requestedPopups.Once(GMS::openNewChallenger))
    return;
  Choose(&MapEvent::Named("NewChallenger"));
  MapPanels::InstantiateNewChallengerPanel();
}

// ---------------------------------------------------------------- another saved game

void MainMenu::HandleTutorialCauseOfLoadedGame() {
  Choose(nullptr);
  MapPanels::DisableHpPanel();  // These two were about the event.
  MapPanels::DisableTournamentForfeitPanel();
  GMS::potentialChecked = false;
  InstantiateCars::inst->ReInstantiateLastCar();
  isIntroduced = false;  // The manager speaks once the saved games are closed.
  if (!ScenarioHelper::helperScenario1Done) {
    firstTime = true;
    CameraRotate::ShowWholeMap();
  }
  for (auto& zone : engine::World::FindAll<Zone>()) zone->SetOpen(zone->IsReached());
  OpenZones();
}
}  // namespace game
