#include "game/car/cars_in_play.h"

#include "game/car/car_controle_script.h"
#include "game/online/race/multiplayer_cars.h"
#include "game/opponent/computer_controle_script.h"
#include "game/race/instantiate_cars.h"
#include "game/state/gms.h"

namespace game {
using engine::Object;
using engine::Ref;

namespace {
// Returns the online car in an online race, and the offline car otherwise.
template <class Online, class Offline>
Ref<Object> Body(Ref<Object> Online::*online, Ref<Object> Offline::*offline) {
  if (GMS::isMultiPlayer) return Online::inst ? (*Online::inst).*online : nullptr;
  return Offline::inst ? (*Offline::inst).*offline : nullptr;
}
}  // namespace

Ref<Object> PlayerCar() { return Body(&MultiplayerCars::playerCar, &InstantiateCars::playerCar); }
Ref<Object> OpponentCar() { return Body(&MultiplayerCars::computerCar, &InstantiateCars::computerCar); }
Drivetrain* PlayerModel() {
  if (GMS::isMultiPlayer) return MultiplayerCars::playerCarControleScript.Get();
  return CarControleScript::carScript.Get();
}
Drivetrain* OpponentModel() {
  if (GMS::isMultiPlayer) return MultiplayerCars::computerCarControleScript.Get();
  return ComputerControleScript::computerScript.Get();
}
Drivetrain* ModelOf(const Object& part) {
  auto* car = &part;
  while (car->Parent()) car = car->Parent();
  return PlayerCar() == car ? PlayerModel() : OpponentCar() == car ? OpponentModel() : nullptr;
}
}  // namespace game
