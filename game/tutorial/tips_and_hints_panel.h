#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"

namespace game {

// The tips of the loading screen, to page through; it opens where it was left.
class TipsAndHintsPanel : public engine::Behaviour {
 public:
  inline static int tipNumber = 0;
  static constexpr int maxTipNumber = 70;

  void NextTips() { Turn(1); }
  void BackTips() { Turn(-1); }
  void CloseTipsAndHints();
  void Enabled() override { TipsAndHints(); }

 private:
  engine::Wired<engine::Text> tipsText{this, "tipsText"}, tipsCountText{this, "tipsCountText"};
  void Turn(int by);
  void TipsAndHints();
};

}  // namespace game
