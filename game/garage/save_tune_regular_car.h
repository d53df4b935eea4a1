#pragma once
#include "engine/core/behaviour.h"

namespace game {

// The dialog on leaving the garage with changes; it compares the tune with what it was.
class SaveTuneRegularCar : public engine::Behaviour {
 public:
  inline static engine::Ref<SaveTuneRegularCar> inst;
  float startLaunchRpmLimiter = 0, startFinalDrive = 0, startDrag = 0, startNitroRatio = 1;
  int startWheelType = 0;
  float defaultFinalDrive = 0, defaultDrag = 0;
  int defaultWheelType = 0;
  bool startChecking = false;
};

}  // namespace game
