#include "game/save/mv2_saved_game.h"

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "game/save/save_and_load_script.h"
#include "game/save/saved_game_name.h"
#include "game/save/snapshot_encoding.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "platform/game_services.h"
#include "platform/saved_games.h"

namespace game {
using namespace engine;
using platform::SavedGames;
BEHAVIOUR(MV2SavedGame)

namespace {
constexpr float kPatience = 20;  // seconds

// Set for as long as it lives, also when something goes wrong.
struct Flag {
  explicit Flag(bool& flag) : flag(flag) { flag = true; }
  ~Flag() { flag = false; }
  bool& flag;
};

// Waits for an answer, but not for ever.
Wait Arrived(SavedGames::Coming answer) {
  double end = Clock::time + kPatience;
  return Until([answer, end] { return answer->isDone || Clock::time > end; });
}
// Why it failed; "": it didn't.
std::string Failure(const SavedGames::Coming& answer) { return answer->isDone ? answer->error : "no answer"; }
}  // namespace

void MV2SavedGame::Created() { inst = this; }

std::string MV2SavedGame::ErrorString() {
  const char* what = thereIsAnErrorSavingTheSavedGame     ? "SaveGameErrorText"
                     : thereIsAnErrorFetchingTheSavedGame ? "ErrorFetchingGamesText"
                                                          : nullptr;
  return what ? Tr(what) + "\n" + Tr("GoogleDriveWarningText") : "";
}

// ---------------------------------------------------------------- what the cloud has

void MV2SavedGame::CheckForSavedGames() {
  if (!isCheckingSavedGameInBackground) Run(Fetch());
}

Sequence MV2SavedGame::Fetch() {
  Flag isChecking(isCheckingSavedGameInBackground);
  gamesHaveBeenFetched = thereIsAGameAlreadySaved = false;
  co_await Until(IsFree);
  Flag isWorking(isBusy);
  co_await AskForGames();
  if (gamesHaveBeenFetched && !thereIsAGameAlreadySaved) {
    Log::Info("no save game found, we are going to create one now");
    SaveGameButton();
  }
}

Sequence MV2SavedGame::AskForGames() {
  Flag isChecking(isCheckingSavedGameInBackground);
  gamesHaveBeenFetched = isThereAConflictSavedGame = thereIsAGameAlreadySaved =
      thereIsAnErrorFetchingTheSavedGame = isSavedGameLowerThanVersion104 = lastGameSavedHasAHigherVersion =
          lastGameSavedHasALowerVersion = thereIsAnErrorSavingTheSavedGame = false;
  auto answer = SavedGames::Get().List();
  co_await Arrived(answer);
  fetchedGamesChecked = true;
  GMS::applicationWentOutAndPaused = false;
  if (auto failure = Failure(answer); !failure.empty()) {
    thereIsAnErrorFetchingTheSavedGame = true;
    Log::Warning("Fetching saved games failed with error " + failure);
    gameFetchDoneAction.Raise(false);
  } else {
    gamesHaveBeenFetched = true;
    Judge(answer->names);
  }
}

// Only the newest game stays in the account.
void MV2SavedGame::Judge(const std::vector<std::string>& names) {
  for (auto& name : names) {
    auto game = SavedGameName::Read(name);
    if (!game) continue;
    if (thereIsAGameAlreadySaved) {
      SavedGames::Get().Delete(name);
      continue;
    }
    thereIsAGameAlreadySaved = true;
    savedGameDescription = name;
    isSavedGameLowerThanVersion104 = game->version.empty();
    float version = isSavedGameLowerThanVersion104 ? 0 : std::stof(game->version);
    lastGameSavedHasAHigherVersion = version > GMS::versionNumber;
    lastGameSavedHasALowerVersion = version < GMS::versionNumber;
    GMS::totalTimePlayedFromSavedGame = game->timePlayed;
    isThereAConflictSavedGame = GMS::openSavedGamesConflict =
        isSavedGameLowerThanVersion104 || GMS::totalTimePlayed + 1 < game->timePlayed;
  }
  if (thereIsAGameAlreadySaved) gameFetchDoneAction.Raise(true);
}

// ---------------------------------------------------------------- saving

void MV2SavedGame::SaveGameInBackground() {
  if (!platform::GameServices::Get().IsReady() || !GMS::playerLoginSucceeded || GMS::openSavedGamesConflict)
    return;
  if (thereIsAGameAlreadySaved && !isThereAConflictSavedGame && !GMS::applicationWentOutAndPaused)
    SaveGameButton();
  else
    CheckForSavedGames();
}

void MV2SavedGame::SaveGameButton() {
  if (isSaving) return;
  saveGameDone = false;
  Run(Save(SavedGameName::OfThisGame(), SnapshotEncoding::Encode(SaveAndLoadScript::SaveGame())));
}

// The old game goes only when the new one is safe.
Sequence MV2SavedGame::Save(std::string name, std::string bytes) {
  Flag saving(isSaving);
  co_await Until(IsFree);
  Flag isWorking(isBusy);
  auto answer = SavedGames::Get().Write(name, bytes);
  co_await Arrived(answer);
  auto failure = Failure(answer);
  GMS::openSavedGamesConflict = false;
  if (failure.empty()) {
    if (!savedGameDescription.empty() && savedGameDescription != name)
      SavedGames::Get().Delete(savedGameDescription);
    savedGameDescription = name;
    saveGameDone = true;
    savedGameDoneAction.Raise();
    co_await AskForGames();
  } else {
    thereIsAnErrorSavingTheSavedGame = true;
    Log::Warning("Writing saved game data failed with error: " + failure);
    savedGameErrorAction.Raise(failure);
  }
}

// ---------------------------------------------------------------- loading

void MV2SavedGame::LoadGameButton() {
  if (!isLoading) Run(Load());
}

Sequence MV2SavedGame::Load() {
  Flag loading(isLoading);
  co_await Until(IsFree);
  Flag isWorking(isBusy);
  auto answer = SavedGames::Get().Read(savedGameDescription);
  co_await Arrived(answer);
  auto failure = Failure(answer);
  GMS::openSavedGamesConflict = false;
  if (failure.empty()) {
    auto data = SnapshotEncoding::Decode(answer->bytes);
    if (!data || !SaveAndLoadScript::LoadGame(*data)) failure = "damaged";
  }
  if (failure.empty()) {
    loadGameDoneAction.Raise();
    co_await AskForGames();
  } else {
    Log::Warning("Reading saved game data failed with error: " + failure);
    loadGameErrorAction.Raise(failure);
  }
}
}  // namespace game
