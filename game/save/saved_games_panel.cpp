#include "game/save/saved_games_panel.h"

#include "engine/core/clock.h"
#include "engine/scene/scenes.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/game_sounds.h"
#include "game/save/mv2_saved_game.h"
#include "game/save/saved_game_name.h"
#include "game/services/path_text.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "platform/saved_games.h"

namespace game {
BEHAVIOUR(SavedGamesPanel, WantsToSaveGame, WantsToLoadGame, AcceptLoadOrSave, CancelLoadOrSave,
          SuccesOrErrorOperationDoneButton, CloseSavedGames)
using Cloud = MV2SavedGame;
using Panels = InstantiatePanel;

namespace {
constexpr float kRefreshTime = 1;  // seconds

std::vector<std::string> Lines(const SavedGameName& game) {
  auto amount = [](std::optional<int> number, const char* sprite, engine::Color color) {
    return GMS::ColorToHexForRichText(color) + "<sprite=" + sprite + ">" +
           (number ? GMS::CurrencyFormat(*number) : "--");
  };
  auto plain = [](std::optional<int> number) { return number ? std::to_string(*number) : "--"; };
  auto& colors = ColorsAndSprites::rewardFontColor;
  return {
      game.device,
      game.version.empty() ? Tr("Unknown") : "v" + game.version,
      GMS::FormatHours(game.timePlayed),
      plain(game.level),
      GMS::ColorToHexForRichText(ColorsAndSprites::mvPointColor) + "<sprite=points>" + plain(game.mvPoints),
      amount(game.money, "money", colors[0]),
      amount(game.token, "tokens", colors[1])};
}

std::string DateOf(const std::string& game) {
  std::time_t time = platform::SavedGames::Get().SavedAt(game);
  char text[32] = "";
  if (time != 0) std::strftime(text, sizeof text, "%d/%m/%Y, %H:%M", std::localtime(&time));
  return text;
}
}  // namespace

void SavedGamesPanel::Enabled() {
  auto subscribe = [this](auto& event, auto handler) {
    int id = event.Add(handler);
    subscriptions.push_back([&event, id] { event.Remove(id); });
  };
  subscribe(Cloud::savedGameDoneAction, [this] { SuccessOrError(false, false); });
  subscribe(Cloud::savedGameErrorAction, [this](auto&) { SuccessOrError(false, true); });
  subscribe(Cloud::loadGameDoneAction, [this] { SuccessOrError(true, false); });
  subscribe(Cloud::loadGameErrorAction, [this](auto&) { SuccessOrError(true, true); });
  subscribe(Cloud::gameFetchDoneAction, [this](bool) { SavedGameText(); });

  isInConflictMode = GMS::openSavedGamesConflict;
  object().rectangle->anchoredPosition =
      engine::Vec2(isInConflictMode ? GMS::zeroPosition : GMS::rightPanelPosition);
  EnableMainPanel();
  SavedGameText();
}

void SavedGamesPanel::Titles() {
  mainText->text = Tr("SavedGamesConflictMainText") + " " + Tr("GoogleDriveWarningText");
  tierText->text = Tr("GoogleDriveTitleText", {PathText(platform::SavedGames::Folder())});
  timePlayedTitleText->text = Tr("MaxTimePlayedTitleText") + GMS::SpecUnitString(" h:m:s");
}

void SavedGamesPanel::Disabled() {
  for (auto& end : std::exchange(subscriptions, {})) end();
}

void SavedGamesPanel::Frame() {
  if (!isInConflictMode)
    GMS::TranslatePanel(object().rectangle, GMS::rightPanelPosition, GMS::zeroPosition, GMS::openSavedGames,
                        false, GMS::normalPanelSpeed);
  closeButton->SetActive(CanBeClosed());
  successOrErrorButton->SetActive(isDone && !Cloud::isCheckingSavedGameInBackground);
  updateTimer -= engine::Clock::deltaTime;
  if (updateTimer > 0) return;
  updateTimer = kRefreshTime;
  CurrentGameText();
}

void SavedGamesPanel::Show(const Wired<Object>& panel) {
  if (panel->activeSelf()) return;
  for (auto* each : {&mainPanel, &warningPanel, &successOrErrorPanel}) (*each)->SetActive(each == &panel);
  if (auto entrance = panel->Get<engine::Animator>()) entrance->Play();
}

// ---------------------------------------------------------------- the two games

void SavedGamesPanel::CurrentGameText() {
  auto game = SavedGameName::Read(SavedGameName::OfThisGame());
  if (!game) return;
  auto lines = Lines(*game);
  for (size_t i = 0; i < lines.size(); ++i) currentGame[i]->text = lines[i];
  GameComparison();
}

// After a failed fetch the column keeps what was known.
void SavedGamesPanel::SavedGameText() {
  savedGameButton->SetActive(Cloud::thereIsAGameAlreadySaved);
  auto game = SavedGameName::Read(Cloud::savedGameDescription);
  auto lines = game ? Lines(*game) : std::vector<std::string>(savedGame.size(), "--");
  for (size_t i = 0; i < lines.size(); ++i) savedGame[i]->text = lines[i];
  savedGameDate->text = DateOf(Cloud::savedGameDescription);
  CurrentGameText();
}

// Marks the lines that differ, and frames the button of the game that was played longer.
void SavedGamesPanel::GameComparison() {
  bool hasBoth = Cloud::thereIsAGameAlreadySaved;
  for (size_t i = 0; i < savedGame.size(); ++i)
    comparisonImages[i]->enabled = hasBoth && savedGame[i]->text != currentGame[i]->text;
  bool isSavedAhead = hasBoth && GMS::totalTimePlayedFromSavedGame > GMS::totalTimePlayed;
  GMS::SetActiveSafe(currentIsAhead, !isSavedAhead);
  GMS::SetActiveSafe(savedIsAhead, isSavedAhead);
}

// ---------------------------------------------------------------- the choice

bool SavedGamesPanel::IsOnline() {
  GameSounds::EntrySound();
  if (GMS::internetConnection) return true;
  Panels::connectionPanel.Show();
  return false;
}

void SavedGamesPanel::WantsToSaveGame() {
  if (!IsOnline()) return;
  isLoading = false;
  if (Cloud::gamesHaveBeenFetched && !Cloud::thereIsAGameAlreadySaved) return SaveGame();
  Confirm("OverwriteWarningText", "OverwriteButtonText");
}

void SavedGamesPanel::WantsToLoadGame() {
  if (!IsOnline()) return;
  isLoading = true;
  Confirm("LoadingWarningText", "LoadGameButtonText");
}

void SavedGamesPanel::Confirm(const char* question, const char* answer) {
  const char* warning = isLoading && Cloud::lastGameSavedHasALowerVersion
                            ? "LoadSavedGameLowerVersionWarningText"
                        : !Cloud::lastGameSavedHasAHigherVersion ? ""
                        : isLoading                              ? "LoadSavedGameHigherVersionWarningText"
                                                                 : "SaveGameLowerVersionWarningText";
  warningMainText->SetKey(question);
  acceptButton->SetKey(answer);
  warningVersionText->SetKey(warning);
  Show(warningPanel);
}

void SavedGamesPanel::AcceptLoadOrSave() {
  GameSounds::EntrySound();
  isLoading ? LoadGame() : SaveGame();
}

void SavedGamesPanel::CancelLoadOrSave() {
  GameSounds::CancelSound();
  EnableMainPanel();
}

void SavedGamesPanel::SaveGame() {
  WaitForCallback();
  Cloud::inst->SaveGameButton();
}

void SavedGamesPanel::LoadGame() {
  WaitForCallback();
  Cloud::inst->LoadGameButton();
}

void SavedGamesPanel::WaitForCallback() {
  isDone = false;
  successOrErrorMainText->text = Tr(isLoading ? "LoadingOperationText" : "SavingOperationText");
  Show(successOrErrorPanel);
}

// ---------------------------------------------------------------- the result

void SavedGamesPanel::SuccessOrError(bool wasLoading, bool hasError) {
  isDone = true;
  hasLoaded |= wasLoading && !hasError;
  successOrErrorMainText->text =
      hasError
          ? Tr(wasLoading ? "LoadGameErrorText" : "SaveGameErrorText") + "\n" + Tr("GoogleDriveWarningText")
          : Tr(wasLoading ? "LoadGameSuccessfullyText" : "SavedGameSuccessfullyText");
  Show(successOrErrorPanel);
}

void SavedGamesPanel::SuccesOrErrorOperationDoneButton() {
  GameSounds::EntrySound();
  EnableMainPanel();
  SavedGameText();
  if (!isInConflictMode) return;
  // A game of an early version is written anew, under a name that tells more.
  if (Cloud::isSavedGameLowerThanVersion104) Cloud::inst->SaveGameButton();
  Close();
}

// A player who is offline is let out of a conflict. It will come back, and nothing is written before.
bool SavedGamesPanel::CanBeClosed() { return !GMS::openSavedGamesConflict || !GMS::internetConnection; }

void SavedGamesPanel::CloseSavedGames() {
  if (!CanBeClosed()) return;
  GMS::openSavedGamesConflict = false;
  GameSounds::EntrySound();
  Close();
}

// After a load the screen is made anew, so nothing on it is left of the old game.
void SavedGamesPanel::Close() {
  Panels::DisableSavedGamesPanel();
  if (hasLoaded) engine::Scenes::Load(GMS::sceneName);
}

}  // namespace game
