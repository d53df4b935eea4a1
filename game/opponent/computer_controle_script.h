#pragma once
#include "engine/core/behaviour.h"
#include "game/car/drivetrain.h"

namespace game {

// The opponent's car and its driver.
class ComputerControleScript : public engine::Behaviour, public Drivetrain {
 public:
  inline static engine::Ref<ComputerControleScript> computerScript;
  inline static float progression = 0;  // m along the track

  void ComputerReactionStart() {}  // green: it launches after its reaction
  void CarFinish() {}              // stands still after the finish

  void Created() override;
  void Frame() override;
};

}  // namespace game
