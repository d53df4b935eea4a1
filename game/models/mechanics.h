#pragma once
#include <string>
#include <vector>

#include "game/models/shape.h"

namespace game {
struct Body;

// What a car hides, in the frame of its body; content/Cars/mechanics.txt has it all.
struct Mechanism {
  std::string name;
  Vec3 middle{0};
  struct Part {
    std::string name;
    Vec3 middle;
    Shape shape;
  };
  std::vector<Part> parts;
};
std::vector<Mechanism> BuildMechanics(const Body& body, int wheels);
}  // namespace game
