#include "game/online/race/car_multiplayer_shift.h"

#include <cmath>

#include "game/online/race/car_controle_multiplayer_script.h"

namespace game {
BEHAVIOUR(CarMultiplayerShift)

void CarMultiplayerShift::GearUpTrue() {
  auto& car = *object().Get<CarControleMultiplayerScript>();
  rpmShift = std::abs(car.rpm - car.rpmBestShiftPoint);
  CarShift::GearUpTrue();
}

// Going back to neutral does not release the accelerator.
void CarMultiplayerShift::GearDownTrue() {
  auto& car = *object().Get<CarControleMultiplayerScript>();
  bool accelerate = car.accelerate;
  CarShift::GearDownTrue();
  car.accelerate = accelerate;
}

void CarMultiplayerShift::GearUpPress() {
  if (gearUpColor.a < 0) full = false;
  if (gearUpColor.a >= 1) full = true;
  gearUpColor.a += full ? -flashSpeed : flashSpeed;
}

}  // namespace game
