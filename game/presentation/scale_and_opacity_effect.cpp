#include "game/presentation/scale_and_opacity_effect.h"

#include "engine/core/clock.h"
#include "engine/ui/widgets.h"

namespace game {
BEHAVIOUR(ScaleAndOpacityEffect)

void ScaleAndOpacityEffect::Created() {
  if (!inst) inst = this;
  myImage = object().Get<engine::Image>();
  ChangeColor(myImage->color);
}

void ScaleAndOpacityEffect::Disabled() {
  time = 0;
  myColor = myDefaultColor;
  if (myImage) myImage->color = myColor;
}

void ScaleAndOpacityEffect::Frame() {
  constexpr float kSpeed = 3.6f, kFirstSize = 0.4f, kGrowth = 36;
  if (!animate) return;
  animate = time < 1;
  if (animate)
    time += kSpeed * engine::Clock::deltaTime;
  else
    object().SetActive(false);
  engine::Vec3 goToSize(time + kFirstSize);
  object().localScale = engine::Lerp(object().localScale, goToSize, kGrowth * engine::Clock::deltaTime);
  myImage->color = myColor.Alpha(std::max(1 - time, 0.f));
}

}  // namespace game
