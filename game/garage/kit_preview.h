#pragma once
#include <array>
#include <string>

#include "game/car/car_nitro.h"
#include "game/car/drivetrain.h"
#include "game/car/part.h"

namespace game {

// The car in the garage as it would be with the given kits and tune.
struct KitPreview {
  KitPreview(const std::array<int, CarPart::kCount>& stages, const std::array<float, CarPart::kCount>& tune);
  static KitPreview Installed();
  static KitPreview Browsed();  // It has everything that is in the cart.

  Drivetrain car;
  float nitroPower = 0, nitroCapacity = 0;  // percent of torque, size of the tank
  float nitroRatio = 1;
  float potential = 0;

  // A higher nitro pressure burns stronger and shorter.
  float NitroTorque() const { return nitroPower * car.Torque() / 100.f; }
  float NitroTorqueBonus() const { return NitroTorque() * nitroRatio - NitroTorque(); }
  float NitroCapacityBonus() const { return CarNitro::CapacityChange(nitroCapacity, nitroRatio); }

  // These format a figure the same way for all panels, in the player's units.
  static std::string PowerText(const Drivetrain& car);   // 511 @ 6,900
  static std::string TorqueText(const Drivetrain& car);  // 498 @ 4,600

 private:
  void NewMaxHp();
};

}  // namespace game
