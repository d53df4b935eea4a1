#pragma once
#include "game/save/my_save_data.h"

namespace game {
// Copies the game state into a snapshot and restores it from one.
struct SaveAndLoadScript {
  inline static float version = 1.03f;  // The version that wrote the last loaded game.

  static MySaveData SaveGame();  // Takes the cars as last stored, without unpaid changes.
  // Restores and stores the whole game. Returns false and changes nothing if the snapshot is invalid.
  static bool LoadGame(const MySaveData& data);

  // These update the screen after a load.
  static void HandleLoadedTutorials();
  static void RefreshSceneAndPanels();
};
}  // namespace game
