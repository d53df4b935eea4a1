#pragma once
#include "engine/core/behaviour.h"

namespace game {

// The livery of the project car.
class PlayerCarLogos : public engine::Behaviour {
 public:
  inline static int chassisNumber = 0;  // the body it wears
};

}  // namespace game
