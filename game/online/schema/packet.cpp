#include "game/online/schema/packet.h"

#include <bit>
#include <cmath>

namespace game {

void Packet::PutBits(uint32_t value, int count) {
  for (int i = 0; i < count; ++i, ++bit) {
    if (bit % 8 == 0) bytes += '\0';
    bytes[bit / 8] = char(bytes[bit / 8] | (value >> i & 1) << bit % 8);
  }
}

uint32_t Packet::GetBits(int count) {
  if (bit + size_t(count) > bytes.size() * 8) isSane = false;
  if (!isSane) return 0;
  uint32_t value = 0;
  for (int i = 0; i < count; ++i, ++bit) value |= uint32_t(bytes[bit / 8] >> bit % 8 & 1) << i;
  return value;
}

void Packet::Put(float value) { PutBits(std::bit_cast<uint32_t>(value), 32); }

void Packet::Get(float& value) {
  value = std::bit_cast<float>(GetBits(32));
  if (std::isfinite(value)) return;
  isSane = false;
  value = 0;
}

void Packet::Put(const std::string& text) {
  size_t size = std::min<size_t>(text.size(), 0xFFFF);
  PutBits(uint32_t(size), 16);
  for (size_t i = 0; i < size; ++i) PutBits(uint8_t(text[i]), 8);
}

void Packet::Get(std::string& text) {
  size_t size = GetBits(16);
  if (bit + size * 8 > bytes.size() * 8) isSane = false;
  text.clear();
  for (size_t i = 0; isSane && i < size; ++i) text += char(GetBits(8));
}

}  // namespace game
