#pragma once
#include <algorithm>
#include <string>

#include "engine/storage/preferences.h"
#include "game/state/numbered.h"
#include "game/state/pref_arrays.h"

namespace game {
// A group of stored values is a function that goes through its keys and fields, in order:
//   constexpr auto kLevel = [](auto each) { each("Xp", GMS::xp); each("Level", GMS::level, 0); };
// kLevel(Store{}) writes them, kLevel(Restore{}) reads them back.
struct Store {
  std::string prefix;  // of all keys

  void operator()(const std::string& key, int value, int = 0, int = 0) const {
    engine::Preferences::SetInt(prefix + key, value);
  }
  void operator()(const std::string& key, float value) const {
    engine::Preferences::SetFloat(prefix + key, value);
  }
  void operator()(const std::string& key, bool value) const {
    engine::Preferences::SetInt(prefix + key, value);
  }
  void operator()(const std::string& key, const std::string& value) const {
    engine::Preferences::SetString(prefix + key, value);
  }
  void operator()(const std::string& key, engine::Color value) const {
    PrefArrays::SetColor(prefix + key, value);
  }
  void operator()(const std::string& key, const Owned& value) const {
    PrefArrays::SetBoolArray(prefix + key, std::vector<bool>(value.begin(), value.end()));
  }
};

// A missing value reads as 0, unless the group keeps what it has. A whole number that the game can't use is
// brought into its range, a text of another kind or an unreadable array changes nothing.
struct Restore {
  std::string prefix;
  bool keeps = false;

  bool IsMissing(const std::string& key) const { return !engine::Preferences::HasKey(prefix + key); }
  void operator()(const std::string& key, int& field, int least = -2147483647 - 1,
                  int most = 2147483647) const {
    int value = IsMissing(key) && !keeps ? 0 : engine::Preferences::GetInt(prefix + key, field);
    field = std::clamp(value, least, most);
  }
  void operator()(const std::string& key, float& field) const {
    field = IsMissing(key) && !keeps ? 0 : engine::Preferences::GetFloat(prefix + key, field);
  }
  void operator()(const std::string& key, bool& field) const {
    field = engine::Preferences::GetInt(prefix + key, keeps && field) == 1;
  }
  void operator()(const std::string& key, std::string& field) const {
    field = IsMissing(key) && !keeps ? "" : engine::Preferences::GetString(prefix + key, field);
  }
  void operator()(const std::string& key, engine::Color& field) const {
    if (!IsMissing(key) || !keeps) field = PrefArrays::GetColor(prefix + key);
  }
  void operator()(const std::string& key, Owned& field) const {
    auto stored = PrefArrays::GetBoolArray(prefix + key);
    if (stored.empty()) return;
    stored.resize(field.size());
    std::copy(stored.begin(), stored.end(), field.begin());
  }
};
}  // namespace game
