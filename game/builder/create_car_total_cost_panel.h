#pragma once
#include <optional>

#include "game/hub/shared/cart_panel.h"

namespace game {

// The cart of the builder: which pages have changes, and what they do to the car. All of it is free.
class CreateCarTotalCostPanel : public CartPanel {
 public:
  void Frame() override;

 private:
  static std::vector<Item> Changes();
  std::vector<Result> CheckDifferencePanels();

  std::optional<float> potential;  // as last measured
  std::string power;               // empty while it is that of the paid build
};

}  // namespace game
