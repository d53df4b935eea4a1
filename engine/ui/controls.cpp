#include <limits>
#include <sstream>
#include <utility>

#include "engine/core/utf8.h"
#include "engine/input/input.h"
#include "engine/ui/costs.h"
#include "engine/ui/style.h"
#include "engine/ui/text_layout.h"
#include "engine/ui/walk.h"

namespace engine {
bool Control::IsInteractable() const {
  if (!interactable || !enabled) return false;
  for (auto* o = &object(); o; o = o->Parent()) {
    auto* group = o->rectangle ? o->rectangle->Others().group : nullptr;
    if (!group || !group->enabled) continue;
    if (!group->interactable) return false;
    if (group->ignoreParentGroups) break;
  }
  return true;
}
bool Control::WantsDrag(Vec2) const { return !dragged.Empty() || !dragBegan.Empty(); }

// ---------------------------------------------------------------- toggle

void Toggle::SetQuietly(bool value) { isOn = value; }
void Toggle::Set(bool value) {
  if (isOn == value) return;
  isOn = value;
  changed.Raise(value);
}
void Toggle::ShowState() {
  if (box) box->color = Style::ColorOf(isOn ? "accent" : "line");
  if (mark) mark->object().SetActive(isOn);
}

// ---------------------------------------------------------------- slider

bool Slider::Put(float v) {
  if (wholeNumbers) v = RoundHalfEven(v);
  v = std::clamp(v, std::min(minValue, maxValue), std::max(minValue, maxValue));
  return std::exchange(value, v) != v;
}
void Slider::Set(float v) {
  if (Put(v)) changed.Raise(value);
}
void Slider::SetQuietly(float v) { Put(v); }

void Slider::Follow(Vec2 canvasPoint) {
  if (!object().rectangle) return;
  auto& r = *object().rectangle;
  Vec2 at = r.ToCanvas().Inverse()(canvasPoint) / glm::max(r.Size(), Vec2(1));
  Set(minValue + Clamp01(vertical ? at.y : at.x) * (maxValue - minValue));
}
// A finger that only comes down may be about to scroll the list around it.
void Slider::OnPress(Vec2) { valueBefore = value; }
void Slider::OnClick() { Follow(pointer); }
void Slider::OnDrag(Vec2 canvasPoint, Vec2) { Follow(canvasPoint); }
void Slider::OnRelease(bool canceled) {
  if (canceled) Set(valueBefore);
}
bool Slider::WantsDrag(Vec2 direction) const {
  return vertical == (std::abs(direction.y) > std::abs(direction.x));
}
void Slider::ShowState() {
  float share = Normalized();
  if (fill) fill->fillAmount = share;
  if (knob)
    (vertical ? knob->anchorMin.y : knob->anchorMin.x) = (vertical ? knob->anchorMax.y : knob->anchorMax.x) =
        share;
}

// ---------------------------------------------------------------- scroll view

Rectangle::Bounds ScrollView::ContentBounds() const {
  auto* own = object().rectangle;
  if (!own || !content) return {Vec2(0), Vec2(0)};
  Affine a = own->ToCanvas().Inverse() * content->ToCanvas();
  Vec2 low = a({0, 0}), high = a(content->Size());
  return {glm::min(low, high), glm::max(low, high)};
}

Vec4 ScrollView::Hidden() const {
  auto b = ContentBounds();
  return glm::max(Vec4(-b.min, b.max - object().rectangle->Size()), Vec4(0));
}

Vec2 ScrollView::Overshoot(Vec2 move) const {
  auto b = ContentBounds();
  Vec2 view = object().rectangle->Size(), over(0);
  b.min += move, b.max += move;
  if (horizontal)
    over.x = b.min.x > 0 || b.max.x - b.min.x <= view.x ? b.min.x : std::min(0.f, b.max.x - view.x);
  if (vertical)
    over.y = b.max.y < view.y || b.max.y - b.min.y <= view.y ? b.max.y - view.y : std::max(0.f, b.min.y);
  return over;
}

void ScrollView::Move(Vec2 by) {
  if (!horizontal) by.x = 0;
  if (!vertical) by.y = 0;
  if (!content || by == Vec2(0)) return;
  content->anchoredPosition += by;
  moved.Raise(normalizedPosition());
}

Vec2 ScrollView::normalizedPosition() const {
  auto b = ContentBounds();
  Vec2 room = b.max - b.min - (object().rectangle ? object().rectangle->Size() : Vec2(0));
  return {room.x > 0 ? -b.min.x / room.x : 0, room.y > 0 ? -b.min.y / room.y : 1};
}
void ScrollView::SetNormalizedPosition(Vec2 p) {
  if (!content) return;
  auto b = ContentBounds();
  Vec2 room = glm::max(b.max - b.min - object().rectangle->Size(), Vec2(0));
  velocity = Vec2(0);
  Vec2 by = -p * room - b.min;
  if (room.y <= 0) by.y = 0;
  Move(by);
}

void ScrollView::ScrollBy(Vec2 by) {
  velocity = Vec2(0);
  Move(by - Overshoot(by));
}

bool ScrollView::IsGliding() const {
  constexpr float kFast = 100;  // canvas units a second
  return glm::length(velocity) > kFast;
}

void ScrollView::OnPress(Vec2) { velocity = Vec2(0); }
void ScrollView::OnDrag(Vec2, Vec2 delta) {
  if (!object().rectangle) return;
  delta = object().rectangle->ToCanvas().Inverse().Direction(delta) * Vec2(horizontal, vertical);
  Vec2 view = object().rectangle->Size(), over = Overshoot(delta);
  if (movement == kClamped) delta -= over;
  if (movement == kElastic)  // Beyond its end, the content follows the finger less and less.
    for (int i = 0; i < 2; ++i)
      if (over[i] * delta[i] > 0) {
        float beyond = std::abs(over[i]) < std::abs(delta[i]) ? over[i] : delta[i];
        delta[i] -= beyond * (1 - 0.5f * std::max(0.f, 1 - std::abs(over[i]) / view[i] * 2));
      }
  Move(delta);
  way += delta;
}
void ScrollView::OnRelease(bool canceled) {
  if (canceled) velocity = Vec2(0);
}
void ScrollView::OnFrame(float seconds) {
  if (seconds <= 0 || !content || !object().rectangle) return;
  Vec2 last = std::exchange(way, Vec2(0));
  if (isPressed) {  // Tracks the momentum for the release; a resting finger cancels it.
    velocity += (last / seconds - velocity) * Clamp01(seconds * 16);
    return;
  }
  Vec2 by = velocity * seconds, over = Overshoot(Vec2(0));
  velocity *= std::pow(inertia, seconds);
  for (int i = 0; i < 2; ++i) {
    if (std::abs(velocity[i]) < 2) velocity[i] = 0;
    if (movement == kElastic && std::abs(over[i]) > 0.01f) {  // It springs back within a third of a second.
      velocity[i] = 0;
      by[i] = std::abs(over[i]) < 0.5f ? -over[i] : -over[i] * Clamp01(seconds * 12);
    }
  }
  if (movement == kClamped) by -= Overshoot(by);
  Move(by);
}
bool ScrollView::WantsDrag(Vec2 direction) const {
  if (!content || !object().rectangle) return false;
  auto b = ContentBounds();
  Vec2 room = b.max - b.min - object().rectangle->Size();
  bool sideways = std::abs(direction.x) > std::abs(direction.y);
  return sideways ? horizontal && room.x > 0.5f : vertical && room.y > 0.5f;
}

// ---------------------------------------------------------------- input field

Ref<InputField> InputField::focused;

void InputField::Activate() {
  if (isFocused) return;
  if (focused) focused->Deactivate();
  focused = this;
  isFocused = true;
  anchor = 0;  // Whoever begins to type replaces all of it.
  caret = text.size();
  blink = 0;
}
void InputField::Deactivate() {
  if (!std::exchange(isFocused, false)) return;
  focused = nullptr;
  Set(utf8::Trimmed(text));
  ended.Raise(text);
}
void InputField::Set(std::string value) {
  if (value == text) return;
  text = std::move(value);
  caret = std::min(caret, text.size());
  anchor = std::min(anchor, text.size());
  changed.Raise(text);
}

// The first touch selects a short text, since it is mostly typed anew, and so does a double click.
void InputField::OnClick() {
  bool selects = !HasLines() && (!isFocused || sinceClick < kDoubleClick);
  Activate();
  sinceClick = 0;
  anchor = selects ? 0 : CaretAt(pointer);
  caret = selects ? text.size() : anchor;
}

void InputField::Type(const std::string& typed) {
  auto [from, to] = std::minmax({caret, anchor});
  std::string next = text;
  next.erase(from, to - from);
  size_t at = from;
  for (uint32_t c : utf8::Decode(typed)) {
    std::string one = utf8::Encode(c);
    bool digit = c >= '0' && c <= '9', sign = c == '-' && at == 0 && next.find('-') == next.npos;
    bool letter = (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z');
    bool allowed = Fonts::Has(Fonts::kRegular, c);  // All its faces have the same characters.
    if (c == '\n') allowed = HasLines();
    if (content == kIntegerNumber) allowed = digit || sign;
    if (content == kDecimalNumber) allowed = digit || sign || (c == '.' && next.find('.') == next.npos);
    if (content == kAlphanumeric) allowed = digit || letter;
    if (!allowed) continue;
    if (characterLimit > 0 && int(utf8::Decode(next).size()) >= characterLimit) break;
    next.insert(at, one);
    at += one.size();
  }
  if (at == from) return;
  caret = anchor = at;
  Set(next);
}

void InputField::Take(const Typed& typed) {
  blink = 0;
  auto& key = typed.key;
  if (!typed.text.empty()) {
    Type(typed.text);
  } else if (key == "Return" && HasLines()) {
    Input::TakeKey(key);
    Type("\n");
  } else if (key == "Return" || key == "Escape") {
    Input::TakeKey(key);
    Deactivate();
  } else if (key == "Tab") {
    Input::TakeKey(key);
    ActivateNext();
  } else if (typed.hasCtrl && key == "A") {
    anchor = 0;
    caret = text.size();
  } else if (typed.hasCtrl && (key == "C" || key == "X")) {
    auto [from, to] = std::minmax({caret, anchor});
    if (from == to || content == kPassword) return;
    Input::Copy(text.substr(from, to - from));
    if (key == "X") Edit("Delete", false);
  } else {
    Edit(key, typed.hasShift);
  }
}

void InputField::Edit(const std::string& key, bool selects) {
  auto [from, to] = std::minmax({caret, anchor});
  bool isSelected = from != to;
  if (key == "Backspace" || key == "Delete") {
    if (!isSelected) key == "Delete" ? to = utf8::Next(text, to) : from = utf8::Previous(text, from);
    std::string rest = text;
    rest.erase(from, to - from);
    caret = anchor = from;
    return Set(rest);
  }
  bool jumps = isSelected && !selects;  // An arrow leaves the selection at that end of it.
  if (key == "Left")
    caret = jumps ? from : utf8::Previous(text, caret);
  else if (key == "Right")
    caret = jumps ? to : utf8::Next(text, caret);
  else if (key == "Home")
    caret = 0;
  else if (key == "End")
    caret = text.size();
  else
    return;
  if (!selects) anchor = caret;
}

void InputField::OnFrame(float seconds) { blink += seconds, sinceClick += seconds; }

void InputField::ActivateNext() {
  auto fields = object().Parent()->GetAllInChildren<InputField>(false);
  auto own = std::ranges::find(fields, this, &Ref<InputField>::Get);
  if (own != fields.end()) (own + 1 == fields.end() ? fields.front() : own[1])->Activate();
}

std::string InputField::Shown(size_t length) const {
  std::string start = text.substr(0, length), dots;
  if (content != kPassword) return start;
  for (size_t i = 0; i < utf8::Decode(start).size(); ++i) dots += "•";
  return dots;
}

size_t InputField::CaretAt(Vec2 canvasPoint) const {
  if (!label || text.empty()) return 0;
  label->text = Shown(text.size());
  auto& place = *label->object().rectangle;
  Vec2 size = place.Size(), point = place.ToCanvas().Inverse()(canvasPoint);
  point.y = size.y - point.y;
  auto& glyphs = TextLayout::Of(*label, size, label->layout).glyphs;
  float least = std::numeric_limits<float>::max();
  int found = 0;
  for (size_t i = 0; i < glyphs.size(); ++i) {
    auto& glyph = glyphs[i];
    float line = std::abs(glyph.pen.y - glyph.size * 0.35f - point.y) * Canvas::kSize.x;  // It comes first.
    auto consider = [&](float x, int index) {
      if (float distance = line + std::abs(x - point.x); distance < least) least = distance, found = index;
    };
    consider(glyph.pen.x, glyph.index);
    bool endsWord = i + 1 == glyphs.size() || glyphs[i + 1].index > glyph.index + 1;
    if (endsWord) consider(glyph.pen.x + glyph.size * 0.45f, glyph.index + 1);
  }
  size_t at = 0;
  while (found-- > 0) at = utf8::Next(text, at);
  return at;
}

void InputField::ShowState() {
  if (!label) return;
  bool isEmpty = text.empty() && !isFocused;
  label->plain = true;
  label->text = isEmpty ? Text::Words(hint) : Shown(text.size());
  label->color = Style::ColorOf(isEmpty ? "muted" : "white");
  if (!cursor) return;
  auto [from, to] = std::minmax({caret, anchor});
  bool isSelected = from != to;
  if (HasLines()) {  // Here the caret is a character that wraps with the text.
    label->verticalAlign = Text::kTop;
    label->object().rectangle->sizeDelta.y = -24;
    cursor->object().SetActive(false);
    if (!isFocused) return;
    label->text.insert(to, "|");
    if (isSelected) label->text.insert(from, "|");
    if (to - from == text.size() && isSelected) label->color = Style::Accent();
    return;
  }
  cursor->object().SetActive(isFocused && (isSelected || std::fmod(blink, 1.f) < 0.5f));
  if (!isFocused) return;
  auto& glyphs = TextLayout::Of(*label, label->object().rectangle->Size(), label->layout).glyphs;
  float shrunk = glyphs.empty() ? 1 : glyphs[0].size / label->fontSize;
  auto widthOf = [&](size_t length) {
    Text start;
    static_cast<TextLook&>(start) = *label;
    start.text = Shown(length);
    return start.PreferredSize().x * shrunk;
  };
  float left = widthOf(from), right = isSelected ? widthOf(to) : left;
  cursor->anchoredPosition.x = (left + right) / 2;
  cursor->sizeDelta.x = std::max(right - left, 2.f);
  cursor->object().Get<Image>()->color = Style::Accent().Alpha(isSelected ? 0.4f : 1);
}

// ---------------------------------------------------------------- drop-down

void Dropdown::SetQuietly(int v) { value = options.empty() ? 0 : std::clamp(v, 0, int(options.size()) - 1); }
void Dropdown::Set(int v) {
  int before = value;
  SetQuietly(v);
  if (value != before) changed.Raise(value);
}
void Dropdown::ShowState() {
  if (label) label->text = value < int(options.size()) ? Text::Words(options[size_t(value)]) : "";
}

void Dropdown::OnClick() {
  if (list) {
    list->Destroy();
    list = nullptr;
    return;
  }
  constexpr float kRow = 64;
  auto& top = Object::Create(object().name + "List", &object());
  list = top;
  Vec2 size = object().rectangle->Size();
  float height = kRow * float(options.size());
  auto box = object().rectangle->OnCanvas();
  bool above = box.min.y - height < 0 && box.max.y + height < Canvas::kSize.y;
  auto& place = top.Add<Rectangle>();
  place.anchorMin = place.anchorMax = {0, above ? 1.f : 0.f};
  place.pivot = {0, above ? 0.f : 1.f};
  place.sizeDelta = {size.x, height};
  top.Add<Canvas>().sortingOrder = 1000;
  top.Add<Image>().sprite = "popup";
  top.Add<LayoutGroup>().spacing = 0;
  for (int i = 0; i < int(options.size()); ++i) {
    auto& row = Object::Create(object().name + "Option" + std::to_string(i), &top);
    row.Add<Rectangle>().sizeDelta = {size.x, kRow};
    row.Add<Image>().color.a = 0;
    auto& text = row.Add<Text>();
    text.SetStyle("row");
    text.text = Text::Words(options[size_t(i)]);
    text.inset = Vec2(20);
    if (i == value) text.color = Style::Accent();
    auto& button = row.Add<Button>();
    if (i == value) button.key = "Escape";  // Choosing the same again only closes the list.
    button.clicked.Add([self = Ref<Dropdown>(this), i] {
      if (!self) return;
      self->OnClick();
      self->Set(i);
    });
  }
}

// A touch anywhere else closes the list.
void Dropdown::OnFrame(float) {
  if (!list) return;
  for (auto& touch : Input::Touches()) {
    if (touch.phase != Touch::kBegan) continue;
    auto under = Interface::At(touch.position);
    Object* o = under.Get();
    while (o && o != &object()) o = o->Parent();
    if (!o && list) OnClick();
  }
}

// ---------------------------------------------------------------- animator

void Animator::SetBool(const std::string& flag, bool value) {
  for (auto& [name, is] : flags)
    if (name == flag) {
      is = value;
      return;
    }
  flags.emplace_back(flag, value);
}
bool Animator::GetBool(const std::string& flag) const {
  for (auto& [name, is] : flags)
    if (name == flag) return is;
  return false;
}
void Animator::Play() {
  SetBool("Show", true);
  progress = 0;
}
}  // namespace engine
