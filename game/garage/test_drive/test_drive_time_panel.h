#pragma once
#include <string>

#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "game/wired.h"

namespace game {

// The timing board of the test drive. After a countdown it measures reaction, 0-100, quarter and half mile
// from wherever the car stands. New records are saved at once.
class TestDriveTimePanel : public engine::Behaviour {
 public:
  inline static engine::Ref<TestDriveTimePanel> inst;
  inline static bool falseStart = false;  // The car has moved before green.

  void StartCountDownButton();
  static std::string Format(float time);  // 04.050

  void Created() override;
  void Refreshed() override;
  void Frame() override;

 private:
  // A row of the board. It keeps the last frame's sample, to interpolate the crossing of its mark.
  struct Row {
    Row(Behaviour* owner, const std::string& name)
        : title(owner, (name + "TitleText").c_str()),
          value(owner, (name + "ValueText").c_str()),
          fill(owner, (name + "ImageFill").c_str()) {}
    Wired<engine::Text> title, value;
    Wired<engine::Image> fill;
    bool isArmed = false;
    float playTime = 0, trapSpeed = 0;  // The result, in s and km/h.
    float lastDistance = 0, lastTime = 0, lastSpeed = 0;
  };
  Row reaction{this, "reaction"}, timeTo100{this, "timeTo100"}, quarterMile{this, "quarterMile"},
      halfMile{this, "halfMile"};
  Row* const rows[4]{&reaction, &timeTo100, &quarterMile, &halfMile};
  Wired<engine::Text> timerValueText{this, "timerValueText"}, startTimerText{this, "startTimerButton"};
  Wired<engine::Button> startTimerButton{this, "startTimerButton"};

  bool go = false;  // The clock runs.
  double startTime = 0;
  float playTime = 0;
  float lastPosition = 0;  // The car's position when the run was set up, in metres.
  bool christmasTreeStarted = false, christmasTreeEnded = false;

  void Titles();
  static void ShowResult(Row& row);
  void ResetTimer();
  void ResetValues();
  void StartTimer();
  void StopTimer();
  float Elapsed() const;
  engine::Sequence PreRequisit();
  engine::Sequence StartCountDown();
  void RunClock();
  void TakeReaction(float distance);
  void TakeDistance(Row& row, float mark, float distance);
  void TakeTo100();
  void FillAmount(float distance);
};

}  // namespace game
