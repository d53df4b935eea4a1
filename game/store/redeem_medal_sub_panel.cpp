#include "game/store/redeem_medal_sub_panel.h"

#include "game/hub/sub_selection_panel.h"
#include "game/state/gms.h"
#include "game/store/loot.h"

namespace game {
BEHAVIOUR(RedeemMedalSubPanel)

void RedeemMedalSubPanel::RefreshRedeemPanel() {
  medals = GMS::bronzeMedal;
  isFree = GMS::freeRedeemMedal;
  bronzeMedalText->text = "<sprite=bronze>" + std::to_string(medals);
  card->Show(Loot::Offer(Loot::kRedeem));
  if (auto menu = SubSelectionPanel::inst) menu->RefreshMedalNotification();
}

void RedeemMedalSubPanel::Frame() {
  if (medals != GMS::bronzeMedal || isFree != GMS::freeRedeemMedal) RefreshRedeemPanel();
}
}  // namespace game
