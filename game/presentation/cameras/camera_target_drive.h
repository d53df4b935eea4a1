#pragma once
#include "engine/core/behaviour.h"

namespace game {

// Aims the orbit camera of the test drive at the car, after the shots in which it rolls to its mark.
class CameraTargetDrive : public engine::Behaviour {
 public:
  inline static engine::Ref<CameraTargetDrive> inst;
  void CameraTargetCar() {}  // the intro is over

  void Created() override { inst = this; }
};

}  // namespace game
