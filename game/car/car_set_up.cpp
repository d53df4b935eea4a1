#include "game/car/car_set_up.h"

#include <algorithm>
#include <cmath>

#include "game/builder/create_car.h"
#include "game/car/car_controle_script.h"
#include "game/car/car_nitro.h"
#include "game/car/stock_car_specs.h"
#include "game/hub/shared/gms_panel.h"
#include "game/records/car_upgrades.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"

namespace game {
namespace {

void Geometry(const CarUpgrades& record, Drivetrain& model) {
  model.tireWidth = model.defaultTireWidth = record.defaultTireWidth;
  model.defaultWheelDiameter = record.defaultWheelDiameter;
  model.frontRearTireWidthRatio = record.frontRearTireWidthRatio;
  model.frontRearWheelDiameterRatio = record.frontRearWheelDiameterRatio;
  model.carWidth = model.defaultChassisWidth = record.defaultChassisWidth;
  model.carLiftCoefficient = record.defaultLiftCoefficient;
}

// Writes the factory specification into the model.
void Works(const StockCarSpecs& row, const CarUpgrades& record, Drivetrain& model) {
  model.engineInertia = row.engineInertia;
  model.bore = row.bore;
  model.stroke = row.stroke;
  model.numberCylinders = row.numberCylinders;
  model.compressionRatio = row.compressionRatio;
  model.indicatedTorque = row.indicatedTorque;
  model.defaultMaxTorqueRpm = row.maxTorqueRpm;
  model.defaultEngineMaxRpm = row.engineMaxRpm;
  model.idle = row.idle;
  model.theoricalVE = StockCarSpecs::kTheoricalVE;
  model.VEStart = row.VEStart;
  model.VEFinish = row.VEFinish;
  model.topGear = row.topGear;
  model.gearRatio[0] = StockCarSpecs::kReverse;
  model.gearRatio[1] = row.gears[0];
  std::copy_n(row.gears.begin(), row.topGear, model.gearRatio.begin() + 2);
  model.defaultMechanicalEffiency = row.mechanicalEffiency;
  model.shiftTime = StockCarSpecs::kShiftTime;
  model.tireGrip = StockCarSpecs::kTireGrip;
  model.tireHeight = row.tireHeight;
  model.carHeight = row.carHeight;
  model.defaultCarMass = row.carMass;
  model.engineStage = GMS::carStage();
  model.driveWheelType = model.defaultDriveWheelType = record.defaultDriveWheelType;
  model.finalDrive = record.defaultFinalDrive;
  model.magSize = float(record.defaultRimSize);
  model.dragCoefficient = record.defaultDrag;
  Geometry(record, model);
}

void Add(const UpgradeValues& upgrades, Drivetrain& model) {
  model.theoricalVE += upgrades.TheoricalVE;
  model.VEStart += upgrades.TheoricalVE + upgrades.VESTART;
  model.VEFinish += upgrades.TheoricalVE + upgrades.VEFINISH;
  model.defaultMechanicalEffiency += upgrades.MechanicalEffiency;
  model.shiftTime -= upgrades.ShiftTime;
  model.tireGrip += upgrades.TireGrip;
  model.carHeight -= upgrades.CarHeight;
}

}  // namespace

bool CarSetUp::Stock(int car, Drivetrain& model) {
  if (!StockCarSpecs::Of(car)) return false;
  Works(*StockCarSpecs::Of(car), CarUpgrades::Of(car), model);
  return true;
}

bool CarSetUp::Upgraded(int car, const UpgradeValues& upgrades, Drivetrain& model) {
  if (!Stock(car, model)) return false;
  const CarUpgrades& record = CarUpgrades::Of(car);
  Add(upgrades, model);
  model.engineStage = record.upgrade[CarPart::kEngine];
  model.driveWheelType = record.driveWheelType;
  model.finalDrive = record.finalDrive;
  model.magSize = float(record.rimSize);
  model.dragCoefficient = record.dragCoefficient;
  return true;
}

// Opponents in cars above the 25th have the 25th one's engine, gears and mass.
bool CarSetUp::Opponent(int car, const UpgradeValues& upgrades, Drivetrain& model) {
  if (!StockCarSpecs::Of(car)) return false;
  Works(*StockCarSpecs::Of(std::min(car, 25)), CarUpgrades::Of(car), model);
  Add(upgrades, model);
  return true;
}

void CarSetUp::Project(Drivetrain& model) {
  Geometry(CarUpgrades::Of(0), model);
  model.engineInertia = CreateCar::engineInertia;
  model.bore = CreateCar::bore;
  model.stroke = CreateCar::stroke;
  model.numberCylinders = CreateCar::numberCylinders;
  model.compressionRatio = CreateCar::compressionRatio;
  model.indicatedTorque = CreateCar::indicatedTorque;
  model.startTorque = CreateCar::startTorque;
  model.finishTorque = CreateCar::finishTorque;
  model.defaultMaxTorqueRpm = CreateCar::maxTorqueRpm;
  model.defaultEngineMaxRpm = CreateCar::engineMaxRpm;
  model.idle = CreateCar::idle;
  model.theoricalVE = CreateCar::theoricalVE;
  model.VEStart = CreateCar::VEStart;
  model.VEFinish = CreateCar::VEFinish;
  model.driveWheelType = CreateCar::driveWheelType;
  model.finalDrive = CreateCar::finalDrive;
  std::copy(CreateCar::gearRatio.begin(), CreateCar::gearRatio.end(), model.gearRatio.begin());
  model.mechanicalEffiency = CreateCar::mechanicalEffiency;
  model.shiftTime = CreateCar::shiftTime;
  model.topGear = CreateCar::topGear;
  model.tireWidth = CreateCar::tireWidth;
  model.tireHeight = CreateCar::tireHeight;
  model.magSize = CreateCar::magSize;
  model.tireGrip = CreateCar::tireGrip;
  model.carHeight = CreateCar::carHeight;
  model.carWidth = CreateCar::carWidth;
  model.defaultCarMass = CreateCar::carMass;
  model.dragCoefficient = CreateCar::dragCoefficient;
}

void CarSetUp::SetupCar(const UpgradeValues& upgrades) {
  auto& model = *CarControleScript::carScript;
  if (GMS::playerHome || GMS::logoScene || GMS::race || GMS::drive || GMS::garage || GMS::bodyShop ||
      GMS::createCar || GMS::mainMenu) {
    int car = model.curveType = GMS::CarToDisplay();
    if (GMS::IsCarLent()) {
      if (Stock(car, model)) {
        CarNitro::nitroPower = CarNitro::defaultPower;
        CarNitro::nitroCapacity = CarNitro::X = CarNitro::defaultCapacity;
      }
    } else if (car == 0) {
      Project(model);
      CarNitro::nitroPower = CreateCar::nitroPower;
      CarNitro::nitroRatio = CreateCar::nitroPressure;
      CarNitro::nitroCapacity = CreateCar::nitroCapacity;
      CarNitro::X = CarUpgrades::Of(0).nitroX;
    } else if (Upgraded(car, upgrades, model)) {
      CarNitro::nitroPower = CarNitro::defaultPower + upgrades.NitroPower;
      CarNitro::nitroCapacity = CarNitro::defaultCapacity + upgrades.NitroCapacity;
      CarUpgrades::Of(car).nitroCapacity = CarNitro::nitroCapacity;
      CarNitro::X = CarUpgrades::Of(car).nitroX;
    }
  }
  CarNitro::X = std::clamp(CarNitro::X, 0.f, CarNitro::nitroCapacity);
  if (GMSPanel::inst) GMSPanel::inst->RefreshMaintenance();
}

float CarSetUp::RoundNum(float num, float step) {
  return (num >= 0 ? std::floor((num + step / 2) / step) : std::ceil((num - step / 2) / step)) * step;
}

std::string CarSetUp::CarName(int car) {
  return car >= 1 && car <= kCatalogueCars ? CarUpgrades::Of(car).carName : Tr("Project");
}

}  // namespace game
