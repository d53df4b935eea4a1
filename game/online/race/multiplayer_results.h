#pragma once
#include "game/race/results/results_screen.h"

namespace game {

// The results of an online race. They show both drivers side by side, and book the records, the statistics
// and the ranked points.
class MultiplayerResults : public ResultsScreen {
 public:
  inline static engine::Ref<MultiplayerResults> inst;
  int mvPointsGain = 0, mvPointsGain2 = 0;  // The ranked points for the lead in distance and in time.
  int totalMVPointGain = 0;
  inline static int mvPointsCombined = 0, multplayerGainsPointsCombinedWithBonus = 20;

  void Book(bool withPoints);  // The race is decided and counts from now on.
  void StartFunction();        // the results of that race
  void SetWorldCanvasTime(bool playForComputer, bool isRightSide) override;

  void Created() override;
  void Refreshed() override;

 private:
  using Text = engine::Wired<engine::Text>;
  Text timeTo100Text{this, "timeTo100Text"};
  Text falseStartImage{this, "falseStartImage"}, distanceModeImage{this, "distanceTitle"};
  Text mvPointGainText{this, "totalEarnNumberText"};
  bool isBooked = false;

  static void RaceResults();
  void CalculateMVPointGains();
  void AddMVPoints();
  void TimeAndBonus();
  void ReportScores() override;
};

}  // namespace game
