#pragma once
#include <string>
#include <tuple>

namespace game {

// Whom the host of a room waits for. Flags are "True" and "False", and what doesn't matter in a room is "1".
// The key of a private room is not in it: the relay lists such a room only to those who have proved that they
// know the key, and `password` merely says which of the two friends hosts it.
struct MyRoomProtocolToken {
  std::string version, rankedMatch = "1", quarterMile = "1", carPower = "1", carTier = "1", carSelected = "1",
                       maxCarStage = "1", password = "1", testMode;
  auto Fields() {
    return std::tie(version, rankedMatch, quarterMile, carPower, carTier, carSelected, maxCarStage, password,
                    testMode);
  }

  static MyRoomProtocolToken Own();  // of the room that this player would open
  bool Suits() const;                // This player may join the room.
  // Both names and the password. It is the same on both devices, whatever the letter case.
  static std::string PrivateKey();
};

}  // namespace game
