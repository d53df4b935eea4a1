#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"

namespace game {

// The cart of a screen that changes the car: what the player is about to have done, and, opened, what that
// brings. Its template is UI/parts/Cart.
class CartPanel : public engine::Behaviour {
 public:
  void ToggleCart();

 protected:
  struct Item {
    std::string name, price;
  };
  struct Result {
    std::string name, unit, before, after;
  };
  bool showResults = false;
  void Show(const std::vector<Item>& items, const std::vector<Result>& results);
  void Slide(bool isWanted);

 private:
  using Texts = engine::WiredList<engine::Text>;
  engine::Wired<engine::Rectangle> panel{this, "totalCostPanel"};
  engine::Wired<engine::Object> arrow{this, "cartArrow"};
  engine::Wired<engine::Text> allCostTitle{this, "allCostTitle"};
  Texts names{this, "itemName"}, prices{this, "itemPrice"};
  Texts titles{this, "resultName"}, before{this, "resultBefore"}, after{this, "resultAfter"};
};

}  // namespace game
