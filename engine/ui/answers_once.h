#pragma once
#include "engine/core/behaviour.h"

namespace engine {
// Marks a button that offers something else after each tap, such as the next part for sale. Of a series of
// taps it answers only the first.
struct AnswersOnce : Behaviour {};
}  // namespace engine
