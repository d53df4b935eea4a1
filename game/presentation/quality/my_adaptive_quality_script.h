#pragma once
#include "engine/core/behaviour.h"
#include "game/presentation/quality/average.h"

namespace game {

// Finds out how well the device keeps up, in the hub and in races. Two runs of samples give a verdict, and
// the next loading screen goes one rung up or down the ladder of quality.
class MyAdaptiveQualityScript : public engine::Behaviour {
 public:
  inline static engine::Ref<MyAdaptiveQualityScript> inst;
  // Verdicts that wait for a loading screen.
  inline static bool needToIncrease = false, needToDecrease = false;
  float averageScore = 0;  // The frame rate of the last verdict.

  void StartAverage();        // Starts a sampling run unless one is going on.
  void CheckList(float fps);  // Takes the mean of a finished run.
  void ResolveNewQuality();   // The loading screen applies a verdict while the quality is automatic.

  // How many rungs of each kind were climbed, less those that were given up.
  int ShaderSummary() const { return triesIncreasingShader - triesReducingShader; }
  int QualityLevelSummary() const { return triesIncreasingQualityLevel - triesReducingQualityLevel; }
  int ScreenDpiSummary() const { return triesIncreasingScreenDpi - triesReducingScreenDpi; }

  void Created() override { inst = this; }
  void Frame() override;

 private:
  Average myAverage{2, 10}, totalAverage{0, 2};
  float updateTimer = -1, refreshTime = 0.5f;
  int triesIncreasingQualityLevel = 0, triesIncreasingShader = 0, triesIncreasingScreenDpi = 0;
  int triesReducingQualityLevel = 0, triesReducingShader = 0, triesReducingScreenDpi = 0;
  bool reachedMaxQuality = false;  // The resolution has oscillated and now stays as it is.

  void StopAverage();
  void StopActivityForLoading() { SetEnabled(false); }
  void ResolveQuality();
  void IncreaseQuality();
  void ReducedQuality();
};

}  // namespace game
