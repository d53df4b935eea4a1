#include "game/garage/kit_preview.h"

#include "engine/core/log.h"
#include "game/car/car_controle_script.h"
#include "game/car/car_nitro.h"
#include "game/car/torque_curves_list.h"
#include "game/garage/save_tune_regular_car.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"

namespace game {

KitPreview KitPreview::Installed() {
  return {GarageStage::upgradeInstalled, SaveTuneRegularCar::inst->startTune};
}

KitPreview KitPreview::Browsed() {
  return {GarageStage::inst->currentUpgrade, GarageStage::inst->currentTune};
}

KitPreview::KitPreview(const std::array<int, CarPart::kCount>& stages,
                       const std::array<float, CarPart::kCount>& tune)
    : car(*CarControleScript::carScript) {
  auto& canTune = GarageStage::canTune;
  if (canTune[CarPart::kTransmission]) car.finalDrive = tune[CarPart::kTransmission];
  if (canTune[CarPart::kTires]) car.driveWheelType = int(tune[CarPart::kTires]);
  nitroRatio = canTune[CarPart::kNitro] ? tune[CarPart::kNitro] : CarNitro::nitroRatio;

  const UpgradeValues installed = car, browsed = Upgrades::Of(stages);
  static_cast<UpgradeValues&>(car) = browsed;
  car.defaultMechanicalEffiency += browsed.MechanicalEffiency - installed.MechanicalEffiency;
  car.tireGrip += browsed.TireGrip - installed.TireGrip;
  car.ApplyUpgrades();
  for (int n = 1; n <= 6; ++n) car.maxSpeedInGear[n] = car.Mph(car.engineMaxRpm, n + 1) * 1.6f;
  nitroPower = CarNitro::nitroPower + browsed.NitroPower - installed.NitroPower;
  nitroCapacity = CarNitro::nitroCapacity + browsed.NitroCapacity - installed.NitroCapacity;
  int running = stages[CarPart::kEngine] + stages[CarPart::kTransmission] + stages[CarPart::kChassis];
  potential = PotentialRun::CheckPotential(car.car, float(running) / 3.f);
  NewMaxHp();
}

// Finds the peak power on the torque curve that the engine would have.
void KitPreview::NewMaxHp() {
  auto curve = car.veCurve ? *car.veCurve : engine::Curve();
  if (car.curveType > 0)
    curve = TorqueCurvesList::CatalogueCurve(car.curveType, car.idle, car.maxTorqueRpm, car.engineMaxRpm);
  car.veCurve = &curve;
  car.maxHp = 0;
  car.maxHpRpm = car.maxTorqueRpm;
  car.MaxHp();
  car.veCurve = nullptr;
  std::string end = GMS::ShortText(car.engineMaxRpm);  // The sweep always ends at the rev limit.
  engine::Log::Info("Torque curve error --- maxHpRpm = " + end);
  engine::Log::Info("Torque curve error --- newEngineMaxRpm = " + end);
}

std::string KitPreview::PowerText(const Drivetrain& car) {
  if (!car.maxHpDone) return Tr("Calculating");
  return GMS::GroupedText(car.maxHp * GMS::powerConversion) + " @ " + GMS::GroupedText(car.powerRpm);
}

std::string KitPreview::TorqueText(const Drivetrain& car) {
  return GMS::GroupedText(car.Torque() * GMS::torqueConversion) + " @ " + GMS::GroupedText(car.maxTorqueRpm);
}

}  // namespace game
