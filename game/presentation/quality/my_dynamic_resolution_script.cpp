#include "game/presentation/quality/my_dynamic_resolution_script.h"

#include <algorithm>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/graphics/renderer.h"
#include "game/presentation/effects/my_post_process_script.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(MyDynamicResolutionScript, DetermineResolution)

void MyDynamicResolutionScript::Started() {
  float dpiRatio = GMS::targetDPI / GMS::startScreenDpi;
  bool isDense = MyPostProcessScript::IsScreenDense();
  auto least = [&](int target, int screen) {
    float share = float(target) / (float(screen) * MyPostProcessScript::Resolution());
    return isDense ? std::clamp(share, 0.35f, std::max(dpiRatio, 0.35f)) : std::clamp(share, 0.5f, 1.f);
  };
  minResolutionWidthScale = least(minWidthTarget, GMS::startScreenWidth);
  minResolutionHeightScale = least(minHeightTarget, GMS::startScreenHeight);
}

void MyDynamicResolutionScript::Frame() {
  if (!isEnabled) return;
  float oldWidthScale = m_widthScale, oldHeightScale = m_heightScale;
  if (timer > refreshRate) {
    // A player who has turned automatic quality off gets the resolution that he chose.
    float way = GMS::useAdaptiveQuality && GMS::fps < GMS::frameRate - 1 ? -1 : 1;
    m_widthScale = std::clamp(m_widthScale + way * scaleWidthIncrement, minResolutionWidthScale,
                              maxResolutionWidthScale);
    m_heightScale = std::clamp(m_heightScale + way * scaleHeightIncrement, minResolutionHeightScale,
                               maxResolutionHeightScale);
  }
  if (m_widthScale == oldWidthScale && m_heightScale == oldHeightScale) {
    timer += engine::Clock::deltaTime;
    return;
  }
  timer = 0;
  MyPostProcessScript::ResizeBuffers();
}

void MyDynamicResolutionScript::DetermineResolution() {
  if (++m_frameCount < 3) return;
  auto& last = engine::Renderer::LastFrame();
  engine::Log::Info("m_gpuFrameTime = " + std::to_string(last.presentSeconds * 1000));
  engine::Log::Info("m_cpuFrameTime = " + std::to_string(last.submitSeconds * 1000));
}

}  // namespace game
