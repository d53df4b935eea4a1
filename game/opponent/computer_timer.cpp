#include "game/opponent/computer_timer.h"

namespace game {
BEHAVIOUR(ComputerTimer)
BEHAVIOUR(ComputerTimerReaction)
}  // namespace game
