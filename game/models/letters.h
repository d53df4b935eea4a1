#pragma once
#include "engine/core/math.h"

namespace game {
// The letters of signs and painted names are cells of one texture, "Letters". Geometry would break up into
// specks in the distance; a texture turns pale.
struct Letters {
  static constexpr float kAdvance = 1;  // From letter to letter, in letter heights.
  static constexpr float kWidth = 2 / 3.f, kStroke = 0.21f;
  // Where a point of a letter is in the texture. `at` is in letter heights, from its lower left corner.
  static engine::Vec2 Place(char letter, engine::Vec2 at);
};
}  // namespace game
