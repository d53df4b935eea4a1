#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"

namespace game {

// The cart of the garage: what the player is about to install, what it costs and what it brings.
class GarageStageTotalCostPanel : public engine::Behaviour {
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
  template <class T>
  using WiredList = engine::WiredList<T>;
  using Object = engine::Object;
  using Text = engine::Text;
  Wired<engine::Rectangle> panel{this, "totalCostPanel"};
  Wired<Object> arrow{this, "cartArrow"};
  Wired<Text> allCostTitle{this, "allCostTitle"};
  Wired<Text> tuneCostText{this, "CheckOut"}, tutorialCostText{this, "CheckOutButtonForTutorial"},
      tokenCostText{this, "BuyWithToken"};
  WiredList<Text> costs{this, "partCost"};  // by part
  WiredList<Text> resultTitles{this, "resultName"}, before{this, "resultBefore"}, after{this, "resultAfter"};

  void ShowTotal();
  int ShowCosts();
  int ShowResults();

  bool showResults = false;
};

}  // namespace game
