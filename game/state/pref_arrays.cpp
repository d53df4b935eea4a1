#include "game/state/pref_arrays.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <cstdint>

#include "engine/core/log.h"
#include "engine/core/strings.h"
#include "engine/storage/preferences.h"

namespace game {
using engine::Color, engine::FromBase64, engine::Preferences, engine::ToBase64;
namespace {
enum Type : char { kFloat = 0, kBool = 2, kColor = 7 };
using Bytes = std::string;

void Put(Bytes& bytes, uint32_t word) {
  for (int shift = 0; shift < 32; shift += 8) bytes.push_back(word >> shift & 255);
}
uint32_t Take(const Bytes& bytes, size_t at) {
  uint32_t word = 0;
  for (int i = 0; i < 4; ++i) word |= uint32_t(uint8_t(bytes[at + i])) << 8 * i;
  return word;
}

void LogCorrupt(const std::string& key) { engine::Log::Error("Corrupt preference file for " + key); }

void SetFloats(const std::string& key, Type type, const std::vector<float>& values) {
  Bytes bytes{type};
  for (float value : values) Put(bytes, std::bit_cast<uint32_t>(value));
  Preferences::SetString(key, ToBase64(bytes));
}

std::vector<float> GetFloats(const std::string& key, Type type, const char* name, size_t together) {
  if (!Preferences::HasKey(key)) return {};
  Bytes bytes = FromBase64(Preferences::GetString(key));
  if (bytes.empty() || (bytes.size() - 1) % (4 * together) != 0) {
    LogCorrupt(key);
    return {};
  }
  if (bytes[0] != type) {
    engine::Log::Error(key + " is not a " + name + " array");
    return {};
  }
  std::vector<float> values;
  for (size_t at = 1; at < bytes.size(); at += 4) values.push_back(std::bit_cast<float>(Take(bytes, at)));
  if (std::all_of(values.begin(), values.end(), [](float value) { return std::isfinite(value); }))
    return values;
  LogCorrupt(key);
  return {};
}
}  // namespace

void PrefArrays::SetBoolArray(const std::string& key, const std::vector<bool>& flags) {
  Bytes bytes{kBool};
  Put(bytes, uint32_t(flags.size()));
  bytes.resize(5 + (flags.size() + 7) / 8);
  for (size_t i = 0; i < flags.size(); ++i) bytes[5 + i / 8] |= flags[i] << i % 8;
  Preferences::SetString(key, ToBase64(bytes));
}

std::vector<bool> PrefArrays::GetBoolArray(const std::string& key) {
  if (!Preferences::HasKey(key)) return {};
  Bytes bytes = FromBase64(Preferences::GetString(key));
  constexpr uint32_t kMost = 1 << 20;
  if (bytes.size() < 5 || (bytes[0] == kBool && Take(bytes, 1) > kMost)) {
    LogCorrupt(key);
    return {};
  }
  if (bytes[0] != kBool) {
    engine::Log::Error(key + " is not a boolean array");
    return {};
  }
  std::vector<bool> flags(Take(bytes, 1));
  for (size_t i = 0; i < flags.size() && 5 + i / 8 < bytes.size(); ++i)
    flags[i] = bytes[5 + i / 8] >> i % 8 & 1;
  return flags;
}

void PrefArrays::SetFloatArray(const std::string& key, const std::vector<float>& values) {
  SetFloats(key, kFloat, values);
}
std::vector<float> PrefArrays::GetFloatArray(const std::string& key) {
  return GetFloats(key, kFloat, "Float", 1);
}

void PrefArrays::SetColor(const std::string& key, Color c) { SetFloatArray(key, {c.r, c.g, c.b, c.a}); }
Color PrefArrays::GetColor(const std::string& key) {
  auto values = GetFloatArray(key);
  if (values.size() < 4) return {0, 0, 0, 0};
  return {values[0], values[1], values[2], values[3]};
}

void PrefArrays::SetColorArray(const std::string& key, const std::vector<Color>& colors) {
  std::vector<float> values;
  for (auto& c : colors) values.insert(values.end(), {c.r, c.g, c.b, c.a});
  SetFloats(key, kColor, values);
}
std::vector<Color> PrefArrays::GetColorArray(const std::string& key) {
  auto values = GetFloats(key, kColor, "Color", 4);
  std::vector<Color> colors;
  for (size_t i = 0; i < values.size(); i += 4)
    colors.emplace_back(values[i], values[i + 1], values[i + 2], values[i + 3]);
  return colors;
}
}  // namespace game
