#include "game/store/redeem_medal_sub_panel.h"

#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "game/store/loot.h"

namespace game {
BEHAVIOUR(RedeemMedalSubPanel)

void RedeemMedalSubPanel::Refreshed() {
  constexpr float kRoomForPicture = 300;
  bool isFree = GMS::freeRedeemMedal;
  bronzeMedalText->text = "<sprite=bronze>" + std::to_string(GMS::bronzeMedal);
  auto offer = Loot::Offer(Loot::kRedeem);
  offer.contents.resize(offer.contents.find('\n'));  // This card is shorter, so its caption names the icons.
  offer.caption = Tr(isFree ? "FreeReward" : "RedeemMedalMainText");
  offer.header.clear();
  offer.isCooldown = false;
  if (isFree) offer.price = Tr("Free");
  // In a test drive and a solo challenge the card is lower still: its picture stands beside the title.
  if (card->object().rectangle->Size().y < kRoomForPicture) {
    auto& picture = offer.pictures[0];
    offer.title = GMS::ColorToHexForRichText(picture.color) + "<size=38><sprite=" + picture.icon +
                  "></size></color>" + offer.title;
    offer.pictures.clear();
  }
  card->Show(offer);
}
}  // namespace game
