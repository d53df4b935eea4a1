#pragma once
#include <array>

#include "game/car/part.h"

namespace game {

// What upgrades add to a car model, parameter by parameter.
struct UpgradeValues {
  float IndicatedTorque = 0;  // percent of the stock torque
  float MaxTorqueRpm = 0;     // percent
  float EngineMaxRpm = 0;     // percent
  float DragCoefficient = 0;  // not applied: the drag is tuned, not bought
  float CarHeight = 0;        // metres subtracted
  float RigidBodyMass = 0;    // percent subtracted
  float TheoricalVE = 0;
  float MechanicalEffiency = 0;
  float ShiftTime = 0;  // seconds subtracted
  float TireGrip = 0;
  float NitroPower = 0;  // percent of torque
  float NitroCapacity = 0;
  float VESTART = 0;
  float VEFINISH = 0;
};

// What a stage kit does to a car. Levels outside 1..7 are stock and add nothing.
struct Upgrades {
  static float UpgradeIndicatedTorque(int level);
  static float UpgradeMaxTorqueRpm(int level);
  static float UpgradeEngineMaxRpm(int level);
  static float UpgradeRigidBodyMass(int level);
  static float UpgradeMechanicalEffiency(int level);
  static float UpgradeTireGrip(int level);
  static float UpgradeNitroPower(int level);
  static float UpgradeNitroCapacity(int level);
  // No kit changes these.
  static float UpgradeDragCoefficient(int) { return 0; }
  static float UpgradeCarHeight(int) { return 0; }
  static float UpgradeTheoricalVE(int) { return 0; }
  static float UpgradeVEStart(int) { return 0; }
  static float UpgradeVEFinish(int) { return 0; }
  static float UpgradeShiftTime(int) { return 0; }

  // Everything that the stages of the five parts add.
  static UpgradeValues Of(const std::array<int, CarPart::kCount>& stages);
};

}  // namespace game
