#pragma once
#include "game/records/car_look.h"

namespace game {

// The look and the proportions of the car that was set up last.
struct CarStyle {
  inline static CarLook look;
  inline static int chassisNumber = 0;  // the body, also a catalogue car's
  inline static float chassisWidth = 1.8f, wheelDiameter = 25.5f, tireWidth = 245;  // m, inches, mm
  inline static float frontRearTireWidthRatio = 1, frontRearWheelDiameterRatio = 1;
  inline static int driveWheelType = 0;
  inline static int carWeight = 1000;  // kg
};

}  // namespace game
