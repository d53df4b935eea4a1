#pragma once
#include "game/career/menu_template_panel.h"
#include "game/career/rewards.h"

namespace game {
// Three races against the player's own car.
class GhostAttackPanel : public MenuTemplatePanel {
 public:
  inline static bool showInterstitial = false;  // the ad after the event was shown
  inline static Reward randomReward{Reward::kMechanicTune, 3};
  engine::Wired<engine::Text> prizeText{this, "prizeText"};

 protected:
  std::optional<RaceMode> Mode() override { return RaceMode{true, false}; }
  void Progress() override;
};
}  // namespace game
