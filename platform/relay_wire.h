#pragma once
#include <enet/enet.h>
#include <enet/time.h>

#include <algorithm>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// The protocol between game and relay. A packet is a letter, then texts with their length in front. All
// packets share one channel, so an unreliable packet never overtakes a reliable one.
namespace platform::wire {
// To the relay.
constexpr char kHello = 'H';    // version, region, lock, signature of the challenge
constexpr char kCreate = 'C';   // name, token
constexpr char kJoin = 'J';     // name
constexpr char kMessage = 'M';  // bytes for the peer; the relay passes them on under the same letter
// From the relay.
constexpr char kChallenge = 'Q';                  // random bytes
constexpr char kRooms = 'R', kLastRooms = 'L';    // a page of the list: names and tokens
constexpr char kInRoom = 'I', kRefused = 'X';     // the answers to kCreate and kJoin
constexpr char kPeerCame = 'P', kPeerLeft = 'G';  // a room closes when its host leaves

constexpr char kVersion[] = "mv2-3";
constexpr size_t kLongestPacket = 8 << 10, kChallengeSize = 32;

inline void Add(std::string& packet, std::string_view text) {
  packet += char(text.size() & 255);
  packet += char(text.size() >> 8);
  packet += text;
}

inline std::string Compose(char kind, std::initializer_list<std::string_view> texts) {
  std::string packet(1, kind);
  for (auto text : texts) Add(packet, text);
  return packet;
}

// Takes a text off the front. Returns none if the packet is too short or the text too long.
inline std::optional<std::string> Take(std::string_view& packet, size_t longest) {
  if (packet.size() < 2) return {};
  size_t size = uint8_t(packet[0]) | size_t(uint8_t(packet[1])) << 8;
  if (size > longest || size > packet.size() - 2) return {};
  std::string text(packet.substr(2, size));
  packet.remove_prefix(2 + size);
  return text;
}

inline std::string_view View(const ENetPacket& packet) {
  return {reinterpret_cast<const char*>(packet.data), packet.dataLength};
}

// Whoever has answered nothing for so long has crashed or lost his line. ENet asks ever more rarely, so its
// own time-out can take twice its time.
inline bool IsSilent(const ENetPeer& peer) {
  constexpr enet_uint32 kLongest = 15000;  // ms
  return peer.lastReceiveTime && ENET_TIME_DIFFERENCE(enet_time_get(), peer.lastReceiveTime) > kLongest;
}

// A game answers late while it builds a scene. That must neither end its connection nor make ENet drop
// unreliable packets as if the line were congested. Call it after the handshake, which compares this
// setting.
inline void TolerateHitches(ENetPeer* peer) {
  constexpr enet_uint32 kSilence = 30000;  // ms
  enet_peer_timeout(peer, 0, kSilence, kSilence);
  peer->packetThrottleDeceleration = 0;
}

// ENet repeats ever more rarely what isn't confirmed, and holds back what is said after it. A line that has
// been dead for ten seconds would seem so for ten more. Call this more often than once a second.
inline void RepeatSoon(ENetPeer& peer) {
  constexpr enet_uint32 kRarest = 500;  // ms; ENet doubles it
  auto longest = std::max(kRarest, peer.roundTripTime + 4 * peer.roundTripTimeVariance);
  auto& waiting = peer.sentReliableCommands;
  for (auto* at = enet_list_begin(&waiting); at != enet_list_end(&waiting); at = enet_list_next(at)) {
    auto& timeout = reinterpret_cast<ENetOutgoingCommand*>(at)->roundTripTimeout;
    timeout = std::min(timeout, longest);
  }
}
}  // namespace platform::wire
