#include "game/hub/main_menu_tab_menu.h"

#include "game/career/requirement_script.h"
#include "game/hub/player_home.h"
#include "game/hub/shared/colors_and_sprites.h"

namespace game {
BEHAVIOUR(MainMenuTabMenu, MainGarage, MainBodyShop, MainTestDrive, MainTitleButton)

void MainMenuTabMenu::Created() {
  inst = this;
  subscription = RequirementScript::notificationsChanged.Add([this] { RefreshBodyShopNotification(); });
}

void MainMenuTabMenu::Destroyed() { RequirementScript::notificationsChanged.Remove(subscription); }

void MainMenuTabMenu::Select(int tab) {
  for (int i = 0; i < int(tabs.size()); ++i) {
    auto& background = *tabs[size_t(i)];
    background.color = ColorsAndSprites::mainImageColor[i == tab ? 2 : 3];
    background.object().Children()[0]->Get<engine::Image>()->color =
        ColorsAndSprites::mainImageColor[i == tab];
  }
}

void MainMenuTabMenu::RefreshGarageNotification() {
  garageNotificationValueText->text = std::to_string(PlayerHome::totalUpgradesAvailable);
}

void MainMenuTabMenu::RefreshBodyShopNotification() {
  bodyshopNotificationValueText->text = std::to_string(RequirementScript::TotalForBodyShop());
}

}  // namespace game
