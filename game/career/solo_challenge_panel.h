#pragma once
#include "game/career/menu_template_panel.h"

namespace game {
// Twenty runs alone on the strip, against a time or a speed that gets harder from one to the next.
class SoloChallengePanel : public MenuTemplatePanel {
 public:
  // The first target, and the one that would follow the last, in seconds or km/h.
  engine::Setting<float> first{this, "first"}, end{this, "end"};
  engine::Setting<bool> isHalfMile{this, "isHalfMile"};
  engine::Wired<engine::Text> targetText{this, "targetText"};
  void Refreshed() override;

 protected:
  std::optional<RaceMode> Mode() override { return RaceMode{!isHalfMile, true}; }
  void Progress() override;
};

struct TimeAttackPanel {
  inline static float timeToBeat = 20;  // s
};

struct TimeAttackMilePanel {
  inline static float timeToBeat = 20;  // s
};

struct AccelerationAttackPanel {
  inline static float accelerationTimeToBeat = 20;  // s
};

struct SpeedAttackPanel {
  inline static float distanceForSpeed = 1000;  // m
  inline static float speedToBeat = 200;        // km/h
  static std::string DistanceText();  // A comma in it would make it one metre in French and Spanish.
};
}  // namespace game
