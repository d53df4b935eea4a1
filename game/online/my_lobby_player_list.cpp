/*
 * Keeps the lobby's card states, one for a player alone and two for a pair. On the host,
 * ExecuteCommand and ClearReady change them and Replicate passes them on; on a guest, Update fills
 * them from what the host sends.
 */
#include "game/online/my_lobby_player_list.h"

#include "game/online/my_lobby_net_player.h"

namespace game {

const LobbyPlayerInfoState* MyLobbyPlayerList::Other() {
  if (players.size() < 2) return nullptr;
  auto& other = players[OwnCard() == kHost ? kGuest : kHost];
  return other.Name.empty() ? nullptr : &other;
}

void MyLobbyPlayerList::AddPlayer() {
  players.resize(2);
  // The own card is due again, since the challenger hasn't seen it.
  MyLobbyNetPlayer::onlyOnce = true;
  // A guest empties both cards, his own too, and waits for the host's copies. The host keeps its
  // own card.
  if (!Network::IsServer()) return players.assign(2, {});
  Network::Send(NetMessage::Of(NetSpawn{NetObjectTemplates::PlayerInfo}));
  replicas = {};
  Replicate();
}

void MyLobbyPlayerList::RemovePlayer() { players.assign(1, {}); }

void MyLobbyPlayerList::Update(NetMessage& update) {
  if (OwnCard() == kGuest && update.entity <= kGuest) update.Update(players[size_t(update.entity)]);
}

// The car and its figures are taken only together with a new name.
void MyLobbyPlayerList::ExecuteCommand(Card card, const LobbyCommand& command) {
  auto& state = players[card];
  auto& input = command.Input;
  if (state.Name != input.Name || players.size() == 1) state = input;
  state.Ready = input.Ready;
  state.Points = input.Points;
  state.ElapseTime = input.ElapseTime;
  state.TrapSpeed = input.TrapSpeed;
  state.ElapseTimeMile = input.ElapseTimeMile;
  state.TrapSpeedMile = input.TrapSpeedMile;
  if (players.size() > 1) Replicate();
}

void MyLobbyPlayerList::ClearReady() {
  for (auto& state : players) state.Ready = false;
  Replicate();
}

void MyLobbyPlayerList::Replicate() {
  for (size_t card = 0; card < players.size(); ++card) replicas[card].Send(players[card], true, int(card));
}

}  // namespace game
