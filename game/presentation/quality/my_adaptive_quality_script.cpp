#include "game/presentation/quality/my_adaptive_quality_script.h"

#include <algorithm>
#include <utility>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/graphics/renderer.h"
#include "game/hub/player_home.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/presentation/effects/my_post_process_script.h"
#include "game/presentation/quality/quality_settings.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(MyAdaptiveQualityScript)

using engine::Log;
using engine::Renderer;

namespace {
constexpr int kFlares = Quality_Settings::kFlareDetail;
constexpr float kResolution = 0.1f;  // One rung of the resolution multiplier.

std::string Multiplier() {
  return " ----- tempScreenSizeMultiplicator = " + engine::Value(GMS::tempScreenSizeMultiplicator).Text();
}
}  // namespace

void MyAdaptiveQualityScript::StartAverage() {
  if (activeAndEnabled()) return;
  myAverage.ResetAverage();
  SetEnabled(true);
}

void MyAdaptiveQualityScript::Frame() {
  if (GMS::loading) StopActivityForLoading();
  updateTimer -= engine::Clock::deltaTime;
  if (updateTimer > 0) return;
  updateTimer = refreshTime;
  if (GMS::frameRate != GMS::minTargetFrameRate && !GMS::pause) myAverage.CaptureNumbers(GMS::fps);

  bool isUnderWay = GMS::playerHome ? PlayerHome::inst && PlayerHome::inst->isAnimationFinish
                                    : GMS::race && CameraRace::isAnimationFinish;
  if (!isUnderWay || !myAverage.HasEnough()) return;
  StopAverage();
  Log::Info(GMS::playerHome ? "Stop Average Player Home" : "Stop Average Race");
}

void MyAdaptiveQualityScript::StopAverage() {
  if (!IsEnabled()) return;
  CheckList(float(myAverage.CalculateAverage()));
  SetEnabled(false);
}

void MyAdaptiveQualityScript::CheckList(float fps) {
  totalAverage.CaptureNumbers(fps);
  if (!totalAverage.HasEnough()) return;
  averageScore = float(totalAverage.CalculateAverage());
  ResolveQuality();
  totalAverage.numbersCount = 0;
}

void MyAdaptiveQualityScript::ResolveQuality() {
  Log::Info("Resolve quality with average fps score of " + std::to_string(int(averageScore)));
  if (averageScore >= GMS::cutSceneFrameRate - 2)
    needToIncrease = true;
  else if (averageScore <= GMS::cutSceneFrameRate - 3)
    needToDecrease = true;
  else
    needToIncrease = needToDecrease = false;
}

void MyAdaptiveQualityScript::ResolveNewQuality() {
  if (std::exchange(needToIncrease, false)) {
    IncreaseQuality();
    Log::Info("Increase Quality");
  }
  if (std::exchange(needToDecrease, false)) {
    ReducedQuality();
    Log::Info("Reduce Quality");
  }
  GMS::tempQualityLevel = std::clamp(GMS::tempQualityLevel, 0, GMS::maxQualityLevel);
  GMS::detailQualityLevel = std::clamp(GMS::detailQualityLevel, 0, GMS::maxDetailQualityLevel);
}

// Climbs the first rung that applies.
void MyAdaptiveQualityScript::IncreaseQuality() {
  auto& resolution = GMS::tempScreenSizeMultiplicator;
  float share = MyPostProcessScript::Resolution();
  if (GMS::detailQualityLevel == kFlares - 1) {
    ++GMS::detailQualityLevel;
    Log::Info("Increase quality by enabling flare layer");
  } else if (Renderer::Quality() + 1 < GMS::maxQualityLevel) {
    GMS::SetQuality(Renderer::Quality() + 1);
    ++triesIncreasingQualityLevel;
    Log::Info("Increase quality by increasing quality settings");
  } else if (GMS::tempQualityLevel < GMS::maxQualityLevel) {
    ++GMS::tempQualityLevel;
    ++triesIncreasingShader;
    Log::Info("Increasing quality by increasing shader quality");
  } else if (GMS::detailQualityLevel < GMS::maxDetailQualityLevel) {
    ++GMS::detailQualityLevel;
    Log::Info("Increase quality by allowing crowd animation");
  } else if (share < 1 && (resolution + kResolution) * share < 1 && !reachedMaxQuality) {
    resolution += kResolution;
    ++triesIncreasingScreenDpi;
    Log::Info("Increase quality by increasing screen resolution" + Multiplier());
  } else {
    Log::Info("Nothing more to increase");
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
    if (reachedMaxQuality) Log::Info("Reached max screen dpi for performance");
    Log::Info("Reduce quality by reducing screen resolution" + Multiplier());
  } else if (GMS::tempQualityLevel >= 1) {
    --GMS::tempQualityLevel;
    ++triesReducingShader;
    Log::Info("Reduce quality by reducing shader quality");
  } else if (Renderer::Quality() >= 1) {
    GMS::SetQuality(Renderer::Quality() - 1);
    ++triesReducingQualityLevel;
    Log::Info("Reduce quality by reducing quality settings");
  } else if (GMS::detailQualityLevel == kFlares) {
    --GMS::detailQualityLevel;
    Log::Info("Reduce quality by disabling flare layer");
  } else {
    Log::Info("Nothing more to reduce");
  }
}

}  // namespace game
