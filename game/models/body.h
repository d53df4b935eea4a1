#pragma once
#include "game/models/design.h"

namespace game {
// A car's body in its own frame: on the ground, midway between the axles.
struct Body {
  Shape shape;
  struct Axle {
    float z, radius, tyre;  // of its wheels
    float wheelX;           // how far out their middle stands
  } axles[2];               // front, rear
  float noseZ = 0, tailZ = 0, halfWidth = 0, height = 0, sill = 0, cowlZ = 0;
  Vec3 spoiler{0}, hood{0}, plate{0}, plateNormal{0, 0, -1};
  Vec3 headlight{0}, tailLight{0};  // on the right; the left ones are their mirror image
  std::vector<Vec3> pipes;
  Vec3 driver{0};         // his head; 0 in a closed car, whose glass shows none
  engine::Vec4 cabin[2];  // of the glass: belt, roof, half width, seats; cowl, rear end, second row, tint
};

Body BuildBody(const CarPlan& plan);
}  // namespace game
