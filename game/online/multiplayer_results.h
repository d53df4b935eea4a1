#pragma once
#include "game/race/results/results_screen.h"

namespace game {

// What an online race brought: both drivers side by side, records, statistics, ranked points.
class MultiplayerResults : public ResultsScreen {
 public:
  inline static engine::Ref<MultiplayerResults> inst;
  int mvPointsGain = 0, mvPointsGain2 = 0;  // ranked points for the distance and for the time
  inline static int mvPointsCombined = 0, multplayerGainsPointsCombinedWithBonus = 20;

  void StartFunction();  // the race is decided
  void SetWorldCanvasTime(bool playForComputer, bool isRightSide) override;

  void Created() override;

 private:
  engine::Wired<engine::Text> timeTo100Text{this, "timeTo100Text"}, reactionTitle{this, "reactionTitle"},
      totalEarnNumberText{this, "totalEarnNumberText"};

  static void RaceResults();
  void CalculateMVPointGains();
  void ShowDrivers();
  void ReportScores() override;
};

}  // namespace game
