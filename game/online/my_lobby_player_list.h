#pragma once
#include "game/online/messages.h"

namespace game {

// The cards of both players.
struct MyLobbyPlayerList {
  inline static LobbyPlayerInfoState own, other;
  inline static bool isOtherThere = false;
  inline static int changes = 0;

  static bool IsLocalPlayerReady() { return own.Ready; }
  static void TellOwn(bool isReady);  // as he is now
  static void Change(const LobbyPlayerInfoState& told);
  static void RemoveOther();
};

}  // namespace game
