#include "game/records/car_logos.h"

#include <optional>
#include <utility>

#include "game/records/car_upgrades.h"
#include "game/state/splash.h"
#include "game/state/stored.h"

namespace game {
namespace {

// The stored parts, each a list of keys and fields to go through.
const std::string kLayers[] = {"Complete", "Hood", "Side"};

constexpr auto kPaint = [](auto& look, auto each) {
  each(look.car == 0 ? "Color" : "CarColor", look.carColor);
  each("CanUseSecondaryColor", look.canUseSecondaryColor);
  each("SecondaryColor", look.secondaryColor);
  each("SecondaryColorPower", look.secondaryColorPower);
  each("SecondaryColorOpacity", look.secondaryColorOpacity);
  each("CanUseMetallicPaint", look.canUseMetallicPaint);
  each("Metallic", look.metallicValue);
  each("Smoothness", look.smoothnessValue);
  each("CoatSmoothness", look.coatSmoothnessValue);
  each("CarPaintLogoNumber", look.carPaintLogoNumber);
};
constexpr auto kPaintPicture = [](auto& look, auto each) {
  each("CarPaintCustomImagePath", look.carPaintCustomImagePath);
};
constexpr auto kDecals = [](auto& look, auto each) {
  for (int i = 0; i < PaintJob::kLayers; ++i) {
    auto& decal = look.decals[i];
    const std::string& layer = kLayers[i];
    each(layer + "LogoNumber", decal.logoNumber);
    each(layer + "XValue", decal.xValue);
    each(layer + "YValue", decal.yValue);
    each(layer + "SValue", decal.sValue);
    each("CanColor" + layer, decal.canColor);
    each(layer + "LogoColor", decal.logoColor);
    each(layer + "LogoSmoothness", decal.smoothnessValue);
    each("CanUse" + layer + "MetallicPaint", decal.canUseMetallicPaint);
    each(layer + "Metallic", decal.metallicValue);
  }
};
constexpr auto kDecalPictures = [](auto& look, auto each) {
  for (int i = 0; i < PaintJob::kLayers; ++i)
    each(kLayers[i] + "CustomImagePath", look.decals[i].customImagePath);
};
constexpr auto kChassis = [](auto& look, auto each) { each("ChassisNumber", look.chassisNumber); };
constexpr auto kWheels = [](auto& look, auto each) { each("WheelNumber", look.wheelNumber); };
constexpr auto kWheelPaint = [](auto& look, auto each) {
  each("CaliperColor", look.caliperColor);
  each("WheelsColor", look.wheelColor);
  each("CanUseWheelsMetallicPaint", look.canUseWheelsMetallicPaint);
  each("WheelMetallicValue", look.wheelMetallicValue);
  each("WheelSmoothnessValue", look.wheelSmoothnessValue);
};
constexpr auto kSpoiler = [](auto& look, auto each) {
  each("CanUseSpoilerMetallicPaint", look.canUseSpoilerMetallicPaint);
  each("SpoilerNumber", look.spoilerNumber);
  each("SpoilerColor", look.spoilerColor);
  each("SpoilerMetallic", look.spoilerMetallicValue);
  each("SpoilerSmoothness", look.spoilerSmoothnessValue);
  each("CarToSpoilerPaint", look.carToSpoilerPaint);
};
constexpr auto kSpoilerPosition = [](auto& look, auto each) {
  each("SpoilerOffSetZValue", look.spoilerOffSetZValue);
  each("SpoilerOffSetYValue", look.spoilerOffSetYValue);
  each("SpoilerScaleValue", look.spoilerScaleValue);
};

std::string LiveryPrefix(int car) { return car == 0 ? "PlayerCar" : "Car" + std::to_string(car); }

template <class... Parts>
void Save(const CarLogos& look, Parts... parts) {
  if (Splash::IsPlayerPrefs) (parts(look, Store{LiveryPrefix(look.car)}), ...);
}

}  // namespace

CarLogos& CarLogos::Unloaded(int car) {
  static std::array<std::optional<CarLogos>, kCatalogueCars + 1> all;
  auto& look = all.at(car);
  if (!look) look = {Factory(car), car};
  return *look;
}

CarLogos& CarLogos::Of(int car) {
  static std::array<bool, kCatalogueCars + 1> isLoaded{};
  auto& look = Unloaded(car);
  if (!std::exchange(isLoaded[car], true)) look.Load();
  return look;
}

void CarLogos::Load() {
  auto load = [this](auto... parts) { (parts(*this, Restore{LiveryPrefix(car)}), ...); };
  load(kPaint, kPaintPicture, kDecals, kDecalPictures, kChassis, kWheels, kWheelPaint, kSpoiler,
       kSpoilerPosition);
}

void CarLogos::SaveColors() const { Save(*this, kPaint, kPaintPicture); }
void CarLogos::SaveDecals() const { Save(*this, kDecals, kDecalPictures); }
void CarLogos::SaveChassis() const { Save(*this, kChassis); }
void CarLogos::SaveWheels() const { Save(*this, kWheels, kWheelPaint); }
void CarLogos::SaveSpoiler() const { Save(*this, kSpoiler); }
void CarLogos::SaveSpoilerPosition() const { Save(*this, kSpoilerPosition); }

}  // namespace game
