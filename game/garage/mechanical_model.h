#pragma once
#include "engine/core/behaviour.h"

namespace game {

// The garage's x-ray view: what is under the skin of the car, in the colours of the stages.
class MechanicalModel : public engine::Behaviour {
 public:
  inline static engine::Ref<MechanicalModel> inst;
  void ShowHideMechanicalModel();  // after every change of part, stage, purchase or installation
  void XRay();                     // applies the look GarageStage::xray
  void ParticleTarget();           // puts the garage's particle target on the part of the browsed stage
};

}  // namespace game
