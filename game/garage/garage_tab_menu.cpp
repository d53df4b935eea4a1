#include "game/garage/garage_tab_menu.h"

#include "game/garage/garage_stage.h"
#include "game/hub/shared/main_selection_panel.h"
#include "game/presentation/game_sounds.h"
#include "game/tutorial/tutorial_garage_panel.h"

namespace game {
BEHAVIOUR(GarageTabMenu, Main, MainTitleButton)

void GarageTabMenu::ReArrangePanelOrder(int part) {
  for (int tab = 0; tab < CarPart::kCount; ++tab) MainSelectionPanel::Light(*tabs[tab], tab == part);
}

void GarageTabMenu::MainTitleButton() {
  ReArrangePanelOrder(-1);
  GarageStage::inst->ClosePart();
}

void GarageTabMenu::Main(int part) {
  if (!TutorialGaragePanel::Accept(TutorialGaragePanel::kOpenPart)) return;
  if (GarageStage::open[part]) {
    GameSounds::EntrySound();
    return MainTitleButton();
  }
  ReArrangePanelOrder(part);
  GarageStage::showTabMenu = true;
  GarageStage::showAll = false;
  GarageStage::inst->OpenPart(part);
}

void GarageTabMenu::RefreshNotification(int part) {
  notifications[part]->text = std::to_string(std::max(0, GarageStage::upgradesAvailable[part]));
}

}  // namespace game
