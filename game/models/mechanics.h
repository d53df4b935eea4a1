#pragma once
#include <vector>

#include "game/models/shape.h"

namespace game {
struct Body;

// What a body hides, in the frame of that body: engine, gearbox, axles, exhaust, radiator, seats.
std::vector<Shape> BuildMechanics(const Body& body);
}  // namespace game
