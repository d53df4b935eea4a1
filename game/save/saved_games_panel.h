#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "game/wired.h"

namespace game {

// The game on this device and the one in the cloud side by side; the player keeps one of them. In a conflict
// he can't leave it without a choice.
class SavedGamesPanel : public engine::Behaviour {
 public:
  inline static engine::Ref<SavedGamesPanel> inst;

  void WantsToSaveGame();
  void WantsToLoadGame();
  void AcceptLoadOrSave();
  void CancelLoadOrSave();
  void SuccesOrErrorOperationDoneButton();
  void CloseSavedGames();

  void Created() override { inst = this; }
  void Enabled() override;
  void Refreshed() override { Titles(); }
  void Disabled() override;
  void Frame() override;

 private:
  using Object = engine::Object;
  using Text = engine::Text;

  // One of these is shown: the two games, the confirmation, or the result.
  Wired<Object> mainPanel{this, "mainPanel"}, warningPanel{this, "warningPanel"},
      successOrErrorPanel{this, "successOrErrorPanel"};
  // By line: device, version, time played, level, ranked points, money, tokens.
  engine::WiredList<Text> currentGame{this, "currentLine"}, savedGame{this, "savedLine"};
  engine::WiredList<engine::Image> comparisonImages{this, "lineDiffers"};
  Wired<Text> savedGameDate{this, "savedGameDate"};
  Wired<Object> savedGameButton{this, "savedGameButton"}, closeButton{this, "CloseSavedGames"};
  Wired<Text> warningMainText{this, "warningMainText"}, warningVersionText{this, "warningVersionText"},
      acceptButton{this, "SavedGamesAccept"};
  Wired<Text> mainText{this, "savedGamesMainText"}, tierText{this, "tierText"},
      timePlayedTitleText{this, "lineTitle2"};
  Wired<Object> currentIsAhead{this, "currentIsAhead"}, savedIsAhead{this, "savedIsAhead"};
  Wired<Text> successOrErrorMainText{this, "successOrErrorMainText"};
  Wired<Object> successOrErrorButton{this, "SavedGamesDone"};

  bool isInConflictMode = false;
  bool isLoading = false;  // the cloud's game was chosen
  bool isDone = false;
  bool hasLoaded = false;
  float updateTimer = 0;
  std::vector<std::function<void()>> subscriptions;  // Calling one unsubscribes its handler.

  void Show(const Wired<Object>& panel);
  void CurrentGameText();
  void SavedGameText();
  bool IsOnline();
  void Confirm(const char* question, const char* answer);
  void Titles();
  void GameComparison();
  void EnableMainPanel() { Show(mainPanel); }
  void SaveGame();
  void LoadGame();
  void WaitForCallback();
  static bool CanBeClosed();
  void SuccessOrError(bool wasLoading, bool hasError);
  void Close();
};

}  // namespace game
