#include "game/save/my_save_data.h"

#include <cmath>
#include <unordered_map>

#include "engine/core/log.h"
#include "game/builder/create_car.h"
#include "game/car/car_controle_script.h"
#include "game/car/car_nitro.h"
#include "game/car/car_timer.h"
#include "game/presentation/cameras/camera_drive.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/presentation/cameras/camera_rotate.h"
#include "game/records/car_logos.h"
#include "game/records/car_upgrades.h"
#include "game/services/mv2_achievements_and_leaderboards.h"
#include "game/state/gms.h"
#include "game/state/owed.h"
#include "game/tutorial/tutorials.h"

namespace game {
using engine::Color;
namespace {
constexpr double kMost = MySaveData::kLargestCount, kMostReal = MySaveData::kLargestReal;
constexpr double kLongestName = 256;  // In bytes.
constexpr int kItems = 60;
constexpr const char *kLayers[] = {"Complete", "Hood", "Side"},
                     *kParts[] = {"Engine", "Transmission", "Chassis", "Tire", "Nitro"};

std::string Capital(std::string name) {
  name[0] = char(std::toupper(name[0]));
  return name;
}

// Lists all fields.
class Lister {
 public:
  std::vector<MySaveData::Field> fields;

  Lister() {
    Global();
    Ownership();
    ProjectCar();
    Look(0);
    for (car = 1; car <= kCatalogueCars; ++car) {
      Look(car);
      Upgrades(CarUpgrades::Of(car));
    }
    car = 0;
    prefix = "";
    using Services = MV2AchievementsAndLeaderboards;
    Add("achievementDone", std::span<bool>(Services::achievementDone));
    Add("achievementRevealDone", std::span<bool>(Services::achievementRevealDone));
    Records();
    TutorialProgress();
    size_t older = fields.size();
    since = 0;
    // New fields go here, each after the ones before it.
    for (size_t i = older; i < fields.size(); ++i) fields[i].key = Capital(fields[i].name);
  }

 private:
  std::string prefix;
  float since = 0;
  int car = 0;

  void Add(const std::string& name, int& place, int initial = 0, double least = 0, double most = kMost) {
    fields.push_back({prefix + name, &place, initial, least, most, since, car});
  }
  void Add(const std::string& name, float& place, float initial = 0, float least = -kMostReal,
           float most = kMostReal) {
    fields.push_back({prefix + name, &place, initial, least, most, since, car});
  }
  void Add(const std::string& name, bool& place, bool initial = false) {
    fields.push_back({prefix + name, &place, initial, 0, 1, since, car});
  }
  void Add(const std::string& name, std::string& place, const std::string& initial,
           double longest = MySaveData::kLongestText) {
    fields.push_back({prefix + name, &place, initial, 0, longest, since, car});
  }
  void Add(const std::string& name, Color& place, Color initial) {
    fields.push_back({prefix + name, &place, initial, 0, 0, since, car});
  }
  void Add(const std::string& name, std::span<bool> place) {
    fields.push_back({prefix + name, place, std::vector<bool>(place.size()), 0, 1, since, car});
  }
  void Add(const std::string& name, const IsHeard& place, bool initial) {  // Each device has its own volume.
    fields.push_back({prefix + name, &place, initial, 0, 1, MySaveData::kNever, car});
  }
  template <class T, class... Limits>
  void AddByTier(const std::string& before, PerTier<T>& places, const std::string& after, Limits... range) {
    for (int tier = 1; tier <= 7; ++tier) Add(before + std::to_string(tier) + after, places[tier], range...);
  }

#define OF(Owner, name) #name, Owner::name  // A field named like its variable.

  void Global() {
    since = MySaveData::kNever;
    Add(OF(GMS, versionNumber), 1.04f);
    since = 0;
    Add(OF(GMS, playerName), "XXX-XXX", kLongestName);
    since = MySaveData::kNever;  // The play time is restored from the saved game's name.
    Add(OF(GMS, totalTimePlayed));
    since = 0;
    Add(OF(GMS, level), 0, 0, 100000);
    Add(OF(GMS, mvPoints));
    Add(OF(GMS, globalRanking));
    Add(OF(GMS, money), 1000);
    Add(OF(GMS, token), 3);
    Add(OF(GMS, xp), 0, 0);
    Add(OF(GMS, xpForNextLvl), 1000, 1);
    Add(OF(GMS, xpForLastLvl), 0, 0);
    Add(OF(GMS, bronzeMedal));
    Add(OF(GMS, silverMedal));
    Add(OF(GMS, goldMedal));
    Add(OF(GMS, mechanicTuneCount), 1);
    Add(OF(GMS, tireGripBonusCount), 1);
    Add(OF(GMS, shiftTimeBonusCount), 1);
    Add(OF(GMS, firstCarBought));
    Add(OF(GMS, lastOnlineRacesAnalyticBracket), -1, -1);
    Add(OF(GMS, lastOnlinePrivateRacesAnalyticBracket), -1, -1);
    Add(OF(GMS, firstInAppPurchased));
    Add(OF(GMS, firstInAppPurchasedTime));
    for (int zone = 2; zone <= 7; ++zone)
      Add("showedFirstTimeZone" + std::to_string(zone), GMS::showedFirstTimeZone[zone]);

    AddByTier("tournament", GMS::tournamentCurrentChallenger, "CurrentChallenger", 1, 1,
              GMS::tournamentTotalChallengers);
    AddByTier("ladder", GMS::ladderCurrentChallenger, "CurrentChallenger", 1, 1,
              GMS::ladderTotalChallengers + 1);
    AddByTier("mv", GMS::mvCurrentChallenger, "CurrentChallenger", 1, 1, GMS::mvTotalChallengers + 1);
    AddByTier("tier", GMS::tierCurrentChallenger, "CurrentChallenger", 1, 1, GMS::tierTotalChallengers + 1);
    Add(OF(GMS, timeAttackCurrentChallenger), 1, 1, GMS::timeAttackTotalChallengers + 1);
    Add(OF(GMS, timeAttackMileCurrentChallenger), 1, 1, GMS::timeAttackMileTotalChallengers + 1);
    Add(OF(GMS, accelerationAttackCurrentChallenger), 1, 1, GMS::accelerationAttackTotalChallengers + 1);
    Add(OF(GMS, speedAttackCurrentChallenger), 1, 1, GMS::speedAttackTotalChallengers + 1);
    Add(OF(GMS, manualAttackCurrentChallenger), 1, 1, GMS::manualAttackTotalChallengers + 1);
    Add(OF(GMS, stage), 1, 1, 8);
    AddByTier("boss", GMS::bossIntro, "Intro");
    AddByTier("boss", GMS::bossDefeated, "Defeated");
    AddByTier("boss", GMS::bossDefeatedAlreadyShown, "DefeatedAlreadyShown");
    Add("gameReward0Done", GMS::gameRewardDone[0]);
    AddByTier("gameReward", GMS::gameRewardDone, "Done");

    since = 1.08f;
    Add(OF(GMS, carSelected), 0, -1, kCatalogueCars);
    since = 0;
    Add(OF(GMS, language), 0, 0, 2);
    Add(OF(GMS, notificationOn), true);
    Add(OF(GMS, currentStage), 1, 1, 7);
    Add(OF(GMS, lastDifficultySelected), 1, 0, 4);
    Add(OF(GMS, lastQuarterMileSelected), true);
    Add(OF(GMS, lastQuarterMileSelectedForMultiplayer), true);
    Add(OF(GMS, lastTierFilterForMultiplayer), true);
    Add(OF(GMS, lastLanModeForMultiplayer));
    Add(OF(GMS, kph));
    Add(OF(GMS, soundsOn), true);
    Add(OF(GMS, musicOn), true);
    Add(OF(GMS, manualAcceleration));
    Add(OF(GMS, lastRaceByTimeSelected));
    Add(OF(GMS, lanMode));
    Add(OF(GMS, tierDomain), true);

    Add(OF(GMS, maxMoney));
    Add(OF(GMS, maxToken));
    Add(OF(GMS, maxBronzeMedal));
    Add(OF(GMS, maxSilverMedal));
    Add(OF(GMS, maxGoldMedal));
    Add(OF(GMS, maxMechanicTuneCount));
    Add(OF(GMS, maxTireGripBonusCount));
    Add(OF(GMS, maxShiftBonusCount));
    Add(OF(GMS, maxMvPoints));
    Add(OF(GMS, wins), 0, 0, kMost / 2);  // The sum of wins and losses must fit too.
    Add(OF(GMS, loses), 0, 0, kMost / 2);
    Add(OF(GMS, winsOnline));
    Add(OF(GMS, losesOnline));
    Add(OF(GMS, winByTime));
    Add(OF(GMS, winByTimeOnline));
    Add(OF(GMS, losesByTime));
    Add(OF(GMS, losesByTimeOnline));
    Add(OF(GMS, winByDistance));
    Add(OF(GMS, winByDistanceOnline));
    Add(OF(GMS, losesByDistance));
    Add(OF(GMS, losesByDistanceOnline));
    Add(OF(GMS, totalRacesOnline));
    Add(OF(GMS, totalPrivateRacesOnline));
    Add(OF(GMS, totalDailyDone));
    Add(OF(GMS, totalWeekEndDone));
    Add(OF(GMS, totalCarAttackDone));
    Add(OF(GMS, totalGhostDone));
    Add(OF(GMS, totalTuneDone));
    Add(OF(GMS, totalCosmeticDone));
    Add(OF(GMS, recordWinningStreak));
    Add(OF(GMS, recordLosingStreak));
    Add(OF(GMS, tournamentWins));
    Add(OF(GMS, tournamentLoses));
    Add(OF(GMS, tournamentTotalRaces));
    Add(OF(GMS, carBestRecord), 0, 0, kCatalogueCars);
    Add(OF(GMS, carBestRecordMile), 0, 0, kCatalogueCars);
    Add(OF(GMS, carBestTrapSpeed), 0, 0, kCatalogueCars);
    Add(OF(GMS, carBestMileTrapSpeed), 0, 0, kCatalogueCars);
    Add(OF(GMS, carBestSpeedRecord), 0, 0, kCatalogueCars);
    Add(OF(GMS, carBestReaction), 0, 0, kCatalogueCars);
    Add(OF(GMS, carBestRecordTo100), 0, 0, kCatalogueCars);

    Add(OF(CarControleScript, speedRecord));
    Add(OF(CameraRotate, lastXDeg), -120, -3600, 3600);
    Add(OF(CameraRotate, lastYDeg), 7, -3600, 3600);
    Add(OF(CameraRotate, lastTimeDistance), 6, 0.5, 50);
    Add(OF(CameraRotate, lastXDegLeft), -240, -3600, 3600);
    Add(OF(CameraRotate, lastYDegLeft), 7, -3600, 3600);
    Add(OF(CameraRotate, lastTimeDistanceLeft), 6, 0.5, 50);
    Add(OF(CameraRace, lastCameraView), 2, 1, 2);
    Add("driveLastCameraView", CameraDrive::lastCameraView, 2, 1, 2);
  }

  void Ownership() {
    Add("carBought", GMS::carBought);
    Add("colorBought", GMS::colorBought);
    Add("completeLogoBought", GMS::completeLogoBought);
    Add("hoodLogoBought", GMS::hoodLogoBought);
    Add("sideLogoBought", GMS::sideLogoBought);
    Add("wheelsBought", GMS::wheelsBought);
    Add("spoilerBought", GMS::spoilerBought);
  }

  // The project car: its build, what was paid for, its records.
  void ProjectCar() {
    Add(OF(CreateCar, bore), 103, 50, 200);
    Add(OF(CreateCar, stroke), 92, 50, 200);
    Add(OF(CreateCar, numberCylinders), 4, 4, 16);
    Add(OF(CreateCar, compressionRatio), 9.2f, 5, 16);
    Add(OF(CreateCar, indicatedTorque), 170, 100, 1000);
    Add(OF(CreateCar, maxTorqueRpm), 4000, 2000, 12000);
    Add(OF(CreateCar, engineMaxRpm), 6500, 3000, 13000);
    Add(OF(CreateCar, finalDrive), 3.45f, 0.9, 6.5);
    std::vector<float> gears{3.15f, 3.15f, 3.15f, 2.25f, 1.85f,
                             1.3f,  1,     0.8f,  0.1f};  // The game doesn't use the last one.
    fields.push_back({"gearRatio", std::span<float>(CreateCar::gearRatio), gears, 0.05, 6.5, 0, 0});
    Add(OF(CreateCar, driveWheelType), 0, 0, 2);
    Add(OF(CreateCar, tireWidth), 215, 145, 360);
    Add(OF(CreateCar, tireHeight), 65, 20, 100);
    Add(OF(CreateCar, magSize), 15, 13, 24);
    Add(OF(CreateCar, tireGrip), 0, 0, 1);
    Add(OF(CreateCar, carHeight), 1.147f, 0.8, 2);
    Add(OF(CreateCar, carWidth), 1.883f, 0.9, 2.6);
    Add(OF(CreateCar, carMass), 1040, 800, 2000);
    Add(OF(CreateCar, theoricalVE), 1, 0.5, 2);
    Add(OF(CreateCar, mechanicalEffiency), 0.83f, 0.6, 1);
    Add(OF(CreateCar, dragCoefficient), 0.38f, 0.05, 1);
    Add(OF(CreateCar, shiftTime), 0.65f, 0.05, 1);
    Add(OF(CreateCar, topGear), 6, 1, 6);
    Add(OF(CreateCar, VEStart), 0.4f, -0.15, 2);
    Add(OF(CreateCar, VEFinish), 0.6f, -0.15, 2);
    Add(OF(CreateCar, nitroPower), CarNitro::defaultPower, 15, 50);
    Add(OF(CreateCar, nitroPressure), CarNitro::defaultRatio, 0.05, 2.5);
    Add(OF(CreateCar, nitroCapacity), CarNitro::defaultCapacity, 5, 10);
    Add(OF(CreateCar, startTorque), 90, 5, 1000);
    Add(OF(CreateCar, finishTorque), 130, 5, 1000);
    Add(OF(CreateCar, launchRpmLimiter), 6500, 500, 13000);

    using Number = Build::Number;
    const std::pair<const char*, Number> paid[] = {{"launchLimiter", Number::kLaunchRpm},
                                                   {"startTorque", Number::kStartTorque},
                                                   {"indicatedTorque", Number::kPeakTorque},
                                                   {"torqueRpm", Number::kTorqueRpm},
                                                   {"endTorque", Number::kEndTorque},
                                                   {"engineRpm", Number::kMaxRpm},
                                                   {"me", Number::kEfficiency},
                                                   {"carMass", Number::kMass},
                                                   {"carWidth", Number::kWidth},
                                                   {"carHeight", Number::kHeight},
                                                   {"drag", Number::kDrag},
                                                   {"tireGrip", Number::kGrip},
                                                   {"nitroPower", Number::kNitroPower},
                                                   {"nitroCapacity", Number::kNitroCapacity}};
    for (auto [name, number] : paid) {
      Add(std::string(name) + "LowestValue", CreateCar::paidRange[number].lowest, 20000);
      Add(std::string(name) + "HighestValue", CreateCar::paidRange[number].highest, 0);
    }
    Best("playerCarRecord", CarUpgrades::Of(0));
  }

  void Look(int number) {
    auto& look = CarLogos::Unloaded(number);
    const auto made = CarLook::Factory(number);
    prefix = number == 0 ? "playerCar" : "car" + std::to_string(number);

#define LOOK(name) Add(Capital(#name), look.name, made.name)
    Add(number == 0 ? "CarColor" : "Color", look.carColor, made.carColor);
    LOOK(canUseSecondaryColor);
    LOOK(secondaryColor);
    LOOK(secondaryColorPower);
    LOOK(secondaryColorOpacity);
    LOOK(canUseMetallicPaint);
    LOOK(metallicValue);
    LOOK(smoothnessValue);
    LOOK(coatSmoothnessValue);
    Add("CarPaintLogoNumber", look.carPaintLogoNumber, 0, PaintJob::kOwnPicture, kItems);

    auto decals = [&](const std::string& before, const std::string& after, auto field, auto... range) {
      for (int i = 0; i < PaintJob::kLayers; ++i)
        Add(before + kLayers[i] + after, look.decals[i].*field, made.decals[i].*field, range...);
    };
    decals("", "LogoNumber", &DecalLook::logoNumber, PaintJob::kOwnPicture, kItems);
    for (int i = 0; i < PaintJob::kLayers; ++i) {
      Add(std::string(kLayers[i]) + "XValue", look.decals[i].xValue);
      Add(std::string(kLayers[i]) + "YValue", look.decals[i].yValue);
      Add(std::string(kLayers[i]) + "SValue", look.decals[i].sValue, 1);
    }
    decals("CanColor", "", &DecalLook::canColor);
    decals("", "LogoColor", &DecalLook::logoColor);
    decals("", "SmoothnessValue", &DecalLook::smoothnessValue);
    decals("CanUse", "MetallicPaint", &DecalLook::canUseMetallicPaint);
    decals("", "MetallicValue", &DecalLook::metallicValue);

    if (number == 0) Add("ChassisNumber", look.chassisNumber, 0, 0, kItems);
    Add("WheelNumber", look.wheelNumber, made.wheelNumber, 1, kItems);
    since = 1.04f;
    LOOK(caliperColor);
    LOOK(wheelColor);
    LOOK(canUseWheelsMetallicPaint);
    LOOK(wheelMetallicValue);
    LOOK(wheelSmoothnessValue);
    since = 0;
    LOOK(canUseSpoilerMetallicPaint);
    Add("SpoilerNumber", look.spoilerNumber, 0, 0, kItems);
    LOOK(spoilerColor);
    LOOK(spoilerMetallicValue);
    LOOK(spoilerSmoothnessValue);
    LOOK(carToSpoilerPaint);
    Add("SpoilerOffSetZValue", look.spoilerOffSetZValue, made.spoilerOffSetZValue, -1, 1);
    Add("SpoilerOffSetYValue", look.spoilerOffSetYValue, made.spoilerOffSetYValue, -1, 1);
    Add("SpoilerScaleValue", look.spoilerScaleValue, made.spoilerScaleValue, -0.9, 2);
    LOOK(carPaintCustomImagePath);
    decals("", "CustomImagePath", &DecalLook::customImagePath);
#undef LOOK
  }

  void Upgrades(CarUpgrades& kept) {
    for (int p = 0; p < CarPart::kCount; ++p)
      Add(std::string(kParts[p]) + "Upgrade", kept.upgrade[p], 0, 0, 7);
    for (int p = 0; p < CarPart::kCount; ++p)
      Add(std::string(kParts[p]) + "TopUpgrade", kept.topUpgrade[p], 0, 0, 7);
    for (int p = 0; p < CarPart::kCount; ++p)
      Add(std::string(p == CarPart::kTires ? "Tires" : kParts[p]) + "Unlock", kept.unlock[p]);
    int owner = std::exchange(car, 0);  // Records are also driven in borrowed cars.
    Best("Record", kept);
    car = owner;
    Add("LaunchRpmLimiter", kept.launchRpmLimiter, 4200, 500, 20000);
    Add("FinalDrive", kept.finalDrive, kept.defaultFinalDrive, 0.9, 6.5);
    Add("DriveWheelType", kept.driveWheelType, kept.defaultDriveWheelType, 0, 2);
    Add("DragCoefficient", kept.dragCoefficient, kept.defaultDrag, 0.05, 1);
    Add("RimSize", kept.rimSize, kept.defaultRimSize, 13, 24);
    Add("NitroRatio", kept.nitroRatio, CarNitro::defaultRatio, 0.05, 2.5);
    Add("NitroX", kept.nitroX, CarNitro::defaultCapacity, 0, 1000);
    Add("NitroCapacity", kept.nitroCapacity, CarNitro::defaultCapacity, 0.1, 1000);
  }

  void Best(const std::string& name, CarUpgrades& kept) {
    Add(name, kept.record, CarUpgrades::kNoRecord);
    Add(name + "Mile", kept.recordMile, CarUpgrades::kNoRecordMile);
    Add(name + "TrapSpeed", kept.recordTrapSpeed, 60);
    Add(name + "MileTrapSpeed", kept.recordMileTrapSpeed, 100);
    Add(name + "To100", kept.recordTo100, CarUpgrades::kNoRecordTo100);
    Add(name + "Reaction", kept.recordReaction, CarUpgrades::kNoRecordReaction);
    Add(name + "Speed", kept.recordSpeed);
  }

  void Records() {
    Add(OF(CarTimer, recordTime), CarUpgrades::kNoRecord);
    Add(OF(CarTimer, recordTrapSpeed), 100);
    Add(OF(CarTimer, recordTimeMile), CarUpgrades::kNoRecordMile);
    Add(OF(CarTimer, recordTrapSpeedMile), 100);
    Add(OF(CarTimerReaction, reactionRecord), CarTimerReaction::kNoRecord);
    Add(OF(CarTimerTo100, recordTo100), CarUpgrades::kNoRecordTo100);
  }

  void TutorialProgress() {
    since = 1.08f;
    for (auto& field : Tutorials::Fields()) {
      if (!field.snapshotName) continue;
      if (auto* number = std::get_if<int*>(&field.place))
        Add(field.snapshotName, **number, field.initial, std::min(field.initial, 0));
      else
        Add(field.snapshotName, *std::get<bool*>(field.place), field.initial != 0);
    }
  }
#undef OF
};

template <class... Cases>
struct Match : Cases... {
  using Cases::operator()...;
};
}  // namespace

const std::vector<MySaveData::Field>& MySaveData::Fields() {
  static auto all = Lister().fields;
  return all;
}

int MySaveData::Find(const std::string& name) {
  static const auto numbers = [] {
    std::unordered_map<std::string, int> map;
    for (auto& field : Fields()) map.emplace(field.name, int(map.size()));
    return map;
  }();
  auto found = numbers.find(name);
  return found == numbers.end() ? -1 : found->second;
}

const MySaveData::Field* MySaveData::FieldAt(const void* place) {
  static const auto byPlace = [] {
    std::unordered_map<const void*, const Field*> map;
    for (auto& field : Fields())
      std::visit(Match{[](std::span<bool>) {},
                       [&](std::span<float> all) {
                         for (auto& one : all) map.emplace(&one, &field);
                       },
                       [&](auto* one) { map.emplace(one, &field); }},
                 field.place);
    return map;
  }();
  auto found = byPlace.find(place);
  return found == byPlace.end() ? nullptr : found->second;
}

MySaveData::MySaveData() {
  values.reserve(Fields().size());
  for (auto& field : Fields()) values.push_back(field.initial);
}

// ---------------------------------------------------------------- one field

bool MySaveData::Field::Fits(const Value& value) const {
  auto isInRange = [this](double number) {
    return number >= least && number <= most;
  };  // NaN is out of range.
  return value.index() == initial.index() &&
         std::visit(Match{[&](std::monostate) { return false; }, isInRange,
                          [this](const std::string& text) { return double(text.size()) <= most; },
                          [](Color c) { return std::isfinite(c.r + c.g + c.b + c.a); },
                          [&](const std::vector<bool>& all) {
                            return all.size() == std::get<std::vector<bool>>(initial).size();
                          },
                          [&](const std::vector<float>& all) {
                            return all.size() == std::get<std::vector<float>>(initial).size() &&
                                   std::ranges::all_of(all, isInRange);
                          }},
                    value);
}

MySaveData::Value MySaveData::Field::Now() const {
  Value now = std::visit(
      Match{[](std::span<bool> all) -> Value { return std::vector(all.begin(), all.end()); },
            [this](std::span<float> all) -> Value {
              auto list = std::get<std::vector<float>>(initial);
              std::ranges::copy(all, list.begin());
              return list;
            },
            [](const IsHeard* one) -> Value { return bool(*one); },
            [](int* one) -> Value { return Owed::Settled(*one); },
            [](float* one) -> Value { return Owed::Settled(*one); }, [](auto* one) -> Value { return *one; }},
      place);
  if (Fits(now)) return now;
  engine::Log::Warning("The saved game gets the usual value of " + name);
  return initial;
}

void MySaveData::Field::Set(const Value& value) const {
  std::visit(
      Match{[&](std::span<bool> all) { std::ranges::copy(std::get<std::vector<bool>>(value), all.begin()); },
            [&](std::span<float> all) {
              std::copy_n(std::get<std::vector<float>>(value).begin(), all.size(), all.begin());
            },
            [](const IsHeard*) {},
            [&](auto* one) { *one = std::get<std::remove_pointer_t<decltype(one)>>(value); }},
      place);
}
}  // namespace game
