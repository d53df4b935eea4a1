#pragma once
#include <optional>

#include "game/hub/shared/cart_panel.h"

namespace game {

// The cart of the builder: which pages have changes, and what they do to the car. All of it is free.
class CreateCarTotalCostPanel : public CartPanel {
 public:
  void Frame() override;

 private:
  void RefreshCost();
  static std::vector<Item> Changes();
  std::vector<Result> CheckDifferencePanels();

  Wired<engine::Animator> buyPanel{this, "CreateCarBuyPanel"};
  std::vector<Result> results;
  std::optional<float> potential;  // The last measured value.
  float power = 0;                 // The last measured value, and how it reads.
  std::string powerText;
};

}  // namespace game
