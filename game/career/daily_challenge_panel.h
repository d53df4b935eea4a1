#pragma once
#include "game/career/menu_template_panel.h"
#include "game/career/rewards.h"

namespace game {
// Three races in a borrowed car, once a day.
class DailyChallengePanel : public MenuTemplatePanel {
 public:
  inline static bool showInterstitial = false;  // the ad after the event was shown
  inline static Reward randomReward{Reward::kSilver, 1};
  engine::Wired<engine::Text> prizeText{this, "prizeText"};

 protected:
  Requirement Required() override;
  void Progress() override;
};
}  // namespace game
