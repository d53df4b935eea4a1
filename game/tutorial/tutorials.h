#pragma once
#include <optional>
#include <variant>
#include <vector>

namespace game {
// The player's progress in the tutorials, as the preferences and the snapshot keep it.
struct Tutorials {
  // The fields of a group are saved together.
  enum Group : unsigned {
    kNone = 0,
    kHome = 1,
    kMainMenu = 2,
    kVisited = 4,  // the screens that the player has been to
    kMecano = 8,
    kTune = 16,
    kGarage = 32,
    kBodyShop = 64,
    kRace = 128,
    kStory = 256  // the manager's later scenes
  };
  struct Field {
    Group group;
    const char* key;           // in the preferences; null if it isn't kept there
    const char* snapshotName;  // null if the snapshot doesn't have it
    std::variant<bool*, int*> place;
    int initial = 0;                // in a new snapshot, and after a reset
    std::optional<int> known = {};  // the value that Know gives it
  };
  static const std::vector<Field>& Fields();

  static void Save(unsigned groups);
  static void Load();
  static void Reset();  // All of them start over, and that is saved.
  // A game that starts straight in some scene skips the tutorials, except those whose progress is stored.
  static void Know();
};
}  // namespace game
