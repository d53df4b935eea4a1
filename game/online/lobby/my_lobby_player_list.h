#pragma once
#include <vector>

#include "game/online/lobby/my_lobby_net_player.h"

namespace game {

// The lobby's cards. The list lives with the session manager, so the cards are still there after a race.
class MyLobbyPlayerList : public engine::Behaviour {
 public:
  inline static engine::Ref<MyLobbyPlayerList> inst;
  std::vector<engine::Ref<MyLobbyNetPlayer>> players;  // The host's card comes first.
  engine::Ref<MyLobbyNetPlayer> ServerPlayer;          // The card of no connection; there is none.
  Wired<engine::Rectangle> serverPosition{this, "serverPosition"}, clientPosition{this, "clientPosition"};

  void AddPlayer(MyLobbyNetPlayer& card);
  void RemovePlayer(MyLobbyNetPlayer& card) { std::erase(players, &card); }

  static MyLobbyNetPlayer* OwnCard();          // Returns none while the player controls no card.
  static const LobbyPlayerInfoState& Own();    // Returns an empty state in that case.
  static const LobbyPlayerInfoState* Other();  // Returns none until the challenger's data has arrived.
  static bool IsLocalPlayerReady() { return Own().Ready; }
  static bool AreBothReady() { return Other() && Other()->Ready && Own().Ready; }

  void Created() override { inst = this; }
  void LateFrame() override;

 private:
  Wired<engine::Canvas> playersLayoutPanel{this, "LobbyCards"};
  static MyLobbyNetPlayer* Find(bool hasControl);
};

}  // namespace game
