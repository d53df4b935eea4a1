#include <gtest/gtest.h>

#include "engine/storage/preferences.h"
#include "game/bodyshop/car_style.h"
#include "game/builder/create_car.h"
#include "game/car/car_controle_script.h"
#include "game/car/car_nitro.h"
#include "game/car/car_timer.h"
#include "game/car/player_upgrades.h"
#include "game/garage/garage_stage.h"
#include "game/garage/save_tune_regular_car.h"
#include "game/hub/player_home.h"
#include "game/records/car_logos.h"
#include "game/records/car_upgrades.h"
#include "game/records/record_holder.h"
#include "game/state/gms.h"
#include "game/state/splash.h"
#include "tests/support/world.h"

using namespace game;
using engine::Object;
using engine::Preferences;

struct Records : WorldTest {
  void SetUp() override {
    Splash::IsPlayerPrefs = true;
    GMS::loading = GMS::logoScene = false;
  }
};

TEST_F(Records, LevelsOutsideTheKitsAddNothing) {
  for (int level : {-1, 0, 8, 100}) {
    UpgradeValues none = Upgrades::Of({level, level, level, level, level});
    EXPECT_EQ(
        none.IndicatedTorque + none.MechanicalEffiency + none.RigidBodyMass + none.TireGrip + none.NitroPower,
        0);
  }
  UpgradeValues v = Upgrades::Of({5, 2, 3, 1, 4});
  EXPECT_EQ(v.IndicatedTorque, 10);
  EXPECT_EQ(v.MaxTorqueRpm, 10);
  EXPECT_EQ(v.EngineMaxRpm, 10);
  EXPECT_EQ(v.MechanicalEffiency, 0.02f);
  EXPECT_EQ(v.RigidBodyMass, 3);
  EXPECT_EQ(v.TireGrip, 0.1f);
  EXPECT_EQ(v.NitroPower, 16);
  EXPECT_EQ(v.NitroCapacity, 2.4f);
  EXPECT_EQ(v.DragCoefficient + v.CarHeight + v.TheoricalVE + v.ShiftTime + v.VESTART + v.VEFINISH, 0);
}

TEST_F(Records, EveryCarStartsFromItsOwnStockValues) {
  const CarUpgrades& nine = CarUpgrades::Of(9);
  EXPECT_EQ(nine.carName, "Dio Z8");
  EXPECT_EQ(nine.driveWheelType, 2);
  EXPECT_EQ(nine.finalDrive, 4.458f);
  EXPECT_EQ(nine.dragCoefficient, 0.35f);
  EXPECT_EQ(nine.rimSize, 19);
  EXPECT_EQ(nine.launchRpmLimiter, 4725);
  EXPECT_EQ(nine.nitroX, 5);
  int tiers[] = {0, 1, 5, 6, 10, 11, 15, 16, 20, 21, 30, 31, 40, 41, 60};
  int expected[] = {0, 1, 1, 2, 2, 3, 3, 4, 4, 5, 5, 6, 6, 7, 7};
  for (int i = 0; i < 15; ++i) EXPECT_EQ(CarUpgrades::Of(tiers[i]).carTier, expected[i]) << tiers[i];
  std::set<std::string> names;
  for (int car = 1; car <= 50; ++car) names.insert(CarUpgrades::Of(car).carName);
  EXPECT_EQ(names.size(), 50u);
  EXPECT_EQ(CarUpgrades::Of(60).carName, CarUpgrades::Of(50).carName);
  EXPECT_THROW(CarUpgrades::Of(61), std::out_of_range);
}

TEST_F(Records, EachStoredKeyIsReadByItself) {
  Preferences::SetFloat("Car9LaunchRpmLimiter", 6000);
  Preferences::SetInt("Car9NitroUpgrade", 4);
  Preferences::SetFloat("Car9RecordMile", 12);
  CarUpgrades& car = CarUpgrades::Of(9);
  car.LoadCar();
  car.LoadCarTune();
  car.LoadRecords();
  EXPECT_EQ(car.launchRpmLimiter, 6000) << "stands for itself";
  EXPECT_EQ(car.upgrade[CarPart::kNitro], 4);
  EXPECT_EQ(car.recordMile, 12);
  EXPECT_EQ(car.finalDrive, 4.458f);
  EXPECT_TRUE(car.loadCar && car.loadRecords);

  Preferences::SetInt("Car9EngineUpgrade", 3);
  Preferences::SetInt("Car9TireUnlock", 1);
  Preferences::SetInt("Car9NitroUnlock", 2);
  car.topUpgrade.fill(7);
  car.LoadCar();
  EXPECT_EQ(car.upgrade[CarPart::kEngine], 3);
  EXPECT_EQ(car.upgrade[CarPart::kNitro], 4);
  EXPECT_EQ(car.topUpgrade[CarPart::kNitro], 7) << "a missing key changes nothing";
  EXPECT_TRUE(car.unlock[CarPart::kTires]);
  EXPECT_FALSE(car.unlock[CarPart::kNitro]);
  EXPECT_TRUE(car.loadCar);
}

TEST_F(Records, WhatIsSavedComesBack) {
  CarUpgrades& car = CarUpgrades::Of(12);
  CarUpgrades fresh = car;
  car.upgrade = {1, 2, 3, 4, 5};
  car.topUpgrade = {2, 3, 4, 5, 6};
  car.unlock = {true, false, true, false, true};
  car.finalDrive = 3.9f, car.driveWheelType = 1, car.dragCoefficient = 0.31f, car.rimSize = 18,
  car.nitroRatio = 1.5f;
  car.launchRpmLimiter = 5100, car.record = 11.5f, car.recordSpeed = 260, car.nitroX = 1,
  car.nitroCapacity = 8;
  CarUpgrades changed = car;

  Splash::IsPlayerPrefs = false;
  car.SaveChanges(), car.SaveTuneChanges(), car.SaveRecords(), car.SaveNitro();
  EXPECT_FALSE(Preferences::HasKey("Car12EngineUpgrade") || Preferences::HasKey("Car12LaunchRpmLimiter") ||
               Preferences::HasKey("Car12Record") || Preferences::HasKey("Car12NitroX"));

  Splash::IsPlayerPrefs = true;
  car.SaveChanges(), car.SaveTuneChanges(), car.SaveRecords(), car.SaveNitro();
  car = fresh;
  car.LoadCar(), car.LoadCarTune(), car.LoadRecords(), car.LoadNitro();
  EXPECT_EQ(car.upgrade, changed.upgrade);
  EXPECT_EQ(car.topUpgrade, changed.topUpgrade);
  EXPECT_EQ(car.unlock, changed.unlock);
  EXPECT_EQ(car.finalDrive, 3.9f);
  EXPECT_EQ(car.driveWheelType, 1);
  EXPECT_EQ(car.rimSize, 18);
  EXPECT_EQ(car.nitroRatio, 1.5f);
  EXPECT_EQ(car.launchRpmLimiter, 5100);
  EXPECT_EQ(car.record, 11.5f);
  EXPECT_EQ(car.recordSpeed, 260);
  EXPECT_EQ(car.nitroCapacity, 8);
  EXPECT_EQ(Preferences::GetInt("Car1EngineUpgrade", -1), -1) << "no other car's keys";
}

TEST_F(Records, TheProjectCarKeepsItsRecordsAndNitroUnderItsOwnKeys) {
  CarUpgrades& project = CarUpgrades::Of(0);
  project.record = 13, project.nitroX = 2;
  project.SaveRecords(), project.SaveNitro(), project.SaveChanges(), project.SaveTuneChanges();
  EXPECT_EQ(Preferences::GetFloat("PlayerCarRecord"), 13);
  EXPECT_EQ(Preferences::GetFloat("NitroX"), 2);
  EXPECT_FALSE(Preferences::HasKey("NitroCapacity") || Preferences::HasKey("PlayerCarFinalDrive") ||
               Preferences::HasKey("PlayerCarEngineUpgrade"));
}

TEST_F(Records, TheProjectCarTakesTheProportionsOfTheBodyItWears) {
  struct {
    int body;
    float tire, width, lift;
  } cases[] = {{19, 335, 2.231f, 0.15f}, {40, 235, 1.968f, 0.11f}, {0, 235, 1.8f, 0}, {61, 235, 1.8f, 0}};
  for (auto& c : cases) {
    CarLogos::Of(0).chassisNumber = c.body;
    PlayerUpgrades::CheckCarWheelDiameterAndChassisWidth();
    EXPECT_EQ(CarUpgrades::Of(0).defaultTireWidth, c.tire) << c.body;
    EXPECT_EQ(CarStyle::chassisWidth, c.width) << c.body;
    EXPECT_EQ(CarUpgrades::Of(0).defaultLiftCoefficient, c.lift) << c.body;
  }
}

TEST_F(Records, ACarOnShowCarriesItsStagesIntoTheModel) {
  GMS::playerHome = true;
  GMS::carSelected = 5, PlayerHome::carDisplay = 9;
  GMS::quarterMile = false;
  CarUpgrades& car = CarUpgrades::Of(9);
  car.upgrade = {5, 5, 5, 5, 4};
  car.recordMile = 19;
  car.launchRpmLimiter = 3000;
  Object& object = Object::Create("Car");
  auto& model = object.Add<CarControleScript>();
  RecordHolder::AddTo(object, 9);
  EXPECT_EQ(GMS::carStage(), 4);
  EXPECT_EQ(GMS::carStageForPotential(), 5);
  EXPECT_EQ(GMS::carTier, 2);
  EXPECT_EQ(CarTimer::carBest, 19);
  EXPECT_EQ(CarStyle::chassisNumber, 5) << "the selected car, not the one on show";
  EXPECT_EQ(model.IndicatedTorque, 10);
  EXPECT_EQ(model.NitroPower, 16);
  EXPECT_FALSE(model.launchLimiter) << "the engine's tuning is locked";

  car.unlock[CarPart::kEngine] = true;
  RecordHolder::AddTo(object, 9);
  EXPECT_TRUE(model.launchLimiter);
  EXPECT_EQ(model.launchRpmLimiter, 3000);

  GMS::stage = 6, PlayerHome::carDisplay = 0;
  CreateCar::launchRpmLimiter = 5000;
  RecordHolder::AddTo(object, 0);
  Frame();
  EXPECT_EQ(model.launchRpmLimiter, 5000) << "the project car's, from the fifth boss on";
}

TEST_F(Records, OnlyUnlockedPartsFollowTheGarage) {
  GMS::garage = true;
  GMS::carSelected = 9;
  GMS::maxCarStage = 7;
  Object& screen = Object::Create("Garage");
  auto& garage = screen.Add<GarageStage>();
  auto& dialog = screen.Add<SaveTuneRegularCar>();
  GarageStage::inst = garage;
  SaveTuneRegularCar::inst = dialog;
  CarUpgrades& car = CarUpgrades::Of(9);
  car.unlock = {false, false, false, true, true};
  car.topUpgrade[CarPart::kEngine] = 6;
  Object& object = Object::Create("Car");
  auto& model = object.Add<CarControleScript>();
  RecordHolder::AddTo(object, 9);
  EXPECT_TRUE(dialog.startChecking);
  EXPECT_EQ(dialog.startTune[CarPart::kTransmission], 4.458f);
  EXPECT_EQ(dialog.defaultTune[CarPart::kTires], 2);

  Frame();
  garage.currentTune = {3000, 2, 0.1f, 1, 1.7f};
  GarageStage::open[CarPart::kEngine] = true;
  car.upgrade[CarPart::kEngine] = 3;
  Frame();
  EXPECT_EQ(model.IndicatedTorque, 6) << "an installed kit counts from the next frame on";
  EXPECT_EQ(model.driveWheelType, 1);
  EXPECT_EQ(CarNitro::nitroRatio, 1.7f);
  EXPECT_EQ(model.finalDrive, 4.458f);
  EXPECT_EQ(model.dragCoefficient, 0.35f);
  EXPECT_FALSE(GarageStage::alreadyBought);
  car.topUpgrade[CarPart::kEngine] = 7;
  Frame();
  EXPECT_TRUE(GarageStage::alreadyBought);
}

TEST_F(Records, TheSpeedRecordOnlyRisesAndOnlyUnderWay) {
  GMS::drive = true;
  GMS::carSelected = 9;
  Object& object = Object::Create("Car");
  auto& model = object.Add<CarControleScript>();
  RecordHolder::AddTo(object, 9);
  Frame();
  CarUpgrades& car = CarUpgrades::Of(9);
  model.currentSpeed = 50;
  Frame(), Frame();
  EXPECT_EQ(car.recordSpeed, 0);
  model.canCheckForSpeedRecord = true;
  Frame();
  float best = car.recordSpeed;
  EXPECT_GT(best, 150);
  model.currentSpeed = 10;
  Frame(), Frame();
  EXPECT_EQ(car.recordSpeed, best);
  EXPECT_EQ(CarControleScript::speedRecord, best) << "of all cars";
}
