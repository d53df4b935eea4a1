#pragma once
#include "game/career/menu_template_panel.h"
#include "game/career/rewards.h"

namespace game {
// Three races in a borrowed car, once a day.
class DailyChallengePanel : public MenuTemplatePanel {
 public:
  inline static bool showInterstitial = false;  // The ad that follows the event has been shown.
  inline static Reward randomReward{Reward::kSilver, 1};
  engine::Wired<engine::Text> dayNumberText{this, "dayNumberText"};

 protected:
  Requirement Required() override;
  void Progress() override;
};

// Ten races in borrowed cars, on Saturdays and Sundays.
class WeekEndChallengePanel : public MenuTemplatePanel {
 public:
  inline static bool showInterstitial = false;  // The ad that follows the event has been shown.
  inline static Reward randomReward{Reward::kMechanicTune, 3};

 protected:
  Requirement Required() override;
  void Draw() override;
  void Start() override;
};

// Three races in cars that the event picks; the player must own them.
class CarAttackPanel : public MenuTemplatePanel {
 public:
  inline static bool showInterstitial = false;  // The ad that follows the event has been shown.
  inline static Reward randomReward{Reward::kShiftTime, 1};
  static void
  CarAttackRewards();  // Draws a car that the player has or can buy, and a prize, anew after each won race.

 protected:
  Requirement Required() override;
  void Progress() override;
};
}  // namespace game
