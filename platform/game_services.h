#pragma once
#include "platform/service.h"

namespace platform {
// Sign-in, achievements and leaderboards of the store that the game came from.
class GameServices : public StartedService<GameServices> {};
}  // namespace platform
