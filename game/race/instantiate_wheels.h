#pragma once
#include "engine/core/math.h"

namespace engine {
class Object;
}

namespace game {

// Mounts wheels on cars and paints them.
struct InstantiateWheels {
  inline static int wheelsSelected = 1;  // the set on the player's car

  // The set on a car's four corners, in place of the one it has; the drive type tells which are driven.
  static void Mount(engine::Object& car, int wheels, int driveWheelType);
  // Paints this car's wheels only.
  static void WheelsColor(engine::Object& car, engine::Color rim, engine::Color caliper, float metallic,
                          float smoothness);
};

}  // namespace game
