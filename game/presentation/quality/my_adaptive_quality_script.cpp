#include "game/presentation/quality/my_adaptive_quality_script.h"

#include <algorithm>
#include <utility>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/graphics/renderer.h"
#include "game/hub/player_home.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/presentation/effects/my_post_process_script.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(MyAdaptiveQualityScript)

using engine::Log;
using engine::Renderer;

namespace {
constexpr int kFlares = 4;           // level of detail that brings the lamps' flares
constexpr float kResolution = 0.1f;  // a rung of it
}  // namespace

void MyAdaptiveQualityScript::StartAverage() {
  if (activeAndEnabled()) return;
  myAverage.ResetAverage();
  SetEnabled(true);
}

void MyAdaptiveQualityScript::Frame() {
  constexpr float kPeriod = 0.5f;
  if (GMS::loading) SetEnabled(false);
  updateTimer -= engine::Clock::deltaTime;
  if (updateTimer > 0) return;
  updateTimer = kPeriod;
  if (GMS::frameRate != GMS::minTargetFrameRate && !GMS::pause) myAverage.CaptureNumbers(GMS::fps);

  bool isUnderWay = GMS::playerHome ? PlayerHome::inst && PlayerHome::inst->isAnimationFinish
                                    : GMS::race && CameraRace::isAnimationFinish;
  if (!isUnderWay || !myAverage.HasEnough()) return;
  CheckList(float(myAverage.CalculateAverage()));
  SetEnabled(false);
}

void MyAdaptiveQualityScript::CheckList(float fps) {
  totalAverage.CaptureNumbers(fps);
  if (!totalAverage.HasEnough()) return;
  averageScore = float(totalAverage.CalculateAverage());
  totalAverage.numbersCount = 0;
  Log::Info("Resolve quality with average fps score of " + std::to_string(int(averageScore)));
  if (averageScore >= GMS::cutSceneFrameRate - 2)
    needToIncrease = true;
  else if (averageScore <= GMS::cutSceneFrameRate - 3)
    needToDecrease = true;
  else
    needToIncrease = needToDecrease = false;
}

void MyAdaptiveQualityScript::ResolveNewQuality() {
  if (std::exchange(needToIncrease, false)) IncreaseQuality();
  if (std::exchange(needToDecrease, false)) ReducedQuality();
  GMS::tempQualityLevel = std::clamp(GMS::tempQualityLevel, 0, GMS::maxQualityLevel);
  GMS::detailQualityLevel = std::clamp(GMS::detailQualityLevel, 0, GMS::maxDetailQualityLevel);
}

// One rung, the first that can be taken.
void MyAdaptiveQualityScript::IncreaseQuality() {
  auto& resolution = GMS::tempScreenSizeMultiplicator;
  float share = MyPostProcessScript::Resolution();
  if (GMS::detailQualityLevel == kFlares - 1) {
    ++GMS::detailQualityLevel;
    Log::Info("Increase quality by enabling flare layer");
  } else if (Renderer::Quality() + 1 < GMS::maxQualityLevel) {
    GMS::SetQuality(Renderer::Quality() + 1);
    Log::Info("Increase quality by increasing quality settings");
  } else if (GMS::tempQualityLevel < GMS::maxQualityLevel) {
    ++GMS::tempQualityLevel;
    Log::Info("Increasing quality by increasing shader quality");
  } else if (GMS::detailQualityLevel < GMS::maxDetailQualityLevel) {
    ++GMS::detailQualityLevel;
    Log::Info("Increase quality by allowing crowd animation");
  } else if (share < 1 && (resolution + kResolution) * share < 1 && !reachedMaxQuality) {
    resolution += kResolution;
    ++triesIncreasingScreenDpi;
    Log::Info("Increase quality by increasing screen resolution");
  }
}

void MyAdaptiveQualityScript::ReducedQuality() {
  constexpr int kOften = 2;
  auto& resolution = GMS::tempScreenSizeMultiplicator;
  if (GMS::detailQualityLevel > kFlares) {
    --GMS::detailQualityLevel;
    Log::Info("Reduce quality by removing crowd animation");
  } else if (resolution > 1 && GMS::startScreenDpi > GMS::targetDPI && !reachedMaxQuality) {
    resolution -= kResolution;
    ++triesReducingScreenDpi;
    reachedMaxQuality = triesIncreasingScreenDpi > kOften && triesReducingScreenDpi > kOften;
    Log::Info("Reduce quality by reducing screen resolution");
  } else if (GMS::tempQualityLevel >= 1) {
    --GMS::tempQualityLevel;
    Log::Info("Reduce quality by reducing shader quality");
  } else if (Renderer::Quality() >= 1) {
    GMS::SetQuality(Renderer::Quality() - 1);
    Log::Info("Reduce quality by reducing quality settings");
  } else if (GMS::detailQualityLevel == kFlares) {
    --GMS::detailQualityLevel;
    Log::Info("Reduce quality by disabling flare layer");
  }
}

}  // namespace game
