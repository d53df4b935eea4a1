#pragma once
#include "engine/core/behaviour.h"

namespace game {

// Mounts the spoiler of the player's car.
class InstantiateSpoiler : public engine::Behaviour {};

}  // namespace game
