#pragma once

namespace game {

// The project car takes the proportions of the body it wears: 0 its own, 1..60 that of a catalogue car.
struct PlayerUpgrades {
  static float CarLiftCoefficient(int chassis);
  static void CheckChassisWheelsDiameterAndChassisWidth();  // the body previewed in the body shop
  static void CheckCarWheelDiameterAndChassisWidth();  // the body it wears; also refreshes look and model
};

}  // namespace game
