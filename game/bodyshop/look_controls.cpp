#include "game/bodyshop/look_controls.h"

#include <algorithm>
#include <cmath>

#include "engine/core/log.h"
#include "engine/storage/preferences.h"
#include "game/bodyshop/body_shop.h"
#include "game/bodyshop/shop_item.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"
#include "game/state/pref_arrays.h"
#include "game/tutorial/tutorial_body_shop_panel.h"

namespace game {
BEHAVIOUR(LookSlider, Change)
BEHAVIOUR(LookSwitch, Change)
BEHAVIOUR(ColorPickerControl, PickShade, PickHue)
BEHAVIOUR(ColorPickerPresets, PresetSelect, ReplacePresetColor, CreatePresetButton, DefaultColorPreset)

using engine::Color, engine::Vec2;

namespace {
auto& edited = BodyShop::shown;
DecalLook& EditedDecal() { return edited.decals[BodyShop::decals]; }

template <class T>
struct Field {
  const char* name;
  T& (*value)();
};
constexpr Field<float> kNumbers[] = {
    {"secondaryColorPower", []() -> float& { return edited.secondaryColorPower; }},
    {"secondaryColorOpacity", []() -> float& { return edited.secondaryColorOpacity; }},
    {"smoothness", []() -> float& { return edited.smoothnessValue; }},
    {"coatSmoothness", []() -> float& { return edited.coatSmoothnessValue; }},
    {"metallic", []() -> float& { return edited.metallicValue; }},
    {"decalX", []() -> float& { return EditedDecal().xValue; }},
    {"decalY", []() -> float& { return EditedDecal().yValue; }},
    {"decalScale", []() -> float& { return EditedDecal().sValue; }},
    {"decalSmoothness", []() -> float& { return EditedDecal().smoothnessValue; }},
    {"decalMetallic", []() -> float& { return EditedDecal().metallicValue; }},
    {"wheelSmoothness", []() -> float& { return edited.wheelSmoothnessValue; }},
    {"wheelMetallic", []() -> float& { return edited.wheelMetallicValue; }},
    {"spoilerSmoothness", []() -> float& { return edited.spoilerSmoothnessValue; }},
    {"spoilerMetallic", []() -> float& { return edited.spoilerMetallicValue; }},
    {"spoilerHeight", []() -> float& { return edited.spoilerOffSetYValue; }},
    {"spoilerPlace", []() -> float& { return edited.spoilerOffSetZValue; }},
    {"spoilerScale", []() -> float& { return edited.spoilerScaleValue; }}};
constexpr Field<bool> kSwitches[] = {
    {"useSecondaryColor", []() -> bool& { return edited.canUseSecondaryColor; }},
    {"useMetallic", []() -> bool& { return edited.canUseMetallicPaint; }},
    {"useDecalMetallic", []() -> bool& { return EditedDecal().canUseMetallicPaint; }},
    {"useWheelMetallic", []() -> bool& { return edited.canUseWheelsMetallicPaint; }},
    {"useSpoilerMetallic", []() -> bool& { return edited.canUseSpoilerMetallicPaint; }},
    {"useCarPaint", []() -> bool& { return edited.carToSpoilerPaint; }}};
constexpr Field<Color> kColors[] = {{"PrimaryColor", []() -> Color& { return edited.carColor; }},
                                    {"SecondaryColor", []() -> Color& { return edited.secondaryColor; }},
                                    {"DecalColor", []() -> Color& { return EditedDecal().logoColor; }},
                                    {"WheelsColor", []() -> Color& { return edited.wheelColor; }},
                                    {"CaliperColor", []() -> Color& { return edited.caliperColor; }},
                                    {"SpoilerColor", []() -> Color& { return edited.spoilerColor; }}};

template <class T, size_t N>
auto Find(const Field<T> (&fields)[N], const std::string& name) {
  auto found = std::ranges::find(fields, name, &Field<T>::name);
  if (found == std::end(fields)) throw std::out_of_range("a look has no " + name);
  return found->value;
}
}  // namespace

// ---------------------------------------------------------------- numbers and switches

namespace {
// How far a decal may leave its place, so that part of it stays on the car. A small one has a longer way.
Vec2 DecalReach() { return Vec2(0.4f, 0.3f) * std::max(EditedDecal().sValue, 1.f); }
}  // namespace

void LookSlider::Created() {
  value = Find(kNumbers, field);
  slider = object().GetInChildren<engine::Slider>();
}

// It stops at the tenths, since no smaller change is sold.
void LookSlider::Change(float position) {
  value() = Reversed(std::clamp(ShopItem::Tenths(position), slider->minValue, slider->maxValue));
  DecalLook& decal = EditedDecal();
  if (&value() != &decal.sValue) return;
  Vec2 place = glm::clamp(placeBefore, -DecalReach(), DecalReach());
  decal.xValue = place.x, decal.yValue = place.y;
}

void LookSlider::Frame() {
  if (&value() == &edited.spoilerOffSetZValue)
    slider->minValue = BodyShop::spoilerReach.x, slider->maxValue = BodyShop::spoilerReach.y;
  // Beyond its limit, some decals for the whole car have nothing left on it.
  constexpr float kLargestWhole = 4.3f, kLargest = 4.8f;
  const DecalLook& decal = EditedDecal();
  if (!slider->isPressed) placeBefore = {decal.xValue, decal.yValue};
  if (&value() == &decal.sValue)
    slider->maxValue = BodyShop::decals == PaintJob::kComplete ? kLargestWhole : kLargest;
  Vec2 reach = DecalReach();
  for (auto [place, most] : {std::pair(&decal.xValue, reach.x), {&decal.yValue, reach.y}})
    if (&value() == place) slider->minValue = -most, slider->maxValue = most;
  slider->SetQuietly(Reversed(value()));
  valueText->text = GMS::ShortText(ShopItem::Tenths(slider->value - zero) + 0.f, 1);
  bool hasZero = slider->minValue < zero && zero < slider->maxValue;
  GMS::SetActiveSafe(zeroMark->object(), hasZero);
  if (hasZero)
    zeroMark->anchorMin.x = zeroMark->anchorMax.x =
        (zero - slider->minValue) / (slider->maxValue - slider->minValue);
}

void LookSwitch::Created() { value = Find(kSwitches, field); }
void LookSwitch::Change(bool isOn) {
  GameSounds::EntrySound();
  value() = isOn;
  if (!isOn || amount->empty()) return;
  // Many looks begin with none of it, and the switch would change nothing.
  if (float& number = Find(kNumbers, amount)(); number == 0) number = 0.5f;
}
void LookSwitch::Frame() { object().Get<engine::Toggle>()->SetQuietly(value()); }

// ---------------------------------------------------------------- colours

namespace {
Color Shade(float hue, float saturation, float brightness) {
  auto part = [&](float offset) {
    float away = std::abs(std::fmod(hue * 6 + offset, 6.f) - 3) - 1;
    return brightness * engine::Lerp(1.f, engine::Clamp01(away), saturation);
  };
  return {part(0), part(4), part(2)};
}
}  // namespace

void ColorPickerControl::Created() { value = Find(kColors, field); }

void ColorPickerControl::Frame() {
  if (std::exchange(last, value()) != value()) {
    current = {last->r, last->g, last->b, current.a};
    RGBChanged();
    // The swatch that was picked isn't the colour's any more.
    for (auto& swatches : object().GetAllInChildren<ColorPickerPresets>()) swatches->DisableSelectionImage();
  }
  pureColor->color = Shade(hue, 1, 1);
  cursor->anchorMin = cursor->anchorMax = {saturation, brightness};
  hues->SetQuietly(hue);
}

void ColorPickerControl::AssignColor(int channel, float amount) {
  float* channels[kChannels] = {&current.r, &current.g,  &current.b, &current.a,
                                &hue,       &saturation, &brightness};
  if (channel < 0 || channel >= kChannels || std::exchange(*channels[channel], amount) == amount) return;
  if (channel < kAlpha) RGBChanged();
  if (channel > kAlpha) HSVChanged();
}

void ColorPickerControl::AssignColorByPreset(Color preset) {
  current = preset;
  RGBChanged();
  HSVChanged();
}

void ColorPickerControl::PickShade() {
  auto& box = *shades->object().rectangle;
  Vec2 at = box.Local(shades->pointer) / box.Size() + box.pivot;
  AssignColor(kSaturation, engine::Clamp01(at.x));
  AssignColor(kBrightness, engine::Clamp01(at.y));
}

// In white, grey and black no hue would show, so they get a colour first.
void ColorPickerControl::PickHue(float position) {
  constexpr float kHardlyColoured = 0.1f;
  if (position != hue && saturation * brightness < kHardlyColoured)
    saturation = 0.9f, brightness = std::max(brightness, 0.6f);
  AssignColor(kHue, position);
}

// Grey keeps the previous hue, and black also keeps the saturation, so that the controls don't jump.
void ColorPickerControl::RGBChanged() {
  float most = std::max({current.r, current.g, current.b}),
        least = std::min({current.r, current.g, current.b});
  brightness = most;
  if (most > 0) saturation = (most - least) / most;
  if (most == least) return;
  float sixth = most == current.r   ? (current.g - current.b) / (most - least)
                : most == current.g ? (current.b - current.r) / (most - least) + 2
                                    : (current.r - current.g) / (most - least) + 4;
  hue = std::fmod(sixth + 6, 6.f) / 6;
}

void ColorPickerControl::HSVChanged() {
  Color shade = Shade(hue, saturation, brightness), &target = value();
  last = current = {shade.r, shade.g, shade.b, current.a};
  if (&target == &edited.carColor)
    BodyShop::Paint(current);
  else
    target = current;
  if (&target == &edited.secondaryColor) BodyShop::isSecondColorPicked = true;
  if (&target == &EditedDecal().logoColor) BodyShop::isDecalColorPicked[BodyShop::decals] = true;
  if (&target == &edited.wheelColor || &target == &edited.caliperColor)
    engine::Log::Info("wheelMeshRenderer on value changed");
}

// ---------------------------------------------------------------- swatches

void ColorPickerPresets::Created() {
  picker = object().GetInParents<ColorPickerControl>();
  for (auto& preset : presets) defaultColorPreset.push_back(preset->color);
}

void ColorPickerPresets::Frame() {
  LoadColorArray();
  bool isSelected = presetNumberSelected >= 0;
  presetSelectionImage->SetActive(isSelected);
  createPresetImage->SetActive(isSelected);
  if (isSelected) presetSelectionImage->SetParent(&presets[size_t(presetNumberSelected)]->object());
}

void ColorPickerPresets::PresetSelect(int preset) {
  TutorialBodyShopPanel::Done(TutorialBodyShopPanel::kColor);
  GameSounds::EntrySound();
  picker->AssignColorByPreset(presets[size_t(preset)]->color);
  presetNumberSelected = preset;
}

void ColorPickerPresets::ReplacePresetColor() {
  if (presetNumberSelected < 0) return;
  GameSounds::AcceptSound();
  presets[size_t(presetNumberSelected)]->color = picker->CurrentColor();
  RefreshColorArray();
}

void ColorPickerPresets::CreatePresetButton() {
  auto hidden = std::ranges::find_if(presets, [](auto& preset) { return !preset->object().activeSelf(); });
  if (hidden == presets.end()) return;
  (*hidden)->object().SetActive(true);
  (*hidden)->color = picker->CurrentColor();
}

void ColorPickerPresets::DefaultColorPreset() {
  DisableSelectionImage();
  for (size_t i = 0; i < presets.size(); ++i) presets[i]->color = defaultColorPreset[i];
}

// The three decal layers share one picker, so its set changes with the layer.
void ColorPickerPresets::LoadColorArray() {
  constexpr const char* kLayers[] = {"CompleteColor", "HoodColor", "SideColor"};
  const std::string& field = picker->field;
  std::string key = (field == "DecalColor" ? kLayers[BodyShop::decals] : field) + "PresetsArray";
  if (std::exchange(presetKey, key) == key) return;
  DefaultColorPreset();
  if (!engine::Preferences::HasKey(key)) return;
  auto stored = PrefArrays::GetColorArray(key);
  for (size_t i = 0; i < std::min(presets.size(), stored.size()); ++i) presets[i]->color = stored[i];
}

void ColorPickerPresets::RefreshColorArray() {
  std::vector<Color> colors;
  for (auto& preset : presets) colors.push_back(preset->color);
  PrefArrays::SetColorArray(presetKey, colors);
}

}  // namespace game
