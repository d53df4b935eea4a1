#include "game/presentation/panel_effects.h"

#include "engine/core/clock.h"
#include "game/state/gms.h"

namespace game {
using engine::Clock;
BEHAVIOUR(OverScaleUIEffect)

void OverScaleUIEffect::Frame() {
  time += Clock::deltaTime * 3.6f;
  if (time > 1) return SetEnabled(false);
  object().localScale = engine::Vec3(GMS::overScaleCurve.Evaluate(time));
}

void OverScaleUIEffect::Disabled() {
  time = 0;
  object().localScale = engine::Vec3(1);
}
}  // namespace game
