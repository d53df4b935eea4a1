#pragma once
#include <optional>

#include "game/online/schema/my_room_protocol_token.h"
#include "game/online/schema/packet.h"
#include "platform/relay.h"

namespace game {

// What the lobby asks about a room of the relay's list.
struct MyLobbyExtensions {
  static bool CanJoin(const platform::Relay::Room& room) { return room.players != room.kMost; }
  static std::optional<MyRoomProtocolToken> TokenOf(const platform::Relay::Room& room) {
    MyRoomProtocolToken token;
    if (!Packet(room.token).Read(token)) return {};
    return token;
  }
};

}  // namespace game
