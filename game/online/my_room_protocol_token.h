#pragma once
#include <string>
#include <tuple>

namespace game {

// Whom the host of a room waits for. Flags are "True" and "False"; a private room has "1" for what doesn't
// matter there, a public one as its password.
struct MyRoomProtocolToken {
  std::string version, rankedMatch = "1", quarterMile = "1", carPower = "1", carTier = "1", carSelected = "1",
                       maxCarStage = "1", password = "1", testMode;
  auto Fields() {
    return std::tie(version, rankedMatch, quarterMile, carPower, carTier, carSelected, maxCarStage, password,
                    testMode);
  }

  static MyRoomProtocolToken Own();                     // of the room that this player would open
  bool Suits(const MyRoomProtocolToken& player) const;  // may he join? `player`: his own
  // The names of both players and their password; whoever joins has the other's name first.
  static std::string PrivateKey(bool isHost);
};

}  // namespace game
