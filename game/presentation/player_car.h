#pragma once
#include "engine/core/object.h"

namespace game {
// The car that this device drives in the current scene, online or not; empty while there is none.
engine::Ref<engine::Object> PlayerCar();
}  // namespace game
