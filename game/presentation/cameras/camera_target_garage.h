#pragma once
#include "engine/core/behaviour.h"

namespace game {

// Aims the orbit camera at the part kit being bought.
class CameraTargetGarage : public engine::Behaviour {
 public:
  inline static engine::Ref<CameraTargetGarage> inst;
  void CamTarget() {}  // the open section or the part on show has changed

  void Created() override { inst = this; }
};

}  // namespace game
