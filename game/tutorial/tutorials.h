#pragma once
#include <optional>
#include <variant>
#include <vector>

#include "game/state/stored.h"

namespace game {
// The player's progress in the tutorials, as the preferences and the snapshot keep it.
struct Tutorials {
  struct Field {
    Stored::Group group;
    const char* key;           // The preference key, or null if there is none.
    const char* snapshotName;  // Null if the snapshot doesn't have it.
    std::variant<bool*, int*> place;
    int initial = 0;                // The value in a new snapshot and after a reset.
    std::optional<int> known = {};  // The value that Know gives it.
  };
  static const std::vector<Field>& Fields();

  static void Load();
  // The player has used that control or screen himself, so no hint needs to show it any more.
  static void Found(bool& hint);
  static void Reset();  // All of them start over, and that is saved.
  // When the game starts directly in a scene, marks each tutorial without saved progress as done.
  static void Know();
};
}  // namespace game
