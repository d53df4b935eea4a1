#pragma once
#include "engine/core/behaviour.h"

namespace game {

// Returns freed memory to the system when the game falls idle. A paused race is still drawn: it would have to
// fetch that memory back at once, and every hint that pauses it would make it stutter.
class MyGarbageCollector : public engine::Behaviour {
 public:
  inline static bool isCollecting = true;
  static void ToggleGarbageCollector(bool value);
  void Frame() override;
};

}  // namespace game
