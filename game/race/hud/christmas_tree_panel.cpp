#include "game/race/hud/christmas_tree_panel.h"

#include "engine/ui/rectangle.h"
#include "game/models/strip.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(ChristmasTreePanel)

void ChristmasTreePanel::Created() {
  inst = this;
  object().rectangle->anchoredPosition = engine::Vec2(GMS::topPanelPosition);
  ResetTree();
}

void ChristmasTreePanel::Frame() {
  GMS::TranslatePanel(object().rectangle, GMS::topPanelPosition, GMS::zeroPosition, isChristmasTreeOn, true,
                      GMS::upDownPanelSpeed);
}

void ChristmasTreePanel::Light(unsigned lit) {
  constexpr Strip::Lamp kTower[kLamps] = {Strip::kAmber0, Strip::kAmber1, Strip::kAmber2, Strip::kGreen,
                                          Strip::kRed};
  for (size_t i = 0; i < lamps.size(); ++i) {
    bool on = lit >> i & 1;
    lamps[i]->SetActive(on);
    for (int lane = 0; Strip::inst && lane < 2; ++lane) Strip::inst->Light(lane, kTower[i], on);
  }
}

engine::Sequence ChristmasTreePanel::CountDown(const bool* falseStart) {
  for (int lamp = 3; lamp > 0; --lamp) {
    if (!*falseStart) {
      isChristmasTreeOn = true;  // A previous run may have hidden the lights.
      inst->ShowTree(lamp);
      GameSounds::Beep();
    }
    co_await GMS::halfSecondDelay;
  }
  if (*falseStart) co_return;
  inst->ShowTree(0);
  GameSounds::GoBeep();
}

void ChristmasTreePanel::ShowTree(int number) { Light(1u << (number < 0 ? kDisqualified : kGo - number)); }

void ChristmasTreePanel::ShowFalseStart() {
  Light(1u << kThree | 1u << kTwo | 1u << kOne | 1u << kDisqualified);
  GameSounds::FalseStartSound();
  ResetWithDelay();
}

void ChristmasTreePanel::ResetWithDelay() { Run(ResetLater()); }

engine::Sequence ChristmasTreePanel::ResetLater() {
  co_await GMS::secondDelay;
  ResetTree();
}

void ChristmasTreePanel::ResetTree() {
  Light(0);
  isChristmasTreeOn = false;
}

}  // namespace game
