/*
 * Checks the computer opponent from its driving to its looks, names and sound. Lanes puts two cars
 * made only of positions and scripts on an empty strip: Place builds them, Wait holds them at the
 * lights, Green starts clocks and reaction, and Advance moves everything by one frame. Contest
 * runs whole races on top of that and compares the clocks. Looks instead has InstantiateCars make
 * complete cars and inspects the result. Most settings are statics of GMS, MainMenu and Race,
 * which the tests set before they build a car.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "dev/strip_run.h"
#include "engine/core/log.h"
#include "engine/graphics/renderables.h"
#include "engine/scene/templates.h"
#include "engine/sound/sound.h"
#include "engine/ui/widgets.h"
#include "game/bodyshop/car_style.h"
#include "game/car/car_controle_script.h"
#include "game/car/car_nitro.h"
#include "game/car/stock_car_specs.h"
#include "game/car/wheel_script.h"
#include "game/career/attack_panels.h"
#include "game/career/main_menu.h"
#include "game/opponent/computer_audio.h"
#include "game/opponent/computer_controle_script.h"
#include "game/opponent/computer_design.h"
#include "game/opponent/computer_ghost.h"
#include "game/opponent/computer_timer.h"
#include "game/opponent/leader_controle_script.h"
#include "game/opponent/name_list.h"
#include "game/race/instantiate_cars.h"
#include "game/race/instantiate_spoiler.h"
#include "game/race/instantiate_wheels.h"
#include "game/race/race.h"
#include "game/race/race_finish.h"
#include "game/records/car_upgrades.h"
#include "game/state/gms.h"
#include "tests/support/world.h"

using namespace game;
using engine::Object;
using engine::Random;
using engine::Ref;

namespace {
constexpr float kFrame = 1 / 60.f;

// Two cars in numbers, side by side on a strip without scenery.
struct Lanes : WorldTest {
  // Place sets both references and Clear destroys the objects they point to, so a test that clears
  // has to call Place again before it touches either car.
  Ref<CarControleScript> player;
  Ref<ComputerControleScript> opponent;

  // These are the defaults. A test that wants another car, stage or difficulty changes them before
  // Place, because the opponent's script takes its values when it is added to the car.
  void SetUp() override {
    GMS::loading = GMS::logoScene = false;
    GMS::race = true;
    GMS::distance = kQuarterMile;
    GMS::carSelected = GMS::computerSelected = 1;
    GMS::difficulty = 3;
  }
  // Builds the least a car script can work with: a tagged root, the body, the axle positions and
  // the centre of mass. There are no meshes and no wheel objects, which is why Shoe exists.
  static Object& Car(const std::string& name) {
    Object& car = Object::Create(name);
    car.tag = name;
    Object& body = Object::Create("CarBodyWithWheels", &car);
    // The axles lie 1.3 before and behind the middle, so every car in these tests has a wheelbase
    // of 2.6, whatever its number.
    for (auto [part, z] :
         {std::pair("FrontAxlePosition", 1.3f), {"RearAxlePosition", -1.3f}, {"AxlesPosition", 0.f}})
      Object::Create(part, &body).localPosition = {0, 0.3f, z};
    Object::Create("CenterOfMass", &Object::Create("CarBody", &body)).localPosition = {0, 0.5f, 0};
    return car;
  }
  // Gives a car the mass and grip of a wheel by number, straight from the formulas of WheelScript.
  // The mass depends on the car's own tire sizes, so these have to be known first. Both values are
  // assigned and not added, so a test may call it again to replace the wheels.
  static void Shoe(Drivetrain& car, int wheels) {
    car.wheelMass =
        WheelScript::BaseWheelWeight(wheels) * WheelScript::MassRatio(car.tireDiameter, car.defaultTireWidth);
    car.extraTireGrip = WheelScript::BaseTireGrip(WheelScript::CorrespondingTire(wheels));
  }
  // `stage`: of the player's car.
  void Place(int stage = 0, int wheels = 12) {
    Object& control = Object::Create("Race");
    control.Add<Race>();
    // Green reaches the two reaction timers through their static `inst`, so they must exist before
    // any test turns the lights green.
    control.Add<CarTimer>(), control.Add<CarTimerReaction>(), control.Add<CarTimerTo100>();
    control.Add<ComputerTimer>(), control.Add<ComputerTimerReaction>(), control.Add<ComputerTimerTo100>();
    player = Car("Player").Add<CarControleScript>();
    // Every part gets the same stage, so a single number says how far the player's car is
    // upgraded.
    std::array<int, CarPart::kCount> stages;
    stages.fill(stage);
    // The cast assigns only the UpgradeValues part of the script and leaves its other members
    // alone.
    static_cast<UpgradeValues&>(*player) = Upgrades::Of(stages);
    opponent = Car("Computer").Add<ComputerControleScript>();
    // One frame passes before the wheels are fitted, so the values of Shoe are the last ones
    // written here.
    Frame();
    Shoe(*player, wheels);
    // The opponent's wheels are drawn anew for each Place. Tests that compare one run with another
    // call Shoe once more with a fixed number.
    Shoe(*opponent, GMS::randomWheels[Random::Range(0, int(GMS::randomWheels.size()))]);
  }
  // Moves the world by one frame and then publishes where both cars stand. During a frame the
  // scripts therefore see the positions from the end of the frame before.
  void Advance(float frame = kFrame) {
    Frame(frame);
    CarControleScript::progression = player->object().Position().z;
    ComputerControleScript::progression = opponent->object().Position().z;
  }
  // Both rev at the lights, the player just below the peak of torque.
  void Wait(float seconds) {
    // Counts whole frames at 60 per second: 0.25 s are 15 frames and 4 s are 240. The fraction of
    // a frame is dropped.
    for (int i = 0; i < int(seconds * 60); ++i) {
      // The throttle is opened or closed anew in each frame, so the revs hover around the peak of
      // torque. This overwrites whatever a test has put into `accelerate`, and the last value
      // stays after the wait.
      player->accelerate = player->rpm < player->maxTorqueRpm;
      Advance();
    }
  }
  // Starts both clocks and the opponent's reaction in the same instant, so neither car gains a
  // frame. It leaves `christmasStart` and `canShift` to the caller, who sets them beforehand.
  void Green() {
    Race::christmasEnded = true;
    CarTimerReaction::inst->StartTimer();
    ComputerTimerReaction::inst->StartTimer();
    opponent->ComputerReactionStart();
  }
  static void Clear() {
    // The loop walks a copy of the roots, so destroying one can't disturb the iteration.
    for (auto* root : std::vector(engine::World::Roots())) root->DestroyNow();
  }
};

// Races against someone who reacts in 0.25 s, changes up 100 rpm early and burns all nitro.
struct Contest : Lanes {
  // Seconds that the player is ahead. Stages: how far the cars are upgraded.
  float Margin(int tier, int difficulty, int stage, int computerStage, int wheels) {
    // Each tier holds five cars in a row: tier 1 starts at car 1, tier 3 at 11 and tier 5 at 21,
    // which ends the list at 25.
    int first = 5 * tier - 4;
    GMS::carSelected = Random::Range(first, first + 5);
    GMS::computerSelected = Random::Range(first, first + 5);
    GMS::computerStage = computerStage;
    GMS::difficulty = difficulty;
    GMS::FullNitro();
    // Everything above has to be set by now, since Place makes the cars from these statics.
    Place(stage, wheels);
    Race::christmasStart = Race::canShift = true;
    Wait(4);
    Green();
    // This is the player's reaction: 15 frames pass on the running clocks before the throttle
    // stays open and the first gear change is made.
    Wait(0.25f);
    player->accelerate = true;
    player->GearUpButton();
    // The limit of 2400 frames, 40 s of racing, ends the loop even if a car never reaches the
    // line.
    for (int i = 0; i < 60 * 40 && !(player->carFinish && opponent->carFinish); ++i) {
      Advance();
      auto& car = *player;
      // The gear number runs one ahead of the gear: 2 is first gear, so a car with four gears ends
      // at 5. That is why `gear <= topGear` still allows the change into the top one.
      if (car.gearUp && car.gear <= car.topGear && car.rpm > car.rpmBestShiftPoint - 100) car.GearUpButton();
      // Gear 3 is second gear. The button is pressed again whenever the nitro has gone out with
      // some left in the tank, until the line is crossed.
      if (car.gear >= 3 && !CarNitro::nitroOn && CarNitro::X > 0 && !car.carFinish) car.ActivateNitroButton();
    }
    // A run is timed by two clocks, one for the reaction and one for the strip, and only their sum
    // says who arrived first.
    float time = CarTimerReaction::playTime1 + CarTimer::playTime;
    float computerTime = ComputerTimerReaction::playTime1 + ComputerTimer::playTime;
    Clear();
    // Positive when the player wins: 12.0 s against the opponent's 12.3 s gives 0.3.
    return computerTime - time;
  }
};
}  // namespace

// ---------------------------------------------------------------- the contest

TEST_F(Contest, IsWonByDrivingAndByUpgrades) {
  for (int tier = 1; tier <= 5; ++tier) {
    float equal = 0, behind = 0;
    for (int race = 0; race < 20; ++race) {
      // Adding a twentieth of each margin leaves the mean of 20 races in the sum. Single races
      // scatter, because cars and wheels are drawn at random.
      equal += Margin(tier, 3, 5, 5, 12) / 20;
      // The same driver with a car at stage 1 against stage 5 has to lose on average, but by less
      // than two seconds.
      behind += Margin(tier, 3, 1, 5, 12) / 20;
    }
    EXPECT_GT(equal, 0) << tier;
    EXPECT_LT(equal, 1) << tier;
    EXPECT_LT(behind, 0) << tier;
    EXPECT_GT(behind, -2) << tier;
  }
}

// The whole table: --gtest_also_run_disabled_tests --gtest_filter=Contest.*
TEST_F(Contest, DISABLED_OfAllTiers) {
  constexpr int kComputerStages[] = {0, 3, 5};  // of an easy, a medium and a hard race
  std::printf("wins %% and median lead in s of 100 races; the player's car has\n");
  for (int wheels : {12, 1}) {
    std::printf("%s wheels\ntier, difficulty |  the same stage |  one less |  two less |  three less\n",
                wheels == 1 ? "its first" : "good");
    for (int tier = 1; tier <= 5; ++tier)
      for (int difficulty = 1; difficulty <= 3; ++difficulty) {
        int computerStage = kComputerStages[difficulty - 1];
        std::printf("%d %d", tier, difficulty);
        // The player's car goes down by up to three stages but never below 0. An easy race with
        // stage 0 prints one column, a hard one with stage 5 prints four, for the stages 5, 4, 3
        // and 2.
        for (int less = 0; less <= std::min(computerStage, 3); ++less) {
          std::vector<float> margins;
          for (int race = 0; race < 100; ++race)
            margins.push_back(Margin(tier, difficulty, computerStage - less, computerStage, wheels));
          std::ranges::sort(margins);
          // Out of 100 races the count is already the percentage. A dead heat doesn't count as
          // won.
          auto wins = std::ranges::count_if(margins, [](float m) { return m > 0; });
          // With 100 sorted margins index 50 is the upper of the two middle values, which is close
          // enough to the median for this table.
          std::printf(" | %3d %+.2f", int(wins), margins[50]);
        }
        std::printf("\n");
      }
  }
}

// ---------------------------------------------------------------- car and driver

TEST_F(Lanes, TheOpponentsCarIsStockWithTheKitsOfItsStage) {
  // Car 25 is the last with specs of its own. The case with car 40 expects these same values.
  const auto &stock = *StockCarSpecs::Of(7), &last = *StockCarSpecs::Of(25);
  const struct {
    const char* what;
    int car, stage;
    bool isDaily;
    float torque, rpm, mass, efficiency, grip, power, capacity;
  } cases[] = {
      {"stock", 7, 0, false, stock.indicatedTorque, stock.engineMaxRpm, stock.carMass,
       stock.mechanicalEffiency, 0, 15, 5},
      {"all kits", 7, 7, false, stock.indicatedTorque * 1.14f, stock.engineMaxRpm * 1.14f,
       stock.carMass * 0.93f, stock.mechanicalEffiency + 0.07f, 0.7f, 43, 9.2f},
      {"daily event", 7, 7, true, stock.indicatedTorque, stock.engineMaxRpm, stock.carMass,
       stock.mechanicalEffiency, 0, 15, 5},
      {"unknown kits", 7, 9, false, stock.indicatedTorque, stock.engineMaxRpm, stock.carMass,
       stock.mechanicalEffiency, 0, 15, 5},
      {"late car", 40, 0, false, last.indicatedTorque, last.engineMaxRpm, last.carMass,
       last.mechanicalEffiency, 0, 15, 5},
  };
  CarUpgrades::Of(7).finalDrive = 9;  // tuned by the player: not the opponent's affair
  for (auto& c : cases) {
    SCOPED_TRACE(c.what);
    GMS::computerSelected = c.car;
    GMS::computerStage = c.stage;
    MainMenu::menuDaily = c.isDaily;
    // The values are read without a frame in between, so the script must have them as soon as it
    // is added. Cars of earlier cases stay in the world, but each case looks only at its own.
    auto& car = Car("Computer").Add<ComputerControleScript>();
    EXPECT_FLOAT_EQ(car.Torque(), c.torque);
    EXPECT_FLOAT_EQ(car.engineMaxRpm, c.rpm);
    EXPECT_FLOAT_EQ(car.carMass, c.mass);
    EXPECT_FLOAT_EQ(car.mechanicalEffiency, c.efficiency);
    EXPECT_FLOAT_EQ(car.tireGrip, c.grip);
    EXPECT_FLOAT_EQ(car.nitroPower, c.power);
    EXPECT_FLOAT_EQ(car.nitroX, c.capacity);
    // Compared with the default and not with the current final drive, which was set to 9 for car 7
    // above.
    EXPECT_EQ(car.finalDrive, CarUpgrades::Of(c.car).defaultFinalDrive);
    EXPECT_EQ(car.driveWheelType, CarUpgrades::Of(c.car).defaultDriveWheelType);
  }
}

// The setting works in two directions, as the two rows of difficulty 3 show. At 1 the driver
// shifts 3 early and keeps a pace of 0.98. At 0.95 his weaknesses grow by 1.05, giving 3.15, while
// his pace shrinks by 0.95, giving 0.931.
TEST_F(Lanes, DifficultyMakesTheDriver) {
  const struct {
    int difficulty;
    float setting, soonest, latest, shiftEarly, below, pace;
  } cases[] = {
      {1, 0.95f, 0.2625f, 0.3675f, 7.35f, 787.5f, 0.893f},
      {2, 0.95f, 0.105f, 0.21f, 5.25f, 262.5f, 0.9215f},
      {3, 0.95f, 0.0525f, 0.105f, 3.15f, 157.5f, 0.931f},
      {4, 0.95f, 0.00105f, 0.0525f, 2.1f, 52.5f, 0.9405f},
      {3, 1, 0.05f, 0.1f, 3, 150, 0.98f},
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.difficulty);
    GMS::difficulty = c.difficulty;
    GMS::gameDifficultySetting = c.setting;
    // The reaction is drawn between two bounds, so several drivers are made for each row. The
    // other values are fixed and must come out the same each time.
    for (int i = 0; i < 10; ++i) {
      Place();
      EXPECT_GE(opponent->computerReactionTime, c.soonest - 1e-5f);
      EXPECT_LE(opponent->computerReactionTime, c.latest + 1e-5f);
      EXPECT_NEAR(opponent->shiftRpmPercentage, c.shiftEarly, 1e-4f);
      EXPECT_NEAR(opponent->launchRpm, opponent->maxTorqueRpm - c.below, 0.01f);
      EXPECT_NEAR(opponent->computerDifficulty, c.pace, 1e-5f);
      Clear();
    }
  }
}

TEST_F(Lanes, ItRevsAtTheLightsAndLaunchesAfterItsReactionWhateverThePlayerDoes) {
  Place();
  Wait(1);
  // Until the lights begin the engine only idles.
  EXPECT_NEAR(opponent->rpm, opponent->idle, 25);
  Race::christmasStart = Race::canShift = true;
  // A false start of the player must neither stop the opponent nor send him off early.
  Race::falseStart = Race::falseStartOn = true;
  Wait(3);
  // Three seconds have passed for the revs to settle. The next 300 frames, five seconds, are long
  // enough to catch both ends of the swing, from 900 to 100 rpm below the launch rpm.
  float low = 1e9f, high = 0;
  for (int i = 0; i < 300; ++i) {
    Advance();
    low = std::min(low, opponent->rpm);
    high = std::max(high, opponent->rpm);
  }
  EXPECT_NEAR(high, opponent->launchRpm - 100, 30);
  EXPECT_NEAR(low, opponent->launchRpm - 900, 30);
  EXPECT_EQ(opponent->object().Position().z, 0);

  Green();
  // Time is counted in whole frames, which is why the comparison allows for two of them. The loop
  // gives up after a second if the reaction never comes.
  float reaction = opponent->computerReactionTime, waited = 0;
  for (; !opponent->computerReactionStart && waited < 1; waited += kFrame) Advance();
  EXPECT_NEAR(waited, reaction, 2 * kFrame);
  Wait(1);
  EXPECT_GT(opponent->object().Position().z, 1);
}

TEST_F(Lanes, ItChangesUpEarlyInEveryGearButTheTopOne) {
  GMS::computerSelected = 13;  // four gears, and strong enough for all of them
  Place();
  Race::christmasStart = Race::canShift = true;
  Wait(2);
  Green();
  // At the lights the gear is already 2, which is first gear.
  int gear = 2;
  while (!opponent->carFinish) {
    // Both are read before the frame that may change gear, since the revs of the new gear would
    // say nothing about the moment of the change. The factor is the 3.15 percent of difficulty 3:
    // an engine with a limit of 8000 rpm changes up 252 rpm early.
    float rpm = opponent->rpm, from = opponent->rpmBestShiftPoint - opponent->engineMaxRpm * 0.0315f;
    Advance();
    if (opponent->gear == gear) continue;
    // The expected gear goes up together with the real one, so a skipped gear or a change down
    // fails here.
    EXPECT_EQ(opponent->gear, ++gear);
    EXPECT_GT(rpm, from);
    EXPECT_LT(rpm, from + 400);
    EXPECT_FALSE(opponent->gearUp);
  }
  // Three changes, to 3, 4 and 5, bring a car with four gears into its top one.
  EXPECT_EQ(gear, 5);
}

TEST_F(Lanes, ItBurnsNitroWhileItLiesBehind) {
  GMS::difficulty = 1;  // from 8 m behind to 2 m ahead
  Place();
  Race::christmasStart = Race::canShift = true;
  Green();
  Wait(1.5f);
  ASSERT_EQ(opponent->gear, 2);
  // A positive number puts the player in front. The gap is written into the static progressions
  // before the frame, so it doesn't matter how far apart the cars really are.
  auto lead = [&](float metres) {
    CarControleScript::progression = ComputerControleScript::progression + metres;
    Frame();
    return opponent->nitroOn;
  };
  EXPECT_FALSE(lead(50)) << "in first gear";
  while (opponent->gear < 3 || !opponent->gearUp || opponent->wheelSpin) lead(0);
  // The two limits differ, which keeps the nitro from flickering. At 7 m behind it stays off, at 9
  // m it starts, at 1 m ahead it still burns and at 3 m ahead it stops. At 9 m it starts again.
  EXPECT_FALSE(lead(7));
  EXPECT_TRUE(lead(9));
  EXPECT_TRUE(lead(-1)) << "until it is ahead";
  EXPECT_FALSE(lead(-3));
  EXPECT_TRUE(lead(9));
  // The tank is read before the long burn. The short bursts above have hardly touched its 5 units,
  // so the check below allows 0.2.
  float tank = opponent->nitroX, torque = opponent->currentTorque / opponent->VE;
  while (opponent->nitroOn) lead(9);
  EXPECT_NEAR(tank, 5, 0.2f);
  EXPECT_EQ(opponent->nitroX, 0);
  EXPECT_GT(opponent->currentTorque / opponent->VE, torque * 1.1f);
  EXPECT_FALSE(lead(50)) << "the tank is empty";
}

TEST_F(Lanes, TheMapSaysHowFastItWouldBe) {
  GMS::computerSelected = 9;
  // The order matters. The strip comes first, to show that no estimate is made there, and the map
  // comes last, so that its time is the one compared after the loop.
  for (bool onMap : {false, true}) {
    GMS::race = !onMap;
    GMS::mainMenu = onMap;
    Place();
    // Fixed wheels instead of the drawn ones, so that the estimate can be compared with the
    // simulated run.
    Shoe(*opponent, 1);
    opponent->wheelsOnGround = true;
    Wait(2);
    EXPECT_EQ(GMS::computerPotentialChecked, onMap);
    EXPECT_EQ(opponent->object().Position().z, 0);
    Clear();
  }
  float driven = StripRun::Simulate(StripRun::Prepare(9)).time;
  EXPECT_NEAR(GMS::computerPotentialTime, driven, 0.7f);
}

// ---------------------------------------------------------------- clocks

TEST_F(Lanes, ItsTimesAreThoseOfTheLinesAtAnyFrameRate) {
  float times[2], speeds[2], to100[2];
  for (int run : {0, 1}) {
    Clear();
    Place();
    Shoe(*opponent, 12);
    Wait(2);
    // Reaction and wheels are fixed so that the two runs differ in nothing but the length of a
    // frame.
    opponent->computerReactionTime = 0.1f;
    Race::christmasStart = Race::canShift = true;
    float frame = run == 0 ? 1 / 240.f : 1 / 30.f;
    Green();
    while (!opponent->carFinish) Advance(frame);
    EXPECT_TRUE(Race::isRaceFinish);
    // The reaction clock shows about 0.2 s although the driver reacts after 0.1 s, so it doesn't
    // stop at the moment of his reaction.
    EXPECT_NEAR(ComputerTimerReaction::playTime1, 0.2f, 0.05f);
    // The clocks are static and the next run overwrites them, so the results are copied out here.
    times[run] = ComputerTimer::playTime, speeds[run] = ComputerTimer::speedFinish;
    to100[run] = ComputerTimerTo100::playTime;
  }
  EXPECT_NEAR(times[0], times[1], 0.1f);
  EXPECT_NEAR(speeds[0], speeds[1], 1);
  EXPECT_NEAR(to100[0], to100[1], 0.1f);
}

TEST_F(Lanes, AFinishBetweenTwoFramesCountsByItsShare) {
  Place();
  auto& car = *opponent;
  // Lets the clock run for a second, then writes a last step over the line by hand: from 401.9 m
  // at 0.9 s to 403.1 m now. The values come after the frames, so no update can replace them
  // before the timer stops.
  auto finish = [&](bool isSlow, bool isOver) {
    ComputerTimer::playTime = 0;
    ComputerTimer::inst->StartTimer();
    Frames(60);
    car.posZ = 401.9f, car.finishPosZ = 403.1f, car.time = 0.9f, car.speed = 150, car.speedFinish = 156;
    car.carFinish = isOver;
    RaceFinish::zoomHasBeenActivated = isSlow;
    ComputerTimer::inst->StopTimer();
    ComputerTimer::inst->StopTimer();  // changes nothing
    return ComputerTimer::playTime;
  };
  // The line at 402.336 m lies 0.436 m into a step of 1.2 m, a share of 0.363. That makes 0.936 s
  // on the clock and a speed of about 152.2.
  float share = (402.336f - 401.9f) / (403.1f - 401.9f);
  EXPECT_NEAR(finish(false, true), 0.9f + 0.1f * share, 1e-3f);
  EXPECT_NEAR(ComputerTimer::speedFinish, 150 + 6 * share, 1e-2f);
  // At this scale the second of frames counts as 0.95 s, so the last step took 0.05 s and not 0.1.
  GMS::myZoomTimeScale = 0.95f;
  EXPECT_NEAR(finish(true, true), 0.9f + 0.05f * share, 1e-3f) << "slow motion runs by the race's own clock";
  GMS::myZoomTimeScale = 1;
  EXPECT_NEAR(finish(false, false), 1, 1e-3f) << "not there yet";
}

// ---------------------------------------------------------------- looks and names

namespace {
// Makes complete opponents from the templates, again and again within one scene. The helpers look
// parts up by their path in the car, so renaming an object in a template breaks them.
struct Looks : WorldTest {
  void SetUp() override {
    GMS::loading = GMS::logoScene = false;
    GMS::currentStage = 3;
    // A slash separates the tiers, so stage 3 can choose among the seven names from Cem to Ida.
    NameList::ParseText("Ann/Bob/Cem\nDee\nEva\nFay\nGil\nHal\nIda");
    Object& persistent = Object::Create("Persistent");
    persistent.Add<InstantiateCars>();
    persistent.Add<ComputerDesign>();
    InstantiateCars::inst->computer = Object::Create("Computer");
    InstantiateCars::computerCarBodyNumber = GMS::computerSelected = 2;
  }
  // Makes the car anew on each call. A test that calls it again should go on with the object it
  // returned last.
  static Object& Meet() {
    InstantiateCars::inst->InstantiateComputerCar();
    return *InstantiateCars::inst->computerCar;
  }
  static const engine::Material& Paint(const Object& car) {
    return *car.Find("CarBodyWithWheels/CarBody")->Get<engine::MeshRenderer>()->materials[0];
  }
  static std::string Plate(const Object& car) {
    return car.Find("CarBodyWithWheels/CarBody/LicensePlate")->Get<engine::Text>()->text;
  }
  // Looks at the front left corner only. A mounted wheel is known by its number in the name of the
  // clone.
  static bool HasWheels(const Object& car, int wheels) {
    auto corner = car.Find("CarBodyWithWheels/WheelColliders/WheelFL_collider");
    return bool(corner->Find("Wheel" + std::to_string(wheels) + "(Clone)"));
  }
  static bool HasSpoiler(const Object& car) {
    return !car.Find("CarBodyWithWheels/CarBody/SpoilerPosition")->Children().empty();
  }
};
}  // namespace

TEST_F(Looks, AChallengerLooksTheSameUntilHeIsBeaten) {
  MainMenu::menuTier = true;
  ComputerDesign::tierLastComputerDesign[3] = 7;
  Meet();
  // A copy and not a reference, since each further Meet may rewrite `look`.
  const CarDesign first = ComputerDesign::look;
  EXPECT_EQ(ComputerDesign::lastComputerDesign, 7);
  EXPECT_GT(first.paint.decals[PaintJob::kComplete].number, 0);
  EXPECT_EQ(ComputerDesign::tierDesign[3].computerName, first.computerName);

  MainMenu::menuTier = false, MainMenu::menuRace = true;
  for (int i = 0; i < 5; ++i) Meet();  // others come between
  MainMenu::menuTier = true, MainMenu::menuRace = false;
  Object& again = Meet();
  EXPECT_EQ(Plate(again), first.computerName);
  EXPECT_EQ(GMS::computerName, first.computerName);
  EXPECT_TRUE(HasWheels(again, first.computerWheelNumber));
  EXPECT_EQ(HasSpoiler(again), first.spoilerNumber > 0);
  EXPECT_EQ(Paint(again).colors.at("_MainColor"), first.paint.main);
  EXPECT_EQ(ComputerDesign::look.paint.decals[PaintJob::kComplete].number,
            first.paint.decals[PaintJob::kComplete].number);

  // Zero means that no design is remembered for the stage.
  ComputerDesign::ResetDesign(ComputerDesign::tierLastComputerDesign);
  EXPECT_EQ(ComputerDesign::tierLastComputerDesign[3], 0);
}

TEST_F(Looks, TheOneOnTheMapDrivesTheRaceAndItsRetries) {
  MainMenu::menuRace = true;
  for (int i = 0; i < 5; ++i) {
    // With both flags off this is the map, where the opponent is chosen. The race and the retry
    // must then take him over unchanged.
    GMS::race = GMS::retryRace = false;
    Meet();
    const CarDesign onMap = ComputerDesign::look;
    GMS::race = true;
    EXPECT_EQ(Plate(Meet()), onMap.computerName);
    GMS::retryRace = true;
    Object& again = Meet();
    EXPECT_EQ(Plate(again), onMap.computerName);
    EXPECT_TRUE(HasWheels(again, onMap.computerWheelNumber));
    EXPECT_EQ(Paint(again).colors.at("_MainColor"), onMap.paint.main);
  }
}

TEST_F(Looks, EventsDecideWhatIsWorn) {
  MainMenu::menuCarAttack = true;
  InstantiateWheels::wheelsSelected = 33;
  EXPECT_TRUE(HasWheels(Meet(), 33)) << "the player's wheels";
  MainMenu::menuCarAttack = false;

  MainMenu::menuDaily = true;
  GMS::dailyRandomWheelsSelected = 9;
  // Repeated, because an opponent who is still drawn at random could match by chance once.
  for (int i = 0; i < 5; ++i) {
    Object& car = Meet();
    EXPECT_TRUE(HasWheels(car, 9));
    EXPECT_FALSE(HasSpoiler(car));
    EXPECT_EQ(Paint(car).colors.at("_MainColor"), PaintJob::Stock(2).main);
  }
  MainMenu::menuDaily = false;

  MainMenu::menuMV = true;
  // All challengers of the stage are beaten, so the boss is next.
  GMS::mvCurrentChallenger[3] = GMS::mvTotalChallengers;
  Meet();
  EXPECT_EQ(ComputerDesign::lastComputerDesign, 13) << "the map shows him as he will come";
  GMS::bossChallenged[3] = GMS::race = true;
  Object& boss = Meet();
  EXPECT_EQ(ComputerDesign::lastComputerDesign, 13);
  EXPECT_EQ(Plate(boss), GMS::bossName[3]);
  EXPECT_TRUE(HasWheels(boss, 18));
  EXPECT_TRUE(HasSpoiler(boss));
  EXPECT_GT(ComputerControleScript::computerScript->spoilerMass, 5);
  engine::Vec3 lip = boss.Find("CarBodyWithWheels/CarBody/SpoilerPosition")->Children()[0]->localPosition;
  EXPECT_LT(lip.z, 0) << "as far back as his car has room";
  EXPECT_NEAR(lip.y, 0.0467f, 0.03f);
  GMS::bossDefeated[3] = true;
  GMS::race = false;
  Meet();
  // With the boss beaten, ordinary designs are back. They end at 10, so 13 can't come up again.
  EXPECT_LE(ComputerDesign::lastComputerDesign, 10);
  MainMenu::menuMV = false;

  MainMenu::menuCosmeticAttack = true;
  // A marker: if it is still 7 at the end, the race has changed the look of the opponent from the
  // map and not drawn another one.
  ComputerDesign::look.computerWheelSet = 7;
  Meet();
  CosmeticAttackPanel::DrawFirstRequirements();  // its panel opens after the opponent was made
  GMS::race = true;
  EXPECT_TRUE(HasWheels(Meet(), CosmeticAttackPanel::wheelReqNumber));
  EXPECT_EQ(ComputerDesign::look.paint.pattern, CosmeticAttackPanel::carPaintReqNumber);
  EXPECT_EQ(ComputerDesign::look.spoilerNumber, CosmeticAttackPanel::spoilerReqNumber);
  EXPECT_EQ(ComputerDesign::look.computerWheelSet, 7);
}

TEST_F(Looks, AGhostAttackIsRacedAgainstOnesOwnCar) {
  MainMenu::menuGhostAttack = true;
  auto& player = InstantiateCars::inst->playerCar;
  player = engine::Templates::Create("Cars/Car_4");
  InstantiateCars::computerCarBodyNumber = 4;
  player->Add<CarControleScript>();
  InstantiateSpoiler::Mount(*player, CarStyle::look.spoilerNumber = 22);
  CarStyle::look.spoilerScaleValue = 0;
  InstantiateWheels::wheelsSelected = 21;
  Object& car = Meet();
  const engine::Color kPink(1, 0.2f, 0.6f);  // its livery arrives after the opponent
  player->Find("CarBodyWithWheels/CarBody")->Get<engine::MeshRenderer>()->OwnMaterial().colors["_MainColor"] =
      kPink;
  // The colour was changed after the opponent was made, so he needs a few frames to take it over.
  Frames(3);
  EXPECT_EQ(Paint(car).colors.at("_MainColor"), kPink);
  EXPECT_TRUE(HasWheels(car, 21));
  EXPECT_TRUE(HasSpoiler(car));
  EXPECT_FALSE(car.Find("CarBodyWithWheels/CarBody/Lip")->activeSelf());
  // The base weight of spoiler 22 is 8, so the mounted one is weighed by its scale too.
  EXPECT_NEAR(ComputerControleScript::computerScript->spoilerMass, 12.072f, 1e-3f);
}

TEST_F(Looks, ItsEngineIsHeardOnTheStrip) {
  // Adds up the engine sources that are playing. The rpm is written before every frame, as the
  // script may move it, and 30 frames let the volumes settle.
  auto loudness = [](const Object& car, float rpm) {
    for (int i = 0; i < 30; ++i) {
      ComputerControleScript::computerScript->rpm = rpm;
      Frame();
    }
    float volume = 0;
    for (auto& source : car.GetAllInChildren<engine::SoundSource>())
      if (source->group == "EngineVolume" && source->isPlaying()) volume += source->volume;
    return volume;
  };
  EXPECT_EQ(loudness(Meet(), 3000), 0) << "on the map";
  GMS::race = true;
  Object& control = Object::Create("Race");
  control.Add<ComputerTimer>(), control.Add<ComputerTimerReaction>(), control.Add<ComputerTimerTo100>();
  Object& car = Meet();
  EXPECT_NEAR(loudness(car, 900), 1, 0.01f) << "only the low layer off the throttle";

  auto& model = *ComputerControleScript::computerScript;
  auto& audio = *car.Get<ComputerAudio>();
  model.rpm = model.engineMaxRpm / 2, model.TPS = 1;
  // Called directly, so that nothing else can change rpm or throttle between setting and hearing
  // them.
  audio.Frame();
  // At half the top rpm and full throttle layers 0 and 2 sound while 1 and 3 are silent. The
  // silent ones keep their pitch up to date all the same.
  const struct { float volume, pitch; } layers[] = {{0.75f, 0.875f}, {0, 0.875f}, {0.75f, 3.5f}, {0, 3.5f}};
  for (int i = 0; i < ComputerAudio::kLayers; ++i) {
    EXPECT_NEAR(audio.layers[i]->volume, layers[i].volume, 1e-4f) << i;
    EXPECT_NEAR(audio.layers[i]->pitch, layers[i].pitch, 1e-4f) << i;
    EXPECT_EQ(audio.layers[i]->priority, 256);
  }
  car.localScale = engine::Vec3(0.5f);
  EXPECT_NEAR(loudness(car, 900), 0.5f, 0.01f) << "it shrinks behind the panel of the results";
  car.localScale = engine::Vec3(1);
  GMS::pause = true;
  EXPECT_EQ(loudness(car, 900), 0);
  GMS::pause = false;
  EXPECT_GT(loudness(car, 900), 0);
}

TEST_F(Looks, AGhostHasTheShapeOfThePlayersCarAndRidesAlone) {
  Object& runner = Object::Create("RunnerForCamera");
  auto& ghost = Object::Create("Ghost", &runner).Add<ComputerGhost>();
  Object& player = *engine::Templates::Create("Cars/Car_2");
  auto& model = player.Add<CarControleScript>();
  InstantiateWheels::Mount(player, 14, 0);
  player.SetPosition({1.8f, 0, 0});
  // Collects the renderers that would be drawn. The ghost may own others that are switched off.
  auto shapes = [](const Object& of) {
    auto all = of.GetAllInChildren<engine::MeshRenderer>(false);
    std::erase_if(all, [](auto& part) { return !part->enabled; });
    return all;
  };
  ghost.Frame();
  EXPECT_TRUE(shapes(ghost.object()).empty()) << "the car still settles";
  model.touchedGround = true;
  ghost.Frame();
  EXPECT_TRUE(shapes(ghost.object()).empty()) << "both stand on one spot";
  // The ghost hangs on the runner, so moving the runner takes it 100 away from the car.
  runner.SetPosition({0, 0, 100});
  ghost.Frame();
  auto copies = shapes(ghost.object());
  EXPECT_EQ(copies.size(), shapes(*player.Find("CarBodyWithWheels")).size());
  for (auto& part : copies)
    for (auto& material : part->materials) EXPECT_EQ(material->name, "ghost");
  // The distance along the strip comes from the runner, the lane from the player's car at 1.8.
  EXPECT_NEAR(ghost.object().Position().z, 100, 1e-3f);
  EXPECT_NEAR(ghost.object().Position().x, 1.8f, 1e-3f);
}

TEST(Names, AreReadByTier) {
  using List = std::vector<std::string>;
  // A slash ends a tier and a line break ends a name. Empty names and a lone space are dropped,
  // but a tier without names still counts, so the numbers of later tiers don't shift. A carriage
  // return stays part of the name.
  const struct {
    const char* text;
    std::vector<List> tiers;
  } cases[] = {
      {"Ann\nBob\n\nAnn/Carl", {{"Ann", "Bob"}, {"Carl"}}},
      {"Ann\n/ \n \n/Bob", {{"Ann"}, {}, {"Bob"}}},
      {"Ann/", {{"Ann"}, {}}},
      {"Ann\r\nann", {{"Ann\r", "ann"}}},
      {"", {{}}},
  };
  for (auto& c : cases) {
    // Parsing fills a static dictionary, which would still hold the tiers of the case before.
    NameList::nameDictionnary.clear();
    NameList::ParseText(c.text);
    ASSERT_EQ(NameList::nameDictionnary.size(), c.tiers.size()) << c.text;
    for (size_t i = 0; i < c.tiers.size(); ++i) EXPECT_EQ(NameList::nameDictionnary[int(i) + 1], c.tiers[i]);
  }
}

// Negative lift presses the car down. Numbers outside the known spoilers, here 61 and -1, get a
// weight of 188 and no lift.
TEST(Spoilers, WeighWhatTheirSizeSays) {
  const struct {
    int spoiler;
    float mass, lift;
  } cases[] = {{0, 0, 0},         {1, 4, -0.5483f},  {3, 4, -1.5353f}, {22, 8, -4.9348f},
               {44, 4, -0.2193f}, {60, 5, -3.2899f}, {61, 188, 0},     {-1, 188, 0}};
  for (auto& c : cases) {
    EXPECT_EQ(InstantiateSpoiler::SpoilerBaseWeight(c.spoiler), c.mass) << c.spoiler;
    EXPECT_NEAR(InstantiateSpoiler::SpoilerLiftCoefficient(c.spoiler), c.lift, 1e-4f) << c.spoiler;
  }
}

// ---------------------------------------------------------------- on its own

struct Leader : WorldTest {};

TEST_F(Leader, DrivesAwayThroughItsGears) {
  auto& car = Object::Create("Leader").Add<LeaderControleScript>();
  EXPECT_NEAR(car.EstimatedET(), 12.30f, 0.01f);
  EXPECT_NEAR(car.EstimatedTrapSpeed(), 188.66f, 0.05f);
  // The estimate covers a quarter mile of 402 m in 12.3 s, so after 13 s the car should be
  // somewhere around that distance.
  Seconds(13);
  float z = car.object().Position().z;
  EXPECT_GT(z, 330);  // about as fast as its estimate
  EXPECT_LT(z, 480);
  EXPECT_GE(car.gear, 4);
  // The two speeds use different units: 3.6 turns metres per second into kilometres per hour.
  EXPECT_NEAR(car.carSpeed, car.currentSpeed * 3.6f, 1);
}
