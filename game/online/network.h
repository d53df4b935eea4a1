#pragma once
#include "game/online/packet.h"
#include "platform/relay.h"

namespace game {

// The device of the other player.
struct Network {
  static platform::Relay& Line() { return platform::Relay::Get(); }
  static bool IsRunning() { return Line().state != platform::Relay::kOff; }
  static bool IsInRoom() { return Line().state == platform::Relay::kInRoom; }
  static bool HasPeer() { return IsInRoom() && Line().peer; }
  static bool IsHost() { return Line().isHost; }

  template <class Message>
  static void Send(Message message, bool isReliable = true) {
    if (!HasPeer()) return;
    Packet packet({&Message::kType, 1});
    packet.bit = 8;
    Line().Send(packet.Write(message).bytes, isReliable);
  }
};

}  // namespace game
