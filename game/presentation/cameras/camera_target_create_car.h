#pragma once
#include "engine/core/behaviour.h"

namespace game {

// Aims the orbit camera at the component being designed.
class CameraTargetCreateCar : public engine::Behaviour {
 public:
  inline static engine::Ref<CameraTargetCreateCar> inst;
  void CamTarget() {}  // the open section or the part on show has changed

  void Created() override { inst = this; }
};

}  // namespace game
