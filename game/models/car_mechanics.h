#pragma once
#include "engine/core/behaviour.h"

namespace game {

// The mechanical parts of the player's car inside a ghost of its body. Each part is an object below
// "MainBoundingBox" with one renderer and its origin in its middle, named as in content/Cars/mechanics.txt.
class CarMechanics : public engine::Behaviour {
 public:
  void Created() override;
};

}  // namespace game
