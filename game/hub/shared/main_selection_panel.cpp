#include "game/hub/shared/main_selection_panel.h"

#include "game/hub/shared/car_screen.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/state/gms.h"

namespace game {

void MainSelectionPanel::MoveOut() {
  tabs->anchoredPosition = engine::Vec2(GMS::bottomPanelPosition);
  page->anchoredPosition = engine::Vec2(GMS::rightPanelPosition);
}

void MainSelectionPanel::Slide(bool hasPage) {
  bool isFree = !GMS::cameraCheck && !CarScreen::IsCheckingOut() && !GMS::openRefill;
  GMS::TranslatePanel(tabs, GMS::bottomPanelPosition, GMS::zeroPosition, isFree, true, GMS::upDownPanelSpeed);
  GMS::TranslatePanel(page, GMS::rightPanelPosition, GMS::zeroPosition, isFree && hasPage, false,
                      GMS::normalPanelSpeed);
}

void MainSelectionPanel::Light(engine::Image& tab, bool isOpen) {
  auto color = ColorsAndSprites::selectionColors[isOpen];
  if (tab.color != color) tab.object().Get<engine::Button>()->shownFor = 0;
  tab.color = color;
}

}  // namespace game
