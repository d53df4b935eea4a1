#include "game/bodyshop/body_shop_tab_menu.h"

#include "game/bodyshop/body_shop.h"
#include "game/career/requirement_script.h"
#include "game/hub/shared/main_selection_panel.h"
#include "game/presentation/game_sounds.h"
#include "game/tutorial/tutorial_body_shop_panel.h"

namespace game {
BEHAVIOUR(BodyShopTabMenu, Main)

void BodyShopTabMenu::Main(int section) {
  using Tutorial = TutorialBodyShopPanel;
  constexpr int kSteps[] = {Tutorial::kOpenPaint, Tutorial::kOpenDecals, -1, Tutorial::kOpenWheels, -1};
  if (kSteps[section] >= 0 && !Tutorial::Accept(kSteps[section])) return;
  if (!BodyShop::open[section]) return BodyShop::inst->OpenSection(section);
  GameSounds::EntrySound();
  MainTitleButton();
}

void BodyShopTabMenu::MainTitleButton() {
  BodyShop::open = {};
  BodyShop::showTabMenu = false;
  BodyShop::Aim();
}

void BodyShopTabMenu::Frame() {
  using Script = RequirementScript;
  const int news[] = {Script::carPaint.totalNotificationToDisplay,
                      Script::complete.totalNotificationToDisplay + Script::hood.totalNotificationToDisplay +
                          Script::side.totalNotificationToDisplay,
                      Script::chassis.totalNotificationToDisplay, Script::wheels.totalNotificationToDisplay,
                      Script::spoiler.totalNotificationToDisplay};
  for (size_t i = 0; i < tabs.size(); ++i) {
    MainSelectionPanel::Light(*tabs[i], BodyShop::open[i]);
    notifications[i]->text = std::to_string(news[i]);
  }
}

}  // namespace game
