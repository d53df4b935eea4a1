#include "game/online/race/car_multiplayer_acceleration.h"

#include <cmath>

#include "engine/core/clock.h"
#include "engine/core/random.h"
#include "game/online/race/car_controle_multiplayer_script.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(CarMultiplayerAcceleration)

void CarMultiplayerAcceleration::Created() {
  CarAcceleration::Created();
  leftBurn = engine::Random::Range(0, 2) == 0;
}

void CarMultiplayerAcceleration::Frame() {
  auto& online = *object().Get<CarControleMultiplayerScript>();
  if (online.isOwner) {
    if (online.wheelSpin) BurnMove();
    return CarAcceleration::Frame();
  }
  auto& state = online.state;
  if (!GMS::race || state.MaxRpm < 1) return;
  if (state.Tps <= 0 || object().Position().z > 1) Pitch(state.Tps, state.CurrentSpeed);
  Shake(state.Rpm, state.MaxRpm);
}

// Stock tyres have a `tireGrip` of 0, so they swing from side to side in every frame.
void CarMultiplayerAcceleration::BurnMove() {
  if (std::abs(burn) >= 1) leftBurn = burn < 0;
  float step = car->tireGrip > 0 ? engine::Clock::deltaTime * 3.6f / car->tireGrip : 2;
  burn = engine::MoveTowards(burn, leftBurn ? 1.f : -1.f, step);
}

}  // namespace game
