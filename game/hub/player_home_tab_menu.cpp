#include "game/hub/player_home_tab_menu.h"

#include "game/career/requirement_script.h"
#include "game/hub/player_home.h"

namespace game {

void PlayerHomeTabMenu::Created() {
  inst = this;
  subscription = RequirementScript::notificationsChanged.Add([this] { RefreshBodyShopNotification(); });
}

void PlayerHomeTabMenu::Destroyed() { RequirementScript::notificationsChanged.Remove(subscription); }

void PlayerHomeTabMenu::Frame() {
  garageNotificationValueText->text = std::to_string(PlayerHome::totalUpgradesAvailable);
}

void PlayerHomeTabMenu::RefreshBodyShopNotification() {
  bodyshopNotificationValueText->text = std::to_string(RequirementScript::TotalForBodyShop());
}

}  // namespace game
