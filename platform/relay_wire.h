#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// What the game and the relay say to each other: a letter, then texts with their length in front.
namespace platform::wire {
constexpr char kHello = 'H', kCreate = 'C', kJoin = 'J', kMessage = 'M',  // to the relay
    kRooms = 'R', kInRoom = 'I', kRefused = 'X', kPeer = 'P';             // from it
constexpr char kVersion[] = "mv2-1";
enum Channel { kReliable, kLatest, kChannels };
constexpr size_t kLongestPacket = 64 << 10;

inline void Add(std::string& packet, std::string_view text) {
  packet += char(text.size() & 255);
  packet += char(text.size() >> 8);
  packet += text;
}

// Takes a text off the front; none when the packet is too short or the text too long.
inline std::optional<std::string> Take(std::string_view& packet, size_t longest) {
  if (packet.size() < 2) return {};
  size_t size = uint8_t(packet[0]) | size_t(uint8_t(packet[1])) << 8;
  if (size > longest || size > packet.size() - 2) return {};
  std::string text(packet.substr(2, size));
  packet.remove_prefix(2 + size);
  return text;
}
}  // namespace platform::wire
