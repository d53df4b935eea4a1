#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "game/wired.h"

namespace game {

// The page of the open tab: the displayed item with its requirement, price and stats, and the controls for
// its colours and finish. All five tabs share it.
class BodyShopPage : public engine::Behaviour {
 public:
  void ButtonDisplay() { isStale = true; }  // Redraws the page in time for this frame's picture.
  void DeselectPresets();

  void Created() override;
  void Frame() override;
  void LateFrame() override;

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
  bool isStale = false;

  void ActivatePanels();
  void ShowOffer();
  void RequirementColors(bool hasCompletedRequirement);
  void Celebrate();
};

// The displayed item's stats, and how they differ from those of the installed one.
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

// The share of the car's weight on each axle, in percent.
class WeightDistribution : public engine::Behaviour {
 public:
  void Frame() override;

 private:
  engine::WiredList<engine::Text> shares{this, "weightRatioText"};  // Front, then rear.
  engine::WiredList<engine::Image> bars{this, "weightImageFill"};
  Wired<engine::Text> title{this, "weightTitle"}, installedShares{this, "installedShares"};
};

}  // namespace game
