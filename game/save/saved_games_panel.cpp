#include "game/save/saved_games_panel.h"

#include "engine/core/clock.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/game_sounds.h"
#include "game/save/mv2_saved_game.h"
#include "game/save/saved_game_name.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"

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
  auto& colors = ColorsAndSprites::rewardFontColor;
  return {game.device,
          game.version.empty() ? "--" : "v" + game.version,
          GMS::FormatHours(game.timePlayed),
          game.level ? std::to_string(*game.level) : "--",
          amount(game.mvPoints, "points", ColorsAndSprites::mvPointColor),
          amount(game.money, "money", colors[0]),
          amount(game.token, "tokens", colors[1])};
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
  subscribe(Cloud::gameFetchDoneAction, [this](bool) {
    CurrentGameText();
    SavedGameText();
  });

  isInConflictMode = GMS::openSavedGamesConflict;
  object().rectangle->anchoredPosition =
      engine::Vec2(isInConflictMode ? GMS::zeroPosition : GMS::rightPanelPosition);
  Show(mainPanel);
  CurrentGameText();
  SavedGameText();
}

void SavedGamesPanel::Disabled() {
  for (auto& end : std::exchange(subscriptions, {})) end();
}

void SavedGamesPanel::Frame() {
  if (!isInConflictMode)
    GMS::TranslatePanel(object().rectangle, GMS::rightPanelPosition, GMS::zeroPosition, GMS::openSavedGames,
                        false, GMS::normalPanelSpeed);
  closeButton->SetActive(!GMS::openSavedGamesConflict);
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
  for (size_t i = 0; i < lines.size(); ++i) {
    currentGame[i]->text = lines[i];
    comparisonImages[i]->enabled = Cloud::thereIsAGameAlreadySaved && savedGame[i]->text != lines[i];
  }
}

void SavedGamesPanel::SavedGameText() {
  savedGameButton->SetActive(Cloud::thereIsAGameAlreadySaved);
  auto game = SavedGameName::Read(Cloud::savedGameDescription);
  auto lines = game && Cloud::thereIsAGameAlreadySaved ? Lines(*game)
                                                       : std::vector<std::string>(savedGame.size(), "--");
  for (size_t i = 0; i < lines.size(); ++i) savedGame[i]->text = lines[i];
  CurrentGameText();
}

// ---------------------------------------------------------------- the choice

// Who has no network any more is let out of a conflict, too. It will come back, and nothing is written
// before.
bool SavedGamesPanel::IsOnline() {
  GameSounds::EntrySound();
  if (GMS::internetConnection) return true;
  if (std::exchange(GMS::openSavedGamesConflict, false)) Close();
  Panels::connectionPanel.Show();
  return false;
}

void SavedGamesPanel::WantsToSaveGame() {
  if (!IsOnline()) return;
  isLoading = false;
  if (Cloud::gamesHaveBeenFetched && !Cloud::thereIsAGameAlreadySaved) return Start();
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
  Start();
}

void SavedGamesPanel::CancelLoadOrSave() {
  GameSounds::CancelSound();
  Show(mainPanel);
}

void SavedGamesPanel::Start() {
  isDone = false;
  successOrErrorMainText->text = Tr(isLoading ? "LoadingOperationText" : "SavingOperationText");
  Show(successOrErrorPanel);
  isLoading ? Cloud::inst->LoadGameButton() : Cloud::inst->SaveGameButton();
}

// ---------------------------------------------------------------- how it went

void SavedGamesPanel::SuccessOrError(bool wasLoading, bool hasError) {
  isDone = true;
  successOrErrorMainText->text =
      hasError
          ? Tr(wasLoading ? "LoadGameErrorText" : "SaveGameErrorText") + "\n" + Tr("GoogleDriveWarningText")
          : Tr(wasLoading ? "LoadGameSuccessfullyText" : "SavedGameSuccessfullyText");
  Show(successOrErrorPanel);
}

void SavedGamesPanel::SuccesOrErrorOperationDoneButton() {
  GameSounds::EntrySound();
  Show(mainPanel);
  SavedGameText();
  if (!isInConflictMode) return;
  // A game of an early version is written anew, under a name that tells more.
  if (Cloud::isSavedGameLowerThanVersion104) Cloud::inst->SaveGameButton();
  Close();
}

void SavedGamesPanel::CloseSavedGames() {
  if (GMS::openSavedGamesConflict) return;
  GameSounds::EntrySound();
  Close();
}

void SavedGamesPanel::Close() { Panels::DisableSavedGamesPanel(); }

}  // namespace game
