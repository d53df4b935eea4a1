#include "game/bodyshop/look_controls.h"

#include <algorithm>
#include <cmath>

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
BEHAVIOUR(ColorPickerControl, PickShade, PickHue, PresetSelect, ReplacePresetColor)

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

void LookSlider::Created() {
  value = Find(kNumbers, field);
  slider = object().GetInChildren<engine::Slider>();
}
void LookSlider::Change(float place) { value() = Turned(place); }

void LookSlider::Frame() {
  if (&value() == &edited.spoilerOffSetZValue)
    slider->minValue = BodyShop::spoilerReach.x, slider->maxValue = BodyShop::spoilerReach.y;
  slider->SetQuietly(Turned(value()));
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

void ColorPickerControl::Created() {
  value = Find(kColors, field);
  for (auto& preset : presets) defaultColorPreset.push_back(preset->color);
}

void ColorPickerControl::Frame() {
  LoadPresets();
  if (value() != last) {  // a preset doesn't stay chosen when the colour comes from elsewhere
    presetNumberSelected = -1;
    Set(value());
  }
  pureColor->color = Shade(hue, 1, 1);
  cursor->anchorMin = cursor->anchorMax = {saturation, brightness};
  hues->SetQuietly(hue);

  bool isChosen = presetNumberSelected >= 0;
  presetSelectionImage->object().SetActive(isChosen);
  createPresetImage->SetActive(isChosen);
  if (isChosen) presetSelectionImage->object().SetParent(&presets[size_t(presetNumberSelected)]->object());
}

// Greys keep the hue that was there, and black the saturation.
void ColorPickerControl::Set(Color color) {
  last = color;
  float most = std::max({color.r, color.g, color.b}), least = std::min({color.r, color.g, color.b});
  brightness = most;
  if (most > 0) saturation = (most - least) / most;
  if (most == least) return;
  float sixth = most == color.r   ? (color.g - color.b) / (most - least)
                : most == color.g ? (color.b - color.r) / (most - least) + 2
                                  : (color.r - color.g) / (most - least) + 4;
  hue = std::fmod(sixth + 6, 6.f) / 6;
}

// A spoiler in the colour of the car keeps it when it gets one of its own.
void ColorPickerControl::Pick() {
  last = value() = Shade(hue, saturation, brightness);
  if (&value() == &edited.carColor && edited.carToSpoilerPaint) edited.spoilerColor = value();
  if (&value() == &EditedDecal().logoColor) BodyShop::isDecalColorPicked[BodyShop::decals] = true;
}

void ColorPickerControl::PickShade() {
  auto& place = *shades->object().rectangle;
  Vec2 at = place.Local(shades->pointer) / place.Size() + place.pivot;
  saturation = engine::Clamp01(at.x), brightness = engine::Clamp01(at.y);
  Pick();
}

void ColorPickerControl::PickHue(float place) {
  hue = place;
  Pick();
}

void ColorPickerControl::PresetSelect(int preset) {
  TutorialBodyShopPanel::Done(TutorialBodyShopPanel::kColor);
  GameSounds::EntrySound();
  Set(presets[size_t(preset)]->color);
  Pick();
  presetNumberSelected = preset;
}

void ColorPickerControl::ReplacePresetColor() {
  GameSounds::AcceptSound();
  presets[size_t(presetNumberSelected)]->color = value();
  std::vector<Color> colors;
  for (auto& preset : presets) colors.push_back(preset->color);
  PrefArrays::SetColorArray(presetKey, colors);
}

// Each part of a car has presets of its own, which all cars share.
void ColorPickerControl::LoadPresets() {
  constexpr const char* kLayers[] = {"CompleteColor", "HoodColor", "SideColor"};
  std::string key = (*field == "DecalColor" ? kLayers[BodyShop::decals] : *field) + "PresetsArray";
  if (key == presetKey) return;
  presetKey = key;
  presetNumberSelected = -1;
  std::vector<Color> kept;
  if (engine::Preferences::HasKey(key)) kept = PrefArrays::GetColorArray(key);
  for (size_t i = 0; i < presets.size(); ++i)
    presets[i]->color = i < kept.size() ? kept[i] : defaultColorPreset[i];
}

}  // namespace game
