#include "game/store/redeemed_token_panel.h"

#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/game_sounds.h"

namespace game {
BEHAVIOUR(RedeemedTokenPanel, CloseRedeemToken)

void RedeemedTokenPanel::Enabled() {
  rewardImage->sprite =
      Rewards::bronzeImageList[size_t(Rewards::RewardSprite(reward.category, reward.size))].icon;
  rewardImage->color = Rewards::RewardFontColor(reward.category);
  rewardValueText->text = reward.Text();
  prizeAnim->Play();
}

void RedeemedTokenPanel::CloseRedeemToken() {
  GameSounds::AcceptSound();
  InstantiatePanel::DisableRedeemMedalPanel();
}

}  // namespace game
