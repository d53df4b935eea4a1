#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"

namespace game {

// Keeps both devices of an online race in step. Nobody waits longer than twelve seconds for the other player
// at the line, at the finish or in the results. The host counts down, and both act on the seconds he sends.
class MultiplayerWaitScript : public engine::Behaviour {
 public:
  static constexpr int kSeconds = 12;
  static constexpr float kGrace = 5;  // The extra seconds that a silent peer gets.
  inline static int startTimeToDisplay = kSeconds, raceFinishTimeToDisplay = kSeconds,
                    endTimeToDisplay = kSeconds;
  inline static bool raceFinishTimerDone = false;  // Its time is over, or both cars have finished.
  inline static bool isAlone = false;  // The session is over, but the race goes on against a known result.

  void Created() override;
  void Frame() override;
  static std::string BottomLine();  // in the results: who waits for whom, and for how long

 private:
  engine::Wired<engine::Text> mainText{this, "waitText"}, textBottom{this, "waitTextBottom"};
  struct Countdown {
    float remaining = kSeconds;
    int lastSecond = kSeconds;
    bool isClosed = false;
  } start, raceFinish, end;
  bool startTimerDone = false, endTimerDone = false;
  bool disconnectOnlyOnce = false;
  float waitTime = 0;    // Seconds waited for the challenger's car.
  float unanswered = 0;  // Seconds waited for his result.

  template <class Event>
  static void Count(Countdown& countdown, int received, bool hasBegun, bool& isDone);
  bool IsChallengerLost();
  void StartTimerDisplay();
  void RaceFinishTimerDisplay();
  void EndTimerDisplay();
  std::string MainLine() const;
};

}  // namespace game
