#include "game/records/car_upgrades.h"

#include <algorithm>
#include <numeric>

#include "game/builder/create_car.h"
#include "game/car/car_nitro.h"
#include "game/car/stock_car_specs.h"
#include "game/state/gms.h"
#include "game/state/splash.h"
#include "game/state/stored.h"

namespace game {
namespace {
void SaveGroup(const CarUpgrades& kept, Stored::Group group) {
  if (Splash::IsPlayerPrefs) Stored::Save(group, kept.car);
}
}  // namespace

CarUpgrades CarUpgrades::Factory(int car) {
  CarUpgrades u;
  u.car = car;
  u.nitroRatio = CarNitro::defaultRatio;
  u.nitroX = u.nitroCapacity = CarNitro::defaultCapacity;
  if (car == 0) {
    u.carName = "Project";
    u.defaultTireWidth = 325;
    u.defaultWheelDiameter = 26;
    u.defaultChassisWidth = 1.8f;
    return u;
  }
  const StockCarSpecs& s = *StockCarSpecs::Of(car);
  u.carName = s.name, u.price = s.price;
  u.soldFor = s.soldFor == "money" ? kMoney : s.soldFor == "tokens" ? kTokens : kMedals;
  u.carTier = GMS::ItemTier(car);
  u.driveWheelType = u.defaultDriveWheelType = s.driveWheelType;
  u.finalDrive = u.defaultFinalDrive = s.finalDrive;
  u.rimSize = u.defaultRimSize = s.rimSize;
  u.dragCoefficient = u.defaultDrag = s.drag;
  u.defaultChassisWidth = s.chassisWidth;
  u.defaultLiftCoefficient = s.lift;
  u.defaultTireWidth = s.tireWidth;
  u.defaultWheelDiameter = s.wheelDiameter;
  u.frontRearTireWidthRatio = s.tireWidthRatio;
  u.frontRearWheelDiameterRatio = s.wheelDiameterRatio;
  u.launchRpmLimiter = s.launchRpmLimiter;
  return u;
}

const CarUpgrades& CarUpgrades::InPlay() { return Of(std::max(GMS::CarToDisplay(), 0)); }

int CarUpgrades::CarStage() const {
  constexpr int kProject = 7;
  return car == 0 ? kProject : std::accumulate(upgrade.begin(), upgrade.end(), 0) / CarPart::kCount;
}

CarUpgrades& CarUpgrades::Of(int car) {
  static auto all = [] {
    std::array<CarUpgrades, kCatalogueCars + 1> cars;
    for (int n = 0; n <= kCatalogueCars; ++n) cars[n] = Factory(n);
    return cars;
  }();
  return all.at(car);
}

void CarUpgrades::SetTune(int part, float value) {
  switch (part) {
    case CarPart::kEngine:
      launchRpmLimiter = value;
      break;
    case CarPart::kTransmission:
      finalDrive = value;
      break;
    case CarPart::kChassis:
      dragCoefficient = value;
      break;
    case CarPart::kTires:
      driveWheelType = int(value);
      break;
    case CarPart::kNitro:
      nitroRatio = value;
      break;
  }
}

void CarUpgrades::LoadOnce() {
  if (!loadCar) LoadCar();
  if (!loadTune) LoadCarTune();
  if (!loadRecords) LoadRecords();
  if (!loadNitro) LoadNitro();
}
void CarUpgrades::LoadCar() { loadCar |= car == 0 ? CreateCar::LoadCar() : Stored::Load(Stored::kKits, car); }
void CarUpgrades::LoadCarTune() {
  LoadLaunchRpmLimiter();
  loadTune |= Stored::Load(Stored::kTune, car);
}
void CarUpgrades::LoadLaunchRpmLimiter() { Stored::Load(Stored::kLaunchLimit, car); }
void CarUpgrades::LoadRecords() { loadRecords |= Stored::Load(Stored::kCarRecords, car); }
void CarUpgrades::LoadNitro() { loadNitro |= Stored::Load(Stored::kNitro, car); }

void CarUpgrades::SaveChanges() { SaveGroup(*this, Stored::kKits); }
void CarUpgrades::SaveTuneChanges() {
  SaveGroup(*this, Stored::kTune);
  SaveLaunchRpmLimiter();
}
void CarUpgrades::SaveLaunchRpmLimiter() { SaveGroup(*this, Stored::kLaunchLimit); }
void CarUpgrades::SaveRecords() { SaveGroup(*this, Stored::kCarRecords); }
void CarUpgrades::SaveNitro() { SaveGroup(*this, Stored::kNitro); }

}  // namespace game
