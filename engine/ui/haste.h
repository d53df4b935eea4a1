#pragma once
#include "engine/core/behaviour.h"

// How buttons answer the hasty, who press on and on where something else comes up meanwhile. Most wait until
// the presses have paused; these marks tell the others.
namespace engine {
constexpr float kGlance = 0.8f;  // Seconds in which anybody sees what has come up.

// Costs nothing and only leads on: it answers after a glance, so that the impatient aren't kept waiting.
struct LeadsOn : Behaviour {};

// Offers something else after each tap, here or on another button, such as the next part for sale: it answers
// only the first, and only once its offer can have been seen.
struct AnswersOnce : Behaviour {};

// Opens a page, and closes it again: the second half of a double click isn't heard, or nothing would stay
// open.
struct OpensAndCloses : Behaviour {};

// Gives something up, such as what is in the cart: the back key must have paused for a whole glance. It is
// disabled while there is nothing to lose.
struct GivesUp : Behaviour {};
}  // namespace engine
