#pragma once
#include "game/career/menu_template_panel.h"
#include "game/career/rewards.h"

namespace game {
// Three races against the player's own car.
class GhostAttackPanel : public MenuTemplatePanel {
 public:
  inline static bool showInterstitial = false;  // the ad after the event was shown
  inline static Reward randomReward{Reward::kMechanicTune, 3};
  engine::Wired<engine::Text> prizeText{this, "prizeText"};

 protected:
  std::optional<RaceMode> Mode() override { return RaceMode{true, false}; }
  void Progress() override;
};

// Three races for a car with a certain paint, wheels and spoiler.
class CosmeticAttackPanel : public MenuTemplatePanel {
 public:
  inline static bool showInterstitial = false;  // the ad after the event was shown
  inline static int carPaintReqNumber = 1, wheelReqNumber = 1, spoilerReqNumber = 1;
  engine::Wired<engine::Text> prizeText{this, "prizeText"};
  static void RandomizeCosmeticRequirements();
  static void DrawFirstRequirements();  // once in a run, for the panel or the opponent, whoever asks first

 protected:
  Requirement Required() override;
  std::optional<RaceMode> Mode() override { return RaceMode{true, false}; }
  void Progress() override;

 private:
  inline static bool onlyOnce = false;  // they were drawn in this run
};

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

// Twenty races for those who change gears themselves.
class ManualAttackPanel : public MenuTemplatePanel {
 public:
  engine::Wired<engine::Text> prizeText{this, "prizeText"}, progressText{this, "progressText"},
      medalPanel{this, "medalPanel"};

 protected:
  Requirement Required() override;
  std::optional<RaceMode> Mode() override { return RaceMode{true, true}; }
  void Progress() override;
};
}  // namespace game
