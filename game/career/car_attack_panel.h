#pragma once
#include "game/career/menu_template_panel.h"
#include "game/career/rewards.h"

namespace game {
// Three races in cars that the event picks; the player must own them.
class CarAttackPanel : public MenuTemplatePanel {
 public:
  inline static bool showInterstitial = false;  // the ad after the event was shown
  inline static Reward randomReward{Reward::kShiftTime, 1};
  engine::Wired<engine::Text> prizeText{this, "prizeText"};
  static void CarAttackRewards();  // another car and another prize, once after each won race

 protected:
  Requirement Required() override;
  void Progress() override;
};
}  // namespace game
