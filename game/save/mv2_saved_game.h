#pragma once
#include <string>
#include <vector>

#include "engine/core/behaviour.h"
#include "engine/core/event.h"

namespace game {
// Keeps the player's game in the cloud: one saved game for each account, written in the background when
// scenes change. Where the cloud has a game that was played longer than the one here, or that another device
// wrote, the player chooses; until then nothing is written.
class MV2SavedGame : public engine::Behaviour {
 public:
  inline static engine::Ref<MV2SavedGame> inst;

  // How it went; the text is the service's reason.
  inline static engine::Event<> savedGameDoneAction, loadGameDoneAction;
  inline static engine::Event<const std::string&> savedGameErrorAction, loadGameErrorAction;
  inline static engine::Event<bool> gameFetchDoneAction;  // whether there is one; not for an empty account

  inline static bool isSaving = false, saveGameDone = false;
  inline static bool isCheckingSavedGameInBackground = false;  // the cloud is asked what it has
  inline static bool fetchedGamesChecked = false;              // it has answered since the start
  // The last answer.
  inline static bool gamesHaveBeenFetched = false, thereIsAGameAlreadySaved = false;
  inline static bool isThereAConflictSavedGame = false;  // the player must choose
  inline static bool lastGameSavedHasAHigherVersion = false, lastGameSavedHasALowerVersion = false;
  inline static bool isSavedGameLowerThanVersion104 = false;
  inline static std::string savedGameDescription;  // the name of the game there

  inline static bool thereIsAnErrorFetchingTheSavedGame = false, thereIsAnErrorSavingTheSavedGame = false;
  inline static bool dontAskAgainForErrors = false;
  static std::string ErrorString();  // for the player

  void CheckForSavedGames();
  void SaveGameInBackground();
  void SaveGameButton();
  void LoadGameButton();

  void Created() override;

 private:
  inline static bool isBusy = false;  // one thing after the other
  inline static bool isLoading = false;
  static bool IsFree() { return !isBusy; }

  engine::Sequence FetchSavedGames();
  engine::Sequence AskForGames();
  static void Judge(std::vector<std::string> names);
  void SaveGameIfNoneIsFound();
  void StartSaving(bool isUnasked);
  engine::Sequence SavingSteps(std::string name, std::string bytes, bool isUnasked);
  engine::Sequence LoadingSteps();
  static bool ReadGameData(const std::string& bytes);  // false: they can't be used, and nothing has changed
};
}  // namespace game
