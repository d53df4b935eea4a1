#include "game/online/race/car_multiplayer_nitro.h"

#include "game/online/race/car_controle_multiplayer_script.h"

namespace game {
BEHAVIOUR(CarMultiplayerNitro)

void CarMultiplayerNitro::Started() {
  inst = this;
  CarNitro::Started();
}

// The flames follow the car's state on both devices.
void CarMultiplayerNitro::ShowFlames(bool isOn) {
  object().Get<CarControleMultiplayerScript>()->state.NitroOn = isOn;
}

}  // namespace game
