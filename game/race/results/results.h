#pragma once
#include "game/race/race_bonus.h"
#include "game/race/results/results_screen.h"
#include "game/state/owed.h"

namespace game {

// The results of a race against an opponent. They advance the event, pay once and show both drivers side by
// side.
class Results : public ResultsScreen {
 public:
  inline static engine::Ref<Results> inst;
  // This race ended its event.
  inline static bool dailyCompleted = false, carAttackCompleted = false, weekEndCompleted = false,
                     ghostAttackCompleted = false, cosmeticAttackCompleted = false,
                     tuneAttackCompleted = false, mvWon = false;

  int moneyGain = 0;  // of the event
  float xpGain = 0;
  float doubleXpGain = 1, doubleBonusGain = 1;                     // 2 with the perk
  float bonusXpMultiplicator = 1, bonusCurrencyMultiplicator = 1;  // from the livery
  RaceBonus bonus;

  int BonusTotal() const;
  int MoneyTotal() const;
  float XpTotal() const;
  static std::string EarnedText(int money);
  std::string XpText() const;

  static void StopOpponent();  // Works out how somebody who is still under way arrives.
  void Book();           // The race is decided and counts from now on, even if the game is closed or killed.
  void StartFunction();  // the results of that race
  void Owe();            // Stores the payout ahead of time. Call it again when the payout changes.
  void SetWorldCanvasTime(bool playForComputer, bool isRightSide) override;

  void Created() override;
  void Refreshed() override;
  void Frame() override;
  void Destroyed() override;

 private:
  using Text = engine::Wired<engine::Text>;
  Text elapseTimeTitle{this, "elapseTimeTitle"}, timeTo100Text{this, "timeTo100Text"},
      falseStartImage{this, "falseStartImage"}, distanceTitle{this, "distanceTitle"};
  Text totalEarnNumberText{this, "totalEarnNumberText"}, playerXpGain{this, "playerXpGain"};

  Owed owed;

  static void ForgetCompleted();
  void RacePerks();
  void TimeAndBonus();
  void ShowDrivers();
  void Pay();
  void ReportScores() override;
};

}  // namespace game
