/*
 * Shows one numbered tip at a time and turns the pages in a circle.
 */
#include "game/tutorial/tips_and_hints_panel.h"

#include "game/hub/settings_panel.h"
#include "game/presentation/game_sounds.h"

namespace game {
BEHAVIOUR(TipsAndHintsPanel, NextTips, BackTips, CloseTipsAndHints)

void TipsAndHintsPanel::TipsAndHints() {
  tipsText->SetKey("LoadingTip" + std::to_string(tipNumber));
  tipsCountText->text = std::to_string(tipNumber) + " / " + std::to_string(maxTipNumber);
}

void TipsAndHintsPanel::Turn(int by) {
  GameSounds::MenuButton();
  constexpr int kTips = maxTipNumber + 1;
  // The tips run from 0 to 70. Adding kTips keeps the remainder from going negative: back from 0
  // gives 70 % 71 = 70.
  tipNumber = (tipNumber + by + kTips) % kTips;
  TipsAndHints();
}

void TipsAndHintsPanel::CloseTipsAndHints() { SettingsPanel::inst->CloseTips(); }

}  // namespace game
