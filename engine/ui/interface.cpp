#include <algorithm>
#include <map>
#include <optional>

#include "engine/core/clock.h"
#include "engine/core/world.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/renderer.h"
#include "engine/input/input.h"
#include "engine/ui/costs.h"
#include "engine/ui/walk.h"

namespace engine {
BEHAVIOUR(Costs)

namespace {
template <class T>
std::vector<T*>& All() {
  static auto& all = *new std::vector<T*>;
  return all;
}

Vec2 Flip(Vec2 p) { return {p.x, Canvas::kSize.y - p.y}; }

// Converts a screen position to a position on the canvas. Beside the canvas, a finger touches what goes on to
// there from its edge.
std::optional<Vec2> PointOn(const Canvas& canvas, Vec2 point) {
  if (canvas.mode == Canvas::kScreen) return glm::clamp(point, Vec2(0), Canvas::kSize - 0.01f);
  auto camera = CameraOf(canvas);
  if (!camera) return {};
  Vec3 origin, direction;
  camera->ScreenRay(point, origin, direction);
  Mat4 toLocal = glm::inverse(canvas.object().ToWorld());
  origin = Vec3(toLocal * Vec4(origin, 1)), direction = Vec3(toLocal * Vec4(direction, 0));
  float way = -origin.z / direction.z;
  if (!(way > 0)) return {};
  return Vec2(origin + direction * way);
}

// Returns the topmost object that `catches` the point.
template <class Test>
Ref<Object> Topmost(Vec2 point, const Test& catches) {
  Ref<Object> found;
  Vec2 here = point;
  WalkCanvases(
      [&](const Canvas& canvas) {
        auto there = PointOn(canvas, point);
        if (there) here = *there;
        return there.has_value();
      },
      [&](const Place& place) {
        if (here.x < place.clip.x || here.y < place.clip.y || here.x >= place.clip.z ||
            here.y >= place.clip.w)
          return;
        if (catches(place, place.toCanvas.Inverse()(here))) found = *place.object;
      });
  return found;
}

bool Within(Vec2 p, Vec2 size) { return p.x >= 0 && p.y >= 0 && p.x < size.x && p.y < size.y; }

// Touches pass through the inside of a frame.
bool IsHole(const Graphic& graphic, Vec2 p, Vec2 size) {
  auto* image = dynamic_cast<const Image*>(&graphic);
  return image && image->stroke > 0 && Within(p - image->stroke, size - 2 * image->stroke);
}

Ref<Object> TargetAt(Vec2 point) {
  return Topmost(point, [](const Place& place, Vec2 p) {
    if (!place.blocksRaycasts || !Within(p, place.size)) return false;
    for (auto* graphic : place.rectangle->Others().graphics)
      if (graphic->enabled && graphic->raycastTarget && !IsHole(*graphic, p, place.size)) return true;
    return false;
  });
}

Control* ControlOf(Object* o) {
  for (; o; o = o->Parent())
    if (auto* control = o->rectangle ? o->rectangle->Others().control : nullptr; control && control->enabled)
      return control;
  return nullptr;
}

// Returns the nearest enclosing scroll view that scrolls in `direction`; (0, 0) accepts any.
ScrollView* ScrollAround(Object* o, Vec2 direction) {
  for (; o; o = o->Parent())
    if (auto* control = o->rectangle ? o->rectangle->Others().control : nullptr)
      if (auto* scroll = dynamic_cast<ScrollView*>(control); scroll && scroll->IsInteractable())
        if (direction == Vec2(0) || scroll->WantsDrag(direction)) return scroll;
  return nullptr;
}

struct Finger {
  Vec2 start{0}, last{0};
  double began = 0;
  bool goesOn = false;  // with an earlier press
  Ref<Object> target;
  Ref<Control> pressed, dragging;
  Vec2 place{0};           // of the pressed control
  bool hasSwiped = false;  // It may have come back since.
};
std::map<int, Finger>& Fingers() {
  static auto& all = *new std::map<int, Finger>;
  return all;
}

template <class... Args, class... Given>
void Raise(const Ref<Control>& control, const char* what, const Event<Args...>& event, Given... args) {
  World::Guard(control.Get(), what, [&] { event.Raise(args...); });
}

// What acts when it is touched, such as a pedal, never waits.
bool IsPedal(const Control* control) {
  return control && control->clicked.Empty() && !control->pressed.Empty();
}

// Where somebody has pressed and may go on. There may be more than one thumb.
struct Press {
  Vec2 point;
  double time;  // of the last press that went on with it
};
std::vector<Press> presses;
constexpr Vec2 kKeys(-1000);  // the place of all keys

bool IsSamePlace(Vec2 a, Vec2 b) {
  constexpr float kStray = 60;  // canvas units, 5 mm on a phone; thumbs wander
  return glm::distance(a, b) < kStray;
}

bool GoesOnAt(Vec2 point) {
  std::erase_if(presses, [](auto& one) { return Clock::unscaledTime - one.time >= kGlance; });
  return std::ranges::any_of(presses, [&](auto& one) { return IsSamePlace(one.point, point); });
}

double answeredAt = -kGlance;  // the last tap, or press of a key that taps
double closedAt = -kGlance;    // the last page or popup

// A page or popup has a button with a key.
void Hide(const Control& control) {
  if (control.shownFor > 0 && !control.key.empty() && !IsPedal(&control)) closedAt = Clock::unscaledTime;
}

bool DoesCost(const Control* control) {
  auto costs = control ? control->object().Get<Costs>() : nullptr;
  return costs && costs->IsEnabled();
}

// Returns for how long it, or the 3D view, has lain there uncovered.
double SeenFor(const Control* control) {
  double seenFor = Clock::unscaledTime - closedAt;
  return control ? std::min<double>(seenFor, control->shownFor) : seenFor;
}

// Returns whether a press on it, or on the 3D view, is heard; see costs.h.
bool Answers(Control* control, bool goesOn) {
  if (IsPedal(control)) return true;
  if (!DoesCost(control)) return SeenFor(control) > (goesOn ? kDoubleClick : kMoment);
  return !goesOn && Clock::unscaledTime - closedAt > kGlance &&
         std::min<double>(control->shownFor, Clock::unscaledTime - answeredAt) > kMoment;
}

// Who presses what costs something a little too early means it, so he is heard the next time. Who is heard
// aims, and goes on with that place only; presses in vain go on with all.
void Remember(Vec2 point, const Control* control, bool isAnswered, bool goesOn) {
  bool isEarly = control && !isAnswered && SeenFor(control) > kMoment;
  for (auto& one : presses)
    if (!isAnswered || IsSamePlace(one.point, point)) one.time = Clock::unscaledTime;
  if (goesOn || !isEarly) presses.push_back({point, Clock::unscaledTime});
}

void Release(Finger& finger, bool canceled) {
  Ref<Control> control = std::exchange(finger.pressed, nullptr);
  if (!control) return;
  control->isPressed = false;
  control->OnRelease(canceled);
  if (control) Raise(control, "released", control->released);
}

Vec2 PlaceOf(const Control& control) { return control.object().rectangle->ToCanvas().origin; }

void Begin(Finger& finger, Vec2 point) {
  finger = {point, point, Clock::unscaledTime, GoesOnAt(point), TargetAt(point)};
  if (auto& field = InputField::focused; field && ControlOf(finger.target.Get()) != field.Get())
    field->Deactivate();  // Touching anything else ends the typing.
  if (auto* scroll = ScrollAround(finger.target.Get(), Vec2(0))) {
    bool isGliding = scroll->IsGliding();
    scroll->OnPress(point);
    if (isGliding) return;  // It was to stop the list, not to tap what happened to be there.
  }
  Ref<Control> control = ControlOf(finger.target.Get());
  if (!control || !control->IsInteractable() || dynamic_cast<ScrollView*>(control.Get())) return;
  if (!Answers(control.Get(), finger.goesOn)) return;
  finger.pressed = control;
  finger.place = PlaceOf(*control);
  control->isPressed = true;
  control->pointer = point;
  control->OnPress(point);
  if (control) Raise(control, "pressed", control->pressed);
}

// In a small window the same canvas units are too few pixels to hold a mouse still.
float InSmallWindow(float units) {
  Vec2 screen = glm::max(Renderer::ScreenSize(), 1);
  return units * std::max(Canvas::Around(screen).x / screen.x, 1.f);
}

// Returns in canvas units how far a finger may stray before it drags.
float Leeway() { return InSmallWindow(Interface::dragThreshold); }

// What goes further is a swipe, also where nothing scrolls.
bool HasOnlyRolled(Vec2 way) { return glm::length(way) <= InSmallWindow(40); }

// A thumb may rest where a pedal will come up, and then presses it.
void RestOnPedal(Finger& finger) {
  if (finger.pressed || finger.dragging || !HasOnlyRolled(finger.last - finger.start)) return;
  auto* control = ControlOf(TargetAt(finger.start).Get());
  if (IsPedal(control) && !control->released.Empty()) Begin(finger, finger.start);
}

void Move(Finger& finger, Vec2 point, bool isMouse) {
  Vec2 way = point - finger.start, delta = point - std::exchange(finger.last, point);
  finger.hasSwiped |= !HasOnlyRolled(way);
  if (finger.pressed) finger.pressed->pointer = point;
  if (!finger.dragging && glm::length(way) > Leeway()) {
    // A thumb that moves at once flicks the list, whatever is below it. The mouse has a wheel for that.
    constexpr double kRest = 0.15;  // seconds
    auto* scroll = ScrollAround(finger.target.Get(), way);
    bool isFlick = scroll && !isMouse && Clock::unscaledTime - finger.began < kRest;
    if (finger.pressed && finger.pressed->WantsDrag(way) && !isFlick) {
      finger.dragging = finger.pressed;
    } else if (scroll) {
      Release(finger, true);
      finger.dragging = scroll;
      scroll->isPressed = true;
    } else if (!ScrollAround(finger.target.Get(), Vec2(0))) {  // A list may still take over what only rolls.
      finger.dragging = finger.pressed;
    }
    if (finger.dragging) Raise(finger.dragging, "dragBegan", finger.dragging->dragBegan);
  }
  if (!finger.dragging || delta == Vec2(0)) return;
  finger.dragging->pointer = point;
  finger.dragging->OnDrag(point, delta);
  if (finger.dragging) Raise(finger.dragging, "dragged", finger.dragging->dragged, delta);
}

// A thumb that slips a little off what it pressed still means it. A pressed button even shrinks away from it.
bool IsStillOn(Control& control, Vec2 point) {
  constexpr Vec2 kSlip(24);  // canvas units, 2 mm on a phone
  Vec2 inwards = glm::clamp(Flip(Interface::MiddleOf(control.object())) - point, -kSlip, kSlip);
  return ControlOf(TargetAt(point).Get()) == &control ||
         ControlOf(TargetAt(point + inwards).Get()) == &control;
}

void End(Finger& finger, Vec2 point, bool canceled) {
  Ref<Control> control = finger.pressed;
  Vec2 way = point - finger.start;
  bool hasDragged = finger.target
                        ? finger.dragging && (finger.dragging != control || finger.dragging->WantsDrag(way))
                        : glm::length(way) > Leeway();
  Release(finger, canceled);
  if (Ref<Control> dragging = std::exchange(finger.dragging, nullptr)) {
    if (dragging != control) {
      dragging->isPressed = false;
      dragging->OnRelease(canceled);
    }
    if (dragging) Raise(dragging, "dragEnded", dragging->dragEnded);
  }
  if (canceled || hasDragged || finger.hasSwiped) return;
  // What has slid away was not aimed at, nor what costs something and still slides.
  constexpr float kStill = 8;  // canvas units
  if (control && (!IsStillOn(*control, point) ||
                  (DoesCost(control.Get()) && glm::distance(PlaceOf(*control), finger.place) > kStill)))
    control = nullptr;
  Remember(finger.start, ControlOf(finger.target.Get()), bool(control), finger.goesOn);
  Ref<Object> over = TargetAt(point);
  if (auto text = over && over == finger.target ? over->Get<Text>() : nullptr)
    if (auto link = text->LinkAt(point); !link.empty())
      World::Guard(text.Get(), "linkTapped", [&] { text->linkTapped.Raise(link); });
  if (!control || !control->IsInteractable()) return;
  // Another thumb may have changed its offer since this one came.
  if (std::exchange(answeredAt, Clock::unscaledTime) >= finger.began && DoesCost(control.Get())) return;
  World::Guard(control.Get(), "clicked", [&] { control->OnClick(); });
  if (control) Raise(control, "clicked", control->clicked);
}

// Over a list the mouse wheel scrolls it. Over the rest of the interface it does nothing, but for what hangs
// in the 3D view, which it zooms.
void ScrollByWheel(Vec2 point) {
  constexpr float kPerPinch = 2;
  auto target = TargetAt(point);
  if (!target || target->Get<HitBox>() || target->GetInParents<Canvas>()->mode == Canvas::kWorld) return;
  float way = Input::TakePinch() * kPerPinch;
  for (Vec2 by : {Vec2(0, -way), Vec2(way, 0)})
    if (auto* scroll = ScrollAround(target.Get(), by)) {
      scroll->ScrollBy(by);
      return Raise(Ref<Control>(scroll), "dragEnded", scroll->dragEnded);
    }
}

// A key that taps no control may still do something, such as going back, so that press is remembered, too.
void TapByKey() {
  if (!Input::AnyKeyDown()) return;
  std::vector<Ref<Control>> meant;
  if (!InputField::focused)
    WalkCanvases([](const Canvas&) { return true; },
                 [&](const Place& place) {
                   auto* control = place.rectangle->Others().control;
                   if (control && control->activeAndEnabled() && Input::KeyDown(control->key))
                     meant.push_back(control);
                 });
  while (!meant.empty() && !Interface::WhyUntouchable(meant.back()->object()).empty()) meant.pop_back();
  Ref<Control> control = meant.empty() ? nullptr : meant.back();
  bool mayStillSlide = DoesCost(control.Get()) && control->shownFor < kGlance;
  bool goesOn = GoesOnAt(kKeys), answers = control && !mayStillSlide && Answers(control.Get(), goesOn);
  Remember(kKeys, control.Get(), answers, goesOn);
  if (!control) return;
  if (answers) answeredAt = Clock::unscaledTime;
  Input::TakeKey(control->key);
  Raise(control, "pressed", control->pressed);
  if (control) Raise(control, "released", control->released);
  if (!control || !answers) return;
  World::Guard(control.Get(), "clicked", [&] { control->OnClick(); });
  if (control) Raise(control, "clicked", control->clicked);
}

// Interface events are the first phase of every frame.
[[maybe_unused]] const bool registered = (World::BeforeFrame(Interface::Frame), true);
}  // namespace

void Control::OnAttach() { All<Control>().push_back(this); }
void Control::OnDetach() {
  Hide(*this);
  std::erase(All<Control>(), this);
}
void Animator::OnAttach() { All<Animator>().push_back(this); }
void Animator::OnDetach() { std::erase(All<Animator>(), this); }

void Interface::Frame() {
  LayOutCanvases(true);
  for (auto& touch : std::vector(Input::Touches())) {
    Vec2 point = Flip(touch.position);
    auto& finger = Fingers()[touch.finger];
    if (touch.phase == Touch::kBegan) Begin(finger, point);
    if (touch.phase == Touch::kMoved || touch.phase == Touch::kEnded) Move(finger, point, touch.finger == 0);
    if (touch.phase == Touch::kEnded || touch.phase == Touch::kCanceled) {
      Finger last = finger;
      Fingers().erase(touch.finger);
      End(last, point, touch.phase == Touch::kCanceled);
    } else {
      RestOnPedal(finger);
    }
  }
  if (auto at = Input::Wheel()) ScrollByWheel(Flip(*at));
  float seconds = Clock::unscaledDeltaTime;
  TapByKey();
  for (auto& typed : Input::TakeTyped())
    if (Ref<InputField> field = InputField::focused)
      World::Guard(field.Get(), "typing", [&] { field->Take(typed); });
  std::vector<Ref<Control>> controls;
  for (auto* control : All<Control>()) {
    bool isShown = control->activeAndEnabled();
    bool isReady = isShown && control->IsInteractable();
    if (!isReady) Hide(*control);
    control->shownFor = isReady ? control->shownFor + seconds : 0;
    if (isShown) controls.push_back(control);
  }
  for (auto& control : controls) {
    if (!control) continue;
    control->pressAmount =
        MoveTowards(control->pressAmount, control->isPressed, seconds / (control->isPressed ? 0.08f : 0.12f));
    World::Guard(control.Get(), "its frame", [&] { control->OnFrame(seconds); });
  }
  for (auto* animator : All<Animator>())
    if (animator->activeAndEnabled()) {
      float step = (animator->unscaled ? seconds : Clock::deltaTime) / std::max(animator->seconds, 1e-4f);
      animator->progress = MoveTowards(animator->progress, animator->GetBool("Show"), step);
    }
}

Ref<Object> Interface::At(Vec2 canvasPointTopLeft) {
  auto target = TargetAt(Flip(canvasPointTopLeft));
  if (auto* control = ControlOf(target.Get())) return control->object();
  return target;
}

Vec2 Interface::MiddleOf(Object& control) {
  LayOutCanvases();
  if (!control.rectangle) return Vec2(0);
  Vec2 middle = control.rectangle->ToCanvas()(control.rectangle->Size() * 0.5f);
  for (auto* o = &control; o; o = o->Parent())
    if (auto* canvas = o->rectangle ? o->rectangle->Others().canvas : nullptr;
        canvas && canvas->mode == Canvas::kWorld)
      if (auto camera = CameraOf(*canvas))
        middle = Vec2(camera->WorldToScreen(o->PointToWorld(Vec3(middle, 0))));
  return Flip(middle);
}

std::string Interface::WhyUntouchable(Object& object) {
  for (auto* o = &object; o; o = o->Parent())
    if (!o->activeSelf()) return o == &object ? "it is off" : o->name + " around it is off";
  if (!object.rectangle) return "it is not on a canvas";
  Control* control = ControlOf(&object);
  if (control && !control->IsInteractable()) return control->object().name + " takes no touches now";
  Vec2 middle = MiddleOf(object);
  if (!Within(middle, Canvas::kSize))
    return "it is outside of the screen, at " + std::to_string(int(middle.x)) + " " +
           std::to_string(int(middle.y));
  auto target = TargetAt(Flip(middle));
  if (!target) {
    auto area = HitBox::At(middle);
    return area && &area->object() == &object ? "" : "nothing there catches touches";
  }
  for (auto* o = target.Get(); o; o = o->Parent())
    if (o == &object)
      return ControlOf(target.Get()) == control
                 ? ""
                 : ControlOf(target.Get())->object().name + " on it takes the touch";
  if (control && ControlOf(target.Get()) == control) return {};
  return target->name + " covers it";
}

bool Interface::Answers(Vec2 canvasPointTopLeft) {
  Vec2 point = Flip(canvasPointTopLeft);
  return engine::Answers(ControlOf(TargetAt(point).Get()), GoesOnAt(point));
}

bool Interface::IsPointerOver() {
  return std::ranges::any_of(Fingers(), [](auto& one) {
    Finger& finger = one.second;
    if (!finger.target) return false;
    auto now = TargetAt(finger.start);  // What it came down on may have gone, like a dim.
    if (!now || now->Get<HitBox>()) return false;
    // A swipe over a button that hangs in the 3D view is one over the view.
    Vec2 way = finger.last - finger.start;
    bool isDragged = finger.dragging && finger.dragging->WantsDrag(way);
    return isDragged || !finger.hasSwiped || now->GetInParents<Canvas>()->mode != Canvas::kWorld;
  });
}

Ref<HitBox> HitBox::At(Vec2 canvasPointTopLeft) {
  auto found = Topmost(Flip(canvasPointTopLeft), [](const Place& place, Vec2 p) {
    auto* box = place.rectangle->Others().hitBox;
    if (!box || !box->enabled) return false;
    if (box->size == Vec2(0)) return Within(p - box->offset, place.size);
    return Within(p - place.rectangle->pivot * place.size - box->offset + box->size * 0.5f, box->size);
  });
  return found ? found->Get<HitBox>() : nullptr;
}
}  // namespace engine
