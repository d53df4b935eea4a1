#pragma once
#include <functional>
#include <optional>

#include "game/online/lobby/my_lobby_player_list.h"
#include "game/online/schema/my_room_protocol_token.h"
#include "platform/relay.h"

namespace game {

// What the lobby asks about a connection, or about a room of the relay's list.
struct MyLobbyExtensions {
  using Room = platform::Relay::Room;

  static engine::Ref<MyLobbyNetPlayer> GetLobbyPlayer(const NetConnection* connection) {
    if (!connection) return MyLobbyPlayerList::inst->ServerPlayer;
    return dynamic_cast<MyLobbyNetPlayer*>(connection->UserData.Get());
  }

  static bool CanJoin(const Room& match) { return match.players != match.kMost; }

  // All rooms are behind the same relay, so there is no delay to measure.
  static int Ping(const Room& match, const std::function<void()>& callback) {
    callback();
    return 0;
  }

  // The tokens that a room carries.
  struct Tokens {
    MyRoomProtocolToken room = MyRoomProtocolToken::Own();
    RoomHostToken host = RoomHostToken::Own();
    std::string Bytes() const { return Packet().WriteToken(room).WriteToken(host).bytes; }
  };
  static std::optional<Tokens> TokensOf(const Room& match) {
    Tokens tokens{{}, {}};
    if (Packet packet(match.token); !packet.ReadToken(tokens.room) || !packet.ReadToken(tokens.host))
      return {};
    tokens.host.Tame();
    return tokens;
  }
};

}  // namespace game
