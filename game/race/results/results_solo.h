#pragma once
#include "game/race/results/results_screen.h"

namespace game {

// Shows the result of a solo challenge beside its target. The event-completed popup pays the prize.
class ResultsSolo : public ResultsScreen {
 public:
  inline static engine::Ref<ResultsSolo> inst;
  // The last target of that challenge was beaten.
  inline static bool timeAttackCompleted = false, timeAttackMileCompleted = false,
                     accelerationAttackCompleted = false, speedAttackCompleted = false;

  void Book();           // The run is over and counts from now on, even if the game is closed.
  void StartFunction();  // the results of that run

  void WatchReplay() {}  // No run is recorded, so there is nothing to replay.

  void Created() override;
  void Refreshed() override;
  void Destroyed() override;

 private:
  using Text = engine::Wired<engine::Text>;
  Text categoryText{this, "categoryText"}, playerName{this, "playerName"}, playerTime{this, "playerTime"},
      computerTime{this, "computerTime"}, difTitle{this, "difTitle"}, difText{this, "difText"};

  static void ForgetCompleted();
  void DisplayTime();
  void SetWorldCanvasTime();  // the caption of the car on show
  void ReportScores() override;
};

}  // namespace game
