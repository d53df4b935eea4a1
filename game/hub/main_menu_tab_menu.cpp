#include "game/hub/main_menu_tab_menu.h"

#include "game/hub/shared/colors_and_sprites.h"

namespace game {
BEHAVIOUR(MainMenuTabMenu, MainGarage, MainBodyShop, MainTestDrive, MainTitleButton)

void MainMenuTabMenu::Select(int tab) {
  for (int i = 0; i < int(tabs.size()); ++i) {
    auto& background = *tabs[size_t(i)];
    background.color = ColorsAndSprites::mainImageColor[i == tab ? 2 : 3];
    background.object().Children()[0]->Get<engine::Image>()->color =
        ColorsAndSprites::mainImageColor[i == tab];
  }
}

}  // namespace game
