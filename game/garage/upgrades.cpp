#include "game/garage/upgrades.h"

namespace game {
namespace {

struct Steps {
  float at[8];
  float operator()(int level) const { return level >= 1 && level <= 7 ? at[level] : 0; }
};
constexpr Steps kTwoPercent{{0, 2, 4, 6, 8, 10, 12, 14}};
constexpr Steps kOnePercent{{0, 1, 2, 3, 4, 5, 6, 7}};
constexpr Steps kEfficiency{{0, 0.01f, 0.02f, 0.03f, 0.04f, 0.05f, 0.06f, 0.07f}};
constexpr Steps kGrip{{0, 0.1f, 0.2f, 0.3f, 0.4f, 0.5f, 0.6f, 0.7f}};
constexpr Steps kNitroPower{{0, 4, 8, 12, 16, 20, 24, 28}};
constexpr Steps kNitroCapacity{{0, 0.6f, 1.2f, 1.8f, 2.4f, 3.f, 3.6f, 4.2f}};

}  // namespace

float Upgrades::UpgradeIndicatedTorque(int level) { return kTwoPercent(level); }
float Upgrades::UpgradeMaxTorqueRpm(int level) { return kTwoPercent(level); }
float Upgrades::UpgradeEngineMaxRpm(int level) { return kTwoPercent(level); }
float Upgrades::UpgradeRigidBodyMass(int level) { return kOnePercent(level); }
float Upgrades::UpgradeMechanicalEffiency(int level) { return kEfficiency(level); }
float Upgrades::UpgradeTireGrip(int level) { return kGrip(level); }
float Upgrades::UpgradeNitroPower(int level) { return kNitroPower(level); }
float Upgrades::UpgradeNitroCapacity(int level) { return kNitroCapacity(level); }

UpgradeValues Upgrades::Of(const std::array<int, CarPart::kCount>& stages) {
  const auto& [engine, transmission, chassis, tires, nitro] = stages;
  return {.IndicatedTorque = UpgradeIndicatedTorque(engine),
          .MaxTorqueRpm = UpgradeMaxTorqueRpm(engine),
          .EngineMaxRpm = UpgradeEngineMaxRpm(engine),
          .DragCoefficient = UpgradeDragCoefficient(chassis),
          .CarHeight = UpgradeCarHeight(chassis),
          .RigidBodyMass = UpgradeRigidBodyMass(chassis),
          .TheoricalVE = UpgradeTheoricalVE(engine),
          .MechanicalEffiency = UpgradeMechanicalEffiency(transmission),
          .ShiftTime = UpgradeShiftTime(transmission),
          .TireGrip = UpgradeTireGrip(tires),
          .NitroPower = UpgradeNitroPower(nitro),
          .NitroCapacity = UpgradeNitroCapacity(nitro),
          .VESTART = UpgradeVEStart(engine),
          .VEFINISH = UpgradeVEFinish(engine)};
}

}  // namespace game
