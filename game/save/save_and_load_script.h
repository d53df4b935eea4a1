#pragma once
#include "game/save/my_save_data.h"

namespace game {
// Takes the player's game into a record and brings it back.
struct SaveAndLoadScript {
  inline static float version = 1.03f;  // that wrote the game loaded last

  static MySaveData SaveGame();  // the cars as they were stored last, without changes still in the making
  // The whole game, also in the preferences; false, and nothing has changed, if the game can't use it.
  static bool LoadGame(const MySaveData& data);

  // What the player sees after it.
  static void HandleLoadedTutorials();
  static void RefreshSceneAndPanels();
};
}  // namespace game
