#pragma once
#include <memory>

#include "game/models/body.h"
#include "game/models/shade.h"

namespace engine {
class Object;
class Texture;
}  // namespace engine

namespace game {
// Everything of a car's body that all copies of it share; made on first use, the latest ones are kept.
struct CarModel {
  Body body;  // without its shape
  struct Part {
    const char* name;  // below "CarBodyWithWheels/CarBody"; "" is the painted body itself
    std::shared_ptr<engine::Mesh> mesh;
  };
  std::vector<Part> parts;
  GroundShadow ground;
  std::shared_ptr<engine::Texture> shadow;

  static std::shared_ptr<const CarModel> Of(int car);
};

// Where a ray meets the painted body of a car; the share of `ray` up to there, or above 1.
float MeetBody(engine::Object& car, Vec3 from, Vec3 ray);
}  // namespace game
