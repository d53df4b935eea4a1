#include "game/race/results_screen.h"

#include <algorithm>

#include "engine/core/clock.h"
#include "game/car/car_controle_script.h"
#include "game/car/car_timer.h"
#include "game/hub/colors_and_sprites.h"
#include "game/hub/instantiate_panel.h"
#include "game/presentation/cameras/camera_mask.h"
#include "game/presentation/cameras/my_camera_rig_script.h"
#include "game/presentation/game_sounds.h"
#include "game/race/canvas_world_time.h"
#include "game/race/race.h"
#include "game/race/results_tab_menu.h"
#include "game/records/car_upgrades.h"
#include "game/state/gms.h"
#include "game/tutorial/tutorial_race_panel.h"

namespace game {

namespace {
constexpr engine::Vec3 kLeftPlace{-632, 0, 0};

// Seen from the front, a car from the right lane stands on the left.
engine::Vec3 WaitingPlace() {
  return MyCameraRigScript::IsRightSide() ? GMS::rightPanelPosition : GMS::leftPanelPosition;
}
}  // namespace

void ResultsScreen::Created() {
  inCharge = this;
  resultIsOn = skip = false;
  mainPanel->anchoredPosition = engine::Vec2(GMS::topPanelPosition);
}

void ResultsScreen::Destroyed() { resultIsOn = skip = false; }

void ResultsScreen::Open(bool won) {
  if (CameraMask::inst) CameraMask::inst->StopMask();
  playerWinText->SetKey(won ? "WinnerComment" : "LoserComment");
  banderolImage->color = ColorsAndSprites::resultsColors[won ? 3 : 2];
  recordTitle->object().SetActive(GMS::newPersonalBest || GMS::newCarBest);
  recordTitle->SetKey(GMS::newPersonalBest ? "PersonalBestComment" : "CarBestComment");
  mainPanel->anchoredPosition = engine::Vec2(WaitingPlace());
  ResultsTabMenu::inst->RefreshRetryTab();
  ++GMS::todayRaces;
  isActive = resultIsOn = true;
  Run(WaitForResults());
}

engine::Sequence ResultsScreen::WaitForResults() {
  co_await GMS::halfSecondDelay;
  Race::resultsPanelOn = true;
  co_await engine::Until([] { return GMS::canCheckForResult; });
  ReportScores();
  co_await engine::Until([] { return skip || MyCameraRigScript::inst->finishPlayingResultAnimation; });
  skip = true;
  AnimationSkip();
}

void ResultsScreen::AnimationSkip() {
  auto& rig = *MyCameraRigScript::inst;
  rig.TurnOffResultsPlayableDirector();
  rig.TurnOnResultCamera();
  CanvasWorldTime::StopAll();
}

bool ResultsScreen::IsShown() {
  return skip && GMS::canCheckForResult && !GMS::cameraCheck && !GMS::openRefill;
}

void ResultsScreen::Frame() {
  if (!isActive) return;
  GMS::TranslatePanel(mainPanel, WaitingPlace(),
                      MyCameraRigScript::IsRightSide() ? GMS::zeroPosition : kLeftPlace, IsShown(), false,
                      GMS::upDownPanelSpeed);
  if (skip) {
    scaleTime = std::min(scaleTime + engine::Clock::deltaTime * 3.6f, 1.f);
    mainPanel->object().Get<engine::CanvasGroup>()->alpha =
        std::min(GMS::scaleCurve.Evaluate(scaleTime), 1.f);
  }
  if (GMS::openLevelUp && skip && isPaid && !std::exchange(levelUpShown, true))
    GMS::openLevelUp = InstantiatePanel::levelUpPanel.Show();
}

// Popups of a lost tournament or championship come before the pay, which they may still raise.
engine::Sequence ResultsScreen::WaitForCheckLevelUp(Popup* next) {
  co_await engine::Until([] { return skip; });
  if (!GMS::openTournamentResults && !GMS::openMVResults)
    co_await engine::Until([] { return !GMS::openLevelUp && inCharge->isPaid; });
  if (!next->Show()) GMS::openEventCompleted = GMS::openTournamentResults = GMS::openMVResults = false;
}

void ResultsScreen::SaveRecords() {
  CarTimer::SaveBestTime();
  CarTimerReaction::SaveBestTime();
  CarTimerTo100::SaveBestTime();
  int car = CarControleScript::CarInPlay();
  if (CarUpgrades::Has(car)) CarUpgrades::Of(car).SaveRecords();
}

void ResultsScreen::ToggleDetails() {
  GameSounds::inst->MenuButton();
  showMoreDetails = !showMoreDetails;
  GMS::cameraCheck = showMoreDetails;
  if (!showMoreDetails) return InstantiatePanel::DisableResultsDetailPanel();
  InstantiatePanel::InstantiateResultsDetailPanel();
  if (GMS::isMultiPlayer) return;
  constexpr int kTutorialStep = 7;
  Race::detailsFirstTime = true;
  if (TutorialRacePanel::inst && TutorialRacePanel::tutorialIsOn &&
      TutorialRacePanel::number == kTutorialStep)
    TutorialRacePanel::inst->AcceptButton();
}

void ResultsScreen::Back() {
  if (!isActive || InstantiatePanel::IsAPanelActive()) return;
  if (skip)
    ResultsTabMenu::inst->ResultsNext();
  else if (GMS::canCheckForResult)
    skip = true;
}

}  // namespace game
