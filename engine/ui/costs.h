#pragma once
#include "engine/core/behaviour.h"

// Whatever is touched answers once it has lain there uncovered for a moment. What costs something wants a
// glance, and presses that began on it; it takes one of them, however long they go on. Keys that tap go by
// the same rule.
namespace engine {
constexpr float kMoment = 0.2f, kGlance = 0.6f;  // seconds

// A button that spends something or gives it up, such as money, the cart or an event. It is disabled while
// there is nothing to lose.
struct Costs : Behaviour {};
}  // namespace engine
