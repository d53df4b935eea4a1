#include "game/race/pause_main_panel.h"

#include "engine/core/clock.h"
#include "engine/scene/templates.h"
#include "game/car/car_controle_script.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/cameras/camera_drive.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/presentation/game_sounds.h"
#include "game/race/hud/top_panel_race.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(PauseMainPanel, Resume, Quit, TakeScreenShotButton, CameraAngle)

using engine::Clock;

void PauseMainPanel::SwitchCanvases(bool paused) {
  for (auto name : {"CanvasPause", "Canvas", "CanvasComment", "CanvasLastSibling"})
    if (auto canvas = engine::Object::FindByName(name))
      canvas->Get<engine::Canvas>()->enabled = paused == (name == std::string("CanvasPause"));
}

void PauseMainPanel::Resume() {
  auto& car = CarControleScript::carScript;
  if (car && car->canCheckForSpeedRecord) GMS::pauseTime += float(Clock::time) - GMS::pauseStartTime;
  GameSounds::MenuButton();
  GMS::pause = false;
  Clock::timeScale = 1;
  InstantiatePanel::DisablePausePanel();
  SwitchCanvases(false);
}

void PauseMainPanel::Quit() {
  GameSounds::MenuButton();
  if (!GMS::pause) return;
  InstantiatePanel::InstantiateQuitRacePanel();
}

// The share panel brings the menu back when it closes.
void PauseMainPanel::TakeScreenShotButton() {
  GameSounds::MenuButton();
  if (cameraScreenShot)
    cameraScreenShot->SetActive(true);
  else
    cameraScreenShot = engine::Templates::Create("UI/CameraScreenShot");
  InstantiatePanel::pausePanel->SetActive(false);
}

// The intro of a race and the finish keep their own view.
void PauseMainPanel::ShowView() {
  const RaceViews* director = CameraRace::inst.Get();
  if (!director) director = CameraDrive::inst.Get();
  if (!director) return;
  int view = director->cameraView;
  cameraButton->icon = TopPanelRace::CameraSprite(view);
  cameraButton->object().Get<engine::Button>()->interactable =
      view <= RaceViews::kAutomatic && CameraRace::isAnimationFinish;
}

void PauseMainPanel::CameraAngle() {
  TopPanelRace::inst->CameraAngle();
  ShowView();
}

}  // namespace game
