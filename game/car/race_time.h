#pragma once
#include "engine/core/sequence.h"

namespace game {
// Cars and their timers live in race time: the game's time, stretched by the slow motion of a photo finish.
float RaceDeltaTime();
engine::Sequence WaitInRaceTime(float seconds);
}  // namespace game
