#pragma once
#include "game/hub/shared/cart_panel.h"

namespace game {

// The cart of the body shop.
class BodyShopTotalCostPanel : public CartPanel {
 public:
  void Frame() override;

 private:
  engine::Wired<engine::Text> totalCostText{this, "CheckOut"},
      tutorialCostText{this, "CheckOutButtonForTutorial"};
};

}  // namespace game
