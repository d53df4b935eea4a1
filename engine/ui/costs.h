#pragma once
#include "engine/core/behaviour.h"

// Whatever is touched answers once it has lain there uncovered for a moment. Who taps on where he has tapped
// before may still mean what was there then: an ordinary button waits for longer than a double click takes,
// and what costs something for a pause. That must also lie still, and wants a glance after a page or popup
// has closed. Keys that tap go by the same rule.
namespace engine {
constexpr float kMoment = 0.2f, kDoubleClick = 0.35f, kGlance = 0.6f;  // seconds

// A button that spends something or gives it up, such as money, the cart or an event. It is disabled while
// there is nothing to lose.
struct Costs : Behaviour {};
}  // namespace engine
