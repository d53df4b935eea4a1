#include "game/store/redeem_medal_sub_panel.h"

#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "game/store/loot.h"

namespace game {
BEHAVIOUR(RedeemMedalSubPanel)

void RedeemMedalSubPanel::Refreshed() {
  bool isFree = GMS::freeRedeemMedal;
  bronzeMedalText->text = "<sprite=bronze>" + std::to_string(GMS::bronzeMedal);
  auto offer = Loot::Offer(Loot::kRedeem);
  offer.contents.resize(offer.contents.find('\n'));  // This card is shorter, so its caption names the icons.
  offer.caption = Tr(isFree ? "FreeReward" : "RedeemMedalMainText");
  offer.header.clear();
  offer.isCooldown = false;
  if (isFree) offer.price = Tr("Free");
  card->Show(offer);
  view->SetNormalizedPosition({0, 0});  // Where the page is low, it shows the price.
}
}  // namespace game
