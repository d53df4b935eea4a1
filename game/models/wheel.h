#pragma once
#include <string>

#include "game/models/shape.h"

namespace game {
// A wheel set 1..60: axis x, outer face towards -x, 0.334 m in radius and 0.235 m wide.
// A corner's grid.x selects its colour: 0 the rim's, 1 the caliper's, 2 its own with the gloss grid.y.
struct Wheel {
  static constexpr float kRadius = 0.334f, kWidth = 0.235f;
  Shape brake, rim, farRim, tyre;
};
Wheel BuildWheel(int set);

// A row of content/Spoilers/spoilers.txt: what a spoiler looks like, weighs and presses down.
struct Wing {
  std::string kind;
  float mass, angle, span, height;
  static const Wing& Of(int spoiler);  // 1..kCatalogueItems
};

// A spoiler 1..60 for a body 1.6 m wide; it stands on the deck at the origin.
struct Spoiler {
  Shape wing, stilts;  // The stilts reach 1 m down from its feet; a raised spoiler stands on them.
};
Spoiler BuildSpoiler(int number);
}  // namespace game
