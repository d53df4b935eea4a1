#include "game/presentation/scale_and_opacity_effect.h"

#include "engine/core/clock.h"
#include "engine/ui/widgets.h"

namespace game {
BEHAVIOUR(ScaleAndOpacityEffect)

void ScaleAndOpacityEffect::Created() {
  if (!inst) inst = this;
  myImage = object().Get<engine::Image>();
  myColor = myImage->color;
}

void ScaleAndOpacityEffect::Frame() {
  constexpr float kSpeed = 3.6f, kFirstSize = 0.4f, kGrowth = 36;
  time += kSpeed * engine::Clock::deltaTime;
  if (time >= 1) return object().SetActive(false);
  auto& scale = object().localScale;
  scale = engine::Lerp(scale, engine::Vec3(time + kFirstSize), kGrowth * engine::Clock::deltaTime);
  myImage->color = myColor.Alpha(1 - time);
}

}  // namespace game
