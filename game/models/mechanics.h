#pragma once
#include <string>
#include <vector>

#include "game/models/shape.h"

namespace game {
struct Body;

// The mechanical parts of a car in the space of its body, as content/Cars/mechanics.txt lists them. That file
// describes a V8; other engines are made from it. `car` has the engine.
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
std::vector<Mechanism> BuildMechanics(const Body& body, int wheels, int car);
}  // namespace game
