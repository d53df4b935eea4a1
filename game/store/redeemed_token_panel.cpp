#include "game/store/redeemed_token_panel.h"

#include "game/hub/shared/colors_and_sprites.h"
#include "game/hub/shared/gms_panel.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/game_sounds.h"

namespace game {
BEHAVIOUR(RedeemedTokenPanel, CloseRedeemToken)

void RedeemedTokenPanel::Enabled() {
  rewardImage->sprite = reward.Icon();
  rewardImage->color = ColorsAndSprites::rewardFontColor[reward.category];
  rewardValueText->text = reward.Text();
  prizeAnim->Play();
}

void RedeemedTokenPanel::CloseRedeemToken() {
  GameSounds::AcceptSound();
  InstantiatePanel::DisableRedeemMedalPanel();
  if (auto bar = GMSPanel::inst) bar->RefreshCurrency();
}

}  // namespace game
