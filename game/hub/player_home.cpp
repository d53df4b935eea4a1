#include "game/hub/player_home.h"

#include "engine/input/input.h"
#include "game/career/main_menu.h"
#include "game/hub/black_screen.h"
#include "game/hub/instantiate_panel.h"
#include "game/hub/notices.h"
#include "game/presentation/cameras/camera_target.h"
#include "game/race/instantiate_cars.h"
#include "game/state/gms.h"
#include "game/state/loading_panel.h"

namespace game {
BEHAVIOUR(PlayerHome, Race)

void PlayerHome::Created() { inst = this; }

void PlayerHome::Started() {
  carDisplay = std::max(GMS::carSelected, 0);
  InstantiateCars::inst->InstantiateCarHome();
}

void PlayerHome::Race() {
  MainMenu::menuRace = true;
  GMS::currentStage = 1;
  LoadingPanel::inst->StartLoadingRace();
  InstantiateCars::inst->SelectComputerAndDifficulty();
}

void PlayerHome::Frame() {
  bool isTouched = !engine::Input::Touches().empty() && BlackScreen::isFinish;
  if (isTouched && !isAnimationFinish) CameraTarget::inst->EndIntro();
  if (!engine::Input::KeyDown("Escape") || GMS::loading || !BlackScreen::isFinish) return;
  if (GMS::quitGame) return QuitGamePanel::inst->CancelQuitGame();
  GMS::quitGame = true;
  InstantiatePanel::InstantiateQuitGamePanel();
}
}  // namespace game
