#include "engine/graphics/screen_effects.h"

#include <algorithm>
#include <map>
#include <pugixml.hpp>

#include "engine/core/log.h"
#include "engine/scene/templates.h"

namespace engine {
using ParameterList = std::vector<ScreenEffect::Parameter>;

ParameterList MaskedBlur::Parameters() {
  return {{"_BlurDistance", "Blur Distance", &_BlurDistance}, {"_Mask", "Mask", &_Mask}};
}

ParameterList Pixelate::Parameters() { return {{"_Pixelate", "Pixelate.", &_Pixelate}}; }

ParameterList Vignette::Parameters() { return {{"_Vignette", "Vignette", &_Vignette}}; }

ParameterList Rain::Parameters() {
  return {{"_DistortTexture", "Distort Texture", &_DistortTexture},
          {"_DistortIntensity", "Distort Intensity", &_DistortIntensity},
          {"_RainMask", "Rain Mask", &_RainMask},
          {"_Condensation", "Condensation", &_Condensation},
          {"_CondensationIntensity", "Condensation Intensity", &_CondensationIntensity},
          {"_Speed", "Speed", &_Speed}};
}

ParameterList Grayscale::Parameters() { return {{"_Blend", "Grayscale effect intensity.", &blend}}; }

ParameterList SpeedLines::Parameters() {
  return {{"_Color", "Color", &_Color},
          {"_FlipbookSprite", "Flipbook Sprite", &_FlipbookSprite},
          {"_Columns", "Columns", &_Columns, 0},
          {"_Rows", "Rows", &_Rows, 0},
          {"_Speed", "Speed", &_Speed, 20}};
}

namespace {
template <class T>
ScreenEffect& AddEffect(Object& object) {
  return object.Add<T>();
}

void BuildScreenEffect(Object& object, const pugi::xml_node& node) {
  static const std::map<std::string, ScreenEffect& (*)(Object&)> kMenu = {
      {"Brenvolt/Blur/4Samples", AddEffect<Blur_4Samples>},
      {"Brenvolt/Blur/8Samples", AddEffect<Blur_8Samples>},
      {"Brenvolt/Pixelate", AddEffect<Pixelate>},
      {"Brenvolt/Vignette", AddEffect<Vignette>},
      {"Brenvolt/Rain", AddEffect<Rain>},
      {"Brenvolt/Grayscale", AddEffect<Grayscale>},
      {"Brenvolt/SpeedLines", AddEffect<SpeedLines>}};
  auto entry = kMenu.find(node.attribute("menu").value());
  if (entry == kMenu.end()) return Log::Error(Elements::Where(node) + ": there is no such effect");
  auto& effect = entry->second(object);
  effect.menu = entry->first;
  effect.active = node.attribute("on").as_bool(true);
  for (auto& [property, label, value, max] : effect.Parameters()) {
    Value given = node.attribute(property).value();
    if (given.Empty()) continue;
    if (auto* number = std::get_if<float*>(&value))
      **number = max > 0 ? std::clamp(given.As<float>(), 0.f, max) : given.As<float>();
    else if (auto* color = std::get_if<Color*>(&value))
      **color = given.As<Color>();
    else
      *std::get<std::shared_ptr<Texture>*>(value) = Texture::Load(given.Text());
  }
}

[[maybe_unused]] const bool screenEffectTaught = (Elements::Teach("effect", BuildScreenEffect), true);
}  // namespace
}  // namespace engine
