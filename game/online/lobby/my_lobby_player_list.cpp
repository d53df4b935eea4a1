#include "game/online/lobby/my_lobby_player_list.h"

#include <algorithm>

#include "game/state/gms.h"

namespace game {
BEHAVIOUR(MyLobbyPlayerList)

void MyLobbyPlayerList::AddPlayer(MyLobbyNetPlayer& card) {
  if (std::count(players.begin(), players.end(), &card)) return;
  players.push_back(card);
  card.object().SetParent(&playersLayoutPanel->object());
}

MyLobbyNetPlayer* MyLobbyPlayerList::Find(bool hasControl) {
  if (inst)
    for (auto& card : inst->players)
      if (card->entity.hasControl == hasControl) return card.Get();
  return nullptr;
}

MyLobbyNetPlayer* MyLobbyPlayerList::OwnCard() { return Find(true); }

const LobbyPlayerInfoState& MyLobbyPlayerList::Own() {
  static const LobbyPlayerInfoState kEmpty;
  return OwnCard() ? *OwnCard()->state : kEmpty;
}

const LobbyPlayerInfoState* MyLobbyPlayerList::Other() {
  auto* card = Find(false);
  return card && !card->state->Name.empty() ? card->state.get() : nullptr;
}

void MyLobbyPlayerList::LateFrame() {
  playersLayoutPanel->enabled = GMS::lobby && !GMS::cameraCheck && !GMS::openRefill;
}

}  // namespace game
