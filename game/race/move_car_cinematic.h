#pragma once
#include "engine/core/behaviour.h"

namespace game {

// Rolls a car up to its mark while the camera's intro plays.
class MoveCarCinematic : public engine::Behaviour {
 public:
  void Started() override;
  void Frame() override;

 private:
  engine::Ref<engine::Object> endPosition;
};

}  // namespace game
