#include "game/presentation/panel_effects.h"

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/core/random.h"
#include "game/hub/shared/my_ui_check_visibility.h"
#include "game/state/gms.h"

namespace game {
using engine::Clock, engine::Lerp;
BEHAVIOUR(SinglePanelUIEffect)
BEHAVIOUR(OverScaleUIEffect)

void SinglePanelUIEffect::Created() {
  myImage = object().Get<engine::Image>();
  dissolverScript = object().Get<engine::Dissolve>();
  canvasGroup = object().Children().front()->Get<engine::CanvasGroup>();
  blueishColor = myImage->color;
}

void SinglePanelUIEffect::Enabled() {
  myImage->enabled = true;
  canvasGroup->alpha = 0;
  waitTime = engine::Random::Range(0.f, 0.35f);
}

void SinglePanelUIEffect::Disabled() {
  time = waitTimer = 0;
  effectStarted = myImage->enabled = false;
  myImage->color = blueishColor;
  object().localScale = engine::Vec3(1);
  dissolverScript->factor = 0;
}

void SinglePanelUIEffect::Frame() {
  constexpr float myDuration1 = 0.35f, myDuration2 = 0.5f,
                  myDuration3 = 0.5f;  // Seconds of flash, dissolve and settling.
  effectStarted = effectStarted || MyUICheckVisibility::IsVisibleFrom(object().rectangle);
  if (!effectStarted) return;
  if (canDebug) engine::Log::Info("myTime = " + std::to_string(time));
  waitTimer += Clock::unscaledDeltaTime;
  if (waitTime > waitTimer) return;
  time += Clock::unscaledDeltaTime;
  if (time < myDuration1)
    Flash(time / myDuration1);
  else if (time < myDuration1 + myDuration2)
    DissolveIn((time - myDuration1) / myDuration2);
  else
    Settle(engine::Clamp01((time - myDuration1 - myDuration2) / myDuration3));
}

void SinglePanelUIEffect::Flash(float progress) {
  myImage->color = Lerp(myImage->color, engine::Color(), progress).Alpha(1 - progress);
  auto& scale = object().localScale;
  int along = isHorizontal ? 0 : 1;
  scale[along] = Lerp(scale[along], 3.f, 2 * progress);
  scale[1 - along] = Lerp(scale[1 - along], 0.01f, progress);
}

void SinglePanelUIEffect::DissolveIn(float progress) {
  dissolverScript->factor = 1 - progress;
  canvasGroup->alpha = progress;
  myImage->color = Lerp(myImage->color, blueishColor, progress);
  object().localScale = Lerp(object().localScale, engine::Vec3(1), progress);
}

void SinglePanelUIEffect::Settle(float progress) {
  object().localScale = engine::Vec3(1);
  canvasGroup->alpha = 1 - GMS::panelUIEffectCurve.Evaluate(progress);
  myImage->color.a = std::clamp(1 - canvasGroup->alpha, 0.01f, 1.f);
  if (canvasGroup->alpha >= 1) SetEnabled(false);
}

void OverScaleUIEffect::Frame() {
  time += Clock::unscaledDeltaTime * 3.6f;
  if (time > 1) return SetEnabled(false);
  float size = GMS::overScaleCurve.Evaluate(time);
  object().localScale = {size * startValueX, size, 1};
}

void OverScaleUIEffect::Disabled() {
  time = 0;
  object().localScale = {startValueX, 1, 1};
}
}  // namespace game
