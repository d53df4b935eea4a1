#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "game/wired.h"

namespace game {

// The page of one part in the garage: its stages, what the one that is looked at brings, and its tuning.
class GaragePartPanel : public engine::Behaviour {
 public:
  engine::Setting<int> part{this, "part"};
  engine::Wired<engine::Slider> tuneSlider{this,
                                           "tuneSlider"};  // that of the tyres chooses the driven wheels

  static std::string TuneTitle(int part);  // what its tuning sets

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
  // The stages looked at, installed and bought, on top of each other.
  Wired<engine::Image> progressImage{this, "progressImage"},
      currentProgressImage{this, "currentProgressImage"}, topProgressImage{this, "topProgressImage"};

  Wired<engine::ScrollView> scrollRect{this, "scrollRect"};
  engine::WiredList<Text> gainTitles{this, "gainTitle"}, gainValues{this, "gainValue"}, gains{this, "gain"};

  Wired<Object> medalPanel{this, "medalPanel"};
  Wired<Text> noteText{this, "noteText"}, medalCostText{this, "BuyTuneMedal"};
  Wired<Object> tunePanel{this, "tune"};
  Wired<Text> tuneTitleText{this, "tuneTitleText"}, tuneValueText{this, "tuneValueText"},
      tuneDefaultValueText{this, "tuneDefaultValueText"};
  Wired<Object> defaultButton{this, "defaultButton"};

  void ShowStages();
  void ShowGains();
  void ShowTune();
  void Glow();

  float glowPower = 0;
  bool glowUp = false;
};

}  // namespace game
