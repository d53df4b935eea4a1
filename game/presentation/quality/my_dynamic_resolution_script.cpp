#include "game/presentation/quality/my_dynamic_resolution_script.h"

#include <algorithm>

#include "engine/core/clock.h"
#include "game/presentation/effects/my_post_process_script.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(MyDynamicResolutionScript)

void MyDynamicResolutionScript::Started() {
  constexpr float kLeastHeight = 720;
  float least = kLeastHeight / float(GMS::startScreenHeight), density = GMS::targetDPI / GMS::startScreenDpi;
  minResolutionHeightScale =
      density < 1 ? std::clamp(least, 0.35f, std::max(density, 0.35f)) : std::clamp(least, 0.5f, 1.f);
}

void MyDynamicResolutionScript::Frame() {
  constexpr float kPeriod = 0.2f, kStep = 0.05f;
  if (!isEnabled) return;
  timer += engine::Clock::deltaTime;
  if (timer <= kPeriod) return;
  float step = GMS::fps < GMS::frameRate - 1 ? -kStep : kStep;
  float scale = std::clamp(m_heightScale + step, minResolutionHeightScale, 1.f);
  if (scale == m_heightScale) return;
  m_heightScale = scale;
  timer = 0;
  if (MyPostProcessScript::inst) MyPostProcessScript::inst->CreateRenderTexture();
}

}  // namespace game
