#pragma once
#include <string>

#include "engine/core/behaviour.h"

namespace game {
// Games saved in the cloud.
class MV2SavedGame : public engine::Behaviour {
 public:
  inline static engine::Ref<MV2SavedGame> inst;
  inline static bool dontAskAgainForErrors = false;
  inline static bool isSaving = false, saveGameDone = false, isThereAConflictSavedGame = false;
  inline static bool thereIsAnErrorFetchingTheSavedGame = false, thereIsAnErrorSavingTheSavedGame = false;
  static std::string ErrorString() { return ""; }  // what went wrong, for the player
  void CheckForSavedGames() {}
  void SaveGameInBackground() {}
};
}  // namespace game
