#pragma once
#include "engine/core/behaviour.h"
#include "game/presentation/quality/average.h"

namespace game {

// Finds out how well the device keeps up, in the hub and in races. Two runs of samples give a verdict, and
// the next loading screen goes one rung up or down the ladder of quality.
class MyAdaptiveQualityScript : public engine::Behaviour {
 public:
  inline static engine::Ref<MyAdaptiveQualityScript> inst;
  inline static bool needToIncrease = false, needToDecrease = false;  // verdicts that wait
  float averageScore = 0;                                             // of the last verdict, frames a second

  void StartAverage();        // begins a run unless there is one
  void CheckList(float fps);  // the mean of a run
  void ResolveNewQuality();   // a loading screen has come

  void Created() override { inst = this; }
  void Frame() override;

 private:
  Average myAverage{2, 10}, totalAverage{0, 2};
  float updateTimer = -1;
  int triesIncreasingScreenDpi = 0, triesReducingScreenDpi = 0;
  bool reachedMaxQuality = false;  // the resolution has gone up and down often enough

  void IncreaseQuality();
  void ReducedQuality();
};

}  // namespace game
