#include "game/car/players_car.h"

#include "game/car/car_controle_script.h"
#include "game/online/multiplayer_cars.h"
#include "game/state/gms.h"

namespace game {
Drivetrain* PlayersCar() {
  if (GMS::isMultiPlayer) return MultiplayerCars::playerCarControleScript.Get();
  return CarControleScript::carScript.Get();
}
}  // namespace game
