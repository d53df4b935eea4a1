#pragma once
#include "engine/core/behaviour.h"

namespace engine {
// Marks a button that costs nothing and only leads on. Where it comes up below a series of taps, it answers
// them after a moment, so that the impatient aren't kept waiting; anything else answers when they have
// paused.
struct LeadsOn : Behaviour {
  static constexpr float kGlance = 0.8f;  // Seconds in which anybody sees what has come up.
};
}  // namespace engine
