#include "game/hub/legend_panel.h"

#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(LegendPanel, CloseLegend)

void LegendPanel::Enabled() {
  object().rectangle->anchoredPosition = engine::Vec2(GMS::rightPanelPosition);
  scrollRect->SetNormalizedPosition({0, 1});
}

void LegendPanel::Frame() {
  GMS::TranslatePanel(object().rectangle, GMS::rightPanelPosition, GMS::zeroPosition, GMS::openLegend, false,
                      GMS::normalPanelSpeed);
}

void LegendPanel::CloseLegend() {
  GameSounds::EntrySound();
  InstantiatePanel::DisableLegendPanel();
}

}  // namespace game
