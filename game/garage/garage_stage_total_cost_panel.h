#pragma once
#include "game/hub/shared/cart_panel.h"

namespace game {

// The cart of the garage.
class GarageStageTotalCostPanel : public CartPanel {
 public:
  inline static engine::Ref<GarageStageTotalCostPanel> inst;

  void RefreshCost();
  void ToggleCart();

  void Created() override { inst = this; }
  void Frame() override;
  void Destroyed() override { inst = nullptr; }

 private:
  template <class T>
  using Wired = engine::Wired<T>;
  Wired<engine::Text> tuneCostText{this, "CheckOut"}, tutorialCostText{this, "CheckOutButtonForTutorial"},
      tokenCostText{this, "BuyWithToken"};

  void ShowTotal();
  static std::vector<Item> Costs();
  static std::vector<Result> Results();
};

}  // namespace game
