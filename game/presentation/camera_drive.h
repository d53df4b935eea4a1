#pragma once
#include "engine/core/behaviour.h"

namespace game {

// Directs the cameras of test drives and solo challenges.
class CameraDrive : public engine::Behaviour {
 public:
  inline static engine::Ref<CameraDrive> inst;
  inline static int lastCameraView = 2;
  int cameraView = 0;  // as in races
};

}  // namespace game
