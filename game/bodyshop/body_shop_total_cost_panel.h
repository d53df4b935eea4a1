#pragma once
#include "game/hub/shared/cart_panel.h"

namespace game {

// The cart of the body shop.
class BodyShopTotalCostPanel : public CartPanel {
 public:
  void Frame() override;
  void RefreshCost();
};

}  // namespace game
