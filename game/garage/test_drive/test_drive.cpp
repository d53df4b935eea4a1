#include "game/garage/test_drive/test_drive.h"

#include "engine/core/clock.h"
#include "engine/input/input.h"
#include "game/career/main_menu.h"
#include "game/garage/car_panel.h"
#include "game/hub/shared/black_screen.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/hub/shared/ui_panel_control_script.h"
#include "game/hub/sub_selection_panel.h"
#include "game/presentation/cameras/camera_drive.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/presentation/cameras/spot_cameras.h"
#include "game/presentation/game_sounds.h"
#include "game/race/hud/top_panel_race.h"
#include "game/state/gms.h"
#include "game/state/startup/loading_panel.h"
#include "game/tutorial/scenario_mecano.h"

namespace game {
BEHAVIOUR(TestDrive, CameraAngle, TestDriveBack, OpenTestRun, OpenTestDriveNotes, OpenCarSpecification,
          CameraCheck, Pause)

void TestDrive::Created() {
  inst = this;
  isInTestDrive = true;
  showTabMenu = false;
  topPanel->anchoredPosition = cameraCheckButton->anchoredPosition = engine::Vec2(GMS::topPanelPosition);
  testRunButton->anchoredPosition = engine::Vec2(GMS::leftSubPanelPosition);
  slipDisplay->anchoredPosition = carTestSpecificationPanel->anchoredPosition =
      engine::Vec2(GMS::rightSubPanelPosition);
}

void TestDrive::Frame() {
  GMS::SetActiveSafe(pauseTestDrivePanel, !GMS::isTakingScreenshot && !GMS::openShare);
  if (!BlackScreen::isFinish) return;
  if (CameraRace::isAnimationFinish && !scenarioOnlyOnce) Introduce();
  // Until the car is there, the back button waits above the screen.
  if (!CameraRace::isAnimationFinish && engine::Input::KeyDown("Escape")) TestDriveBack();
  MovePanels();
}

// On the first visit the chief mechanic explains the test drive.
void TestDrive::Introduce() {
  scenarioOnlyOnce = UI_PanelControlScript::canStartEffect = true;
  if (!ScenarioMecano::introTestDriveDone) InstantiatePanel::InstantiateScenarioMecanoPanel();
}

void TestDrive::MovePanels() {
  cameraCheckButton->object().Get<engine::Button>()->key = GMS::cameraCheck ? "Escape" : "";
  bool isShown = CameraRace::isAnimationFinish && !GMS::cameraCheck;
  GMS::TranslatePanel(topPanel, GMS::topPanelPosition, GMS::zeroPosition, isShown, true,
                      GMS::upDownPanelSpeed);
  // It stays in the photo view, which it ends, but leaves with the others for a popup.
  GMS::TranslatePanel(cameraCheckButton, GMS::topPanelPosition, GMS::zeroPosition,
                      CameraRace::isAnimationFinish && !Popup::Frontmost(Popup::kHides), true,
                      GMS::upDownPanelSpeed);
  GMS::TranslatePanel(testRunButton, GMS::leftSubPanelPosition, GMS::zeroPosition,
                      isShown && !InstantiatePanel::testDriveTimePanel && !CarPanel::showTabMenu, false,
                      GMS::subPanelSpeed);
  GMS::TranslatePanel(slipDisplay, GMS::rightSubPanelPosition, GMS::zeroPosition, isShown && !showTabMenu,
                      false, GMS::subPanelSpeed);
  GMS::TranslatePanel(carTestSpecificationPanel, GMS::rightSubPanelPosition, GMS::zeroPosition,
                      isShown && showTabMenu, false, GMS::subPanelSpeed);
}

void TestDrive::TestDriveBack() {
  if (GMS::loading) return;
  GameSounds::MenuButton();
  InstantiatePanel::DisableTestDriveTimePanel();
  InstantiatePanel::DisableChristmasTreePanel();
  LoadingPanel::inst->StartLoadingPlayerHome();
  GMS::pause = false;
  engine::Clock::timeScale = 1;
  isInTestDrive = false;
}

void TestDrive::OpenTestRun() {
  GameSounds::EntrySound();
  GMS::pause = false;
  engine::Clock::timeScale = 1;
  InstantiatePanel::InstantiateTestRunPanel();
}

void TestDrive::OpenTestDriveNotes() {
  GameSounds::EntrySound();
  GMS::displayNotesTestDrive = true;
  InstantiatePanel::InstantiateTestDriveNotesPanel();
  PauseAndPanelAnimators();
}

void TestDrive::PauseAndPanelAnimators() {
  if (!GMS::pause) return;
  bool isAway = GMS::displayNotesTestDrive;
  clusterPanel->anchoredPosition = engine::Vec2(isAway ? GMS::bottomPanelPosition : GMS::zeroPosition);
  topPanel->anchoredPosition = engine::Vec2(isAway ? GMS::topPanelPosition : GMS::zeroPosition);
  // The menu's button stands in the top bar, and would come in across the others.
  if (auto menu = SubSelectionPanel::inst)
    menu->object().rectangle->anchoredPosition =
        engine::Vec2(isAway ? GMS::leftPanelPosition : GMS::zeroPosition);
}

void TestDrive::Pause() {
  GameSounds::MenuButton();
  GMS::pause = !GMS::pause;
  pauseImage->enabled = false;
  engine::Clock::timeScale = GMS::pause ? 0 : 1;
}

void TestDrive::OpenCarSpecification() {
  GameSounds::EntrySound();
  showTabMenu = !showTabMenu;
  GMS::SetActiveSafe(openIconPanel, !showTabMenu);
  GMS::SetActiveSafe(closeIconPanel, showTabMenu);
  if (GMS::pause)
    carTestSpecificationPanel->anchoredPosition =
        engine::Vec2(showTabMenu ? GMS::zeroPosition : GMS::rightSubPanelPosition);
}

void TestDrive::CameraAngle() {
  GameSounds::EntrySound();
  int& view = CameraDrive::inst->cameraView;
  view = view == CameraDrive::kOrbit ? CameraDrive::kAutomatic : CameraDrive::kOrbit;
  cameraImage->sprite = TopPanelRace::CameraSprite(view);
}

void TestDrive::CameraCheck() {
  GameSounds::MenuButton();
  GMS::cameraCheck = !GMS::cameraCheck;
  SpotCamera::cameraComeBack = !GMS::cameraCheck;
}

}  // namespace game
