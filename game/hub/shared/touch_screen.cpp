#include "game/hub/shared/touch_screen.h"

#include "engine/core/clock.h"
#include "engine/input/input.h"
#include "game/car/cars_in_play.h"
#include "game/career/main_menu.h"
#include "game/hub/shared/black_screen.h"
#include "game/hub/shared/car_screen.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/presentation/cameras/my_camera_rig_script.h"
#include "game/presentation/quality/my_dynamic_resolution_script.h"
#include "game/state/gms.h"
#include "game/tutorial/tutorial_home_panel.h"
#include "game/tutorial/tutorial_main_menu_panel.h"

namespace game {
BEHAVIOUR(TouchScreen)

using engine::Clock;
using engine::Input;

namespace {
constexpr float kTapsEnd = 0.6f;  // After so many seconds without one, a series of taps is over.

// A popup lies over the 3D view.
bool IsCovered() {
  return InstantiatePanel::IsAPanelActive() || GMS::openRedeemMedal || CarScreen::IsCheckingOut() ||
         (GMS::mainMenu && (MainMenu::aPanelIsActive() || InstantiateMainMenuPanel::IsAPanelActive()));
}

bool CanTouchDuringTutorial() {
  if (GMS::playerHome) return TutorialHomePanel::closeAnyways();
  return GMS::race || (GMS::mainMenu && TutorialMainMenuPanel::HasLedToRace());
}
}  // namespace

void TouchScreen::Started() { GMS::touchZone = false; }

void TouchScreen::Disabled() { MyDynamicResolutionScript::RefreshScaleBuffer(); }

void TouchScreen::Frame() {
  bool waitsForOthers = GMS::isMultiPlayer && GMS::race && MyCameraRigScript::inst &&
                        !CameraRace::isAnimationFinish &&
                        !MyCameraRigScript::inst->playableDirector->isPlaying;
  if (GMS::loading || !BlackScreen::isFinish || waitsForOthers) {
    if (!Input::Touches().empty()) countsFrom = doubleTapTime + kTapsEnd;
    return;
  }
  doubleTapTime += Clock::deltaTime;
  Touch();
  CountTaps();
  CheckForTakingPicture();
}

void TouchScreen::Touch() {
  auto& touches = Input::Touches();
  if (touches.empty()) {
    GMS::touchZone = false;
    return;
  }
  GMS::timeWithNoTouch = 0;
  bool isDown = touches[0].phase < engine::Touch::kEnded;  // Lifting a finger doesn't count.
  bool isOnView =
      isDown && !engine::Interface::IsPointerOver() && engine::HitBox::At(touches[0].position) == zone;
  bool isTaught = GMS::aTutorialIsOn && !CanTouchDuringTutorial();
  if (!isOnView || isTaught || GMS::openUserReport) return;
  GMS::touchZone = true;
  if (!GMS::mainMenu) SkipStart();
}

void TouchScreen::SkipStart() {
  if (CameraRace::isAnimationFinish || (!GMS::race && !GMS::drive) || GMS::openMecanoScenario) return;
  if (GMS::isMultiPlayer && (!GMS::race || !PlayerCar() || !OpponentCar())) return;
  MyCameraRigScript::inst->SkipIntroAnimation();
}

void TouchScreen::CountTaps() {
  constexpr float kDoubleTap = 0.2f;
  // Taps that go on from what was there before, such as the ride into the hub or a loading screen, don't
  // clear the panels away, and neither does the second finger of a pinch.
  auto& touches = Input::Touches();
  bool hasBegun = touches.size() == 1 && touches[0].phase == engine::Touch::kBegan &&
                  engine::Interface::Answers(touches[0].position);
  if (hasBegun && doubleTapTime < countsFrom) {
    countsFrom = doubleTapTime + kTapsEnd;
  } else if (hasBegun && GMS::touchZone) {
    lastTapTime = doubleTapTime;
    if (++doubleTapCount == 2) {
      ToggleCameraCheck();
      doubleTapCount = 0;
    }
  }
  if (doubleTapTime - lastTapTime >= kDoubleTap) doubleTapCount = 0;
}

void TouchScreen::ToggleCameraCheck() {
  if (GMS::race || GMS::drive || GMS::mainMenu || IsCovered()) return;
  if (GMS::aTutorialIsOn && !CanTouchDuringTutorial()) return;
  if (GMS::openRefill || GMS::openDontHaveEnough || GMS::openUserReport) return;
  GMS::cameraCheck = !GMS::cameraCheck;
  if (!GMS::cameraCheck) TutorialHomePanel::Done(TutorialHomePanel::kFullScreen);
}

void TouchScreen::CheckForTakingPicture() {
  bool aPanelIsActive = IsCovered();
  zone->enabled = !aPanelIsActive;
  outOfFocus->SetCovered(aPanelIsActive);
}

}  // namespace game
