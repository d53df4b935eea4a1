#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "game/garage/car_panel.h"
#include "game/wired.h"

namespace game {

// The cart of a screen that changes the car, in two sections: what the player is about to pay for, and the
// car's figures before and after. Its template is UI/parts/Cart.
class CartPanel : public engine::Behaviour {
 public:
  void ToggleCart() { Toggle(showCart); }
  void ToggleAllCost() { Toggle(showAllCost); }
  void ToggleResults() { Toggle(showResults); }
  void Started() override;
  engine::Vec2 Covered() const { return isIn ? panel->Size() : engine::Vec2(0); }

 protected:
  struct Item {
    std::string name, price;
  };
  struct Result {
    std::string name, unit, before, after;
    engine::Color color{};  // of the new figure
  };
  // Compares a figure of the specification panel, in the player's unit.
  static Result Compare(CarPanel::Line line, const std::string& key, const std::string& unit, float before,
                        float after, int decimals = 0);
  void Show(const std::vector<Item>& items, const std::vector<Result>& results);
  // Labels the check-out button. A tutorial has a button of its own, which is always free.
  void ShowTotal(const std::string& total, bool isFree, bool isTutorial);
  void Slide(bool isWanted);
  void Toggle(bool& isOpen);
  static constexpr float kLongestList = 208;  // Three costs and a figure.
  float longestList = kLongestList;           // a longer one scrolls, so that the car stays in view

 private:
  struct Section {
    Wired<engine::Text> title;
    Wired<engine::Object> arrow, rows;
  };
  Section costs{{this, "ToggleAllCost"}, {this, "ToggleAllCostArrow"}, {this, "cartCosts"}},
      differences{{this, "ToggleResults"}, {this, "ToggleResultsArrow"}, {this, "cartResults"}};
  Wired<engine::Rectangle> panel{this, "totalCostPanel"};
  Wired<engine::Object> arrow{this, "cartArrow"}, list{this, "cartList"};
  Wired<engine::Text> checkOut{this, "CheckOut"},
      checkOutButtonForTutorial{this, "CheckOutButtonForTutorial"};
  bool showCart = true, showAllCost = true, showResults = true;
  bool isIn = false;

  void Fold();
};

}  // namespace game
