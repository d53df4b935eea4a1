#pragma once
#include "engine/core/behaviour.h"

namespace game {

// Mounts the wheels of the player's car.
class InstantiateWheels : public engine::Behaviour {
 public:
  inline static int wheelsSelected = 1;

  // The set on a car's four corners; the drive type tells which of them are driven.
  static void Mount(engine::Object& car, int wheels, int driveWheelType);
  // Paints this car's wheels only.
  static void Paint(engine::Object& car, engine::Color rim, engine::Color caliper, float metallic,
                    float smoothness);

  void Created() override;
};

}  // namespace game
