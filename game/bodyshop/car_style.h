#pragma once
#include "game/records/car_look.h"

namespace game {

// The look and the proportions of the car that was set up last.
struct CarStyle {
  static CarLook Initial() {  // The look before any car has been set up.
    constexpr engine::Color kRed{1, 0, 0};
    CarLook first;
    first.carColor = first.secondaryColor = first.spoilerColor = kRed;
    first.canUseMetallicPaint = first.canUseSecondaryColor = first.carToSpoilerPaint = false;
    first.secondaryColorPower = first.secondaryColorOpacity = 0;
    first.spoilerSmoothnessValue = first.wheelMetallicValue = 0;
    first.smoothnessValue = 0.98f;
    for (auto& decal : first.decals) decal.logoColor = kRed, decal.smoothnessValue = 0;
    first.decals[PaintJob::kComplete].logoNumber = 6;
    first.decals[PaintJob::kSide].logoNumber = 2;
    first.spoilerNumber = 3, first.spoilerScaleValue = 0.1f;
    first.wheelNumber = 10;
    return first;
  }
  inline static CarLook look = Initial();
  inline static int chassisNumber = 0;  // The body's model. For a catalogue car it is the car's number.
  inline static float chassisWidth = 1.8f, wheelDiameter = 25.5f, tireWidth = 245;  // m, inches, mm
  inline static float frontRearTireWidthRatio = 1, frontRearWheelDiameterRatio = 1;
  inline static int driveWheelType = 0;
  inline static int carWeight = 1000;  // kg
};

}  // namespace game
