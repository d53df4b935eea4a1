#include "platform/game_services.h"

#include <cstdlib>

#include "platform/saved_games.h"

namespace platform {
void GameServices::Start() {
  state = SavedGames::Folder().empty() ? kUnavailable : kReady;
  const char* user = std::getenv("USER");
  if (IsReady() && signedIn) signedIn(user ? user : "--");
}
}  // namespace platform
