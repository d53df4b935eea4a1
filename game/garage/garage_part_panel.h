#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "game/wired.h"

namespace game {

// One part's page in the garage: its stages, the gain of the browsed stage, and its tuning.
class GaragePartPanel : public engine::Behaviour {
 public:
  engine::Setting<int> part{this, "part"};
  engine::Wired<engine::Slider> tuneSlider{this, "tuneSlider"};  // On the tyre page it holds the drive type.

  static std::string TuneTitle(int part);  // Returns the name of the tuned value.

  void PriceDisplay();
  void ScrollToTop() { scrollRect->SetNormalizedPosition({0, 1}); }
  void ParticlesOnDisplayedProgressBar(engine::Color color);
  engine::Object& MedalPanel() { return *medalPanel; }

  void Frame() override;

 private:
  using Object = engine::Object;
  using Text = engine::Text;
  Wired<Object> nextStageButton{this, "nextStageButton"}, backStageButton{this, "backStageButton"};
  Wired<Text> titleText{this, "titleText"}, purchaseText{this, "purchaseText"},
      alreadyInstallText{this, "alreadyInstallText"};
  // These stacked bars show the browsed, installed and highest bought stage, over an empty grid.
  Wired<engine::Image> progressImage{this, "progressImage"},
      currentProgressImage{this, "currentProgressImage"}, topProgressImage{this, "topProgressImage"},
      gridImage{this, "gridImage"};

  Wired<engine::ScrollView> scrollRect{this, "scrollRect"};
  engine::WiredList<Text> gainTitles{this, "gainTitle"}, gainValues{this, "gainValue"}, gains{this, "gain"};

  Wired<Object> medalPanel{this, "medalPanel"};
  Wired<Text> noteText{this, "noteText"}, medalCostText{this, "BuyTuneMedal"};
  Wired<engine::CanvasGroup> tunePanel{this, "tune"};
  Wired<Text> tuneTitleText{this, "tuneTitleText"}, tuneValueText{this, "tuneValueText"},
      tuneDefaultValueText{this, "tuneDefaultValueText"};
  Wired<Object> defaultButton{this, "defaultButton"};
  Wired<engine::Button> resetButton{this, "ResetTune"};

  void ShowStages();
  void ShowGains();
  void ShowTune();
  void Glow();

  float glowPower = 0;
  bool glowUp = false;
};

}  // namespace game
