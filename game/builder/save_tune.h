#pragma once
#include "engine/core/behaviour.h"

namespace game {

// The builder's bill; it keeps the build as it was when the builder opened.
class SaveTune : public engine::Behaviour {
 public:
  inline static engine::Ref<SaveTune> inst;
  inline static float dynoCost = 0;  // what the engine's torque would cost
  float startIndicatedTorque = 0, startStartTorque = 0, startFinishTorque = 0;
  float startMaxTorqueRpm = 0, startEngineMaxRpm = 0;
};

}  // namespace game
