#pragma once
#include "engine/core/behaviour.h"

namespace game {

// Returns freed memory to the system. That can take milliseconds, so it waits until the game is paused or
// idle.
class MyGarbageCollector : public engine::Behaviour {
 public:
  inline static bool isCollecting = true;
  static void ToggleGarbageCollector(bool value);
  void Frame() override;
};

}  // namespace game
