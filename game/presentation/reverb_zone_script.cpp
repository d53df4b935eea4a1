#include "game/presentation/reverb_zone_script.h"

#include "game/car/cars_in_play.h"

namespace game {
using namespace engine;
namespace {
constexpr float kTunnelStart = 208, kTunnelEnd = 735;  // The third strip has a roof between these metres.
}

void ReverbZoneScript::Frame() {
  if (auto car = PlayerCar()) myCar = car;
  if (!myCar) return;
  float z = myCar->Position().z;
  if (stage != 3) {
    object().SetPosition(myCar->Position());
    object().SetParent(myCar.Get(), true);
    SetEnabled(false);
  } else if (z > kTunnelStart && z < kTunnelEnd) {
    object().SetPosition(myCar->Position());
  }
}

BEHAVIOUR(ReverbZoneScript)
}  // namespace game
