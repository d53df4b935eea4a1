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
    kVisited = 4,  // The screens that the player has visited.
    kMecano = 8,
    kTune = 16,
    kGarage = 32,
    kBodyShop = 64,
    kRace = 128,
    kStory = 256  // The manager's later dialogs.
  };
  struct Field {
    Group group;
    const char* key;           // The preference key, or null if there is none.
    const char* snapshotName;  // Null if the snapshot doesn't have it.
    std::variant<bool*, int*> place;
    int initial = 0;                // The value in a new snapshot and after a reset.
    std::optional<int> known = {};  // The value that Know gives it.
  };
  static const std::vector<Field>& Fields();

  static void Save(unsigned groups);
  static void Load();
  static void Reset();  // All of them start over, and that is saved.
  // When the game starts directly in a scene, marks each tutorial without saved progress as done.
  static void Know();
};
}  // namespace game
