#include "game/presentation/game_sounds.h"

namespace game {
BEHAVIOUR(GameSounds)
}  // namespace game
