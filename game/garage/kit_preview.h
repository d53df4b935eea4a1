#pragma once
#include <array>
#include <string>

#include "game/car/drivetrain.h"
#include "game/car/part.h"

namespace game {

// The car in the garage as it would be with other kits; its tune is the one being edited.
struct KitPreview {
  explicit KitPreview(const std::array<int, CarPart::kCount>& stages);

  Drivetrain car;
  float nitroPower = 0, nitroCapacity = 0;  // percent of torque, size of the tank
  float potential = 0;                      // its rating

  // Figures as all panels write them, in the units of the player.
  static std::string PowerText(const Drivetrain& car);   // 511 @ 6,900
  static std::string TorqueText(const Drivetrain& car);  // 498 @ 4,600
};

}  // namespace game
