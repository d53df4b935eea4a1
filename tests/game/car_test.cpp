#include <gtest/gtest.h>

#include <chrono>
#include <cmath>

#include "dev/strip_run.h"
#include "engine/core/log.h"
#include "engine/ui/rectangle.h"
#include "game/builder/create_car.h"
#include "game/car/car_controle_script.h"
#include "game/car/car_nitro.h"
#include "game/car/car_set_up.h"
#include "game/car/car_shift.h"
#include "game/car/car_timer.h"
#include "game/car/piston_movement.h"
#include "game/car/stock_car_specs.h"
#include "game/car/torque_curves_list.h"
#include "game/car/wheel_script.h"
#include "game/career/main_menu.h"
#include "game/hub/player_home.h"
#include "game/models/car_mechanics.h"
#include "game/presentation/game_sounds.h"
#include "game/race/hud/christmas_tree_panel.h"
#include "game/race/race.h"
#include "game/race/race_finish.h"
#include "game/records/car_upgrades.h"
#include "game/state/gms.h"
#include "tests/support/world.h"

using namespace game;
using engine::Clock;
using engine::Object;

namespace {
constexpr float kFrame = 1 / 60.f;

// A car on a strip whose lights have gone green, with the timers of a race.
struct Strip : WorldTest {
  engine::Ref<CarControleScript> car;

  void SetUp() override {
    GMS::loading = GMS::logoScene = false;
    GMS::carSelected = 1;
  }
  void Place(bool race) {
    (race ? GMS::race : GMS::drive) = true;
    GMS::distance = kQuarterMile;
    Object& scene = Object::Create("Race");
    scene.Add<Race>(), scene.Add<engine::Rectangle>(), scene.Add<ChristmasTreePanel>(),
        scene.Add<GameSounds>();
    Race::christmasStart = Race::canShift = true;
    scene.Add<CarTimer>(), scene.Add<CarTimerReaction>(), scene.Add<CarTimerTo100>();
    Object& object = Object::Create("Player");
    object.tag = "Player";
    Object& body = Object::Create("CarBodyWithWheels", &object);
    struct {
      const char* name;
      engine::Vec3 at;
    } markers[] = {{"FrontAxlePosition", {0, 0.3f, 1.3f}},
                   {"RearAxlePosition", {0, 0.3f, -1.3f}},
                   {"AxlesPosition", {0, 0.3f, 0}},
                   {"CarBody", {0, 0, 0}}};
    for (auto& m : markers) Object::Create(m.name, &body).localPosition = m.at;
    Object::Create("CenterOfMass", body.Find("CarBody").Get()).localPosition = {0, 0.5f, 0};
    car = object.Add<CarControleScript>();
    car->wheelMass = WheelScript::BaseWheelWeight(1) * WheelScript::MassRatio(26.1019f, 235);
    car->extraTireGrip = WheelScript::BaseTireGrip(1);
    Frame();
  }
  void Wait(float seconds, float frame = kFrame) {
    for (double end = Clock::time + seconds; Clock::time < end - 1e-6;) Frame(frame);
  }
  // Launches and changes up at the best revs, and calls `drive(hasShifted)` after each frame.
  float RaceTime(const std::function<void(bool)>& drive) {
    Place(true);
    Race::christmasEnded = true;
    car->accelerate = true;
    while (car->rpm < car->maxTorqueRpm) Frame();
    car->GearUpButton();
    for (int frame = 0; !car->carFinish && frame < 60 / kFrame; ++frame) {
      Frame();
      bool isDue = car->gearUp && car->gear <= car->topGear && car->speedRpm >= car->rpmBestShiftPoint - 50;
      if (isDue) car->GearUpButton();
      drive(isDue);
    }
    EXPECT_TRUE(car->carFinish);
    car->object().DestroyNow();
    Object::FindByName("Race")->DestroyNow();
    return CarTimer::playTime;
  }
};

}  // namespace

// Worked out apart from this code, in double precision.
TEST(QuarterMile, TakesCarOneAsLongAtAnyFrameRate) {
  Drivetrain car = StripRun::Prepare(1);
  struct {
    float rate, time, trapSpeed;
  } cases[] = {{30, 15.166f, 150}, {60, 15.154f, 150.5f}, {120, 15.161f, 150.65f}};
  for (auto& c : cases) {
    StripRun run = StripRun::Simulate(car, kQuarterMile, 1 / c.rate);
    EXPECT_NEAR(run.time, c.time, 0.005f) << c.rate;
    EXPECT_NEAR(run.trapSpeed, c.trapSpeed, 0.1f) << c.rate;
  }
}

TEST(QuarterMile, EveryCarRunsAndUpgradesMakeItFaster) {
  UpgradeValues all = Upgrades::Of({7, 7, 7, 7, 7});
  for (int number = 0; number <= kCatalogueCars; ++number) {
    Drivetrain stock = StripRun::Prepare(number), full = StripRun::Prepare(number, all);
    StripRun before = StripRun::Simulate(stock), after = StripRun::Simulate(full);
    EXPECT_TRUE(before.time > 9 && before.time < 18) << number << ": " << before.time;
    EXPECT_TRUE(before.to100 > 2 && before.to100 < 12) << number << ": " << before.to100;
    EXPECT_TRUE(stock.maxHp > 100 && stock.maxHp < 1000) << number << ": " << stock.maxHp;
    EXPECT_TRUE(stock.maxSpeed > 150 && stock.maxSpeed < 500) << number << ": " << stock.maxSpeed;
    if (number > 0) {
      EXPECT_LT(after.time, before.time) << number;
      EXPECT_GT(full.maxHp, stock.maxHp) << number;
    }
    PotentialRun potential;
    EXPECT_TRUE(potential.RunPotentialCalculation(stock)) << number;
    EXPECT_NEAR(potential.TimeOverDistance(), before.time, 4) << number << ": it knows no wheelspin";
  }
}

// What the mechanic, the map and loading tips advise.
TEST(QuarterMile, AdviceOnGripHolds) {
  constexpr int kRear = 0, kAll = 2;
  constexpr float kFirst = 0.85f, kBest = 2;
  for (int number = 21; number <= 25; ++number) {
    auto time = [&](float grip, int driven, float finalDrive = 1) {
      Drivetrain car = StripRun::Prepare(number, Upgrades::Of({7, 7, 7, 7, 7}));
      car.extraTireGrip = grip, car.driveWheelType = driven, car.finalDrive *= finalDrive;
      return StripRun::Simulate(car).time;
    };
    EXPECT_LT(time(kBest, kRear), time(kFirst, kAll)) << number << ": wheels gain more than driven axles";
    EXPECT_LT(time(kBest, kRear), time(kBest, kAll)) << number << ": tyres that grip need no front drive";
    EXPECT_LT(time(kFirst, kRear, 0.8f), time(kFirst, kRear))
        << number << ": wheels that spin want long gears";
  }
}

TEST(QuarterMile, WheelsThatGripNeedNoTyreKits) {
  constexpr float kFirst = 0.85f, kBest = 2;
  for (int number = 11; number <= 25; ++number) {
    auto time = [&](float grip, int tyreKits) {
      Drivetrain car = StripRun::Prepare(number, Upgrades::Of({0, 0, 0, tyreKits, 0}));
      car.extraTireGrip = grip;
      return StripRun::Simulate(car).time;
    };
    EXPECT_LT(time(kBest, 0), time(kFirst, 0)) << number;
    EXPECT_LT(time(kFirst, 7), time(kFirst, 0)) << number;
    EXPECT_NEAR(time(kBest, 7), time(kBest, 0), 0.03f) << number;
  }
}

TEST_F(Strip, ARaceInTheSceneTakesAsLongAsTheSameRunWithoutOne) {
  Place(true);
  Race::christmasEnded = true;
  CarTimerReaction::inst->StartTimer();
  car->accelerate = true;
  while (car->rpm < car->maxTorqueRpm) Frame();
  EXPECT_LT(car->object().Position().z, 0.001f);
  car->GearUpButton();
  while (!car->carFinish && Clock::time < 60) {
    Frame();
    if (car->gearUp && car->gear <= car->topGear && car->speedRpm >= car->rpmBestShiftPoint - 50)
      car->GearUpButton();
  }
  StripRun alone = StripRun::Simulate(StripRun::Prepare(1));
  EXPECT_NEAR(CarTimer::playTime, alone.time, 0.05f);
  EXPECT_NEAR(CarTimer::speedFinish, alone.trapSpeed, 0.5f);
  EXPECT_NEAR(CarTimerTo100::playTime, alone.to100, 0.05f);
  EXPECT_EQ(car->launchPerformance, 2);
  EXPECT_EQ(car->perfectShiftCount, car->gear - 2) << "all of them";
  EXPECT_EQ(CarUpgrades::Of(1).record, CarTimer::playTime);
  EXPECT_EQ(CarTimer::recordTime, CarTimer::playTime);
  EXPECT_TRUE(GMS::newPersonalBest && GMS::newCarBest && Race::isRaceFinish);
  EXPECT_EQ(GMS::carBestRecord, 1);
  EXPECT_GT(CarTimerReaction::playTime1, 0);
  EXPECT_EQ(CarUpgrades::Of(1).recordReaction, CarTimerReaction::playTime1);
  for (auto [key, stored] : {std::pair{"Car1Record", CarTimer::playTime},
                             {"Car1RecordTo100", CarTimerTo100::playTime},
                             {"Car1RecordReaction", CarTimerReaction::playTime1},
                             {"CarTimerRecord", CarTimer::playTime}})
    EXPECT_EQ(engine::Preferences::GetFloat(key), stored) << key;
}

// What loading tips advise.
TEST_F(Strip, AManualShiftIsQuickerWithAMomentOffThePedal) {
  GMS::manualTransmission = true;
  auto time = [this](float moment) {
    float left = 0;
    return RaceTime([&](bool hasShifted) {
      left = hasShifted ? moment : left - kFrame;
      car->accelerate = left <= 0;
    });
  };
  EXPECT_LT(time(0.25f), time(0) - 0.2f);
}

TEST_F(Strip, WithAllWheelDriveNitroPaysOnceOneAxleGrips) {
  GMS::carSelected = 19;
  auto time = [this](bool waitsForBoth) {
    bool isFired = false;
    return RaceTime([&](bool) {
      car->extraTireGrip = 1.2f;
      bool front = car->wheelSpinFront, rear = car->wheelSpinRear;
      if (isFired || (waitsForBoth ? front || rear : front && rear)) return;
      isFired = true;
      car->ActivateNitroButton();
    });
  };
  EXPECT_LT(time(false), time(true) - 0.1f);
}

TEST_F(Strip, LeavingBeforeGreenIsAFalseStartOnce) {
  Place(true);
  car->accelerate = true;
  Wait(0.5f);
  car->GearUpButton();
  Wait(0.6f);
  EXPECT_TRUE(Race::falseStart);
  EXPECT_GT(car->object().Position().z, 0.02f);
  Race::christmasEnded = true;
  Frame();
  float early = CarTimerReaction::falseStartplayTime;
  EXPECT_TRUE(early > 0.1f && early < 0.6f) << early;
  Wait(4);
  EXPECT_EQ(CarTimerReaction::falseStartplayTime, early);
  EXPECT_EQ(CarTimerReaction::playTime1, 0);
  EXPECT_EQ(CarUpgrades::Of(1).recordReaction, 2) << "no record from a false start";
}

TEST_F(Strip, TimesAreThoseOfTheLineItself) {
  Place(true);
  CarTimer::inst->StartTimer();
  Wait(12.05f, 0.05f);
  car->posZ = 401.9f, car->time = 12, car->finishPosZ = 402.9f, car->speed = 180, car->speedFinish = 181;
  CarTimer::inst->StopTimer();
  EXPECT_NEAR(CarTimer::playTime, 12.0218f, 0.0002f);
  EXPECT_NEAR(CarTimer::speedFinish, 180.436f, 0.01f);

  CarTimerReaction::inst->StartTimer();
  Wait(0.35f, 0.05f);
  car->posZReaction = 0.015f, car->timeReaction = 0.3f, car->reactionFinishPosZ = 0.035f;
  CarTimerReaction::inst->StopTimerReaction();
  EXPECT_NEAR(CarTimerReaction::playTime1, 0.3125f, 0.0002f);

  CarTimerTo100::inst->StartTimer();
  Wait(4.2f, 0.05f);
  car->speedTo100 = 98, car->timeTo100 = 4.1f, car->accelerationSpeedFinish = 102;
  CarTimerTo100::inst->StopTimer();
  EXPECT_NEAR(CarTimerTo100::playTime, 4.15f, 0.0002f);
}

TEST_F(Strip, EventsGiveTheRecordToTheirOwnCar) {
  Place(true);
  MainMenu::menuDaily = true;
  GMS::dailyRandomCarSelected = 14;
  CarTimer::inst->StartTimer();
  Wait(12, 0.05f);
  car->posZ = 400, car->time = 11.9f, car->finishPosZ = 403;
  CarTimer::inst->StopTimer();
  EXPECT_LT(CarUpgrades::Of(14).record, 12.1f);
  EXPECT_EQ(CarUpgrades::Of(1).record, 20);
  EXPECT_EQ(GMS::carBestRecord, 14);
}

TEST(Timers, RepairImpossibleTimesOfEveryCar) {
  CarUpgrades::Of(0).recordMile = 4.8f;
  CarUpgrades::Of(7).record = 0.001f;
  CarUpgrades::Of(8).record = 12;
  CarUpgrades::Of(60).recordTo100 = 0;
  CarTimer::FixUnwantedTimes();
  CarTimerTo100::FixUnwantedTimes();
  EXPECT_EQ(CarUpgrades::Of(0).recordMile, 40);
  EXPECT_EQ(CarUpgrades::Of(7).record, 20);
  EXPECT_EQ(CarTimer::recordTime, 12);
  EXPECT_EQ(CarTimer::recordTimeMile, 40);
  EXPECT_EQ(CarTimerTo100::recordTo100, 20);

  CarUpgrades::Of(60).recordTrapSpeed = 250;
  EXPECT_EQ(CarTimer::GetBestQuarterMileTrapSpeedFromScripts(), 250);
  EXPECT_EQ(CarTimer::GetBestHalfMileTrapSpeedFromScripts(), 100);
}

TEST(Speed, IsTheWayOfExactlyOneFrame) {
  SpeedMeter meter;
  EXPECT_EQ(meter.Measure(5, 0.02f), 0);
  EXPECT_NEAR(meter.Measure(5.2f, 0.04f), 36, 0.001f)
      << "over the frame in which it moved, however long this one is";
  EXPECT_NEAR(meter.Measure(5.6f, 0.01f), 36, 0.001f);
  EXPECT_EQ(meter.Measure(5.6f, 0.01f), 0);
}

TEST(Shifts, AreRatedByTheirDistanceFromTheBestPoint) {
  struct {
    float off;
    int rating;
  } cases[] = {{0, 3}, {199, 3}, {200, 2}, {-349, 2}, {350, 1}, {-499, 1}, {500, 0}, {-500, 0}};
  for (auto& c : cases) EXPECT_EQ(CarShift::ShiftRating(6000 + c.off, 6000), c.rating) << c.off;
}

TEST_F(Strip, AShiftTakesItsTimeAndAHastyFingerShiftsTwice) {
  Place(true);
  car->accelerate = true;
  Wait(0.2f);
  car->GearUpButton();
  EXPECT_EQ(car->gear, 2);
  EXPECT_TRUE(car->gearUp) << "out of neutral at once";
  int rpm = car->launchRpm;
  Wait(0.5f);
  car->GearUpButton();
  EXPECT_EQ(car->gear, 3);
  EXPECT_FALSE(car->gearUp);
  EXPECT_EQ(car->launchRpm, rpm) << "graded once";
  Wait(0.3f);
  EXPECT_EQ(car->carTractiveEffort, 0);
  car->GearUpButton();
  EXPECT_EQ(car->gear, 4);
  Wait(0.4f);
  EXPECT_TRUE(car->gearUp) << "the first one ends the wait";
  car->gear = car->topGear + 1;
  car->GearUpButton();
  EXPECT_EQ(car->gear, car->topGear + 1);
  EXPECT_FALSE(car->powerShift) << "without a shift";
  car->gear = 2;
  car->GearDownButton();
  EXPECT_EQ(car->gear, 2) << "a race never returns to neutral";
}

TEST_F(Strip, NothingAsksForAGearBeyondTheLastOne) {
  Place(false);
  car->accelerate = true;
  for (bool isLast : {false, true}) {
    car->gear = car->topGear + isLast;
    car->carSpeed = car->Mph(car->engineMaxRpm, car->gear) * 1.60934f;
    car->Evaluate(0.01f);
    EXPECT_EQ(car->shiftUp, !isLast);
  }
}

TEST_F(Strip, TheTestDriveReturnsToNeutralForANewLaunch) {
  Place(false);
  car->accelerate = true;
  Wait(0.2f);
  car->GearUpButton();
  EXPECT_TRUE(Race::launch);
  car->GearDownButton();
  EXPECT_EQ(car->gear, 1);
  EXPECT_FALSE(car->accelerate || Race::launch);
  car->ActivateNitroButton();
  EXPECT_FALSE(CarNitro::nitroOn);
  EXPECT_EQ(CarNitro::X, CarNitro::nitroCapacity);
}

TEST_F(Strip, TheLaunchLimiterHoldsTheEngine) {
  Place(true);
  car->launchLimiter = true;
  car->accelerate = true;
  struct {
    float limit, held;
  } cases[] = {{3000, 3000}, {100, 850}, {99999, 7000}};
  for (auto& c : cases) {
    car->launchRpmLimiter = c.limit;
    Wait(3);
    EXPECT_EQ(car->rpm, c.held);
  }
  car->accelerate = false;
  Wait(8);
  EXPECT_NEAR(car->rpm, 850, 200);
}

TEST_F(Strip, NitroBurnsItsTankInRaceTime) {
  Place(true);
  struct {
    float ratio, seconds;
  } cases[] = {{1, 5}, {2, 2.5f}};
  for (auto& c : cases) {
    CarNitro::X = CarNitro::nitroCapacity;
    CarNitro::nitroRatio = c.ratio;
    car->ActivateNitroButton();
    Wait(c.seconds - 0.1f);
    EXPECT_TRUE(CarNitro::nitroOn);
    EXPECT_NEAR(car->nitroAcceleration, 15 * c.ratio, 0.1f * c.ratio);
    float left = CarNitro::X;
    GMS::pause = true, Clock::timeScale = 0;
    Frames(60);
    EXPECT_EQ(CarNitro::X, left);
    GMS::pause = false, Clock::timeScale = 1;
    Wait(0.2f);
    EXPECT_EQ(CarNitro::X, 0);
    CarNitro::nitroOn = false;
  }
  EXPECT_TRUE(Race::nitroUsed);
}

TEST_F(Strip, BehindTheLineTheNitroCanOnlyBeSwitchedOff) {
  Place(true);
  car->ActivateNitroButton();
  car->carFinish = true;
  for (int i = 0; i < 2; ++i) {
    car->ActivateNitroButton();
    EXPECT_FALSE(CarNitro::nitroOn);
  }
}

TEST(SetUp, ACarWithoutUpgradesIsTheStockCar) {
  for (int number : {1, 4, 8, 25, 26, 60}) {
    Drivetrain stock, upgraded;
    EXPECT_TRUE(CarSetUp::Stock(number, stock));
    EXPECT_TRUE(CarSetUp::Upgraded(number, {}, upgraded));
    EXPECT_EQ(upgraded.gearRatio, stock.gearRatio);
    EXPECT_EQ(upgraded.VEStart, stock.VEStart);
    EXPECT_EQ(upgraded.indicatedTorque, stock.indicatedTorque);
    EXPECT_EQ(stock.gearRatio[1], stock.gearRatio[2]);
  }
  Drivetrain four;
  auto before = four.gearRatio;
  CarSetUp::Stock(4, four);
  EXPECT_EQ(four.gearRatio[5], 0.667f);
  EXPECT_EQ(four.gearRatio[6], before[6]) << "gears that it doesn't have stay as they were";
  for (int none : {0, -1, 61}) EXPECT_FALSE(CarSetUp::Stock(none, four));
}

TEST_F(Strip, TheScreenDecidesWhichCarIsSetUp) {
  Place(true);
  GMS::dailyRandomCarSelected = 6, GMS::weekEndRandomCarSelected = 7;
  CarUpgrades::Of(6).finalDrive = 5;
  MainMenu::menuDaily = true;
  CarSetUp::SetupCar({});
  EXPECT_EQ(car->curveType, 6);
  EXPECT_EQ(car->finalDrive, 2.826f) << "as it left the works";
  MainMenu::menuWeekEnd = true;
  CarSetUp::SetupCar({});
  EXPECT_EQ(car->curveType, 7);

  MainMenu::menuDaily = MainMenu::menuWeekEnd = GMS::race = false;
  GMS::playerHome = true;
  PlayerHome::carDisplay = 0;
  CarSetUp::SetupCar({});
  EXPECT_EQ(car->curveType, 0);
  EXPECT_EQ(car->indicatedTorque, CreateCar::indicatedTorque);
  PlayerHome::carDisplay = 8;
  CarUpgrades::Of(8).nitroX = 99;
  CarSetUp::SetupCar({.NitroCapacity = 1.2f});
  EXPECT_FLOAT_EQ(CarNitro::X, 6.2f) << "no more than the tank holds";
}

TEST(Curves, FollowTheSpeedsOfTheEngine) {
  for (int number = 1; number <= kCatalogueCars; ++number) {
    const StockCarSpecs& s = *StockCarSpecs::Of(number);
    for (float more : {1.f, 1.14f}) {
      float peak = s.maxTorqueRpm * more, limit = s.engineMaxRpm * more;
      engine::Curve curve = TorqueCurvesList::CatalogueCurve(number, s.idle, peak, limit);
      ASSERT_EQ(curve.keys.size(), 11u);
      EXPECT_FLOAT_EQ(curve.Evaluate(peak / limit), 1) << number;
      for (float rpm = s.idle; rpm <= limit; rpm += 50) {
        float ve = curve.Evaluate(rpm / limit);
        ASSERT_TRUE(ve > 0.3f && ve <= 1.001f) << number << " at " << rpm << ": " << ve;
      }
    }
  }
}

TEST(Curves, TheSegmentAfterThePeakCanBeStraightened) {
  engine::Curve curve({{0, 0.5f}, {0.4f, 1}, {0.8f, 0.6f}, {1, 0.5f}});
  TorqueCurvesList::SetCurveLinear(curve);
  EXPECT_NEAR(curve.Evaluate(0.5f), 0.9f, 1e-5f);
}

TEST(Curves, TheProjectCarsIsDrawnByItsThreeTorques) {
  engine::Curve curve = TorqueCurvesList::ProjectCurve(800, 4000, 8000, 200, 200, 0);
  ASSERT_EQ(curve.keys.size(), 4u);
  EXPECT_EQ(curve.keys[1].out, 0) << "flat from idle when it starts at full torque";
  EXPECT_FLOAT_EQ(curve.keys[3].in, -3.1416f);
  EXPECT_EQ(curve.keys[3].value, 0);
  curve = TorqueCurvesList::ProjectCurve(800, 4000, 8000, 0, 200, 200);
  EXPECT_FLOAT_EQ(curve.keys[1].out, 3.1416f);
  EXPECT_FLOAT_EQ(curve.keys[1].time, 0.1f);
  EXPECT_EQ(curve.Evaluate(0.5f), 1);
}

TEST(Wheels, WeighAndGripByTheirSet) {
  struct {
    int set;
    float weight, grip;
  } cases[] = {{1, 27, 0.85f}, {4, 16, 0.85f},  {48, 32, 1.05f}, {50, 18, 2},
               {55, 24, 1.4f}, {61, 24, 0.85f}, {0, 24, 0.85f}};
  for (auto& c : cases) {
    EXPECT_EQ(WheelScript::BaseWheelWeight(c.set), c.weight) << c.set;
    EXPECT_EQ(WheelScript::BaseTireGrip(WheelScript::CorrespondingTire(c.set)), c.grip) << c.set;
  }
  EXPECT_EQ(WheelScript::BaseTireGrip(9), 0.8f);
  EXPECT_NEAR(WheelScript::MassRatio(0.6f / 0.0254f, 255), 0.9564f, 0.0001f);
  EXPECT_NEAR(WheelScript::MassRatio(0.668f / 0.0254f, 235), 1, 0.0001f);
}

TEST_F(Strip, WheelsSetTheCarDownOnTheRoad) {
  Place(true);
  Object& object = car->object();
  object.localPosition.y = 0.7f;
  engine::Ref<WheelScript> wheels[4];
  for (int i = 0; i < 4; ++i) {
    Object& wheel = Object::Create("Wheel", &object);
    wheel.localPosition = {i % 2 ? 0.8f : -0.8f, 0.3f, i < 2 ? 1.3f : -1.3f};
    Object::Create("Brake", &wheel), Object::Create("Rim", &wheel);
    wheels[i] = wheel.Add<WheelScript>();
    wheels[i]->posOfWheel = WheelScript::wheelPos(i);
    wheels[i]->WheelSpec(22);
  }
  car->defaultWheelDiameter = 26;
  car->frontRearWheelDiameterRatio = 0.95f;
  for (int i = 0; i < 3; ++i) Frame();
  EXPECT_TRUE(car->wheelsOnGround && car->touchedGround && WheelScript::wheelMassDone);
  EXPECT_NEAR(wheels[2]->object().Position().y, 0.3302f, 0.0001f);
  EXPECT_NEAR(wheels[0]->object().Position().y, 0.31369f, 0.0001f);
  EXPECT_NEAR(wheels[2]->object().localScale.y, 0.98862f, 0.0001f);
  EXPECT_NEAR(wheels[0]->object().localScale.y, 0.93919f, 0.0001f);
  EXPECT_EQ(car->extraTireGrip, 1.05f);
  EXPECT_NEAR(car->wheelMass, 21 * WheelScript::wheelMassRatio, 0.001f);
}

TEST_F(Strip, NeighbouringPistonsMoveAgainstEachOther) {
  auto pistons = Object::Create("Mechanics").Add<CarMechanics>().object().GetAllInChildren<PistonMovement>();
  ASSERT_EQ(pistons.size(), 4u);
  auto travel = [&](int i) {
    auto& piston = *pistons[i];
    return (piston.object().localPosition.y - piston.lowPosition.y) /
           (piston.highPosition.y - piston.lowPosition.y);
  };
  for (int halfTurn = 1; halfTurn <= 2; ++halfTurn) {
    Frame(0.5001f / 3.6f);
    EXPECT_NEAR(travel(0), halfTurn % 2, 0.01f);
    EXPECT_NEAR(travel(1), 1 - halfTurn % 2, 0.01f);
  }
}

TEST(Drivetrain, ADrivenAxleThatSlipsHandsItsForceToTheOther) {
  Drivetrain car = StripRun::Prepare(17);
  ASSERT_EQ(car.driveWheelType, 2);
  car.gear = 2;
  car.TPS = 1;
  car.accelerate = true;
  car.rpm = car.maxTorqueRpm;
  car.extraTireGrip = 0.3f;
  car.VolumetricEffiency();
  car.Evaluate(kFrame);
  EXPECT_TRUE(car.wheelSpinFront && car.wheelSpinRear);
  EXPECT_FLOAT_EQ(car.totalEffort, car.frontTireMaxGrip + car.rearTireMaxGrip);
  car.extraTireGrip = 5;
  car.Evaluate(kFrame), car.Evaluate(kFrame);
  EXPECT_FALSE(car.wheelSpinFront || car.wheelSpinRear);
  EXPECT_NEAR(car.totalEffort, car.carTractiveEffort, 1);
}

TEST(Drivetrain, AStandingCarStaysWhereItIs) {
  Drivetrain car = StripRun::Prepare(1);
  for (int i = 0; i < 100; ++i) car.VolumetricEffiency(), car.Evaluate(kFrame), car.CheckAcceleration(kFrame);
  EXPECT_EQ(car.currentSpeed, 0);
  EXPECT_EQ(car.totalResistance, 0);
  EXPECT_NEAR(car.rpm, car.idle, 26);
}

TEST(Potential, RatesByClassAndStage) {
  struct {
    int car;
    float stage, rating;
  } cases[] = {{1, 0, 125},  {5, 7, 195},  {6, 1.3333334f, 178}, {15, 2, 222}, {20, 0, 245},
               {30, 1, 307}, {40, 1, 413}, {50, 0, 500},         {51, 0, 500}, {60, 7, 598}};
  for (auto& c : cases) EXPECT_EQ(PotentialRun::CheckPotential(c.car, c.stage), c.rating) << c.car;
}

TEST(Potential, TheLastKitsTakeACarBeyondItsTier) {
  for (int tier = 1; tier <= 5; ++tier)
    EXPECT_GT(PotentialRun::CheckPotential(5 * tier, 7), GMS::MaxPotentialOnTier(tier)) << tier;
}

TEST(Potential, AgreesWithAFigureWorkedOutApartFromThisCode) {
  PotentialRun run;
  ASSERT_TRUE(run.RunPotentialCalculation(StripRun::Prepare(1)));
  EXPECT_NEAR(run.TimeOverDistance(), 14.577f, 0.002f);
}

TEST(Potential, EveryBuildComesToAnEnd) {
  struct {
    const char* what;
    int gears;
    float last, finalDrive, finishTorque;
    bool warned;
  } cases[] = {{"as new", 6, 0.8f, 3.45f, 130, false},
               {"one gear", 1, 3.15f, 3.45f, 130, false},
               {"one gear without torque at its end", 1, 3.15f, 3.45f, 0, true},
               {"a second gear too tall to pull", 2, 0.1f, 1.5f, 130, false}};
  for (auto& c : cases) {
    CreateCar::topGear = c.gears;
    CreateCar::gearRatio[c.gears + 1] = c.last;
    CreateCar::finalDrive = c.finalDrive;
    CreateCar::finishTorque = c.finishTorque;
    Drivetrain car = StripRun::Prepare(0);
    PotentialRun run;
    bool done = false;
    for (int i = 0; i < 20 && !done; ++i) done = run.RunPotentialCalculation(car);
    ASSERT_TRUE(done) << c.what;
    EXPECT_TRUE(run.TimeOverDistance() > 8 && run.TimeOverDistance() < 60)
        << c.what << ": " << run.TimeOverDistance();
    EXPECT_EQ(run.noMoreAccelerationDetected, c.warned) << c.what;
  }
}

TEST(Potential, ACarThatCannotMoveIsTheSlowestOfAll) {
  Drivetrain car = StripRun::Prepare(0);
  car.rollingResistance = 1e6f;
  PotentialRun run;
  ASSERT_TRUE(run.RunPotentialCalculation(car));
  EXPECT_GT(run.TimeOverDistance(), 100);
  EXPECT_EQ(run.ProjectRating(), 0);
}

TEST_F(Strip, TheCarOnShowIsRated) {
  Place(true);
  GMS::race = false;
  GMS::mainMenu = true;
  GMS::carSelected = car->car = 6;
  CarUpgrades::Of(6).upgrade.fill(2);
  car->wheelsOnGround = true;
  Frame();
  car->ResetPotential();
  WheelScript::wheelMassDone = true;
  Wait(2);
  EXPECT_TRUE(GMS::potentialChecked);
  EXPECT_EQ(GMS::potential, 185);
  EXPECT_TRUE(GMS::potentialTime > 11 && GMS::potentialTime < 16) << GMS::potentialTime;
}
