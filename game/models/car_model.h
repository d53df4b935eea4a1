#pragma once
#include <memory>

#include "game/models/body.h"
#include "game/models/shade.h"

namespace engine {
class Object;
class Texture;
}  // namespace engine

namespace game {
// The geometry that all instances of a car share. It is generated on first use, unless it has been expected,
// and the latest ones are cached.
struct CarModel {
  Body body;  // Only its measurements; the shape has been turned into meshes.
  struct Part {
    const char* name;  // A child of "CarBodyWithWheels/CarBody"; "" is the painted body itself.
    std::shared_ptr<engine::Mesh> mesh;
  };
  std::vector<Part> parts;
  GroundShadow ground;
  std::shared_ptr<engine::Texture> shadow;

  static std::shared_ptr<const CarModel> Of(int car);
  // Has a car that may be wanted soon generated in the background. It is called in every frame, and the cars
  // take turns.
  static void Expect(int car);
};

// Casts a ray at the painted body of a car. Returns the share of `ray` up to the hit, or more than 1 for a
// miss.
float MeetBody(engine::Object& car, Vec3 from, Vec3 ray);
}  // namespace game
