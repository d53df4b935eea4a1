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
  Wired<Text> titleText{this, "titleText"}, carNameText{this, "carNameText"}, noteText{this, "noteText"};
  Wired<Text> requirementText{this, "requirementText"}, medalCostText{this, "BuyMedalSubPanel"};
  Wired<Text> decalXTitle{this, "decalXTitle"}, decalYTitle{this, "decalYTitle"};
  Wired<engine::Image> requirementPanel{this, "requirementPanel"}, requirementIcon{this, "requirementIcon"};
  Wired<Object> defaultPanel{this, "defaultPanel"}, resetPanel{this, "resetPanel"};
  Wired<engine::ScrollView> scrollRect{this, "scrollRect"};
  engine::WiredList<engine::Image> layers{this, "decalLayers"};
  std::vector<engine::Ref<Object>> rows;

  int section = -1;

  void ButtonDisplay();
  void FitHeight();
  void Celebrate();
};

// What the item on show brings, and how that differs from the installed one.
class ItemStats : public engine::Behaviour {
 public:
  void Frame() override;

 private:
  engine::WiredList<engine::Text> names{this, "factName"}, values{this, "factValue"},
      changes{this, "factChange"};
};

// The preview of the player's own picture, in the shape that it has on the car.
class CustomImagePreview : public engine::Behaviour {
 public:
  void Frame() override;
};

// How the weight of the car on show lies on its axles, in percent.
class WeightDistribution : public engine::Behaviour {
 public:
  void Frame() override;

 private:
  engine::WiredList<engine::Text> shares{this, "weightRatioText"};  // front, rear
  engine::WiredList<engine::Image> bars{this, "weightImageFill"};
  Wired<engine::Text> title{this, "weightTitle"}, installedShares{this, "installedShares"};
};

}  // namespace game
