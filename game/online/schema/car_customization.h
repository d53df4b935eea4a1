#pragma once
#include "game/online/schema/packet.h"
#include "game/records/car_look.h"

// The token's fields in wire order, each with the member of a CarLook that it carries.
// clang-format off
#define MV_LOOK_COLOR(F, name, color) F(float, name##R, color.r) F(float, name##G, color.g) F(float, name##B, color.b)
#define MV_LOOK_DECAL(F, layer, Layer, decal) \
  F(int, layer##Decal, decal.logoNumber) F(bool, canColor##Layer, decal.canColor) \
  MV_LOOK_COLOR(F, layer##LogoColor, decal.logoColor) \
  F(bool, canUse##Layer##MetallicPaint, decal.canUseMetallicPaint) \
  F(float, layer##MetallicValue, decal.metallicValue) F(float, layer##SmoothnessValue, decal.smoothnessValue) \
  F(float, layer##OffSetX, decal.xValue) F(float, layer##OffSetY, decal.yValue) F(float, layer##Scale, decal.sValue)
#define MV_LOOK(F) \
  F(bool, canUseMetallicPaint, canUseMetallicPaint) F(float, carMetallic, metallicValue) \
  F(float, carSmoothness, smoothnessValue) F(float, carCoatSmoothness, coatSmoothnessValue) \
  F(int, carDecal, carPaintLogoNumber) F(bool, canUseSecondaryColor, canUseSecondaryColor) \
  MV_LOOK_COLOR(F, secondaryColor, secondaryColor) F(float, secondaryColorPower, secondaryColorPower) \
  F(float, secondaryColorOpacity, secondaryColorOpacity) MV_LOOK_COLOR(F, carColor, carColor) \
  MV_LOOK_DECAL(F, complete, Complete, decals[PaintJob::kComplete]) \
  MV_LOOK_DECAL(F, hood, Hood, decals[PaintJob::kHood]) \
  MV_LOOK_DECAL(F, side, Side, decals[PaintJob::kSide]) \
  F(int, wheelNumber, wheelNumber) MV_LOOK_COLOR(F, caliperColor, caliperColor) \
  MV_LOOK_COLOR(F, wheelColor, wheelColor) F(bool, canUseWheelsMetallicPaint, canUseWheelsMetallicPaint) \
  F(float, wheelMetallicValue, wheelMetallicValue) F(float, wheelSmoothnessValue, wheelSmoothnessValue) \
  F(int, spoilerNumber, spoilerNumber) MV_LOOK_COLOR(F, spoilerColor, spoilerColor) \
  F(float, spoilerOffSetY, spoilerOffSetYValue) F(float, spoilerOffSetZ, spoilerOffSetZValue) \
  F(float, spoilerScale, spoilerScaleValue) F(bool, cartoSpoilerPaint, carToSpoilerPaint) \
  F(bool, canUseSpoilerMetallicPaint, canUseSpoilerMetallicPaint) \
  F(float, spoilerMetallicValue, spoilerMetallicValue) F(float, spoilerSmoothnessValue, spoilerSmoothnessValue)
// clang-format on

namespace game {

// How a car looks. This token travels once, when the car is spawned.
struct CarCustomization {
#define MV_LOOK_FIELD(Type, name, member) Type name{};
  MV_LOOK(MV_LOOK_FIELD)
  float chassisWidth = 0;

  CarCustomization() = default;
  CarCustomization(const CarLook& look, float chassisWidth);
  CarLook Look() const;

  void Write(Packet& packet) const;
  void Read(Packet& packet);
  void Tame();
};

}  // namespace game
