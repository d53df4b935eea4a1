#include "game/online/race/multiplayer_cars.h"

namespace game {
BEHAVIOUR(MultiplayerCars)

void MultiplayerCars::AssignCarAndScript(engine::Object& car, bool isPlayer) {
  (isPlayer ? playerCar : computerCar) = &car;
  (isPlayer ? playerCarControleScript : computerCarControleScript) = car.Get<CarControleMultiplayerScript>();
}

void MultiplayerCars::SetToNull(bool isPlayer) {
  (isPlayer ? playerCar : computerCar) = nullptr;
  (isPlayer ? playerCarControleScript : computerCarControleScript) = nullptr;
}

}  // namespace game
