#include "game/hub/interface_helpers.h"

#include <utility>

#include "engine/core/clock.h"
#include "game/career/main_menu.h"
#include "game/career/requirement_script.h"
#include "game/hub/colors_and_sprites.h"

namespace game {
BEHAVIOUR(UI_PanelControlScript)
BEHAVIOUR(UI_ButtonControlScript)
BEHAVIOUR(MainMenuTabMenu, MainBodyShop, MainGarage, MainTestDrive, MainTitleButton)

void UI_PanelControlScript::Frame() {
  if (!std::exchange(canStartEffect, false)) return;
  for (auto& effect : panelEffectArray) effect->SetEnabled(true);
}

void UI_ButtonControlScript::Frame() {
  time += engine::Clock::unscaledDeltaTime;
  float way = std::max(time - waitTime, 0.f) * speed;
  if (way >= 1) time = way = 0;
  auto image = object().Get<engine::Image>();
  if (image->material) image->material->SetTextureOffset("_Fire", {rightSide ? -way : way, 0});
}

void MainMenuTabMenu::Select(const engine::Image* chosen) {
  constexpr auto& colors = ColorsAndSprites::mainImageColor;
  for (auto* tab : {bodyshopTabPanel.Get(), garageTabPanel.Get(), testDriveTabPanel.Get()}) {
    tab->color = colors[tab == chosen ? 2 : 3];
    if (!tab->object().Children().empty())
      if (auto icon = tab->object().Children()[0]->Get<engine::Graphic>())
        icon->color = colors[tab == chosen ? 1 : 0];
  }
}

void MainMenuTabMenu::RefreshBodyShopNotification() {
  bodyshopNotificationValueText->text = std::to_string(RequirementScript::TotalForBodyShop());
}

void MainMenuTabMenu::RefreshGarageNotification() {
  garageNotificationValueText->text = std::to_string(MainMenu::totalUpgradesAvailable);
}
}  // namespace game
