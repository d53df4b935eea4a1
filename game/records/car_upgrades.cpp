#include "game/records/car_upgrades.h"

#include <algorithm>
#include <numeric>

#include "game/builder/create_car.h"
#include "game/car/car_nitro.h"
#include "game/state/gms.h"
#include "game/state/splash.h"
#include "game/state/stored.h"

namespace game {
namespace {

using enum CarUpgrades::Currency;

struct Stock {
  const char* name;
  int price;  // in money
  CarUpgrades::Currency soldFor;
  int driveWheelType;
  float finalDrive, chassisWidth, lift, tireWidth, wheelDiameter, tireWidthRatio, wheelDiameterRatio;
  int rimSize;
  float drag, launchRpmLimiter;
};
constexpr Stock kStock[] = {
    {"Zidize V2", 0, kMoney, 0, 4.375f, 1.968f, 0.11f, 235, 26.1f, 0.83f, 0.927f, 15, 0.36f, 4200},
    {"Viv E35", 24000, kMoney, 0, 3.352f, 2.017f, 0.05f, 215, 26.3f, 1, 1, 17, 0.26f, 5040},
    {"RK 2.0C", 26500, kMoney, 1, 3.842f, 2.124f, -0.02f, 245, 25.5f, 1, 1, 20, 0.3f, 2625},
    {"GNZ 3.8X", 28000, kMoney, 0, 3.42f, 1.928f, 0.35f, 215, 26, 1, 1, 15, 0.45f, 3150},
    {"Dezuz EZ86", 30000, kTokens, 0, 3.052f, 1.95f, -0.15f, 215, 24.6f, 1, 1, 17, 0.27f, 6930},
    {"DBM 6.2E", 62500, kMoney, 0, 2.826f, 1.937f, 0.29f, 255, 25, 0.921f, 1.016f, 18, 0.3f, 5250},
    {"Vedoroz AZA", 65000, kMoney, 2, 2.85f, 2.21f, 0.41f, 235, 28.6f, 1, 1, 21, 0.32f, 1785},
    {"AJ Gen III", 66500, kMoney, 0, 3.312f, 2.058f, 0.05f, 275, 26.6f, 0.89f, 1.003f, 19, 0.33f, 2625},
    {"Dio Z8", 68000, kTokens, 2, 4.458f, 1.983f, -0.25f, 295, 26, 0.796f, 0.98f, 19, 0.35f, 4725},
    {"PRO GT3", 69500, kTokens, 0, 3.052f, 1.919f, -0.21f, 325, 26.7f, 0.753f, 0.966f, 19, 0.33f, 6850},
    {"LS3 6.2L", 125500, kMoney, 0, 3.422f, 2.157f, 0.22f, 335, 26.6f, 0.85f, 0.966f, 20, 0.29f, 4830},
    {"GT-500X", 129000, kMoney, 0, 3.55f, 2.02f, 0.26f, 285, 27.9f, 0.93f, 1.015f, 20, 0.35f, 4725},
    {"Changer R/T", 135000, kMoney, 0, 3.54f, 1.99f, 0.38f, 245, 26.6f, 1, 1, 15, 0.5f, 4200},
    {"Macaro ZLX", 139000, kTokens, 0, 3.735f, 2.067f, -0.12f, 305, 28.4f, 0.935f, 0.982f, 20, 0.37f, 4410},
    {"Bimmer S63", 145500, kMedals, 0, 3.152f, 1.946f, -0.33f, 235, 26.3f, 1, 1, 18, 0.33f, 1575},
    {"Cobra 8.4L", 318000, kMoney, 0, 3.552f, 1.963f, 0.11f, 355, 27.4f, 0.83f, 0.912f, 19, 0.37f, 5250},
    {"Nassin VR38", 334000, kMoney, 2, 3.7f, 1.938f, 0.09f, 285, 27.9f, 0.895f, 1.003f, 20, 0.26f, 3360},
    {"Aruca 3.4L", 339500, kTokens, 2, 3.583f, 2.213f, 0.05f, 305, 27.2f, 0.803f, 0.948f, 20, 0.37f, 2100},
    {"Zozeze 6.5Z", 342000, kTokens, 2, 3.141f, 2.231f, 0.15f, 335, 25.9f, 0.731f, 0.957f, 18, 0.33f, 6300},
    {"Tina Two-77", 349500, kMedals, 0, 3.052f, 2.206f, -0.12f, 335, 27.9f, 0.761f, 0.968f, 20, 0.31f, 5825},
    {"Dari D136", 450000, kMoney, 0, 5.145f, 2.266f, -0.15f, 295, 28.1f, 0.796f, 0.943f, 20, 0.33f, 6300},
    {"McLaurence 3.8L", 480000, kMoney, 0, 3.312f, 2.103f, -0.15f, 305, 27.2f, 0.77f, 0.937f, 20, 0.36f,
     3150},
    {"Rof GT II", 495000, kTokens, 0, 3.667f, 2.194f, -0.34f, 325, 27.7f, 0.753f, 0.967f, 20, 0.38f, 6195},
    {"Vey Ronie W16", 519500, kMedals, 2, 3.647f, 2.102f, -0.42f, 265, 26.3f, 1, 1, 20, 0.35f, 2310},
    {"Koni Sagera R5", 525000, kMedals, 0, 3.402f, 1.99f, -0.53f, 345, 28.1f, 0.768f, 0.935f, 20, 0.37f,
     4305},
};
// Cars 26 to 60 share one specification and differ in name and tier.
constexpr Stock kShared{"",  500000, kMoney, 0,      4.375f, 1.968f, 0.11f,
                        235, 26.1f,  0.83f,  0.927f, 15,     0.3f,   4000};
constexpr struct {
  const char* name;
  int price;
  CarUpgrades::Currency soldFor;
} kLater[] = {
    {"Tavaro GT", 532000, kMoney},    {"Kestrin S4", 537000, kTokens}, {"Brivant RX", 545000, kMoney},
    {"Solvane 500", 557000, kTokens}, {"Orvex T30", 575000, kMedals},  {"Zorvan", 749500, kMoney},
    {"Quillon", 809500, kMoney},      {"Mistrav", 860000, kMoney},     {"Helvyn", 915000, kTokens},
    {"Ostrix", 975000, kTokens},      {"Varkan", 1040000, kMedals},    {"Lumaro", 1105000, kTokens},
    {"Torvex", 1175500, kMedals},     {"Corvane", 1245000, kMedals},   {"Talvix", 1300000, kMedals},
    {"Nerody", 1363000, kMoney},      {"Ruvello", 1420500, kMoney},    {"Sablon", 1482000, kMoney},
    {"Tirago", 1555000, kTokens},     {"Umbrix", 1612000, kMedals},    {"Vellaro", 1675000, kTokens},
    {"Wyndor", 1745000, kTokens},     {"Xantor", 1805000, kMedals},    {"Yveron", 1885000, kMedals},
    {"Zenovar", 1965500, kMedals}};

int Tier(int car) {
  constexpr int kLast[] = {0, 5, 10, 15, 20, 30, 40};
  int tier = 0;
  while (tier < 7 && car > kLast[tier]) ++tier;
  return tier;
}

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
  constexpr int kOwn = std::size(kStock), kNamed = kOwn + std::size(kLater);
  const Stock& s = car <= kOwn ? kStock[car - 1] : kShared;
  u.carName = s.name, u.price = s.price, u.soldFor = s.soldFor;
  if (car > kOwn) {
    auto& later = kLater[std::min(car, kNamed) - kOwn - 1];
    u.carName = later.name;
    if (car <= kNamed) u.price = later.price, u.soldFor = later.soldFor;
  }
  u.carTier = Tier(car);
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
