#include "game/tutorial/tutorial_panel.h"

#include <algorithm>
#include <utility>

#include "engine/core/clock.h"
#include "engine/graphics/camera.h"
#include "engine/ui/walk.h"
#include "game/garage/car_panel.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "platform/device.h"

namespace game {
using engine::Canvas, engine::Clock, engine::Object, engine::Vec2;
using Bounds = engine::Rectangle::Bounds;

namespace {
// Returns the bounds of a control on the screen, even if its canvas stands in the world.
Bounds Seen(const Object& control) {
  Bounds at = control.rectangle->OnCanvas();
  auto canvas = control.GetInParents<Canvas>();
  while (canvas && canvas->mode == Canvas::kScreen && canvas->object().Parent())
    canvas = canvas->object().Parent()->GetInParents<Canvas>();
  auto camera = GMS::myMainCamera;  // Off in the frame in which a dialog closes.
  if (!canvas || !camera || canvas->mode == Canvas::kScreen) return at;
  for (Vec2* corner : {&at.min, &at.max})
    *corner = Vec2(camera->WorldToScreen(canvas->object().PointToWorld(engine::Vec3(*corner, 0))));
  return at;
}

Vec2 Middle(const Bounds& at) { return (at.min + at.max) * 0.5f; }

bool IsWithin(const Object& inner, const Object* outer) {
  for (auto* one = &inner; one; one = one->Parent())
    if (one == outer) return true;
  return false;
}

bool StandsInPopup(const Object& control) {
  return std::ranges::any_of(InstantiatePanel::All(),
                             [&](Popup* popup) { return IsWithin(control, popup->Get()); });
}

void Surround(engine::Image& image, const Bounds& at, float distance) {
  auto& place = *image.object().rectangle;
  place.anchoredPosition = Middle(at);
  place.sizeDelta = at.max - at.min + 2 * distance;
}

// Scrolls no further than needed, and keeps the row off the list's fading edges.
void ScrollTo(engine::ScrollView& list, const Object& row) {
  constexpr float kEdge = 32;
  Bounds view = list.object().rectangle->OnCanvas(), at = row.rectangle->OnCanvas();
  Vec2 edge = glm::clamp((view.max - view.min - (at.max - at.min)) * 0.5f, Vec2(0), Vec2(kEdge));
  list.ScrollBy(glm::max(view.min + edge - at.min, Vec2(0)) + glm::min(view.max - edge - at.max, Vec2(0)));
}
}  // namespace

void TutorialPanel::Enabled() {
  GMS::aTutorialIsOn = true;
  backdrop->alpha = 0;
  hintPanel->rectangle->anchoredPosition = Canvas::kSize * 0.5f;
  if (!object().Get<Canvas>()) object().Add<Canvas>();
}

void TutorialPanel::Disabled() {
  GMS::aTutorialIsOn = false;
  Unlight();
  Unlock();
}

void TutorialPanel::PlaySound() { GameSounds::AcceptSound(); }

void TutorialPanel::RefreshTraduction() {
  if (!hint) return;
  bool namesKey = hint->key && !platform::Device::Get().HasTouchScreen();
  hintText->SetKey(hint->text);
  hintText->text = Tr(hint->text, {namesKey ? " " + Tr(hint->key) : ""});
}

void TutorialPanel::ShowCurrentHint(const Hint& next, float delay) {
  CloseHint();
  hint = &next;
  waitTime = delay;
  GMS::cameraCheck = false;
  RefreshTraduction();
  constexpr float kPadding = 24, kCloseMark = 20;
  hintText->inset = {kPadding, kPadding + (hint->manner & kClosable ? kCloseMark : 0)};
  closeButton->SetActive(hint->manner & kClosable);
  for (auto* name : hint->alsoLit) {
    auto also = name ? Object::FindByName(name) : nullptr;
    if (!also) continue;
    auto& canvas = lit.emplace_back(also->Get<Canvas>() ? also->Get<Canvas>() : also->Add<Canvas>());
    canvas->sortingOrder = 2;  // Above this panel, wherever that stands.
    canvas->enabled = true;
  }
}

void TutorialPanel::Unlight() {
  for (auto& canvas : std::exchange(lit, {}))
    if (canvas) canvas->enabled = false;
}

void TutorialPanel::CloseHint() {
  hint = nullptr;
  inPosition = readyToLerp = false;
  timeOutOfReach = 0;
  Unlock();
  Unlight();
  for (auto* part :
       {hintPanel.Get(), scrollImagePanel.Get(), &circleAnimationImage->object(), &blackScreen->object()})
    part->SetActive(false);
}

float TutorialPanel::Darkness() const { return backdrop->alpha * blackScreen->color.a; }

// ---------------------------------------------------------------- keeping the control in reach

engine::Ref<engine::ScrollView> TutorialPanel::HintedList() const {
  return control && hint->manner & kFinger ? control->Get<engine::ScrollView>() : nullptr;
}

void TutorialPanel::FindControl() {
  Unlock();
  frame = control = Object::FindByName(hint->control);
  if (!control) return;
  engine::LayOutCanvases();  // The control's page may have opened in this frame.
  for (auto* outer = control->Parent(); outer; outer = outer->Parent()) {
    if (hint->frame && outer->name == hint->frame) frame = outer;
    if (auto list = outer->Get<engine::ScrollView>(); list && list->interactable) {
      list->interactable = false;
      lockedLists.push_back(list);
    }
  }
  if (auto list = HintedList()) {
    auto& rows = list->content->object();
    lockedRows =
        rows.Get<engine::CanvasGroup>() ? rows.Get<engine::CanvasGroup>() : rows.Add<engine::CanvasGroup>();
    lockedRows->blocksRaycasts = false;
  }
}

void TutorialPanel::Unlock() {
  for (auto& list : std::exchange(lockedLists, {}))
    if (list) list->interactable = true;
  if (auto rows = std::exchange(lockedRows, nullptr)) rows->blocksRaycasts = true;
  frame = control = nullptr;
}

// A finger in the middle of the control would reach it, a part of it, or the button that it is a part of.
bool TutorialPanel::IsInReach(const Bounds& at) {
  auto touched = engine::Interface::At({Middle(at).x, Canvas::kSize.y - Middle(at).y});
  return touched && (IsWithin(*touched, control.Get()) || IsWithin(*control, touched.Get()));
}

// ---------------------------------------------------------------- each frame

void TutorialPanel::LateFrame() {
  if (GMS::loading) return object().SetActive(false);
  if (!hint) return void(backdrop->alpha = 0);
  waitTime -= Clock::deltaTime;
  // The control may still have to open, or to slide in.
  if (waitTime <= 0 && (!control || !control->activeInHierarchy())) FindControl();
  for (auto& list : lockedLists) ScrollTo(*list, *frame);

  constexpr Bounds kNowhere{Vec2(0), Vec2(0)}, kScreen{Vec2(0), Canvas::kSize};
  Bounds at = control ? Seen(*control) : kNowhere;
  bool isInPopup = control && StandsInPopup(*control);
  // A suggestion would lie on what the player has opened instead, and darken it.
  bool isIgnored = hint->manner & kClosable && (CarPanel::showTabMenu || Popup::Frontmost(Popup::kCovers));
  bool isCovered = (!isInPopup && (GMS::cameraCheck || InstantiatePanel::IsAPanelActive())) || isIgnored ||
                   InstantiatePanel::pausePanel.IsActive();
  bool isShown = control && !isCovered && kScreen.Contains(Middle(at));
  object().Get<Canvas>()->sortingOrder = isInPopup;  // Above the popups, too.
  readyToLerp = isShown;
  GMS::SetActiveSafe(hintPanel, isShown);
  GMS::SetActiveSafe(circleAnimationImage->object(), isShown);
  GMS::SetActiveSafe(scrollImagePanel, isShown && hint->manner & kFinger);
  if (isShown)
    Point(at, Seen(*frame));
  else
    Surround(*blackScreen, kNowhere, blackScreen->stroke);  // It covers the whole screen.

  constexpr float kPatience = 1.5f;  // Seconds; longer than any panel takes to arrive.
  bool blocks = hint->manner & kBlocks;
  bool isWaiting = blocks && !isCovered && waitTime <= 0 && !(isShown && IsInReach(at));
  timeOutOfReach = isWaiting ? timeOutOfReach + Clock::unscaledDeltaTime : 0;
  bool isDark = blocks ? !isCovered && timeOutOfReach < kPatience : isShown && hint->manner & kDims;
  GMS::SetRayCastSafe(&*blackScreen, blocks);
  GMS::SetActiveSafe(blackScreen->object(), isDark);
  // It comes while the dim of a dialog before it goes. At once, the two would blacken the screen.
  constexpr float kFade = 0.5f;  // seconds
  backdrop->alpha = isDark ? std::min(backdrop->alpha + Clock::unscaledDeltaTime / kFade, 1.f) : 0;
}

void TutorialPanel::Point(const Bounds& at, const Bounds& around) {
  constexpr float kPulse = 1.2f;
  // Within a frame the ring keeps to the control, so that it doesn't run through its neighbours.
  bool isFramed = frame != control;
  float room = isFramed ? 0 : 8, pulse = std::fmod(float(Clock::unscaledTime) * kPulse, 1.f);
  Surround(*blackScreen, around, blackScreen->stroke + room);
  float distance = isFramed ? pulse * 10 - 6 : room + pulse * 24;
  Bounds ring{glm::max(at.min - distance, Vec2(0)), glm::min(at.max + distance, Canvas::kSize)};
  Surround(*circleAnimationImage, ring, 0);
  circleAnimationImage->color.a = 1 - pulse;
  scrollImagePanel->rectangle->anchoredPosition = Middle(at);
  Glide(at, around);
}

void TutorialPanel::Glide(const Bounds& at, const Bounds& around) {
  constexpr float kMostWidth = 368, kArrow = 24, kCorner = 40, kMargin = 24, kArrived = 10;
  // By pivot: the direction from the control to the box, and the side to which the box extends.
  static constexpr struct {
    Vec2 way;
    float lean;
  } kPresets[] = {{{0, -1}, 0}, {{1, 0}, 0},  {{0, -1}, -1}, {{-1, 0}, 0},
                  {{0, -1}, 1}, {{0, 1}, -1}, {{0, 1}, 1}};
  Pivot pivot = hint->pivot;
  if (pivot == kOuter) pivot = Middle(around).x > Canvas::kSize.x / 2 ? kRight : kLeft;
  auto [way, lean] = kPresets[pivot - kCenter];

  auto& box = *hintPanel->rectangle;
  box.sizeDelta = glm::ceil(hintText->PreferredSize(kMostWidth)) + Vec2(0, 32);  // The language may change.
  Vec2 half = box.Size() * 0.5f;
  // The target marker is level with the control, outside of its frame.
  Vec2 newPosition =
      glm::mix(Middle(at), Middle(around), glm::abs(way)) + way * ((around.max - around.min) * 0.5f + kArrow);
  Vec2 end = newPosition + way * half + Vec2(lean * std::max(half.x - kCorner, 0.f), 0);
  end = glm::clamp(end, half + kMargin, Canvas::kSize - half - kMargin);
  box.anchoredPosition = engine::Lerp(box.anchoredPosition, end, Clock::unscaledDeltaTime * glide);
  GMS::SetActiveSafe(arrow, pivot != kCenter);
  arrow->rectangle->anchoredPosition = newPosition - end;
  inPosition = glm::length(box.anchoredPosition - end) < kArrived;
}

}  // namespace game
