// The list of all that the game keeps of a player.
#include <cctype>

#include "game/builder/create_car.h"
#include "game/car/car_controle_script.h"
#include "game/car/car_nitro.h"
#include "game/car/car_timer.h"
#include "game/career/attack_panels.h"
#include "game/career/requirement_script.h"
#include "game/career/special_event_panels.h"
#include "game/presentation/cameras/camera_drive.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/presentation/cameras/camera_rotate.h"
#include "game/records/car_logos.h"
#include "game/records/car_upgrades.h"
#include "game/services/mv2_achievements_and_leaderboards.h"
#include "game/state/gms.h"
#include "game/state/languages.h"
#include "game/state/stored.h"
#include "game/tutorial/tutorials.h"

namespace game {
using namespace std::string_literals;
namespace {
constexpr const char *kLayers[] = {"Complete", "Hood", "Side"},
                     *kParts[] = {"Engine", "Transmission", "Chassis", "Tire", "Nitro"};

std::string Capital(std::string name) {
  name[0] = char(std::toupper(name[0]));
  return name;
}

// Of a field in the saved game. Its preference has the same one with a capital letter, or brings its own.
struct Name {
  Name(const std::string& name) : Name(name, Capital(name)) {}
  Name(const char* name) : Name(std::string(name)) {}
  Name(const std::string& name, const std::string& key) : name(name), key(key) {}
  std::string name, key;
};

// The widest range of each kind of value.
template <class T>
constexpr double kLeast = std::is_same_v<T, float> ? -Stored::kLargestReal : 0;
template <class T>
constexpr double kMost = std::is_same_v<T, int>           ? Stored::kLargestCount
                         : std::is_same_v<T, float>       ? Stored::kLargestReal
                         : std::is_same_v<T, std::string> ? Stored::kLongestText
                                                          : 1;

#define OF(Owner, name) #name, Owner::name  // A field named like its variable.

// Each row has the group, the name, the variable, the initial value and the range.
class Lister {
 public:
  using enum Stored::Group;
  std::vector<Stored> inSavedGame, onlyHere;

  Lister() {
    Global();
    Ownership();
    ProjectCar();
    prefix = "playerCar", keyPrefix = KeyPrefix(0);
    Best(CarUpgrades::Of(0));
    Look();
    for (car = 1; car <= kCatalogueCars; ++car) {
      prefix = "car" + std::to_string(car), keyPrefix = KeyPrefix(car);
      Look();
      Upgrades(CarUpgrades::Of(car));
    }
    car = 0;
    prefix = keyPrefix = "";
    using Services = MV2AchievementsAndLeaderboards;
    Add(kNowhere, "achievementDone", std::span<bool>(Services::achievementDone));
    Add(kNowhere, "achievementRevealDone", std::span<bool>(Services::achievementRevealDone));
    Records();
    TutorialProgress();
    since = 0;
    // New fields go here, each after the ones before it.

    Offers();
    Events();
    Device();
  }

 private:
  std::string prefix, keyPrefix;  // of names and preferences
  float since = 0;
  int car = 0;

  template <class T>
  void Add(Stored::Group group, const Name& name, T& place, std::type_identity_t<T> initial = {},
           double least = kLeast<T>, double most = kMost<T>) {
    inSavedGame.push_back(
        {group, keyPrefix + name.key, prefix + name.name, &place, initial, least, most, since, car});
  }
  void Add(Stored::Group group, const Name& name, std::span<bool> place) {
    inSavedGame.push_back(
        {group, name.key, name.name, place, std::vector<bool>(place.size()), 0, 1, since, car});
  }
  void Add(Stored::Group group, const Name& name, Owned& place) { Add(group, name, std::span<bool>(place)); }
  void Add(Stored::Group group, const Name& name, const IsHeard& place, bool initial) {
    // Each device has its own volume.
    inSavedGame.push_back({group, name.key, name.name, &place, initial, 0, 1, Stored::kNever, car});
  }
  template <class T, class... Limits>
  void AddByTier(Stored::Group group, const Name& before, PerTier<T>& places, const std::string& after,
                 Limits... range) {
    for (int tier = 1; tier <= 7; ++tier) {
      std::string rest = std::to_string(tier) + after;
      Add(group, {before.name + rest, before.key + rest}, places[tier], range...);
    }
  }

  // For what a saved game doesn't carry.
  template <class T>
  void Keep(Stored::Group group, const Name& name, T& place, double least = kLeast<T>,
            double most = kMost<T>) {
    onlyHere.push_back({group, keyPrefix + name.key, "", &place, {}, least, most, 0, car});
  }
  void Keep(Stored::Group group, const Name& name, Owned& place) {
    onlyHere.push_back({group, name.key, "", std::span<bool>(place), {}, 0, 1, 0, car});
  }

  void Global() {
    since = Stored::kNever;
    Add(kNowhere, OF(GMS, versionNumber), 1.04f);
    since = 0;
    Add(kChoices, {"playerName", "Name"}, GMS::playerName, "XXX-XXX", 0, 256);
    since = Stored::kNever;  // The play time is restored from the saved game's name.
    Add(kNowhere, OF(GMS, totalTimePlayed));
    since = 0;
    Add(kLevel, OF(GMS, level), 0, 0, 100000);
    Add(kMvPoints, {"mvPoints", "MVPoints"}, GMS::mvPoints);
    Add(kNowhere, OF(GMS, globalRanking));
    Add(kCurrency, OF(GMS, money), 1000);
    Add(kCurrency, OF(GMS, token), 3);
    Add(kLevel, OF(GMS, xp), 0, 0);
    Add(kLevel, {"xpForNextLvl", "xpForNextLvl"}, GMS::xpForNextLvl, 1000, 1);
    Add(kLevel, {"xpForLastLvl", "xpForLastLvl"}, GMS::xpForLastLvl, 0, 0);
    Add(kCurrency, OF(GMS, bronzeMedal));
    Add(kCurrency, OF(GMS, silverMedal));
    Add(kCurrency, OF(GMS, goldMedal));
    Add(kCurrency, OF(GMS, mechanicTuneCount), 1);
    Add(kCurrency, OF(GMS, tireGripBonusCount), 1);
    Add(kCurrency, {"shiftTimeBonusCount", "ShiftBonusCount"}, GMS::shiftTimeBonusCount, 1);
    Add(kMain, OF(GMS, firstCarBought));
    Add(kMvPoints, OF(GMS, lastOnlineRacesAnalyticBracket), -1, -1);
    Add(kMvPoints, OF(GMS, lastOnlinePrivateRacesAnalyticBracket), -1, -1);
    Add(kFirstPurchase, OF(GMS, firstInAppPurchased));
    Add(kFirstPurchase, OF(GMS, firstInAppPurchasedTime));
    for (int zone = 2; zone <= 7; ++zone)
      Add(kMain, "showedFirstTimeZone" + std::to_string(zone), GMS::showedFirstTimeZone[zone]);

    AddByTier(kMain, "tournament", GMS::tournamentCurrentChallenger, "CurrentChallenger", 1, 1,
              GMS::tournamentTotalChallengers);
    AddByTier(kMain, "ladder", GMS::ladderCurrentChallenger, "CurrentChallenger", 1, 1,
              GMS::ladderTotalChallengers + 1);
    AddByTier(kMain, {"mv", "MV"}, GMS::mvCurrentChallenger, "CurrentChallenger", 1, 1,
              GMS::mvTotalChallengers + 1);
    AddByTier(kMain, "tier", GMS::tierCurrentChallenger, "CurrentChallenger", 1, 1,
              GMS::tierTotalChallengers + 1);
    Add(kMain, OF(GMS, timeAttackCurrentChallenger), 1, 1, GMS::timeAttackTotalChallengers + 1);
    Add(kMain, OF(GMS, timeAttackMileCurrentChallenger), 1, 1, GMS::timeAttackMileTotalChallengers + 1);
    Add(kMain, OF(GMS, accelerationAttackCurrentChallenger), 1, 1,
        GMS::accelerationAttackTotalChallengers + 1);
    Add(kMain, OF(GMS, speedAttackCurrentChallenger), 1, 1, GMS::speedAttackTotalChallengers + 1);
    Add(kMain, OF(GMS, manualAttackCurrentChallenger), 1, 1, GMS::manualAttackTotalChallengers + 1);
    Add(kChampionship, OF(GMS, stage), 1, 1, 8);
    AddByTier(kChampionship, "boss", GMS::bossIntro, "Intro");
    AddByTier(kChampionship, "boss", GMS::bossDefeated, "Defeated");
    AddByTier(kChampionship, "boss", GMS::bossDefeatedAlreadyShown, "DefeatedAlreadyShown");
    Add(kChampionship, "gameReward0Done", GMS::gameRewardDone[0]);
    AddByTier(kChampionship, "gameReward", GMS::gameRewardDone, "Done");

    since = 1.08f;
    Add(kCarSelected, OF(GMS, carSelected), 0, -1, kCatalogueCars);
    since = 0;
    Add(kLanguage, OF(GMS, language), 0, 0, kLastLanguage);
    Add(kChoices, OF(GMS, notificationOn), true);
    Add(kChoices, OF(GMS, currentStage), 1, 1, 7);
    Add(kChoices, OF(GMS, lastDifficultySelected), 1, 0, 4);
    Add(kChoices, OF(GMS, lastQuarterMileSelected), true);
    Add(kChoices, OF(GMS, lastQuarterMileSelectedForMultiplayer), true);
    Add(kChoices, OF(GMS, lastTierFilterForMultiplayer), true);
    Add(kChoices, OF(GMS, lastLanModeForMultiplayer));
    Add(kChoices, OF(GMS, kph));
    Add(kChoices, OF(GMS, soundsOn), true);
    Add(kChoices, OF(GMS, musicOn), true);
    Add(kChoices, OF(GMS, manualAcceleration));
    Add(kChoices, OF(GMS, lastRaceByTimeSelected));
    Add(kNowhere, OF(GMS, lanMode));
    Add(kNowhere, OF(GMS, tierDomain), true);

    Add(kMain, OF(GMS, maxMoney));
    Add(kMain, OF(GMS, maxToken));
    Add(kMain, OF(GMS, maxBronzeMedal));
    Add(kMain, OF(GMS, maxSilverMedal));
    Add(kMain, OF(GMS, maxGoldMedal));
    Add(kMain, OF(GMS, maxMechanicTuneCount));
    Add(kMain, OF(GMS, maxTireGripBonusCount));
    Add(kMain, OF(GMS, maxShiftBonusCount));
    Add(kMvPoints, {"maxMvPoints", "MaxMVPoints"}, GMS::maxMvPoints);
    Add(kMain, OF(GMS, wins), 0, 0, kMost<int> / 2);  // The sum of wins and losses must fit too.
    Add(kMain, OF(GMS, loses), 0, 0, kMost<int> / 2);
    Add(kMain, OF(GMS, winsOnline));
    Add(kMain, OF(GMS, losesOnline));
    Add(kMain, OF(GMS, winByTime));
    Add(kMain, OF(GMS, winByTimeOnline));
    Add(kMain, OF(GMS, losesByTime));
    Add(kMain, OF(GMS, losesByTimeOnline));
    Add(kMain, OF(GMS, winByDistance));
    Add(kMain, OF(GMS, winByDistanceOnline));
    Add(kMain, OF(GMS, losesByDistance));
    Add(kMain, OF(GMS, losesByDistanceOnline));
    Add(kMain, OF(GMS, totalRacesOnline));
    Add(kMain, OF(GMS, totalPrivateRacesOnline));
    Add(kMain, OF(GMS, totalDailyDone));
    Add(kMain, OF(GMS, totalWeekEndDone));
    Add(kMain, OF(GMS, totalCarAttackDone));
    Add(kMain, OF(GMS, totalGhostDone));
    Add(kMain, OF(GMS, totalTuneDone));
    Add(kMain, OF(GMS, totalCosmeticDone));
    Add(kMain, OF(GMS, recordWinningStreak));
    Add(kMain, OF(GMS, recordLosingStreak));
    Add(kMain, OF(GMS, tournamentWins));
    Add(kMain, OF(GMS, tournamentLoses));
    Add(kMain, OF(GMS, tournamentTotalRaces));
    Add(kRecords, OF(GMS, carBestRecord), 0, 0, kCatalogueCars);
    Add(kRecords, OF(GMS, carBestRecordMile), 0, 0, kCatalogueCars);
    Add(kRecords, OF(GMS, carBestTrapSpeed), 0, 0, kCatalogueCars);
    Add(kRecords, OF(GMS, carBestMileTrapSpeed), 0, 0, kCatalogueCars);
    Add(kRecords, OF(GMS, carBestSpeedRecord), 0, 0, kCatalogueCars);
    Add(kRecords, OF(GMS, carBestReaction), 0, 0, kCatalogueCars);
    Add(kRecords, OF(GMS, carBestRecordTo100), 0, 0, kCatalogueCars);

    Add(kRecords, OF(CarControleScript, speedRecord));
    Add(kViews, OF(CameraRotate, lastXDeg), -120, -3600, 3600);
    Add(kViews, OF(CameraRotate, lastYDeg), 7, -3600, 3600);
    Add(kViews, OF(CameraRotate, lastTimeDistance), 6, 0.5, 50);
    Add(kViews, OF(CameraRotate, lastXDegLeft), -240, -3600, 3600);
    Add(kViews, OF(CameraRotate, lastYDegLeft), 7, -3600, 3600);
    Add(kViews, OF(CameraRotate, lastTimeDistanceLeft), 6, 0.5, 50);
    Add(kViews, OF(CameraRace, lastCameraView), 2, 1, 2);
    Add(kViews, {"driveLastCameraView", "LastDriveCameraView"}, CameraDrive::lastCameraView, 2, 1, 2);
  }

  void Ownership() {
    Add(kCarsBought, OF(GMS, carBought));
    Add(kStore, OF(GMS, colorBought));
    Add(kStore, OF(GMS, completeLogoBought));
    Add(kStore, OF(GMS, hoodLogoBought));
    Add(kStore, OF(GMS, sideLogoBought));
    Add(kStore, OF(GMS, wheelsBought));
    Add(kStore, OF(GMS, spoilerBought));
  }

  // The project car: its build, what was paid for, its records.
  void ProjectCar() {
    keyPrefix = KeyPrefix(0);
    Add(kBuild, OF(CreateCar, bore), 103, 50, 200);
    Add(kBuild, OF(CreateCar, stroke), 92, 50, 200);
    Add(kBuild, OF(CreateCar, numberCylinders), 4, 4, 16);
    Add(kBuild, OF(CreateCar, compressionRatio), 9.2f, 5, 16);
    Add(kBuild, OF(CreateCar, indicatedTorque), 170, 100, 1000);
    Add(kBuild, OF(CreateCar, maxTorqueRpm), 4000, 2000, 12000);
    Add(kBuild, OF(CreateCar, engineMaxRpm), 6500, 3000, 13000);
    Add(kBuild, OF(CreateCar, finalDrive), 3.45f, 0.9, 6.5);
    Gears();
    Add(kBuild, OF(CreateCar, driveWheelType), 0, 0, 2);
    Add(kBuild, OF(CreateCar, tireWidth), 215, 145, 360);
    Add(kBuild, OF(CreateCar, tireHeight), 65, 20, 100);
    Add(kBuild, OF(CreateCar, magSize), 15, 13, 24);
    Add(kBuild, OF(CreateCar, tireGrip), 0, 0, 1);
    Add(kBuild, {"carHeight", "Height"}, CreateCar::carHeight, 1.147f, 0.8, 2);
    Add(kBuild, {"carWidth", "Width"}, CreateCar::carWidth, 1.883f, 0.9, 2.6);
    Add(kBuild, {"carMass", "Mass"}, CreateCar::carMass, 1040, 800, 2000);
    Add(kBuild, OF(CreateCar, theoricalVE), 1, 0.5, 2);
    Add(kBuild, OF(CreateCar, mechanicalEffiency), 0.83f, 0.6, 1);
    Add(kBuild, OF(CreateCar, dragCoefficient), 0.38f, 0.05, 1);
    Add(kBuild, OF(CreateCar, shiftTime), 0.65f, 0.05, 1);
    Add(kBuild, OF(CreateCar, topGear), 6, 1, 6);
    Add(kBuild, OF(CreateCar, VEStart), 0.4f, -0.15, 2);
    Add(kBuild, OF(CreateCar, VEFinish), 0.6f, -0.15, 2);
    Add(kBuild, OF(CreateCar, nitroPower), CarNitro::defaultPower, 15, 50);
    Add(kBuild, OF(CreateCar, nitroPressure), CarNitro::defaultRatio, 0.05, 2.5);
    Add(kBuild, OF(CreateCar, nitroCapacity), CarNitro::defaultCapacity, 5, 10);
    keyPrefix = "";
    Add(kBuild, OF(CreateCar, startTorque), 90, 5, 1000);
    Add(kBuild, OF(CreateCar, finishTorque), 130, 5, 1000);
    Add(kBuild, {"launchRpmLimiter", "PlayerCarLaunchRpmLimiter"}, CreateCar::launchRpmLimiter, 6500, 500,
        13000);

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
      Add(kPaidRange, std::string(name) + "LowestValue", CreateCar::paidRange[number].lowest, 20000);
      Add(kPaidRange, std::string(name) + "HighestValue", CreateCar::paidRange[number].highest);
    }
    Keep(kPaidRange, OF(CreateCar, maxAndLowValuesOnlyOnce));
    Keep(kNitro, "NitroX", CarUpgrades::Of(0).nitroX);  // Its size belongs to the build.
  }

  // One list in the saved game, but a preference for each.
  void Gears() {
    std::vector<float> first{3.15f, 3.15f, 3.15f, 2.25f, 1.85f,
                             1.3f,  1,     0.8f,  0.1f};  // The game doesn't use the last one.
    auto& ratios = CreateCar::gearRatio;
    inSavedGame.push_back({kNowhere, "", "gearRatio", std::span<float>(ratios), first, 0.05, 6.5, 0, 0});
    for (size_t i = 0; i < ratios.size(); ++i)
      Keep(kBuild, std::string("Gear") + "RN123456"[i], ratios[i], 0.05, 6.5);
  }

  void Look() {
    auto& look = CarLogos::Unloaded(car);
    const auto made = CarLook::Factory(car);

#define LOOK(name) Capital(#name), look.name, made.name
    Add(kPaint, car == 0 ? Name("CarColor", "Color") : Name("Color", "CarColor"), look.carColor,
        made.carColor);
    Add(kPaint, LOOK(canUseSecondaryColor));
    Add(kPaint, LOOK(secondaryColor));
    Add(kPaint, LOOK(secondaryColorPower));
    Add(kPaint, LOOK(secondaryColorOpacity));
    Add(kPaint, LOOK(canUseMetallicPaint));
    Add(kPaint, {"MetallicValue", "Metallic"}, look.metallicValue, made.metallicValue);
    Add(kPaint, {"SmoothnessValue", "Smoothness"}, look.smoothnessValue, made.smoothnessValue);
    Add(kPaint, {"CoatSmoothnessValue", "CoatSmoothness"}, look.coatSmoothnessValue,
        made.coatSmoothnessValue);
    Add(kPaint, "CarPaintLogoNumber", look.carPaintLogoNumber, 0, PaintJob::kOwnPicture, kCatalogueItems);

    auto decals = [&](const std::string& before, const Name& after, auto field, auto... range) {
      for (int i = 0; i < PaintJob::kLayers; ++i)
        Add(Stored::kDecals, {before + kLayers[i] + after.name, before + kLayers[i] + after.key},
            look.decals[i].*field, made.decals[i].*field, range...);
    };
    decals("", "LogoNumber", &DecalLook::logoNumber, PaintJob::kOwnPicture, kCatalogueItems);
    for (int i = 0; i < PaintJob::kLayers; ++i) {
      Add(kDecals, std::string(kLayers[i]) + "XValue", look.decals[i].xValue);
      Add(kDecals, std::string(kLayers[i]) + "YValue", look.decals[i].yValue);
      Add(kDecals, std::string(kLayers[i]) + "SValue", look.decals[i].sValue, 1);
    }
    decals("CanColor", "", &DecalLook::canColor);
    decals("", "LogoColor", &DecalLook::logoColor);
    decals("", {"SmoothnessValue", "LogoSmoothness"}, &DecalLook::smoothnessValue);
    decals("CanUse", "MetallicPaint", &DecalLook::canUseMetallicPaint);
    decals("", {"MetallicValue", "Metallic"}, &DecalLook::metallicValue);

    if (car == 0) Add(kChassis, "ChassisNumber", look.chassisNumber, 0, 0, kCatalogueItems);
    Add(kWheels, "WheelNumber", look.wheelNumber, made.wheelNumber, 1, kCatalogueItems);
    since = 1.04f;
    Add(kWheels, LOOK(caliperColor));
    Add(kWheels, {"WheelColor", "WheelsColor"}, look.wheelColor, made.wheelColor);
    Add(kWheels, LOOK(canUseWheelsMetallicPaint));
    Add(kWheels, LOOK(wheelMetallicValue));
    Add(kWheels, LOOK(wheelSmoothnessValue));
    since = 0;
    Add(kSpoiler, LOOK(canUseSpoilerMetallicPaint));
    Add(kSpoiler, "SpoilerNumber", look.spoilerNumber, 0, 0, kCatalogueItems);
    Add(kSpoiler, LOOK(spoilerColor));
    Add(kSpoiler, {"SpoilerMetallicValue", "SpoilerMetallic"}, look.spoilerMetallicValue,
        made.spoilerMetallicValue);
    Add(kSpoiler, {"SpoilerSmoothnessValue", "SpoilerSmoothness"}, look.spoilerSmoothnessValue,
        made.spoilerSmoothnessValue);
    Add(kSpoiler, LOOK(carToSpoilerPaint));
    Add(kSpoilerPosition, "SpoilerOffSetZValue", look.spoilerOffSetZValue, made.spoilerOffSetZValue, -1, 1);
    Add(kSpoilerPosition, "SpoilerOffSetYValue", look.spoilerOffSetYValue, made.spoilerOffSetYValue, -1, 1);
    Add(kSpoilerPosition, "SpoilerScaleValue", look.spoilerScaleValue, made.spoilerScaleValue, -0.9, 2);
    Add(kPaint, LOOK(carPaintCustomImagePath));
    decals("", "CustomImagePath", &DecalLook::customImagePath);
#undef LOOK
  }

  void Upgrades(CarUpgrades& kept) {
    for (int p = 0; p < CarPart::kCount; ++p)
      Add(kKits, std::string(kParts[p]) + "Upgrade", kept.upgrade[p], 0, 0, 7);
    for (int p = 0; p < CarPart::kCount; ++p)
      Add(kKits, std::string(kParts[p]) + "TopUpgrade", kept.topUpgrade[p], 0, 0, 7);
    for (int p = 0; p < CarPart::kCount; ++p)
      Add(kKits, {std::string(p == CarPart::kTires ? "Tires" : kParts[p]) + "Unlock", kParts[p] + "Unlock"s},
          kept.unlock[p]);
    Best(kept);
    Add(kLaunchLimit, "LaunchRpmLimiter", kept.launchRpmLimiter, 4200, 500, 20000);
    Add(kTune, "FinalDrive", kept.finalDrive, kept.defaultFinalDrive, 0.9, 6.5);
    Add(kTune, "DriveWheelType", kept.driveWheelType, kept.defaultDriveWheelType, 0, 2);
    Add(kTune, "DragCoefficient", kept.dragCoefficient, kept.defaultDrag, 0.05, 1);
    Add(kTune, "RimSize", kept.rimSize, kept.defaultRimSize, 13, 24);
    Add(kTune, "NitroRatio", kept.nitroRatio, CarNitro::defaultRatio, 0.05, 2.5);
    Add(kNitro, "NitroX", kept.nitroX, CarNitro::defaultCapacity, 0, 1000);
    Add(kNitro, "NitroCapacity", kept.nitroCapacity, CarNitro::defaultCapacity, 0.1, 1000);
  }

  void Best(CarUpgrades& kept) {
    Add(kCarRecords, "Record", kept.record, CarUpgrades::kNoRecord);
    Add(kCarRecords, "RecordMile", kept.recordMile, CarUpgrades::kNoRecordMile);
    Add(kCarRecords, "RecordTrapSpeed", kept.recordTrapSpeed, 60);
    Add(kCarRecords, "RecordMileTrapSpeed", kept.recordMileTrapSpeed, 100);
    Add(kCarRecords, "RecordTo100", kept.recordTo100, CarUpgrades::kNoRecordTo100);
    Add(kCarRecords, "RecordReaction", kept.recordReaction, CarUpgrades::kNoRecordReaction);
    Add(kCarRecords, "RecordSpeed", kept.recordSpeed);
  }

  void Records() {
    Add(kRecords, {"recordTime", "CarTimerRecord"}, CarTimer::recordTime, CarUpgrades::kNoRecord);
    Add(kRecords, {"recordTrapSpeed", "CarTimerRecordTrapSpeed"}, CarTimer::recordTrapSpeed, 100);
    Add(kRecords, {"recordTimeMile", "CarTimerRecordMile"}, CarTimer::recordTimeMile,
        CarUpgrades::kNoRecordMile);
    Add(kRecords, {"recordTrapSpeedMile", "CarTimerRecordTrapSpeedMile"}, CarTimer::recordTrapSpeedMile, 100);
    Add(kRecords, OF(CarTimerReaction, reactionRecord), CarTimerReaction::kNoRecord);
    Add(kRecords, {"recordTo100", "AccelerationRecord"}, CarTimerTo100::recordTo100,
        CarUpgrades::kNoRecordTo100);
  }

  void TutorialProgress() {
    since = 1.08f;
    for (auto& field : Tutorials::Fields())
      std::visit(
          [&]<class T>(T* place) {
            std::string key = field.key ? field.key : "";
            if (field.snapshotName)
              Add(field.group, {field.snapshotName, key}, *place, T(field.initial),
                  std::min(field.initial, 0));
            else
              Keep(field.group, key, *place);
          },
          field.place);
  }

  void Offers() {
    Keep(kDailySale, OF(GMS, lastTimeDaysRemaining), -1, 7);
    Keep(kDailySale, OF(GMS, lastDailyOfferDay), -1, 31);
    Keep(kDailySale, OF(GMS, dailyOfferAlreadyCheckedInApp));
    Keep(kDailySale, OF(GMS, dailyOfferTokenAlreadyCheckedInApp));
    Keep(kDailySale, OF(GMS, dailyOfferMedalAlreadyCheckedInApp));
    Keep(kWeekEndSale, OF(GMS, weekEndSaleAlreadyShown));
    Keep(kWeekEndSale, OF(GMS, weekEndOfferAlreadyBought));
    Keep(kLimitedOffer, OF(GMS, limitedOfferStartedInBackground));
    Keep(kLimitedOffer, OF(GMS, limitedOfferAgainStartedInBackground));
    Keep(kLimitedOffer, OF(GMS, limitedOfferAlreadyShown));
    Keep(kLimitedOffer, OF(GMS, limitedOfferAlreadyBought));
    Keep(kLimitedOffer, OF(GMS, limitedOfferAlreadyCheckedInApp));
    Keep(kStarterPack, OF(GMS, starterPackAlreadyBought));
    Keep(kMegaSale, OF(GMS, megaSaleOnlyOnce));
    Keep(kMegaSale, OF(GMS, megaSaleAlreadyCheckedInApp));
    Keep(kFreeRewards, OF(GMS, freeRedeemMedalIsOnCoolDown));
    Keep(kFreeRewards, OF(GMS, freeDailyRewardIsOnCoolDown));
    Keep(kFreeRewards, OF(GMS, watchAdIsOnCoolDown));
    Keep(kPerks, OF(GMS, sessionForMedal));
    Keep(kPerks, OF(GMS, sessionForXp));
    Keep(kPerks, {"", "sessionForBonus"}, GMS::sessionForBonus);
    Keep(kTierPurchases, "Tier6Purchased", GMS::hasUnlockTier6);
    Keep(kTierPurchases, "Tier7Purchased", GMS::hasUnlockTier7);
  }

  void Events() {
    Keep(kMain, OF(GMS, winningStreak));
    Keep(kEventProgress, OF(GMS, weekEndChallengeDone));
    Keep(kEventProgress, OF(GMS, weekEndCurrentChallenger), 1, GMS::weekEndTotalChallengers + 1);
    Keep(kEventProgress, OF(GMS, dailyCurrentChallenger), 1, GMS::dailyTotalChallengers);
    Keep(kEventProgress, OF(GMS, carAttackCurrentChallenger), 1, GMS::carAttackTotalChallengers);
    Keep(kEventProgress, "GhostCurrentChallenger", GMS::ghostAttackCurrentChallenger, 1,
         GMS::ghostAttackTotalChallengers);
    Keep(kEventProgress, "CosmeticCurrentChallenger", GMS::cosmeticAttackCurrentChallenger, 1,
         GMS::cosmeticAttackTotalChallengers);
    Keep(kEventProgress, "TuneCurrentChallenger", GMS::tuneAttackCurrentChallenger, 1,
         GMS::tuneAttackTotalChallengers);
    Keep(kShowInterstitial, "DailyShowInterstitial", DailyChallengePanel::showInterstitial);
    Keep(kShowInterstitial, "CarAttackShowInterstitial", CarAttackPanel::showInterstitial);
    Keep(kShowInterstitial, "WeekEndShowInterstitial", WeekEndChallengePanel::showInterstitial);
    Keep(kShowInterstitial, "GhostAttackShowInterstitial", GhostAttackPanel::showInterstitial);
    Keep(kShowInterstitial, "CosmeticAttackShowInterstitial", CosmeticAttackPanel::showInterstitial);
    Keep(kShowInterstitial, "TuneAttackShowInterstitial", TuneAttackPanel::showInterstitial);
    Keep(kMvPointBonus, "MVPointsBonusActivation", GMS::mvPointsBonusActivated);
    Keep(kRequirementsSeen, "CarsRequirementNotificationSeen", RequirementScript::cars.isSeen);
    Keep(kRequirementsSeen, "CarPaintRequirementNotificationSeen", RequirementScript::carPaint.isSeen);
    Keep(kRequirementsSeen, "CompleteRequirementNotificationSeen", RequirementScript::complete.isSeen);
    Keep(kRequirementsSeen, "HoodRequirementNotificationSeen", RequirementScript::hood.isSeen);
    Keep(kRequirementsSeen, "SideRequirementNotificationSeen", RequirementScript::side.isSeen);
    Keep(kRequirementsSeen, "ChassisRequirementNotificationSeen", RequirementScript::chassis.isSeen);
    Keep(kRequirementsSeen, "WheelsRequirementNotificationSeen", RequirementScript::wheels.isSeen);
    Keep(kRequirementsSeen, "SpoilerRequirementNotificationSeen", RequirementScript::spoiler.isSeen);
  }

  void Device() {
    Keep(kChoices, OF(GMS, lastRankedMatchForMultiplayer));
    Keep(kChoices, OF(GMS, manualTransmission));
    Keep(kMaintenance, OF(GMS, oilLife));
    Keep(kPlayTime, "TotalPlayedTime", GMS::lastTotalPlayedTime, 0);
    Keep(kPlayerGroup, OF(GMS, playerNumber), -1, 3);
    Keep(kPrivacyPolicy, OF(GMS, firstLaunch));
    Keep(kPrivacyPolicy, OF(GMS, notificationConsent));
    Keep(kPrivacyPolicy, OF(GMS, analyticsOn));
    Keep(kPrivacyPolicy, OF(GMS, adsConsent));
    Keep(kVersion104, OF(GMS, gameDifficultySetting), 0.75, 1.25);
    Keep(kVersion104, OF(GMS, soundVolume));
    Keep(kVersion104, OF(GMS, musicVolume));
    Keep(kVersion104, OF(GMS, screenBrightness), 0, 1);
    Keep(kVersion104, OF(GMS, screenSizeMultiplicator), 0.125, 2);
    Keep(kVersion104, OF(GMS, useAdaptiveQuality));
    Keep(kVersion104, OF(GMS, tempQualityLevel), 0, GMS::maxQualityLevel);
    Keep(kVersion104, OF(GMS, tempScreenSizeMultiplicator), 0.125, 2);
    Keep(kVersion104, OF(GMS, qualityLevel), 0, GMS::maxQualityLevel);
    Keep(kVersion104, OF(GMS, useFullScreen));
    Keep(kVersion108, OF(GMS, detailQualityLevel), 0, GMS::maxDetailQualityLevel);
    Keep(kVersion109, OF(GMS, permissionToWriteToStorageSetToDontAskAgain));
  }
};
#undef OF

const Lister& All() {
  static const Lister all;
  return all;
}
}  // namespace

const std::vector<Stored>& Stored::InSavedGame() { return All().inSavedGame; }
const std::vector<Stored>& Stored::OnlyHere() { return All().onlyHere; }
}  // namespace game
