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

  // Raised when a save or a load ends. The error events pass the service's error text.
  inline static engine::Event<> savedGameDoneAction, loadGameDoneAction;
  inline static engine::Event<const std::string&> savedGameErrorAction, loadGameErrorAction;
  inline static engine::Event<bool>
      gameFetchDoneAction;  // Passes false on an error. Not raised for an empty account.

  inline static bool isSaving = false, saveGameDone = false;
  inline static bool gameIsOpen = false;                       // The last request to open a game succeeded.
  inline static bool isCheckingSavedGameInBackground = false;  // A fetch is running.
  inline static bool fetchedGamesChecked = false;              // A fetch has completed in this run.
  // The result of the last fetch.
  inline static bool gamesHaveBeenFetched = false, thereIsAGameAlreadySaved = false;
  inline static bool isThereAConflictSavedGame = false;  // the player must choose
  inline static bool lastGameSavedHasAHigherVersion = false, lastGameSavedHasALowerVersion = false;
  inline static bool isSavedGameLowerThanVersion104 = false;
  inline static std::string savedGameDescription;  // The name of the saved game in the cloud.

  inline static bool thereIsAnErrorFetchingTheSavedGame = false, thereIsAnErrorSavingTheSavedGame = false;
  inline static bool dontAskAgainForErrors = false;
  static std::string ErrorString();  // Returns the translated error message.

  void CheckForSavedGames();
  void FetchAllSavedGamesButton() { CheckForSavedGames(); }
  void SaveGameInBackground();
  void SaveGameButton();
  void LoadGameButton();

  void Created() override;

 private:
  inline static bool isBusy = false;  // Only one fetch, save or load runs at a time.
  inline static bool isLoading = false;
  static bool IsFree() { return !isBusy; }

  engine::Sequence FetchSavedGames();
  engine::Sequence AskForGames();
  static void Judge(std::vector<std::string> names);
  void SaveGameIfNoneIsFound();
  void StartSaving(bool isUnasked);
  engine::Sequence SavingSteps(std::string name, std::string bytes, bool isUnasked);
  engine::Sequence LoadingSteps();
  engine::Sequence OpenSavedGame(std::string name);
  engine::Sequence WriteSavedGame(std::string name, std::string bytes);
  engine::Sequence ReadSavedGame(std::string name);
  static void SavingFailed(const std::string& reason, const std::string& error = "");
  static void LoadingFailed(const std::string& reason, const std::string& error = "");
  // Returns false and changes nothing if the bytes are invalid.
  static bool ReadGameData(const std::string& bytes);
};
}  // namespace game
