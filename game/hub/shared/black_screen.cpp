#include "game/hub/shared/black_screen.h"

#include <algorithm>
#include <utility>

#include "engine/core/clock.h"
#include "engine/ui/widgets.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(BlackScreen, BlackScreenEnabled, BlackScreenDisabled, CameraChange, TurnOffImage)

namespace {
constexpr float kDim = 0.8f;
}

void BlackScreen::Created() {
  inst = this;
  isFinish = false;
  blackScreen = object().Get<engine::Image>();
  startFadeOut = true;
}

void BlackScreen::SetAlpha(float value) { blackScreen->color.a = value; }

// Time stands still in a pause, so the dim then comes and goes without a fade.
void BlackScreen::BlackScreenEnabled() {
  // A second popup keeps the dim of the first.
  float alpha = object().activeSelf() ? std::min(blackScreen->color.a, kDim) : 0;
  object().SetActive(true);
  object().SetAsLastSibling();
  blackScreen->raycastTarget = true;
  SetAlpha(GMS::pause ? kDim : alpha);
  startFadeOut = false;
  startFadeIn = true;
}

// What was behind the popup can be touched while the dim still fades. A popup that closes early has dimmed
// the screen only so far.
void BlackScreen::BlackScreenDisabled() {
  blackScreen->raycastTarget = false;
  if (GMS::pause) SetAlpha(0);
  startFadeOut = true;
  startFadeIn = false;
}

void BlackScreen::LieUnder(engine::Object* popup) {
  if (bool(popup) != std::exchange(isDimming, popup)) popup ? BlackScreenEnabled() : BlackScreenDisabled();
  if (!popup) return;
  auto& own = object();
  if (own.Parent() == popup->Parent() && own.SiblingIndex() == popup->SiblingIndex() - 1) return;
  own.SetParent(popup->Parent());
  own.SetAsLastSibling();
  own.SetSiblingIndex(popup->SiblingIndex());
}

void BlackScreen::CameraChange() { FadeFrom(1); }

void BlackScreen::FadeFrom(float alpha) {
  SetAlpha(alpha);
  blackScreen->raycastTarget = false;
  object().SetActive(true);
  startFadeOut = true;
  startFadeIn = false;
}

void BlackScreen::TurnOffImage() {
  startFadeOut = startFadeIn = blackScreen->enabled = false;
  isFinish = true;
}

void BlackScreen::Frame() {
  float& alpha = blackScreen->color.a;
  if (startFadeOut) {
    alpha = std::max(alpha - engine::Clock::deltaTime, 0.f);
    if (alpha > 0) return;
    startFadeOut = false;
    isFinish = true;
    object().SetActive(false);
  } else if (startFadeIn) {
    alpha = std::min(alpha + engine::Clock::deltaTime, kDim);
    startFadeIn = alpha < kDim;
  }
}
}  // namespace game
