#include "game/online/schema/my_room_protocol_token.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <optional>

#include "engine/core/utf8.h"
#include "game/online/lobby/lobby_scene.h"
#include "game/state/gms.h"

namespace game {
using engine::utf8::WithoutCase;
namespace {
std::string FlagWord(bool flag) { return flag ? "True" : "False"; }

std::optional<int> WholeNumber(const std::string& text) {
  int number = 0;
  auto* end = text.data() + text.size();
  auto read = std::from_chars(text.data(), end, number);
  if (read.ec != std::errc() || read.ptr != end) return {};
  return number;
}

using RoomToken = MyRoomProtocolToken;
constexpr std::array kRoomFields{&RoomToken::version,     &RoomToken::rankedMatch, &RoomToken::quarterMile,
                                 &RoomToken::carPower,    &RoomToken::carTier,     &RoomToken::carSelected,
                                 &RoomToken::maxCarStage, &RoomToken::password,    &RoomToken::testMode};
}  // namespace

void MyRoomProtocolToken::Write(Packet& packet) const {
  for (auto field : kRoomFields) packet.Put(this->*field);
}

void MyRoomProtocolToken::Read(Packet& packet) {
  for (auto field : kRoomFields) packet.Get(this->*field);
}

std::string MyRoomProtocolToken::PrivateKey() {
  auto own = WithoutCase(GMS::playerName), other = WithoutCase(LobbyScene::playerString);
  return std::min(own, other) + std::max(own, other) + WithoutCase(LobbyScene::passwordString);
}

MyRoomProtocolToken MyRoomProtocolToken::Own() {
  MyRoomProtocolToken own;
  for (auto field : kRoomFields) own.*field = "1";
  own.version = GMS::version;
  own.testMode = FlagWord(GMS::isInDevelopment);
  if (GMS::lanMode) {
    own.password = GMS::playerName;
    return own;
  }
  own.rankedMatch = FlagWord(GMS::rankedMatch);
  own.quarterMile = FlagWord(GMS::quarterMile);
  own.carPower = std::to_string(int(GMS::potential));
  own.carTier = std::to_string(GMS::carTier);
  own.carSelected = std::to_string(GMS::carSelected);
  own.maxCarStage = std::to_string(GMS::maxCarStage);
  return own;
}

bool MyRoomProtocolToken::Suits() const {
  auto own = Own();
  if (version != own.version || testMode != own.testMode) return false;
  if (GMS::lanMode) return WithoutCase(password) == WithoutCase(LobbyScene::playerString);
  constexpr int kBetter = 620, kLeast = 80;
  auto host = WholeNumber(carPower);
  int guest = int(GMS::potential);
  return rankedMatch == own.rankedMatch && quarterMile == own.quarterMile && host &&
         *host >= std::min(guest, kLeast) && *host <= guest + kBetter;
}

RoomHostToken RoomHostToken::Own() {
  RoomHostToken own{GMS::playerName, GMS::globalRanking, GMS::mvPoints};
  own.Tame();
  return own;
}

}  // namespace game
