#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"

namespace game {
// Tiers 6 and 7 can be bought before the career leads there.
class PurchaseTierPanel : public engine::Behaviour {
 public:
  engine::Wired<engine::Text> titleText{this, "titleText"}, mainText{this, "mainText"},
      priceText{this, "priceText"};

  void PurchaseTier();
  void ClosePurchaseTier();
  void Refreshed() override;

 private:
  static void TierBought();
};
}  // namespace game
