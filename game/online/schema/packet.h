#pragma once
#include <algorithm>
#include <cstdint>
#include <string>
#include <string_view>
#include <typeindex>
#include <vector>

#include "engine/core/math.h"

namespace game {

// A stream of bits, least significant first. A bool takes one bit and a number 32. A text is its UTF-8 with
// a 16-bit count of the bytes in front.
class Packet {
 public:
  Packet() = default;
  explicit Packet(std::string_view bytes) : bytes(bytes) {}
  std::string bytes;
  size_t bit = 0;      // The next bit to be read or written.
  bool isSane = true;  // Cleared when a value that is read is missing or not a finite number.

  // A token is preceded by the position of its class in this list, so both devices must register the same
  // classes in the same order.
  template <class... Tokens>
  static void RegisterTokenClasses() {
    tokenClasses = {typeid(Tokens)...};
  }
  template <class Token>
  Packet& WriteToken(const Token& token) {
    PutBits(TokenId<Token>(), 8);
    token.Write(*this);
    return *this;
  }
  template <class Token>
  bool ReadToken(Token& token) {
    if (GetBits(8) != TokenId<Token>()) isSane = false;
    token.Read(*this);
    return isSane;
  }

  void PutBits(uint32_t value, int count);
  uint32_t GetBits(int count);
  void Put(bool value) { PutBits(value, 1); }
  void Put(int value) { PutBits(uint32_t(value), 32); }
  void Put(float value);
  void Put(const std::string& text);
  void Put(const engine::Vec2& vector) { Put(vector.x), Put(vector.y); }
  void Put(const engine::Vec3& vector) { Put(vector.x), Put(vector.y), Put(vector.z); }
  void Put(const engine::Vec4& color) { Put(color.r), Put(color.g), Put(color.b), Put(color.a); }
  void Get(bool& value) { value = GetBits(1); }
  void Get(int& value) { value = int(GetBits(32)); }
  void Get(float& value);
  void Get(std::string& text);
  void Get(engine::Vec2& vector) { Get(vector.x), Get(vector.y); }
  void Get(engine::Vec3& vector) { Get(vector.x), Get(vector.y), Get(vector.z); }
  void Get(engine::Vec4& color) { Get(color.r), Get(color.g), Get(color.b), Get(color.a); }

 private:
  inline static std::vector<std::type_index> tokenClasses;

  template <class Token>
  static uint32_t TokenId() {
    return uint32_t(std::ranges::find(tokenClasses, std::type_index(typeid(Token))) - tokenClasses.begin());
  }
};

}  // namespace game
