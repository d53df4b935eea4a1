#pragma once
#include "game/car/car_acceleration.h"

namespace game {

// The throttle and body motion of an online car. The challenger's body moves by his replicated state.
class CarMultiplayerAcceleration : public CarAcceleration {
 public:
  float burn = 1;  // Swings between -1 and 1 while the wheels spin.

  void BurnMove();

  void Created() override;
  void Frame() override;

 private:
  bool leftBurn = false;  // The swing is on its way to 1.
};

}  // namespace game
