#pragma once
#include "game/career/menu_template_panel.h"

namespace game {
// Three races for a car within limits of power, weight and grip.
class TuneAttackPanel : public MenuTemplatePanel {
 public:
  inline static bool showInterstitial = false;  // the ad after the event was shown
  inline static float engineReqNumber = 1, chassisReqNumber = 1, wheelReqNumber = 1;  // hp, kg, extra grip
  engine::Wired<engine::Text> prizeText{this, "prizeText"};
  static void RandomizeTuneRequirements();

 protected:
  Requirement Required() override;
  std::optional<RaceMode> Mode() override { return RaceMode{true, false}; }
  void Progress() override;

 private:
  inline static bool onlyOnce = false;  // they were drawn in this run
};
}  // namespace game
