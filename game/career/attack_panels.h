#pragma once
#include "game/career/menu_template_panel.h"
#include "game/career/rewards.h"

namespace game {
// The ghost, cosmetic and tune attacks each have three quarter-mile races that are won by distance. Each
// `showInterstitial` is set once the ad that follows the attack has been shown.
class AttackPanel : public MenuTemplatePanel {
 protected:
  std::optional<RaceMode> Mode() override { return RaceMode{true, false}; }
};

// The opponent is the player's own car.
class GhostAttackPanel : public AttackPanel {
 public:
  inline static bool showInterstitial = false;
  inline static Reward randomReward{Reward::kMechanicTune, 3};

 protected:
  void Draw() override;
};

// The car must wear a certain paint, wheels and spoiler.
class CosmeticAttackPanel : public AttackPanel {
 public:
  inline static bool showInterstitial = false;
  inline static int carPaintReqNumber = 1, wheelReqNumber = 1, spoilerReqNumber = 1;

  static void RandomizeCosmeticRequirements();
  static void DrawFirstRequirements();  // Draws them once in a run. The opponent's look needs them, too.

  void Created() override { DrawFirstRequirements(); }

 protected:
  Requirement Required() override;
};

// The car must keep within limits of power, weight and grip.
class TuneAttackPanel : public AttackPanel {
 public:
  inline static bool showInterstitial = false;
  inline static float engineReqNumber = 1, chassisReqNumber = 1, wheelReqNumber = 1;  // hp, kg, extra grip

  static void RandomizeTuneRequirements();

  void Created() override;

 protected:
  Requirement Required() override;
};

// Twenty races for players who change gears themselves.
class ManualAttackPanel : public MenuTemplatePanel {
 public:
  engine::Wired<engine::Text> progressText{this, "progressText"}, medalPanel{this, "medalPanel"};

 protected:
  Requirement Required() override;
  std::optional<RaceMode> Mode() override { return RaceMode{true, true}; }
  void Progress() override;
};
}  // namespace game
