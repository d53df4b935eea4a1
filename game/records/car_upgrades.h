#pragma once
#include <array>
#include <string>
#include <type_traits>
#include <utility>

#include "game/car/part.h"
#include "game/constants.h"
#include "game/garage/upgrades.h"

namespace game {

// All of a car's preference keys begin with this.
inline std::string KeyPrefix(int car) { return car == 0 ? "PlayerCar" : "Car" + std::to_string(car); }

// What the game keeps of every car: its stock constants, what the player did to it, its records and its
// nitro. Cars 1..60 are the catalogue's. Car 0 is the project car: it has no stages, its build lives in
// CreateCar and its body fit follows the body it wears.
struct CarUpgrades {
  static bool Has(int car) { return car >= 0 && car <= kCatalogueCars; }
  static CarUpgrades& Of(int car);
  static CarUpgrades Factory(int car);  // as the player buys it
  static const CarUpgrades& InPlay();   // those of GMS::CarToDisplay()

  int car = 0;
  std::string carName;
  int carTier = 0;  // 1..7
  int price = 0;    // in money, of which the other prices are a share
  enum Currency { kMoney, kTokens, kMedals } soldFor = kMoney;  // For money means for tokens, too.

  // Stock values; nothing changes them.
  int defaultDriveWheelType = 0;  // 0 rear, 1 front, 2 all wheels
  float defaultFinalDrive = 0;
  float defaultChassisWidth = 0;     // m
  float defaultLiftCoefficient = 0;  // below 0: down-force
  float defaultTireWidth = 0;        // mm
  float defaultWheelDiameter = 0;    // inches
  float frontRearTireWidthRatio = 1;
  float frontRearWheelDiameterRatio = 1;
  int defaultRimSize = 0;  // inches
  float defaultDrag = 0;

  // The values as the player has tuned them.
  int driveWheelType = 0;
  float finalDrive = 0;
  int rimSize = 0;
  float dragCoefficient = 0;
  float launchRpmLimiter = 0;
  float nitroRatio = 1;

  // By part (CarPart::kEngine ..): stages 0..7 installed, and the highest ones paid for; tuning unlocked.
  std::array<int, CarPart::kCount> upgrade{}, topUpgrade{};
  std::array<bool, CarPart::kCount> unlock{};

  // Best values. A time that is still at its initial value is only what a first run has to beat.
  static constexpr float kNoRecord = 20, kNoRecordMile = 40, kNoRecordTo100 = 20, kNoRecordReaction = 2;
  float record = kNoRecord, recordMile = kNoRecordMile;                    // s, quarter and half mile
  float recordTrapSpeed = 60, recordMileTrapSpeed = 100;                   // km/h
  float recordTo100 = kNoRecordTo100, recordReaction = kNoRecordReaction;  // s
  float recordSpeed = 0;                                                   // km/h

  float nitroX = 5, nitroCapacity = 5;  // seconds of burn at ratio 1

  // Read from the preferences since the game was started.
  bool loadCar = false, loadTune = false, loadRecords = false, loadNitro = false;

  // A group that was never stored leaves the values as they are. Savers need Splash::IsPlayerPrefs.
  void LoadOnce();  // what no other call has loaded yet
  void LoadCar();
  void LoadCarTune();
  void LoadLaunchRpmLimiter();
  void LoadRecords();
  void LoadNitro();
  void SaveChanges();
  void SaveTuneChanges();
  void SaveLaunchRpmLimiter();
  void SaveRecords();
  void SaveNitro();

  // The tune values by part: rpm limit of the launch, final drive, drag, driven wheels, nitro ratio.
  using TuneValues = std::array<float, CarPart::kCount>;
  TuneValues CurrentTune() const {
    return {launchRpmLimiter, finalDrive, dragCoefficient, float(driveWheelType), nitroRatio};
  }
  TuneValues DefaultTune() const {
    return {launchRpmLimiter, defaultFinalDrive, defaultDrag, float(defaultDriveWheelType), 1};
  }
  void SetTune(int part, float value);

  UpgradeValues Values() const { return Upgrades::Of(upgrade); }
  int CarStage() const;  // mean of the five installed stages, rounded down
  float StageForPotential() const {
    return float(upgrade[CarPart::kEngine] + upgrade[CarPart::kTransmission] + upgrade[CarPart::kChassis]) /
           3.f;
  }
};

// A value of the car in play. It reads like the value itself.
template <auto field>
struct OfCarInPlay {
  using Value = std::remove_cvref_t<decltype(std::declval<const CarUpgrades&>().*field)>;
  operator const Value&() const { return CarUpgrades::InPlay().*field; }
  auto& operator[](int part) const { return (CarUpgrades::InPlay().*field)[size_t(part)]; }
};

}  // namespace game
