#pragma once
#include "engine/core/behaviour.h"
#include "game/car/drivetrain.h"

namespace game {

// The opponent's car and its driver.
class ComputerControleScript : public engine::Behaviour, public Drivetrain {
 public:
  inline static engine::Ref<ComputerControleScript> computerScript;
};

}  // namespace game
