#include "game/car/player_upgrades.h"

#include "game/bodyshop/body_shop.h"
#include "game/bodyshop/car_style.h"
#include "game/builder/create_car.h"
#include "game/car/car_controle_script.h"
#include "game/car/car_set_up.h"
#include "game/records/car_logos.h"
#include "game/records/car_upgrades.h"

namespace game {
namespace {

void Fit(int chassis) {
  CarUpgrades& project = CarUpgrades::Of(0);
  project.defaultLiftCoefficient = PlayerUpgrades::CarLiftCoefficient(chassis);
  if (!CarUpgrades::Has(chassis)) return;
  if (chassis == 0) {
    project.defaultTireWidth = 235;
    project.frontRearTireWidthRatio = project.frontRearWheelDiameterRatio = 1;
    project.defaultWheelDiameter = 26;
    project.defaultChassisWidth = 1.8f;
    return;
  }
  const CarUpgrades& body = CarUpgrades::Of(chassis);
  project.defaultTireWidth = body.defaultTireWidth;
  project.frontRearTireWidthRatio = body.frontRearTireWidthRatio;
  project.frontRearWheelDiameterRatio = body.frontRearWheelDiameterRatio;
  project.defaultWheelDiameter = body.defaultWheelDiameter;
  project.defaultChassisWidth = body.defaultChassisWidth;
}

}  // namespace

float PlayerUpgrades::CarLiftCoefficient(int chassis) {
  return chassis >= 1 && CarUpgrades::Has(chassis) ? CarUpgrades::Of(chassis).defaultLiftCoefficient : 0;
}

void PlayerUpgrades::CheckChassisWheelsDiameterAndChassisWidth() { Fit(BodyShop::shown.chassisNumber); }

void PlayerUpgrades::CheckCarWheelDiameterAndChassisWidth() {
  Fit(CarLogos::Of(0).chassisNumber);
  const CarUpgrades& project = CarUpgrades::Of(0);
  CarStyle::tireWidth = project.defaultTireWidth;
  CarStyle::frontRearTireWidthRatio = project.frontRearTireWidthRatio;
  CarStyle::frontRearWheelDiameterRatio = project.frontRearWheelDiameterRatio;
  CarStyle::wheelDiameter = project.defaultWheelDiameter;
  CarStyle::chassisWidth = project.defaultChassisWidth;
  CarStyle::driveWheelType = CreateCar::driveWheelType;
  if (CarControleScript::carScript) CarSetUp::SetupCar({});
}

}  // namespace game
