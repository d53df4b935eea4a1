#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"

namespace game {

// Keeps both devices of an online race in step. Nobody waits longer than twelve seconds for the other one at
// the line, at the finish or in the results. The host counts down, and both act on the seconds that he sends.
class MultiplayerWaitScript : public engine::Behaviour {
 public:
  static constexpr int kSeconds = 12;
  static constexpr float kGrace = 5;  // s that a silent peer gets on top
  inline static int startTimeToDisplay = kSeconds, raceFinishTimeToDisplay = kSeconds,
                    endTimeToDisplay = kSeconds;

  void Created() override;
  void Frame() override;

 private:
  engine::Wired<engine::Text> mainText{this, "waitText"}, textBottom{this, "waitTextBottom"};
  struct Countdown {
    float remaining = kSeconds;
    int lastSecond = kSeconds;
    bool isDone = false;
  } start, raceFinish, end;
  float waitTime = 0, unanswered = 0;  // s, for the challenger's car and for his result

  template <class Event>
  static void Count(Countdown& countdown, int received, bool hasBegun, bool isNeedless);
  void WaitForCar();
  void StartTimerDisplay();
  void RaceFinishTimerDisplay();
  void EndTimerDisplay();
  std::string MainLine() const;
  std::string BottomLine() const;
};

}  // namespace game
