#pragma once
#include <array>

#include "engine/core/behaviour.h"

namespace game {

// The panel of a car's specifications. The car model fills each "last" value once after its flag was cleared.
class CarPanel : public engine::Behaviour {
 public:
  inline static engine::Ref<CarPanel> inst;
  inline static bool showTabMenu = false;  // its pages are open
  inline static int carTier = 0, carStage = 0;
  inline static bool lastPowerChecked = false, lastPotentialChecked = false, lastTopGearChecked = false,
                     lastMaxSpeedChecked = false, lastFinalDriveChecked = false, lastNitroChecked = false,
                     lastWheelMassRatioChecked = false;
  inline static float lastPower = 0, lastPowerRpm = 0, lastPotential = 0, lastFinalDrive = 0,
                      lastFrontalArea = 0, lastNitroPower = 0, lastNitroPowerBonus = 0,
                      lastNitroCapacityBonus = 0, lastTireDiameter = 0, lastWheelMassRatio = 1;
  inline static int lastTopGear = 0;
  inline static std::array<float, 7> lastMaxSpeed{};  // by forward gear 1..6

  void UpgradesDisplay() {}
  void CreateCarUpgradesDisplay() {}
  void RefreshCarSpecifications() {}
  void RefreshCarPotential() {}
};

}  // namespace game
