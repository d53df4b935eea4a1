#pragma once
#include "engine/core/behaviour.h"

namespace game {

// Aims the orbit camera at what is being styled.
class CameraTargetBodyShop : public engine::Behaviour {
 public:
  inline static engine::Ref<CameraTargetBodyShop> inst;
  void CamTarget() {}            // the open section has changed
  void BackUpForBetterView() {}  // to the whole car and back again

  void Created() override { inst = this; }
};

}  // namespace game
