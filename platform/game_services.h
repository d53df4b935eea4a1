#pragma once
#include <functional>
#include <string>

#include "platform/service.h"

namespace platform {
// Sign-in, achievements and leaderboards of the store that the game came from. On a desktop the player is
// signed in where a folder keeps his saved games.
class GameServices : public StartedService<GameServices> {
 public:
  std::function<void(const std::string& player)> signedIn;
  std::function<void()> signInFailed;

  void Start() override;
};
}  // namespace platform
