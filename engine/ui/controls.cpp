#include <utility>

#include "engine/ui/widgets.h"

namespace engine {
bool Control::IsInteractable() const { return interactable; }
bool Control::WantsDrag(Vec2) const { return false; }

void Toggle::SetQuietly(bool value) { isOn = value; }
void Toggle::Set(bool value) {
  if (isOn == value) return;
  isOn = value;
  changed.Raise(value);
}
void Toggle::OnFrame() {}

bool Slider::Put(float v) {
  if (wholeNumbers) v = RoundHalfEven(v);
  v = std::clamp(v, std::min(minValue, maxValue), std::max(minValue, maxValue));
  return std::exchange(value, v) != v;
}
void Slider::Set(float v) {
  if (Put(v)) changed.Raise(value);
}
void Slider::SetQuietly(float v) { Put(v); }
void Slider::Follow(Vec2) {}
void Slider::OnPress(Vec2) {}
void Slider::OnDrag(Vec2, Vec2) {}
void Slider::OnRelease(bool) {}
void Slider::OnFrame() {}
bool Slider::WantsDrag(Vec2) const { return true; }

Vec2 ScrollView::Overshoot(Vec2) const { return Vec2(0); }
Vec2 ScrollView::Room() const { return Vec2(0); }
Vec2 ScrollView::normalizedPosition() const { return {0, 1}; }
void ScrollView::SetNormalizedPosition(Vec2) {}
void ScrollView::OnPress(Vec2) {}
void ScrollView::OnDrag(Vec2, Vec2) {}
void ScrollView::OnRelease(bool) {}
void ScrollView::OnFrame() {}
bool ScrollView::WantsDrag(Vec2) const { return true; }

void InputField::Activate() { isFocused = true; }
void InputField::Deactivate() {
  if (std::exchange(isFocused, false)) ended.Raise(text);
}
void InputField::Set(std::string value) {
  text = std::move(value);
  changed.Raise(text);
}
void InputField::Type(const std::string&) {}
void InputField::OnFrame() {}

void Dropdown::SetQuietly(int v) { value = v; }
void Dropdown::Set(int v) {
  if (std::exchange(value, v) != v) changed.Raise(v);
}
void Dropdown::OnClick() {}
void Dropdown::OnFrame() {}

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
