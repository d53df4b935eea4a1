#include "game/garage/specs_tab_menu.h"

#include "game/garage/car_panel.h"
#include "game/hub/player_home.h"
#include "game/hub/sub_selection_panel.h"
#include "game/presentation/cameras/camera_target.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"
#include "game/tutorial/tutorial_home_panel.h"
#include "game/tutorial/tutorials.h"

namespace game {
BEHAVIOUR(SpecsTabMenu, MainSpecs)

void SpecsTabMenu::Started() {
  if (GMS::garage || GMS::createCar) MainSpecsWithoutSound();
}

void SpecsTabMenu::MainSpecsWithoutSound() {
  CarPanel::showTabMenu = true;
  if (auto menu = SubSelectionPanel::inst) menu->InstantiateCarPanelForTheFirstTime();
}

void SpecsTabMenu::MainSpecs() {
  GameSounds::EntrySound();
  Tutorials::Found(PlayerHome::carSpecFirstTime);
  if (GMS::playerHome) TutorialHomePanel::Done(TutorialHomePanel::kCarSpec);
  CarPanel::showTabMenu = !CarPanel::showTabMenu;
  object().Get<engine::Button>()->shownFor = 0;  // The second half of a double click doesn't take it back.
  if (auto camera = CameraTarget::inst; camera && GMS::playerHome) camera->CameraTargetCar();
}

}  // namespace game
