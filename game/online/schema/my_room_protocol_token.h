#pragma once
#include <string>

#include "game/online/schema/packet.h"

namespace game {

// The race that the host of a room offers. Flags are "True" and "False", and a field that doesn't matter in
// this kind of room is "1". The key of a private room is not in the token: the relay lists such a room only
// to players who have proved that they know the key, and `password` only names the friend who hosts it.
struct MyRoomProtocolToken {
  std::string version, rankedMatch, quarterMile, carPower, carTier, carSelected, maxCarStage, password,
      testMode;

  void Write(Packet& packet) const;
  void Read(Packet& packet);

  static MyRoomProtocolToken Own();  // Returns the token of the room that this player would open.
  bool Suits() const;                // Returns true if this player may join the room.
  // Both names and the password. It is the same on both devices, whatever the letter case.
  static std::string PrivateKey();
};

// What the room list shows of a room's host. It follows the room's token.
struct RoomHostToken {
  std::string name;
  int rank = 0, points = 0;  // Rank 0 means that the host isn't in the world ranking.

  void Write(Packet& packet) const { packet.Put(name), packet.Put(rank), packet.Put(points); }
  void Read(Packet& packet) { packet.Get(name), packet.Get(rank), packet.Get(points); }
  void Tame();

  static RoomHostToken Own();
};

}  // namespace game
