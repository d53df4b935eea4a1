#pragma once
#include "game/hub/shared/cart_panel.h"
#include "game/wired.h"

namespace game {

// The cart of the garage.
class GarageStageTotalCostPanel : public CartPanel {
 public:
  inline static engine::Ref<GarageStageTotalCostPanel> inst;

  void RefreshCost();

  void Created() override { inst = this; }
  void Frame() override;
  void Destroyed() override { inst = nullptr; }

 private:
  Wired<engine::Text> tokenCostText{this, "BuyWithToken"};
  Wired<engine::Button> tokenButton{this, "BuyWithToken"};

  void ShowTokenPrice(bool isAlone);
  static std::vector<Item> Costs();
  static std::vector<Result> Results();
};

}  // namespace game
