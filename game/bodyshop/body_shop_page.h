#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "game/wired.h"

namespace game {

// The page of the body shop: the item that is being chosen, what it takes to have it, what it brings, and the
// controls for its looks.
class BodyShopPage : public engine::Behaviour {
 public:
  void Created() override;
  void Frame() override;

 private:
  using Object = engine::Object;
  using Text = engine::Text;
  Wired<Text> titleText{this, "titleText"}, noteText{this, "noteText"};
  Wired<Text> requirementText{this, "requirementText"}, medalCostText{this, "BuyMedalSubPanel"};
  Wired<engine::Image> requirementPanel{this, "requirementPanel"}, requirementIcon{this, "requirementIcon"};
  Wired<Object> defaultPanel{this, "defaultPanel"}, resetPanel{this, "resetPanel"};
  Wired<engine::ScrollView> scrollRect{this, "scrollRect"};
  engine::WiredList<engine::Image> layers{this, "decalLayers"};
  engine::WiredList<Text> factNames{this, "factName"}, factValues{this, "factValue"},
      factChanges{this, "factChange"};
  std::vector<engine::Ref<Object>> rows;

  int section = -1;

  void ShowOffer();
  void ShowFacts();
  void Celebrate();
};

// How the weight of the car on show lies on its axles, in percent.
class WeightDistribution : public engine::Behaviour {
 public:
  void Frame() override;

 private:
  engine::Wired<engine::Text> shares{this, "shares"}, installedShares{this, "installedShares"};
  engine::Wired<engine::Image> frontShare{this, "frontShare"};
};

}  // namespace game
