#pragma once
#include "game/career/menu_template_panel.h"
#include "game/career/rewards.h"

namespace game {
// Ten races in borrowed cars, on Saturdays and Sundays.
class WeekEndChallengePanel : public MenuTemplatePanel {
 public:
  inline static bool showInterstitial = false;  // the ad after the event was shown
  inline static Reward randomReward{Reward::kMechanicTune, 3};
  engine::Wired<engine::Text> prizeText{this, "prizeText"};

 protected:
  Requirement Required() override;
  void Progress() override;
  void Start() override;
};
}  // namespace game
