#pragma once
#include "engine/core/math.h"

namespace engine {
class Object;
}

namespace game {

// Mounts wheels on cars and paints them.
struct InstantiateWheels {
  inline static int wheelsSelected = 1;  // the set on the player's car

  // Replaces the car's four wheels. The drive type decides which of them are driven.
  static void Mount(engine::Object& car, int wheels, int driveWheelType);
  // Paints this car's wheels only. Off the strip they get shaders without the blur of a fast wheel.
  static void WheelsColor(engine::Object& car, engine::Color rim, engine::Color caliper, float metallic,
                          float smoothness);
  // Tyres share their material, so a car that leaves gives it the default shader back.
  static void ResetWheelAndTireShader(engine::Object& car);
};

}  // namespace game
