#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <tuple>

#include "engine/core/math.h"

namespace game {

// What travels between two devices: a stream of bits, the lowest first. A token lists its fields in
// Fields(). A bool takes one bit and a number 32, a text has the length of its UTF-8 in front, and a Color
// goes without its opacity.
class Packet {
 public:
  Packet() = default;
  explicit Packet(std::string_view bytes) : bytes(bytes) {}
  std::string bytes;
  size_t bit = 0;      // the next one to be read or written
  bool isSane = true;  // false: something read was missing, too long or no number

  template <class T>
  Packet& Write(T&& record) {
    std::apply([this](auto&... field) { (Put(field), ...); }, record.Fields());
    return *this;
  }
  template <class T>
  bool Read(T& record) {
    std::apply([this](auto&... field) { (Get(field), ...); }, record.Fields());
    return isSane;
  }

  void PutBits(uint32_t value, int count);
  uint32_t GetBits(int count);
  void Put(bool value) { PutBits(value, 1); }
  void Put(int value) { PutBits(uint32_t(value), 32); }
  void Put(float value);
  void Put(const std::string& text);
  void Put(const engine::Color& color) { Put(color.r), Put(color.g), Put(color.b); }
  void Put(const engine::Vec3& place) { Put(place.x), Put(place.y), Put(place.z); }
  void Put(const engine::Vec2& place) { Put(place.x), Put(place.y); }
  void Put(const engine::Vec4& color) { Put(color.r), Put(color.g), Put(color.b), Put(color.a); }
  void Get(bool& value) { value = GetBits(1); }
  void Get(int& value) { value = int(GetBits(32)); }
  void Get(float& value);
  void Get(std::string& text);
  void Get(engine::Color& color) { Get(color.r), Get(color.g), Get(color.b), color.a = 1; }
  void Get(engine::Vec3& place) { Get(place.x), Get(place.y), Get(place.z); }
  void Get(engine::Vec2& place) { Get(place.x), Get(place.y); }
  void Get(engine::Vec4& color) { Get(color.r), Get(color.g), Get(color.b), Get(color.a); }

 private:
  static constexpr size_t kLongestText = 600;  // bytes
};

}  // namespace game
