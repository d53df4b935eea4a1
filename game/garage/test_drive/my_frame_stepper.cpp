#include "game/garage/test_drive/my_frame_stepper.h"

#include "engine/core/clock.h"
#include "engine/scene/templates.h"
#include "game/car/car_controle_script.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(MyFrameStepper, TogglePause, TakeScreenshot)

void MyFrameStepper::Frame() {
  if (lastPause != GMS::pause) ShowPause();
}

void MyFrameStepper::ShowPause() {
  lastPause = GMS::pause;
  if (!GMS::pause) buttonImage->enabled = true;
  pauseText->icon = GMS::pause ? "play" : "pause";
  pauseText->SetKey(GMS::pause ? "ResumeText" : "PauseText");
  buttonImage->color = ColorsAndSprites::pauseColors[GMS::pause];
}

void MyFrameStepper::TogglePause() {
  GameSounds::EntrySound();
  if (auto& car = CarControleScript::carScript; car && car->canCheckForSpeedRecord) {
    if (GMS::pause)
      GMS::pauseTime += float(engine::Clock::time) - GMS::pauseStartTime;
    else
      GMS::pauseStartTime = float(engine::Clock::time);
  }
  GMS::pause = !GMS::pause;
  engine::Clock::timeScale = GMS::pause ? 0 : 1;
}

void MyFrameStepper::TakeScreenshot() {
  GameSounds::MenuButton();
  if (cameraScreenShot)
    cameraScreenShot->SetActive(true);
  else
    cameraScreenShot = engine::Templates::Create("UI/CameraScreenShot");
}

}  // namespace game
