#include "game/tutorial/tutorial_panel.h"

#include "engine/core/clock.h"
#include "engine/graphics/camera.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/state/gms.h"

namespace game {
using engine::Canvas, engine::Clock, engine::Object, engine::Vec2;
using Bounds = engine::Rectangle::Bounds;

namespace {
// Where a control is seen, also when it stands in the world.
Bounds Seen(const Object& control) {
  Bounds at = control.rectangle->OnCanvas();
  auto canvas = control.GetInParents<Canvas>();
  while (canvas && canvas->mode == Canvas::kScreen && canvas->object().Parent())
    canvas = canvas->object().Parent()->GetInParents<Canvas>();
  auto camera = engine::Camera::Main();
  if (!canvas || !camera || canvas->mode == Canvas::kScreen) return at;
  for (Vec2* corner : {&at.min, &at.max})
    *corner = Vec2(camera->WorldToScreen(canvas->object().PointToWorld(engine::Vec3(*corner, 0))));
  return at;
}

bool StandsInPopup(const Object& control) {
  for (auto* one = &control; one; one = one->Parent())
    for (auto* popup : InstantiatePanel::All())
      if (popup->Get() == one) return true;
  return false;
}

void Surround(engine::Image& image, const Bounds& at, float distance) {
  auto& place = *image.object().rectangle;
  place.anchoredPosition = (at.min + at.max) * 0.5f;
  place.sizeDelta = at.max - at.min + 2 * distance;
}
}  // namespace

void TutorialPanel::Enabled() {
  GMS::aTutorialIsOn = true;
  hintPanel->rectangle->anchoredPosition = Canvas::kSize * 0.5f;
  if (!object().Get<Canvas>()) object().Add<Canvas>();
}

void TutorialPanel::Disabled() {
  GMS::aTutorialIsOn = false;
  if (lit) lit->enabled = false;
}

void TutorialPanel::Show(const Hint& next) {
  CloseHint();
  hint = &next;
  GMS::cameraCheck = false;
  GMS::aTutorialIsOn = hint->manner != kClosable;
  hintText->SetKey(hint->text);
  constexpr float kMostWidth = 368, kPadding = 24, kCloseMark = 20;
  hintText->inset = {kPadding, kPadding + (hint->manner == kClosable ? kCloseMark : 0)};
  hintPanel->rectangle->sizeDelta = glm::ceil(hintText->PreferredSize(kMostWidth)) + Vec2(0, 32);
  closeButton->SetActive(hint->manner == kClosable);
  if (auto also = hint->alsoLit ? Object::FindByName(hint->alsoLit) : nullptr) {
    lit = also->Get<Canvas>() ? also->Get<Canvas>() : also->Add<Canvas>();
    lit->sortingOrder = 2;  // above this panel, wherever that stands
    lit->enabled = true;
  }
}

void TutorialPanel::CloseHint() {
  hint = nullptr;
  control = nullptr;
  if (lit) lit->enabled = false;
  hintPanel->SetActive(false);
  circleAnimationImage->object().SetActive(false);
  blackScreen->object().SetActive(false);
}

void TutorialPanel::LateFrame() {
  if (GMS::loading) return object().SetActive(false);
  if (!hint) return;
  // It may still have to open, or to slide in.
  if (!control || !control->activeInHierarchy()) control = Object::FindByName(hint->control);
  Bounds at = control ? Seen(*control) : Bounds{Vec2(0), Vec2(0)}, screen{Vec2(0), Canvas::kSize};
  bool isInPopup = control && StandsInPopup(*control);
  bool isCovered = !isInPopup && (GMS::cameraCheck || InstantiatePanel::IsAPanelActive());
  bool isShown = control && !isCovered && screen.Contains((at.min + at.max) * 0.5f);
  object().Get<Canvas>()->sortingOrder = isInPopup;  // above the popups, too
  GMS::SetActiveSafe(hintPanel, isShown);
  GMS::SetActiveSafe(circleAnimationImage->object(), isShown);
  GMS::SetActiveSafe(blackScreen->object(), hint->manner == kAlone && !isCovered);
  if (isShown)
    Point(at);
  else
    Surround(*blackScreen, {Vec2(0), Vec2(0)}, blackScreen->stroke);  // all of the screen
}

void TutorialPanel::Point(const Bounds& at) {
  constexpr float kRoom = 8, kPulse = 1.2f, kGrowth = 24;
  Surround(*blackScreen, at, blackScreen->stroke + kRoom);
  float pulse = std::fmod(float(Clock::unscaledTime) * kPulse, 1.f);
  Surround(*circleAnimationImage, at, kRoom + pulse * kGrowth);
  circleAnimationImage->color.a = 1 - pulse;

  constexpr float kArrow = 24, kMargin = 24;
  static constexpr Vec2 kWays[] = {{0, 1}, {0, -1}, {-1, 0}, {1, 0}};
  auto& box = *hintPanel->rectangle;
  Vec2 way = kWays[hint->side], half = box.Size() * 0.5f;
  Vec2 edge = (at.min + at.max) * 0.5f + way * ((at.max - at.min) * 0.5f + kArrow);
  Vec2 end = glm::clamp(edge + way * half, half + kMargin, Canvas::kSize - half - kMargin);
  box.anchoredPosition = engine::Lerp(box.anchoredPosition, end, Clock::unscaledDeltaTime * glide);
  arrow->rectangle->anchoredPosition = edge - end;
}

}  // namespace game
