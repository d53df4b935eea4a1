#pragma once
#include "game/hub/shared/cart_panel.h"

namespace game {

// The cart of the builder. As nothing in it has a price it shows only how many pages have changes; opened,
// also which, and what they do to the car.
class CreateCarTotalCostPanel : public CartPanel {
 public:
  void Frame() override;

 private:
  engine::Wired<engine::Text> title{this, "allCostTitle"};
  engine::Wired<engine::Object> checkOut{this, "CheckOut"},
      checkOutButtonForTutorial{this, "CheckOutButtonForTutorial"};
  static std::vector<Item> Changes();
  static std::vector<Result> Differences();
};

}  // namespace game
