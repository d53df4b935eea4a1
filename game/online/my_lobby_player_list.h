#pragma once

namespace game {
struct MyLobbyPlayerList {
  static bool IsLocalPlayerReady() { return false; }
};
}  // namespace game
