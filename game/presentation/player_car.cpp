#include "game/presentation/player_car.h"

#include "game/online/multiplayer_cars.h"
#include "game/race/instantiate_cars.h"
#include "game/state/gms.h"

namespace game {
engine::Ref<engine::Object> PlayerCar() {
  if (!GMS::isMultiPlayer) return InstantiateCars::inst ? InstantiateCars::inst->playerCar : nullptr;
  return MultiplayerCars::inst ? MultiplayerCars::inst->playerCar : nullptr;
}
}  // namespace game
