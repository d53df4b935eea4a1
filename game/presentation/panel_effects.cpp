#include "game/presentation/panel_effects.h"

#include "engine/core/clock.h"
#include "engine/core/random.h"
#include "engine/ui/widgets.h"
#include "game/hub/my_ui_check_visibility.h"
#include "game/state/gms.h"

namespace game {
using engine::Clock, engine::Lerp;
BEHAVIOUR(SinglePanelUIEffect)
BEHAVIOUR(OverScaleUIEffect)

namespace {
constexpr float kFlash = 0.35f, kForm = 0.5f, kSettle = 0.5f, kLongestWait = 0.35f;
}

void SinglePanelUIEffect::Created() {
  myImage = object().Get<engine::Image>();
  dissolver = object().Get<engine::Dissolve>();
  if (!object().Children().empty()) canvasGroup = object().Children()[0]->Get<engine::CanvasGroup>();
  myColor = ownColor = myImage->color;
}

void SinglePanelUIEffect::Enabled() {
  myImage->enabled = true;
  if (canvasGroup) canvasGroup->alpha = 0;
  time = -engine::Random::Range(0.f, kLongestWait);
}

void SinglePanelUIEffect::Disabled() {
  effectStarted = false;
  myImage->enabled = false;
  myImage->color = myColor = ownColor;
  object().localScale = engine::Vec3(1);
  if (dissolver) dissolver->factor = 0;
}

void SinglePanelUIEffect::Scale(int axis, float length, float thickness, float t) {
  auto& scale = object().localScale;
  scale[axis] = Lerp(scale[axis], length, t * (length > 1 ? 2 : 1));
  scale[1 - axis] = Lerp(scale[1 - axis], thickness, t);
}

void SinglePanelUIEffect::Frame() {
  effectStarted = effectStarted || MyUICheckVisibility::IsVisibleFrom(object().rectangle);
  if (!effectStarted) return;
  time += Clock::deltaTime;
  if (time < 0) return;
  int axis = isHorizontal ? 0 : 1;
  if (time < kFlash) {
    float t = time / kFlash;
    myColor = Lerp(myColor, engine::Color(), t).Alpha(1 - t);
    Scale(axis, 3, 0.01f, t);
  } else if (time < kFlash + kForm) {
    float formed = (time - kFlash) / kForm;
    if (dissolver) dissolver->factor = 1 - formed;
    if (canvasGroup) canvasGroup->alpha = formed;
    myColor = Lerp(myColor, ownColor, formed);
    Scale(axis, 1, 1, formed);
  } else {
    float left = 1 - engine::Clamp01((time - kFlash - kForm) / kSettle);
    object().localScale = engine::Vec3(1);
    if (canvasGroup) canvasGroup->alpha = 1;
    if (dissolver) dissolver->factor = 0;
    myColor.a = ownColor.a * left;
    if (left == 0) return SetEnabled(false);
  }
  myImage->color = myColor;
}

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
