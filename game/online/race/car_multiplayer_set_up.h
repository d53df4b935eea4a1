#pragma once
#include <array>

#include "engine/core/behaviour.h"
#include "game/car/part.h"

namespace game {

// Loads the selected car, with its kits and its tune, into the model of the player's online car. No event
// lends a factory car here.
class CarMultiplayerSetUp : public engine::Behaviour {
 public:
  void SetupCar();

 private:
  std::array<int, CarPart::kCount> upgrade{};  // The installed stage of each part.
  bool engineUnlocked = false;                 // Engine tuning switches the launch limiter on.

  void CheckCarUpgrades();
};

}  // namespace game
