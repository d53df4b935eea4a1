#pragma once
#include "engine/core/behaviour.h"

namespace game {
// Takes a strip's reverberation along with the player's car.
class ReverbZoneScript : public engine::Behaviour {
 public:
  engine::Setting<int> stage{this, "stage", 1};
  engine::Ref<engine::Object> myCar;
  void Frame() override;
};
}  // namespace game
