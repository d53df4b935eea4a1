#pragma once
#include "engine/core/behaviour.h"

namespace game {

// Keeps the car sharp and blurs what is around it: at speed, and close up.
class CameraMask : public engine::Behaviour {
 public:
  inline static engine::Ref<CameraMask> inst;
  inline static float currentDot = 0;  // 1 looking along the car, -1 facing it, 0 from the side

  void StopMask() {}  // no blur for the rest of the scene

  void Created() override { inst = this; }
};

}  // namespace game
