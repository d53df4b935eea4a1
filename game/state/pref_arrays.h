#pragma once
#include <string>
#include <vector>

#include "engine/core/math.h"

namespace game {
// Arrays and colours in the preferences: a type code and the values, encoded as Base64. An unreadable
// entry is logged and reads as empty.
struct PrefArrays {
  static void SetBoolArray(const std::string& key, const std::vector<bool>& flags);
  static std::vector<bool> GetBoolArray(const std::string& key);
  static void SetFloatArray(const std::string& key, const std::vector<float>& values);
  static std::vector<float> GetFloatArray(const std::string& key);
  static void SetColor(const std::string& key, engine::Color color);
  static engine::Color GetColor(const std::string& key);  // a missing one is transparent black
  static void SetColorArray(const std::string& key, const std::vector<engine::Color>& colors);
  static std::vector<engine::Color> GetColorArray(const std::string& key);
};
}  // namespace game
