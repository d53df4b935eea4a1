#pragma once
#include "game/hub/cart_panel.h"

namespace game {

// The cart of the builder: the pages with changes, and what these do to the car.
class CreateCarTotalCostPanel : public CartPanel {
 public:
  void Frame() override;

 private:
  engine::Wired<engine::Object> checkOut{this, "CheckOut"},
      checkOutButtonForTutorial{this, "CheckOutButtonForTutorial"};
  static std::vector<Item> Changes();
  static std::vector<Result> Differences();
};

}  // namespace game
