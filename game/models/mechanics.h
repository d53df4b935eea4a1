#pragma once
#include <string>
#include <vector>

#include "game/models/shape.h"

namespace game {
struct Body;

// What the mechanical parts of a car depend on, besides its body and wheels.
struct Drive {
  int cylinders = 8, wheels = 0;  // The driven wheels: rear, front or all.
  static Drive Of(int car);
  auto operator<=>(const Drive&) const = default;
};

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
std::vector<Mechanism> BuildMechanics(const Body& body, int wheels, Drive drive);
}  // namespace game
