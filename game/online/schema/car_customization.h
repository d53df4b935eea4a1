#pragma once
#include <tuple>

#include "game/records/car_look.h"

namespace game {

// How a car looks. This token travels once, when the car is spawned.
struct CarCustomization {
  CarLook look;
  float chassisWidth = 1.8f;
  auto Fields() {
    auto decal = [](DecalLook& d) {
      return std::tie(d.logoNumber, d.canColor, d.logoColor, d.canUseMetallicPaint, d.metallicValue,
                      d.smoothnessValue, d.xValue, d.yValue, d.sValue);
    };
    auto& l = look;
    return std::tuple_cat(
        std::tie(l.canUseMetallicPaint, l.metallicValue, l.smoothnessValue, l.coatSmoothnessValue,
                 l.carPaintLogoNumber, l.canUseSecondaryColor, l.secondaryColor, l.secondaryColorPower,
                 l.secondaryColorOpacity, l.carColor),
        decal(l.decals[PaintJob::kComplete]), decal(l.decals[PaintJob::kHood]),
        decal(l.decals[PaintJob::kSide]),
        std::tie(l.wheelNumber, l.caliperColor, l.wheelColor, l.canUseWheelsMetallicPaint,
                 l.wheelMetallicValue, l.wheelSmoothnessValue, l.spoilerNumber, l.spoilerColor,
                 l.spoilerOffSetYValue, l.spoilerOffSetZValue, l.spoilerScaleValue, l.carToSpoilerPaint,
                 l.canUseSpoilerMetallicPaint, l.spoilerMetallicValue, l.spoilerSmoothnessValue,
                 chassisWidth));
  }
  void Tame();
};

}  // namespace game
