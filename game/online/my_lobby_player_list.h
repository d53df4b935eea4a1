#pragma once
#include <array>
#include <vector>

#include "game/online/network.h"

namespace game {

// The states of the lobby's cards. The host owns both and replicates them; a player who is alone owns his
// own.
class MyLobbyPlayerList {
 public:
  enum Card { kHost, kGuest };
  inline static std::vector<LobbyPlayerInfoState> players{1};  // The host's comes first.

  static Card OwnCard() { return players.size() > 1 && !Network::IsServer() ? kGuest : kHost; }
  static const LobbyPlayerInfoState& Own() { return players[OwnCard()]; }
  static const LobbyPlayerInfoState* Other();  // Returns none until the challenger's data has arrived.
  static bool IsLocalPlayerReady() { return Own().Ready; }
  static bool AreBothReady() { return Other() && Other()->Ready && Own().Ready; }

  static void AddPlayer();  // the challenger
  static void RemovePlayer();
  static void Update(NetMessage& update);

  // These are the owner's.
  static void ExecuteCommand(Card card, const LobbyCommand& command);
  static void ClearReady();

 private:
  inline static std::array<Replica<LobbyPlayerInfoState>, 2> replicas;
  static void Replicate();
};

}  // namespace game
