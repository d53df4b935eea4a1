#pragma once
#include <optional>
#include <string>

#include "engine/storage/preferences.h"
#include "game/state/numbered.h"
#include "game/state/pref_arrays.h"

namespace game {
struct Range {
  double least, most;
};

// A group of stored values is a function that visits its keys and fields, in order:
//   constexpr auto kLevel = [](auto each) { each("Xp", GMS::xp); each("Level", GMS::level); };
// kLevel(Store{}) writes them, kLevel(Restore{}) reads them back. A field has the range that the snapshot
// gives it (see MySaveData); only one that is not in the snapshot names a range here.
struct Store {
  std::string prefix;  // of all keys

  // Numbers are written with what is still owed to them.
  void operator()(const std::string& key, const int& field, std::optional<Range> = {}) const;
  void operator()(const std::string& key, const float& field, std::optional<Range> = {}) const;
  void operator()(const std::string& key, bool value) const;
  void operator()(const std::string& key, const std::string& value) const;
  void operator()(const std::string& key, engine::Color value) const;
  void operator()(const std::string& key, const Owned& value) const;
};

// Every key is read by itself: one that is missing or unreadable leaves its field as it is. A value that no
// play can have produced is mended in the store too, with a warning.
struct Restore {
  enum Mend { kClamp, kBuiltIn };  // For counts and sums, and for the values of a tune or a build.
  std::string prefix;
  Mend mend = kClamp;

  void operator()(const std::string& key, int& field, std::optional<Range> range = {}) const;
  void operator()(const std::string& key, float& field, std::optional<Range> range = {}) const;
  void operator()(const std::string& key, bool& field) const;
  void operator()(const std::string& key, std::string& field) const;
  void operator()(const std::string& key, engine::Color& field) const;
  void operator()(const std::string& key, Owned& field) const;

  // Reads a group and returns whether any key of it is stored.
  bool Group(auto group) const {
    bool isStored = false;
    group([&](const std::string& key, auto&&...) { isStored |= engine::Preferences::HasKey(prefix + key); });
    if (isStored) group(*this);
    return isStored;
  }
};
}  // namespace game
