#include "game/hub/shared/ui_panel_control_script.h"

#include <algorithm>
#include <utility>

#include "game/bodyshop/body_shop.h"
#include "game/builder/create_car.h"
#include "game/career/main_menu.h"
#include "game/career/map_event.h"
#include "game/garage/car_panel.h"
#include "game/garage/garage_stage.h"
#include "game/hub/player_home.h"
#include "game/hub/shared/logger.h"
#include "game/hub/sub_selection_panel.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(UI_PanelControlScript)

int UI_PanelControlScript::OpenPage() {
  auto first = [](const auto& pages, auto isOpen) {
    auto found = std::ranges::find(pages, true, isOpen);
    return found == std::end(pages) ? kClosed : int(found - std::begin(pages));
  };
  if (GMS::mainMenu && !MainMenu::aPanelIsActive()) return kClosed;  // A new challenger has only a popup.
  if (GMS::mainMenu) return first(MapEvent::All(), [](auto& event) { return bool(*event.isChosen); });
  if (GMS::garage) return first(GarageStage::open, std::identity());
  if (GMS::createCar) return first(CreateCar::open, std::identity());
  if (GMS::bodyShop) return first(BodyShop::open, std::identity());
  return PlayerHome::cars && PlayerHome::showTabMenu ? 0 : kClosed;  // The hub has only the page of its cars.
}

void UI_PanelControlScript::Frame() {
  if (std::exchange(canStartEffect, false)) {
    isReady = true;
    Logger::Log("Enable Single panel UI effect");
  }
  if (!isReady) return;
  auto menu = SubSelectionPanel::inst;
  const int wanted[] = {OpenPage(), menu && CarPanel::showTabMenu ? menu->chosenTab : kClosed, 0};
  for (size_t i = 0; i < std::size(wanted); ++i) {
    auto& [effect, shown] = panelEffectArray[i];
    if (!effect || std::exchange(shown, wanted[i]) == wanted[i]) continue;
    effect->SetEnabled(false);
    effect->SetEnabled(shown != kClosed);
  }
}

}  // namespace game
