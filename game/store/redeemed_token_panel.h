#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "game/career/rewards.h"

namespace game {

// Tells what a crate held, without the show of opening it. It grants nothing.
class RedeemedTokenPanel : public engine::Behaviour {
 public:
  inline static Reward reward;  // The last draw.

  void CloseRedeemToken();
  void Enabled() override;

 private:
  engine::Wired<engine::Image> rewardImage{this, "rewardImage"};
  engine::Wired<engine::Text> rewardValueText{this, "rewardValueText"};
  engine::Wired<engine::Animator> prizeAnim{this, "prize"};
};

}  // namespace game
