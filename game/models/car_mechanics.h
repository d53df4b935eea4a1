#pragma once
#include "engine/core/behaviour.h"

namespace game {

// What is under the skin of the player's car, part by part, where the car itself would stand; around it the
// shimmer of the body. Every part is an object with one renderer, named as in content/Cars/mechanics.txt and
// placed in its own middle; all of them are below "MainBoundingBox".
class CarMechanics : public engine::Behaviour {
 public:
  void Created() override;
};

}  // namespace game
