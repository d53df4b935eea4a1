#pragma once
#include "game/career/menu_template_panel.h"

namespace game {
// Three races for a car with a certain paint, wheels and spoiler.
class CosmeticAttackPanel : public MenuTemplatePanel {
 public:
  inline static bool showInterstitial = false;  // the ad after the event was shown
  inline static int carPaintReqNumber = 1, wheelReqNumber = 1, spoilerReqNumber = 1;
  engine::Wired<engine::Text> prizeText{this, "prizeText"};
  static void RandomizeCosmeticRequirements();

 protected:
  Requirement Required() override;
  std::optional<RaceMode> Mode() override { return RaceMode{true, false}; }
  void Progress() override;

 private:
  inline static bool onlyOnce = false;  // they were drawn in this run
};
}  // namespace game
