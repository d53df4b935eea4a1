#pragma once
#include "game/models/design.h"

namespace game {
// A car's body. Its origin is on the ground, midway between the axles.
struct Body {
  Shape shape, lip;  // A spoiler replaces the lip that some bodies have on their tail.
  struct Axle {
    float z, radius, tyre;  // The position, radius and tyre width of its wheels.
    float wheelX;           // The distance of a wheel's middle from the centre line.
  } axles[2];               // Front and rear.
  float noseZ = 0, tailZ = 0, halfWidth = 0, height = 0, sill = 0, cowlZ = 0, doorZ = 0;
  Vec3 spoiler{0}, hood{0}, plate{0}, plateNormal{0, 0, -1};
  float spoilerWidth = 1;  // The share of its usual width that there is room for.
  bool isRearEngined = false;
  Vec3 headlight{0}, tailLight{0};  // The right ones; the left ones are their mirror image.
  std::vector<Vec3> pipes;
  struct Stack {
    Vec3 end, away;  // The second one lies further along it.
  };
  std::vector<Stack> stacks;  // Exhausts that end beside the engine.
  Vec3 driver{0};             // The position of the driver's head; 0 in a closed car.
  engine::Vec4 cabin[2];      // The properties _Cabin and _Cabin2 of the glass; see materials.xml.
};

Body BuildBody(const CarPlan& plan);
}  // namespace game
