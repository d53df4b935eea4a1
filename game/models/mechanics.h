#pragma once
#include <string>
#include <vector>

#include "game/models/shape.h"

namespace game {
struct Body;

// The mechanical parts of a car in the space of its body, as content/Cars/mechanics.txt lists them.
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
