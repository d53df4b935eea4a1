#pragma once
#include <string>

#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"

namespace game {
class Popup;

// The base of all results screens. A cutscene shows the cars until it ends or is skipped; then the panel
// slides in and the popups follow one after another.
class ResultsScreen : public engine::Behaviour {
 public:
  inline static engine::Ref<ResultsScreen> inCharge;  // the results of this scene
  inline static bool resultIsOn = false;              // The results are on screen.
  inline static bool skip = false;                    // The cutscene is over or was skipped.
  bool isActive = false;
  bool showMoreDetails = false;  // The details cover the results.

  static bool IsShown();  // Returns true after the cutscene, unless a popup needs the room or soon will.
  bool IsSeen() const { return shownFor > 0.9f; }  // Until then, who presses on can't leave it.
  bool IsRead() const { return shownFor > 1.2f; }  // Who presses on is done with it.
  static void Skip() { skip = true; }
  void Back();  // the back key
  // Fills the caption beside the car that the cutscene shows.
  virtual void SetWorldCanvasTime(bool playForComputer, bool isRightSide) {}
  void Celebrate();  // Confetti falls on a winner; call it when the camera turns to the player's car.
  void ToggleDetails();

  void Created() override;
  void Frame() override;
  void Destroyed() override;

 protected:
  engine::Wired<engine::Rectangle> mainPanel{this, "ResultsMainPanel"};
  engine::Wired<engine::Text> playerWinText{this, "playerWinText"}, recordTitle{this, "recordTitle"};
  engine::Wired<engine::Image> banderolImage{this, "banderolImage"};
  bool isPaid = true;  // Popups wait for the payout.

  enum { kWorse, kBetter, kLost, kWon };  // of `resultsColors`
  void Row(const std::string& name, const std::string& player, const std::string& opponent, int playerColor,
           int opponentColor);
  void TextColor(const std::string& name, const std::string& player, const std::string& opponent,
                 bool isBetter);
  static std::string To100Title();
  static void Caption(bool ofOpponent, bool isRightSide, const std::string& time);
  void Open(bool won);
  virtual void AnimationSkip();
  virtual void ReportScores() {}
  engine::Sequence WaitForCheckLevelUp(Popup* next);

 private:
  float shownFor = 0;  // seconds since it came up, or since the last popup over it
  bool levelUpShown = false, isToCelebrate = false;
  bool popupFollows = false;  // The event is over, and its popup hasn't opened yet.

  engine::Sequence WaitForResults();
  void RemoveComputerFromView(engine::Vec2 panelRest);
};

}  // namespace game
