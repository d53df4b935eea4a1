#pragma once
#include "engine/core/behaviour.h"

namespace game {

// Gear changes of the player's car, and how well each was timed.
class CarShift : public engine::Behaviour {
 public:
  inline static engine::Ref<CarShift> inst;

  // 3 perfect, 2 good, 1 poor, 0 very poor.
  static int ShiftRating(float rpm, float rpmBestShiftPoint);

  virtual void GearUpTrue();
  virtual void GearDownTrue();

  void Created() override;

 private:
  bool checkAverageFps = false;

  void Launch();
  void GearUpNeutral();
  void GearDownNeutral();
  engine::Sequence GearUp();
  engine::Sequence GearDown();
};

}  // namespace game
