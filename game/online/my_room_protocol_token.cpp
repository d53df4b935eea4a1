#include "game/online/my_room_protocol_token.h"

#include <strings.h>

#include <charconv>

#include "game/online/lobby_scene.h"
#include "game/state/gms.h"

namespace game {
namespace {
std::string Word(bool flag) { return flag ? "True" : "False"; }

bool ReadNumber(const std::string& text, int& number) {
  auto* end = text.data() + text.size();
  auto read = std::from_chars(text.data(), end, number);
  return read.ec == std::errc() && read.ptr == end;
}
}  // namespace

std::string MyRoomProtocolToken::PrivateKey(bool isHost) {
  auto &own = GMS::playerName, &other = LobbyScene::playerString;
  return (isHost ? own + other : other + own) + LobbyScene::passwordString;
}

MyRoomProtocolToken MyRoomProtocolToken::Own() {
  MyRoomProtocolToken own;
  own.version = GMS::version;
  own.testMode = Word(GMS::isInDevelopment);
  if (GMS::lanMode) {
    own.password = PrivateKey(true);
    return own;
  }
  own.rankedMatch = Word(GMS::rankedMatch);
  own.quarterMile = Word(GMS::quarterMile);
  own.carPower = std::to_string(int(GMS::potential));
  own.carTier = std::to_string(GMS::carTier);
  own.carSelected = std::to_string(GMS::carSelected);
  own.maxCarStage = std::to_string(GMS::maxCarStage);
  return own;
}

// Cars meet that are about as quick: the host's may be much better than the guest's.
bool MyRoomProtocolToken::Suits(const MyRoomProtocolToken& player) const {
  if (version != player.version || testMode != player.testMode) return false;
  if (GMS::lanMode) return strcasecmp(password.c_str(), PrivateKey(false).c_str()) == 0;
  constexpr int kBetter = 620, kLeast = 80;
  int host = 0, guest = 0;
  return rankedMatch == player.rankedMatch && quarterMile == player.quarterMile &&
         ReadNumber(carPower, host) && ReadNumber(player.carPower, guest) &&
         host >= std::min(guest, kLeast) && host <= guest + kBetter;
}

}  // namespace game
