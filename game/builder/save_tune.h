#pragma once
#include <array>

#include "engine/core/behaviour.h"

namespace game {

// The builder's bill; it keeps the build as it was when the builder opened.
class SaveTune : public engine::Behaviour {
 public:
  inline static engine::Ref<SaveTune> inst;
  inline static float dynoCost = 0;  // what the engine's torque would cost
  float startIndicatedTorque = 0, startStartTorque = 0, startFinishTorque = 0;
  float startMaxTorqueRpm = 0, startEngineMaxRpm = 0, startLaunchRpm = 0, startMechanicalEffiency = 0;
  std::array<float, 8> startGearRatio{};
  float startFinalDrive = 0, startCarMass = 0, startDragCoefficient = 0, startTireGrip = 0;
  float startNitroPressure = 0, startNitroCapacity = 0;
  int startDriveWheelType = 0;
};

}  // namespace game
