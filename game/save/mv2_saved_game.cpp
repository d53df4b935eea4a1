#include "game/save/mv2_saved_game.h"

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/storage/preferences.h"
#include "game/save/save_and_load_script.h"
#include "game/save/saved_game_name.h"
#include "game/save/snapshot_encoding.h"
#include "game/services/mv2_achievements_and_leaderboards.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "platform/account.h"
#include "platform/game_services.h"
#include "platform/saved_games.h"

namespace game {
using namespace engine;
using platform::SavedGames;
BEHAVIOUR(MV2SavedGame)

namespace {
constexpr float kPatience = 20;  // seconds

// The names of the shared account's game that this device wrote or loaded last, and of the one that it is
// writing, which is there before this device hears so.
constexpr const char *kOwnGame = "LastSavedGameName", *kGameInWriting = "SavedGameInWriting";

// Set after damage, when the game on this device may be less than the saved one, until the player has chosen.
constexpr const char* kInDoubt = "SavedGameInDoubt";

// Whether only the player can say which of the two games goes on.
bool MustAsk(const std::string& name) {
  return Preferences::HasKey(kInDoubt) ||
         (platform::Account::IsShared() && name != Preferences::GetString(kOwnGame) &&
          name != Preferences::GetString(kGameInWriting));
}

// However the game ends meanwhile, the device must not seem to be behind its own saved game, nor to find a
// stranger's. So it stores first what that game will be known by.
void PrepareToWrite(const std::string& name) {
  if (platform::Account::IsShared()) Preferences::SetString(kGameInWriting, name);
  GMS::SavePlayTimeSoFar();
  Preferences::Flush();
}

void RememberAsOwn(const std::string& name) {
  if (platform::Account::IsShared()) Preferences::SetString(kOwnGame, name);
  Preferences::DeleteKey(kInDoubt);
  GMS::SavePlayTimeSoFar();
}

// Sets a flag for its own lifetime, so the flag is also cleared when a sequence ends early.
struct Flag {
  explicit Flag(bool& flag) : flag(flag) { flag = true; }
  ~Flag() { flag = false; }
  bool& flag;
};

// Waits for an answer, but not for ever.
Wait Arrived(SavedGames::Coming answer) {
  double end = Clock::unscaledTime + kPatience;
  return Until([answer, end] { return answer->isDone || Clock::unscaledTime > end; });
}
// Returns the error, or an empty text on success.
std::string Failure(const SavedGames::Coming& answer) { return answer->isDone ? answer->error : "no answer"; }
}  // namespace

void MV2SavedGame::Created() {
  inst = this;
  if (Preferences::WasDamaged()) Preferences::SetInt(kInDoubt, 1);
}

std::string MV2SavedGame::ErrorString() {
  const char* what = thereIsAnErrorSavingTheSavedGame     ? "SaveGameErrorText"
                     : thereIsAnErrorFetchingTheSavedGame ? "ErrorFetchingGamesText"
                                                          : nullptr;
  return what ? Tr(what) + "\n" + Tr("GoogleDriveWarningText") : "";
}

// ---------------------------------------------------------------- what the cloud has

void MV2SavedGame::CheckForSavedGames() {
  if (IsEnabled() && !isCheckingSavedGameInBackground) Run(FetchSavedGames());
}

Sequence MV2SavedGame::FetchSavedGames() {
  Flag isChecking(isCheckingSavedGameInBackground);
  gamesHaveBeenFetched = thereIsAGameAlreadySaved = false;
  co_await Until(IsFree);
  Flag isWorking(isBusy);
  co_await AskForGames();
  if (gamesHaveBeenFetched) MV2AchievementsAndLeaderboards::SubmitScore();
  SaveGameIfNoneIsFound();
}

void MV2SavedGame::SaveGameIfNoneIsFound() {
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

// The game that was played longest stands for the account. The others go, unless the player would be asked
// about them: such a game is only ever replaced by his choice.
void MV2SavedGame::Judge(std::vector<std::string> names) {
  std::erase_if(names, [](auto& name) { return !SavedGameName::Read(name); });
  if (names.empty()) return;
  savedGameDescription =
      *std::ranges::max_element(names, {}, [](auto& name) { return SavedGameName::Read(name)->timePlayed; });
  auto game = *SavedGameName::Read(savedGameDescription);
  // The device may have lost its power before it heard that this game had arrived.
  if (savedGameDescription == Preferences::GetString(kGameInWriting))
    Preferences::SetString(kOwnGame, savedGameDescription);
  thereIsAGameAlreadySaved = true;
  isSavedGameLowerThanVersion104 = game.version.empty();
  float version = isSavedGameLowerThanVersion104 ? 0 : std::stof(game.version);
  lastGameSavedHasAHigherVersion = version > GMS::versionNumber;
  lastGameSavedHasALowerVersion = version < GMS::versionNumber;
  GMS::totalTimePlayedFromSavedGame = game.timePlayed;
  isThereAConflictSavedGame = GMS::openSavedGamesConflict = isSavedGameLowerThanVersion104 ||
                                                            GMS::totalTimePlayed + 1 < game.timePlayed ||
                                                            MustAsk(savedGameDescription);
  gameFetchDoneAction.Raise(true);
  for (auto& name : names)
    if (name != savedGameDescription && !MustAsk(name)) SavedGames::Get().Delete(name);
}

// ---------------------------------------------------------------- saving

void MV2SavedGame::SaveGameInBackground() {
  if (!platform::GameServices::Get().IsReady() || !GMS::playerLoginSucceeded || GMS::openSavedGamesConflict)
    return;
  if (GMS::applicationWentOutAndPaused) {
    Log::Info("will check save game cause application went out of focus");
    return CheckForSavedGames();
  }
  Log::Info("Save game in background");
  StartSaving(true);
}

void MV2SavedGame::SaveGameButton() { StartSaving(false); }

void MV2SavedGame::StartSaving(bool isUnasked) {
  if (isSaving && isUnasked) return;  // What the player asks for waits its turn.
  saveGameDone = false;
  auto bytes = SnapshotEncoding::Encode(SaveAndLoadScript::SaveGame());
  Run(SavingSteps(SavedGameName::OfThisGame(), std::move(bytes), isUnasked));
}

// Another device may have saved meanwhile, so a save that the player didn't ask for looks first. The old game
// goes only when the new one is safe.
Sequence MV2SavedGame::SavingSteps(std::string name, std::string bytes, bool isUnasked) {
  Flag saving(isSaving);
  co_await Until(IsFree);
  Flag isWorking(isBusy);
  if (isUnasked) {
    co_await AskForGames();
    if (!gamesHaveBeenFetched || isThereAConflictSavedGame) co_return;
  }
  co_await OpenSavedGame(name);
  if (gameIsOpen) co_await WriteSavedGame(name, bytes);
  if (!isUnasked) MV2AchievementsAndLeaderboards::SubmitScore();
}

Sequence MV2SavedGame::OpenSavedGame(std::string name) {
  gameIsOpen = false;
  auto answer = SavedGames::Get().Open(name);
  co_await Arrived(answer);
  auto failure = Failure(answer);
  gameIsOpen = failure.empty();
  if (!gameIsOpen) SavingFailed("Open saved game failed with error: " + failure);
}

Sequence MV2SavedGame::WriteSavedGame(std::string name, std::string bytes) {
  if (!SavedGames::Get().IsOpen(name))
    co_return SavingFailed("Trying to Save = You must open the saved game before writing to it.");
  PrepareToWrite(name);
  auto answer = SavedGames::Get().Write(name, bytes);
  co_await Arrived(answer);
  if (auto failure = Failure(answer); !failure.empty())
    co_return SavingFailed("Writing saved game data failed with error: ", failure);
  GMS::openSavedGamesConflict = false;
  if (!savedGameDescription.empty() && savedGameDescription != name)
    SavedGames::Get().Delete(savedGameDescription);
  RememberAsOwn(savedGameDescription = name);
  saveGameDone = true;
  savedGameDoneAction.Raise();
  co_await AskForGames();
}

void MV2SavedGame::SavingFailed(const std::string& reason, const std::string& error) {
  GMS::openSavedGamesConflict = false;
  thereIsAnErrorSavingTheSavedGame = true;  // A load comes here too if its game can't be opened.
  Log::Warning(reason + error);
  savedGameErrorAction.Raise(error);
}

// ---------------------------------------------------------------- loading

void MV2SavedGame::LoadGameButton() {
  if (!isLoading) Run(LoadingSteps());
}

bool MV2SavedGame::ReadGameData(const std::string& bytes) {
  if (bytes.empty()) Log::Info("The saved game has no data!");
  auto data = SnapshotEncoding::Decode(bytes);
  return data && SaveAndLoadScript::LoadGame(*data);
}

Sequence MV2SavedGame::LoadingSteps() {
  Flag loading(isLoading);
  co_await Until(IsFree);
  Flag isWorking(isBusy);
  co_await OpenSavedGame(savedGameDescription);
  if (!gameIsOpen) co_return Log::Info("Open game has been done but game is Not open");
  co_await ReadSavedGame(savedGameDescription);
  MV2AchievementsAndLeaderboards::SubmitScore();
}

Sequence MV2SavedGame::ReadSavedGame(std::string name) {
  if (!SavedGames::Get().IsOpen(name))
    co_return LoadingFailed("Trying to Load = You must open the saved game before reading its data.");
  auto answer = SavedGames::Get().Read(name);
  co_await Arrived(answer);
  auto failure = Failure(answer);
  GMS::openSavedGamesConflict = false;
  if (failure.empty() && !ReadGameData(answer->bytes)) failure = "damaged";
  if (!failure.empty()) co_return LoadingFailed("Reading saved game data failed with error: ", failure);
  RememberAsOwn(name);
  loadGameDoneAction.Raise();
  co_await AskForGames();
}

void MV2SavedGame::LoadingFailed(const std::string& reason, const std::string& error) {
  GMS::openSavedGamesConflict = false;
  Log::Warning(reason + error);
  loadGameErrorAction.Raise(error);
}
}  // namespace game
