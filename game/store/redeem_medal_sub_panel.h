#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "game/store/store_card.h"

namespace game {
// The crate for medals, in the menu at the left of the hub.
class RedeemMedalSubPanel : public engine::Behaviour {
 public:
  void Refreshed() override;

 private:
  engine::Wired<engine::Text> bronzeMedalText{this, "bronzeMedalText"};
  engine::Wired<StoreCard> card{this, "redeemCard"};
};
}  // namespace game
