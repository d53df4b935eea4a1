#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"

namespace game {

// More rows for the builder's gearbox page. Players don't get them: the reverse gear and the shift time have
// no price, and nothing reads the dyno's multipliers.
class BuilderBench : public engine::Behaviour {
 public:
  inline static int torqueMultiplier = 1, rpmMultiplier = 1;

  static void AddToEveryBuilder();

  void PlusGearR() { StepGearR(1); }
  void MinusGearR() { StepGearR(-1); }
  void PlusShift() { StepShift(1); }
  void MinusShift() { StepShift(-1); }
  void PlusTorqueMultiplier() { StepMultiplier(torqueMultiplier, 1); }
  void MinusTorqueMultiplier() { StepMultiplier(torqueMultiplier, -1); }
  void PlusRpmMultiplier() { StepMultiplier(rpmMultiplier, 1); }
  void MinusRpmMultiplier() { StepMultiplier(rpmMultiplier, -1); }

  void Frame() override;

 private:
  engine::WiredList<engine::Text> values{this, "benchValue"};

  static void StepGearR(int by);
  static void StepShift(int by);
  static void StepMultiplier(int& multiplier, int by);
};

}  // namespace game
