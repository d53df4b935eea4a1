#include "game/records/car_logos.h"

#include <optional>

#include "game/records/car_upgrades.h"
#include "game/state/splash.h"
#include "game/state/stored.h"

namespace game {
namespace {

const std::string kLayers[] = {"Complete", "Hood", "Side"};

// The stored groups. Each visits its keys and fields.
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
    each(layer + "CustomImagePath", decal.customImagePath);
  }
};
constexpr auto kChassis = [](auto& look, auto each) {
  if (look.car == 0) each("ChassisNumber", look.chassisNumber);
};
constexpr auto kWheels = [](auto& look, auto each) {
  each("WheelNumber", look.wheelNumber);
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

void SaveGroup(const CarLogos& look, auto group) {
  if (Splash::IsPlayerPrefs) group(look, Store{KeyPrefix(look.car)});
}

void LoadGroup(CarLogos& look, auto group, bool& isLoaded) {
  group(look, Restore{KeyPrefix(look.car)});
  isLoaded = true;
}

}  // namespace

CarLogos& CarLogos::Unloaded(int car) {
  static std::array<std::optional<CarLogos>, kCatalogueCars + 1> all;
  auto& look = all.at(car);
  if (!look) look = {Factory(car), car};
  return *look;
}

CarLogos& CarLogos::Of(int car) {
  auto& look = Unloaded(car);
  if (!look.loadColor) look.LoadColors();
  if (!look.loadDecals) look.LoadDecals();
  if (!look.loadChassis) look.LoadChassis();
  if (!look.loadWheels) look.LoadWheels();
  if (!look.loadSpoiler) look.LoadSpoiler();
  return look;
}

void CarLogos::Load() {
  LoadColors();
  LoadDecals();
  LoadChassis();
  LoadWheels();
  LoadSpoiler();
}

void CarLogos::LoadColors() { LoadGroup(*this, kPaint, loadColor); }
void CarLogos::LoadDecals() { LoadGroup(*this, kDecals, loadDecals); }
void CarLogos::LoadChassis() { LoadGroup(*this, kChassis, loadChassis); }
void CarLogos::LoadWheels() { LoadGroup(*this, kWheels, loadWheels); }
void CarLogos::LoadSpoiler() {
  LoadGroup(*this, kSpoiler, loadSpoiler);
  LoadGroup(*this, kSpoilerPosition, loadSpoiler);
}

void CarLogos::SaveColors() const { SaveGroup(*this, kPaint); }
void CarLogos::SaveDecals() const { SaveGroup(*this, kDecals); }
void CarLogos::SaveChassis() const { SaveGroup(*this, kChassis); }
void CarLogos::SaveWheels() const { SaveGroup(*this, kWheels); }
void CarLogos::SaveSpoiler() const { SaveGroup(*this, kSpoiler); }
void CarLogos::SaveSpoilerPosition() const { SaveGroup(*this, kSpoilerPosition); }

}  // namespace game
