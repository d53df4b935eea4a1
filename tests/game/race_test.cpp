#include "game/race/race.h"

#include <cmath>

#include "engine/core/clock.h"
#include "engine/graphics/camera.h"
#include "engine/sound/sound.h"
#include "engine/ui/widgets.h"
#include "game/car/car_controle_script.h"
#include "game/car/car_nitro.h"
#include "game/car/car_timer.h"
#include "game/car/stock_car_specs.h"
#include "game/car/wheel_script.h"
#include "game/career/main_menu.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/online/race/multiplayer_cars.h"
#include "game/opponent/computer_controle_script.h"
#include "game/opponent/computer_design.h"
#include "game/opponent/computer_timer.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/race/hud/christmas_tree_panel.h"
#include "game/race/hud/start_cluster.h"
#include "game/race/hud/top_panel_race.h"
#include "game/race/instantiate_cars.h"
#include "game/race/move_car_cinematic.h"
#include "game/race/pause_main_panel.h"
#include "game/race/quit_race_panel.h"
#include "game/race/race_boost.h"
#include "game/race/race_finish.h"
#include "game/race/results/results.h"
#include "game/records/car_upgrades.h"
#include "game/state/gms.h"
#include "platform/relay.h"
#include "tests/support/world.h"

using namespace game;
using engine::Clock;
using engine::Object;
using engine::Vec3;

namespace {
// The real scenes with everything that the first scene keeps alive.
struct RaceTest : WorldTest {
  static void Start(const std::string& scene = "Race1") {
    engine::Scenes::Start(scene);
    Frame();
  }
  static void SkipIntro() {
    for (int i = 0; i < 600 && !CameraRace::isAnimationFinish; ++i) Frame();
    ASSERT_TRUE(CameraRace::isAnimationFinish);
  }
  static CarControleScript& Player() { return *CarControleScript::carScript; }
  static ComputerControleScript& Computer() { return *ComputerControleScript::computerScript; }
  static void Put(engine::Object& car, float z) {
    auto at = car.Position();
    car.SetPosition({at.x, at.y, z});
  }
  static float Z(const engine::Ref<Object>& car) { return car->Position().z; }

  // As somebody who knows the game: held revs, green, every change of gear at its point.
  static void Drive(float reaction = 0.2f) {
    auto& cluster = *StartCluster::inst;
    cluster.Accelerate();
    while (!Race::christmasEnded) Frame();
    Seconds(reaction);
    cluster.GearUp();
    for (int i = 0; i < 3600 && !Player().carFinish; ++i) {
      Frame();
      auto& car = Player();
      if (car.gear > 1 && car.gearUp && car.gear <= car.topGear && car.speedRpm >= car.rpmBestShiftPoint - 50)
        cluster.GearUp();
    }
  }
  // Whether the player's engine is heard under load.
  static bool SoundsPulling() {
    float load = 0, coast = 0;
    for (auto& sound : Player().object().GetAllInChildren<engine::SoundSource>()) {
      if (!sound->clip) continue;
      if (sound->clip->name.find("-load") != std::string::npos) load += sound->volume;
      if (sound->clip->name.find("-coast") != std::string::npos) coast += sound->volume;
    }
    return load > coast;
  }
  static std::string Lamps() {
    std::string lit;
    for (auto* lamp : Find("lamps").Children()) lit += lamp->activeSelf() ? '*' : '.';
    return lit;
  }
};

// ---------------------------------------------------------------- cars and opponents

TEST_F(RaceTest, EveryEventHasItsDriverAndItsCar) {
  Start("LogoScene");
  GMS::maxCarStage = 5;
  GMS::carSelected = 3, CarUpgrades::Of(3).upgrade.fill(4);
  GMS::dailyRandomCarSelected = 2, GMS::weekEndRandomCarSelected = 3, GMS::carAttackRandomCarSelected = 4;
  GMS::currentStage = 1;
  InstantiateCars::resetLadderComputer[1] = InstantiateCars::resetTournamentComputer[1] = false;
  InstantiateCars::ladderLastComputerSelected[1] = 5;
  struct {
    const char* name;
    game::EventChoice& menu;
    int* challenger;
    int at, difficulty, stage, model;
  } cases[] = {{"tournament 2", MainMenu::menuTournament, &GMS::tournamentCurrentChallenger[1], 2, 3, 0, 1},
               {"tournament 4", MainMenu::menuTournament, &GMS::tournamentCurrentChallenger[1], 4, 3, 2, 1},
               {"tournament 5", MainMenu::menuTournament, &GMS::tournamentCurrentChallenger[1], 5, 3, 5, 1},
               {"ladder 3", MainMenu::menuLadder, &GMS::ladderCurrentChallenger[1], 3, 2, 0, 5},
               {"ladder 14", MainMenu::menuLadder, &GMS::ladderCurrentChallenger[1], 14, 2, 3, 5},
               {"ladder 15", MainMenu::menuLadder, &GMS::ladderCurrentChallenger[1], 15, 3, 3, 5},
               {"ladder 25", MainMenu::menuLadder, &GMS::ladderCurrentChallenger[1], 25, 3, 5, 5},
               {"championship 4", MainMenu::menuMV, &GMS::mvCurrentChallenger[1], 4, 3, 5, 4},
               {"cup 2", MainMenu::menuTier, &GMS::tierCurrentChallenger[1], 2, 3, 5, 2},
               {"challenger", MainMenu::menuChallenger, nullptr, 0, 2, 4, 3},
               {"daily", MainMenu::menuDaily, nullptr, 0, 2, 0, 2},
               {"week-end", MainMenu::menuWeekEnd, nullptr, 0, 2, 0, 3},
               {"car attack", MainMenu::menuCarAttack, nullptr, 0, 2, 4, 4},
               {"ghost", MainMenu::menuGhostAttack, nullptr, 0, 3, 4, 3},
               {"tune", MainMenu::menuTuneAttack, nullptr, 0, 2, 4, 3},
               {"cosmetic", MainMenu::menuCosmeticAttack, nullptr, 0, 2, 4, 3},
               {"time attack changes nothing", MainMenu::menuTimeAttack, nullptr, 0, 2, 4, 3}};
  for (auto& c : cases) {
    SCOPED_TRACE(c.name);
    if (c.challenger) *c.challenger = c.at;
    c.menu = true;
    InstantiateCars::inst->SelectComputerAndDifficulty();
    c.menu = false;
    EXPECT_EQ(GMS::difficulty, c.difficulty);
    EXPECT_EQ(GMS::computerStage, c.stage);
    EXPECT_EQ(InstantiateCars::computerCarBodyNumber, c.model);
    EXPECT_EQ(GMS::computerSelected, c.model);
  }
  GMS::carSelected = 0;
  MainMenu::menuGhostAttack = true;
  InstantiateCars::inst->SelectComputerAndDifficulty();
  EXPECT_EQ(GMS::computerSelected, 0) << "the project car's own build";
  EXPECT_EQ(GMS::computerStage, 0);
}

TEST_F(RaceTest, AnOpponentOfManyRoundsStaysUntilItIsReplaced) {
  Start("LogoScene");
  GMS::currentStage = 3;
  MainMenu::menuTournament = true;
  auto& spawner = *InstantiateCars::inst;
  int& model = InstantiateCars::computerCarBodyNumber;
  int last = InstantiateCars::tournamentLastComputerSelected[3];
  for (int round = 0; round < 4; ++round) {
    spawner.SelectComputerAndDifficulty();
    EXPECT_TRUE(model >= 11 && model <= 15 && model != last) << model << " after " << last;
    int look = ComputerDesign::tournamentLastComputerDesign[3];
    EXPECT_GT(look, 0);
    last = model;
    spawner.SelectComputerAndDifficulty();
    EXPECT_EQ(model, last);
    EXPECT_EQ(ComputerDesign::tournamentLastComputerDesign[3], look);
    InstantiateCars::ResetComputerBody(InstantiateCars::resetTournamentComputer);
  }
}

TEST_F(RaceTest, CarsStandInTheirLanesAndRollToTheLine) {
  bool left = false, right = false;
  for (int i = 0; i < 20 && !(left && right); ++i) {
    Start();
    auto& cars = *InstantiateCars::inst;
    float side = cars.lane == 1 ? 1.f : -1.f;
    EXPECT_GT(cars.playerCar->Position().x * side, 1);
    EXPECT_LT(cars.computerCar->Position().x * side, -1);
    EXPECT_EQ(cars.playerCar->tag, "Player");
    EXPECT_EQ(cars.computerCar->tag, "Computer");
    (cars.lane ? right : left) = true;
  }
  EXPECT_TRUE(left && right);
  auto& cars = *InstantiateCars::inst;
  EXPECT_LT(Z(cars.playerCar), -5);
  float before = Z(cars.playerCar);
  Seconds(1);
  EXPECT_NEAR(Z(cars.playerCar) - before, 2, 0.1f);
  SkipIntro();
  Frame();
  EXPECT_EQ(Z(cars.playerCar), 0);
  EXPECT_EQ(Z(cars.computerCar), 0);
}

// ---------------------------------------------------------------- the lights

TEST_F(RaceTest, GreenComesFiveSecondsAfterTheFirstTouch) {
  Start();
  SkipIntro();
  auto& cluster = *StartCluster::inst;
  Seconds(1);
  EXPECT_FALSE(Race::christmasStart);
  cluster.Accelerate();
  double start = Clock::time;
  std::string seen;
  double last = 0;
  while (Clock::time < start + 6.5) {
    Frame();
    if (int(Clock::time * 10) % 7 == 0) cluster.Accelerate();  // further touches start nothing
    std::string now = Lamps();
    if (now == seen) continue;
    seen = now;
    last = Clock::time - start;
    double due = now == "*...."   ? 3.5
                 : now == ".*..." ? 4
                 : now == "..*.." ? 4.5
                 : now == "...*." ? 5
                 : now == "....." ? 0
                                  : -1;
    EXPECT_TRUE(due == 0 || std::abs(last - due) < 0.06) << now << " after " << last;
    EXPECT_EQ(Race::canShift, last > 3.4) << now;
    EXPECT_EQ(Race::christmasEnded, last > 4.9) << now;
  }
  EXPECT_NEAR(last, 6, 0.06) << "dark again";
}

TEST_F(RaceTest, AFalseStartIsToldOnceAndLosesARaceByDistance) {
  for (bool byTime : {false, true}) {
    SCOPED_TRACE(byTime);
    GMS::raceByTime = byTime;
    Start();
    SkipIntro();
    StartCluster::inst->Accelerate();
    Seconds(4.1f);
    EXPECT_EQ(Lamps(), ".*...");
    StartCluster::inst->GearUp();
    while (!Race::falseStartOn && Clock::time < 100) Frame();
    EXPECT_FALSE(Race::christmasEnded);
    EXPECT_EQ(Lamps(), "***.*");
    EXPECT_TRUE(IsShown("FalseStartText"));
    Seconds(1.1f);
    EXPECT_EQ(Lamps(), ".....") << "the other lamps stay dark";
    EXPECT_TRUE(Race::christmasEnded);
    EXPECT_GT(CarTimerReaction::falseStartplayTime, 0.05f);
    EXPECT_EQ(CarTimerReaction::playTime1, 0);
    Seconds(2);
    EXPECT_TRUE(Computer().carStart) << "the opponent got its green";
    Put(*InstantiateCars::inst->playerCar, GMS::distance - 5);  // far ahead
    Seconds(5);
    EXPECT_EQ(RaceFinish::winner, byTime);
  }
}

// ---------------------------------------------------------------- the finish

TEST_F(RaceTest, ARaceRunsFromTheLightsToTheMap) {
  Start();
  SkipIntro();
  Drive();
  EXPECT_TRUE(Player().carFinish);
  EXPECT_TRUE(SoundsPulling());
  int gear = Player().gear;
  StartCluster::inst->GearDown();
  Seconds(0.3f);
  EXPECT_EQ(Player().gear, gear) << "behind the finish nobody shifts";
  EXPECT_FALSE(SoundsPulling()) << "behind the finish the driver lifts off";
  EXPECT_TRUE(Race::isRaceFinish);
  EXPECT_FALSE(Race::finish);
  EXPECT_TRUE(CarTimer::playTime > 10 && CarTimer::playTime < 20) << CarTimer::playTime;
  Seconds(1.1f);
  EXPECT_TRUE(Race::finish);
  Seconds(2);
  EXPECT_TRUE(Results::inst->isActive);
  EXPECT_FALSE(RaceFinish::stopCars);
  Seconds(1);
  EXPECT_TRUE(RaceFinish::stopCars);
  EXPECT_EQ(Player().carSpeed, 0);
  EXPECT_EQ(CameraRace::inst->cameraView, CameraRace::kResults);

  // Side by side, each on its own side.
  auto& cars = *InstantiateCars::inst;
  float side = cars.lane == 1 ? 1.f : -1.f;
  EXPECT_GT(cars.playerCar->Position().x * side, 1);
  EXPECT_LT(cars.computerCar->Position().x * side, -1);
  EXPECT_NEAR(Z(cars.playerCar), Z(cars.computerCar), 4);
  EXPECT_LT(Z(cars.playerCar), 60);

  bool won = RaceFinish::winner;
  EXPECT_EQ(won, CarControleScript::progression >= ComputerControleScript::progression);
  Seconds(2);
  Results::inst->Back();
  EXPECT_TRUE(Results::skip);
  Results::inst->Back();
  EXPECT_FALSE(GMS::loading) << "nobody has seen the results";
  Seconds(1);
  Results::inst->Back();
  for (int i = 0; i < 1200 && engine::Scenes::Current() != "MainMenu"; ++i) Frame();
  EXPECT_EQ(engine::Scenes::Current(), "MainMenu");
  EXPECT_FALSE(Race::christmasStart || Race::finish || RaceFinish::stopCars);
}

TEST_F(RaceTest, ARaceCountsOnceFromTheLineOn) {
  auto stored = [](const char* key) { return engine::Preferences::GetInt(key); };
  int races = 0, losses = 0, money = 1000;
  for (bool isBeaten : {false, true})
    for (bool isClosed : {false, true}) {
      SCOPED_TRACE(testing::Message() << isBeaten << isClosed);
      Start();
      SkipIntro();
      Frame();
      if (isBeaten)
        Put(*InstantiateCars::inst->computerCar, GMS::distance);
      else
        Computer().SetEnabled(false);  // It stays on the line.
      Drive();
      Frames(2);
      EXPECT_FALSE(Results::inst->isActive);
      EXPECT_EQ(stored("Loses"), losses + isBeaten) << "once both are there, it may even be killed";
      if (isClosed)
        engine::World::Quit();
      else
        Seconds(4);
      EXPECT_EQ(stored("Wins") + stored("Loses"), ++races);
      EXPECT_EQ(stored("Loses"), losses += isBeaten);
      EXPECT_GT(stored("Money"), std::exchange(money, stored("Money")));
    }
}

TEST_F(RaceTest, ClosingTheWindowIsNoWayOutOfALoss) {
  for (std::string scene : {"Race1", "RaceSolo"}) {
    GMS::winningStreak = 2;
    int losses = GMS::loses;
    Start(scene);
    engine::World::Quit();
    EXPECT_EQ(GMS::loses, losses) << "it hasn't faded in, and a lesson may follow";
    Start(scene);
    SkipIntro();
    engine::World::Quit();
    EXPECT_EQ(engine::Preferences::GetInt("Loses"), losses + 1) << scene;
    EXPECT_EQ(GMS::winningStreak, 0);
  }
}

TEST_F(RaceTest, WhoSleepsAtTheLineMayStillArrive) {
  Start();
  SkipIntro();
  StartCluster::inst->Accelerate();
  StartCluster::inst->Compression();
  Seconds(30);
  EXPECT_TRUE(Computer().carFinish && Race::isRaceFinish);
  EXPECT_FALSE(Race::finish || Results::inst->isActive);
  EXPECT_TRUE(Find("GoText").activeInHierarchy()) << "it still says what to do";
  Drive();
  Seconds(3.1f);
  EXPECT_FALSE(RaceFinish::winner);
  EXPECT_TRUE(Results::inst->isActive);
}

TEST_F(RaceTest, TheWinnerIsWhoWasFasterOrFirst) {
  struct {
    bool byTime, falseStart, computerOver;
    float playerTime, computerTime, lead;  // s, s, m
    bool won;
  } cases[] = {{true, false, true, 12, 12, -9, true},  // a tie goes to the player, wherever the cars are
               {true, false, true, 12.001f, 12, 9, false},
               {true, false, false, 12, 11.7f, 9, true},  // still under way, and 0.4 s slower off the line
               {true, true, true, 12, 12.5f, -9, true},
               {false, false, true, 13, 12, 0, true},
               {false, false, true, 12, 13, -0.1f, false},
               {false, true, true, 12, 13, 50, false}};
  int races = 0;
  for (auto& c : cases) {
    SCOPED_TRACE(&c - cases);
    GMS::raceByTime = c.byTime;
    Start();
    SkipIntro();
    CarTimer::playTime = c.playerTime;
    ComputerTimer::playTime = c.computerTime;
    CarTimerReaction::playTime1 = 0.2f, ComputerTimerReaction::playTime1 = 0.6f;
    Race::falseStartOn = c.falseStart;
    Player().carFinish = Race::isRaceFinish = true;
    Computer().carFinish = c.computerOver;
    Frame();  // the places at the finish are taken once
    CarControleScript::progression = 400;
    ComputerControleScript::progression = 400 - c.lead;
    Seconds(1.9f);
    EXPECT_EQ(RaceFinish::winner, c.won && c.computerOver);
    EXPECT_EQ(GMS::wins + GMS::loses, races += c.computerOver);
    Seconds(0.2f);
    EXPECT_EQ(RaceFinish::winner, c.won);
    EXPECT_EQ(GMS::wins + GMS::loses, races += !c.computerOver);
  }
}

TEST_F(RaceTest, TheGapAtTheLineIsTheWayThatTheLoserStillHad) {
  Start();
  SkipIntro();
  auto set = [](Drivetrain& car, float z, float speed, float acceleration) {
    car.posZ = z, car.speed = speed, car.lastCarAcceleration = acceleration;
  };
  float end = GMS::distance;
  // Half a metre at 180 km/h takes 0.01 s, in which 216 km/h make 0.6 m.
  set(Player(), end - 0.5f, 180, 0);
  set(Computer(), end - 1.5f, 216, 0);
  RaceFinish::inst->WhoWonProgression();
  EXPECT_NEAR(CarControleScript::progression, end, 0.001f);
  EXPECT_NEAR(ComputerControleScript::progression, end - 0.9f, 0.001f);
  set(Computer(), end - 0.5f, 216, 4);
  RaceFinish::inst->WhoWonProgression();
  EXPECT_NEAR(ComputerControleScript::progression, end, 0.001f);
  EXPECT_NEAR(CarControleScript::progression, end - 0.0834f, 0.001f);
  set(Player(), end - 0.5f, 216, 4);
  RaceFinish::inst->WhoWonProgression();
  EXPECT_EQ(CarControleScript::progression, ComputerControleScript::progression);
}

TEST_F(RaceTest, OnlyACloseFinishRunsSlowly) {
  struct {
    float gap, slowest;
    bool playerLeads = false;
  } cases[] = {{1, 0.12f}, {4.9f, 0.198f}, {5.1f, 1}, {4, 0.18f, true}};
  for (auto& c : cases) {
    SCOPED_TRACE(c.gap);
    Start();
    SkipIntro();
    Race::christmasStart = Race::christmasEnded = true;
    auto& cars = *InstantiateCars::inst;
    float z = GMS::distance - 60, speed = 240 / 3.6f, slowest = 1;
    float zoomFrom = 0;
    for (int i = 0; i < 1500 && z < GMS::distance + 10; ++i) {
      Put(*cars.playerCar, c.playerLeads ? z : z - c.gap);
      Put(*cars.computerCar, c.playerLeads ? z - c.gap : z);
      Player().carSpeed = Computer().carSpeed = 240;
      RaceFinish::inst->LateFrame();
      if (RaceFinish::isZoomFinishOn && zoomFrom == 0) zoomFrom = z;
      if (c.gap < 5 && z > GMS::distance && z - c.gap < GMS::distance + 0.9f) {
        EXPECT_LT(GMS::myZoomTimeScale, 0.3f) << "until both cars are over the line";
      }
      slowest = std::min(slowest, GMS::myZoomTimeScale);
      z += speed * GMS::myZoomTimeScale / 60;
      Clock::deltaTime = 1 / 60.f;
    }
    EXPECT_EQ(RaceFinish::zoomHasBeenActivated, c.gap < 5);
    EXPECT_NEAR(slowest, c.slowest, 0.02f);
    EXPECT_NEAR(zoomFrom, c.gap < 5 ? GMS::distance - 36 : 0, 1.2f);
    EXPECT_EQ(Clock::timeScale, 1);
  }
}

// ---------------------------------------------------------------- boosts, pause, giving up

TEST_F(RaceTest, BoostsWorkForOneRace) {
  Start();
  Seconds(1);
  std::vector<engine::Ref<RaceBoost>> boosts = engine::World::FindAll<RaceBoost>();
  ASSERT_EQ(boosts.size(), 3u);
  for (auto& boost : boosts) boost->RaceBoostButton(), boost->RaceBoostButton();
  EXPECT_EQ(GMS::mechanicTuneAcceleration, 1.05f);
  EXPECT_EQ(GMS::tireGripBonus, 1.05f);
  EXPECT_EQ(GMS::shiftTimeBonus, 0.05f);
  EXPECT_EQ(GMS::mechanicTuneCount, 1) << "none is used up";
  SkipIntro();
  Frame();
  EXPECT_TRUE(engine::World::FindAll<RaceBoost>(true).empty());
  EXPECT_EQ(GMS::tireGripBonus, 1.05f);
  Start("Race2");
  EXPECT_EQ(GMS::mechanicTuneAcceleration, 1);
  EXPECT_EQ(GMS::tireGripBonus, 1);
  EXPECT_EQ(GMS::shiftTimeBonus, 0);
}

void Key(const char* key) {
  engine::Input::FeedKey(key, true);
  RaceTest::Frame();
  engine::Input::FeedKey(key, false);
  RaceTest::Frame();
}

TEST_F(RaceTest, AKeyHeldTooEarlyPressesThePedalAsSoonAsItCan) {
  Start();
  Seconds(1);
  engine::Input::FeedKey("Up", true);
  Frame();
  EXPECT_FALSE(Player().accelerate) << "the pedal has not slid in";
  SkipIntro();
  Frame();
  EXPECT_TRUE(Player().accelerate && Race::christmasStart);

  Key("Escape");
  engine::Input::FeedKey("Up", false);
  Frame();
  EXPECT_FALSE(Player().accelerate);
  engine::Input::FeedKey("Up", true);
  Seconds(0.5f);
  EXPECT_FALSE(Player().accelerate) << "the game is paused";
  Key("Escape");
  EXPECT_TRUE(Player().accelerate);
  engine::Input::FeedKey("Up", false);
  Frame();
  EXPECT_FALSE(Player().accelerate);
}

TEST_F(RaceTest, APauseStopsTheRaceAndItsClocks) {
  Start();
  Seconds(1);
  Key("Escape");
  EXPECT_FALSE(Find<engine::Button>("CameraAngle").interactable) << "the intro keeps its own view";
  Seconds(0.5f);
  Key("Escape");
  SkipIntro();
  StartCluster::inst->Accelerate();
  Seconds(5.2f);
  StartCluster::inst->GearUp();
  Seconds(2);
  float time = CarTimer::playTime, place = Z(InstantiateCars::inst->playerCar);
  Key("Escape");
  EXPECT_TRUE(GMS::pause);
  EXPECT_EQ(Clock::timeScale, 0);
  EXPECT_FALSE(Find<engine::Canvas>("Canvas").enabled);
  EXPECT_TRUE(Find<engine::Button>("CameraAngle").interactable);
  Seconds(3);
  EXPECT_NEAR(CarTimer::playTime, time, 0.02f);
  EXPECT_NEAR(Z(InstantiateCars::inst->playerCar), place, 0.5f);
  PauseMainPanel::inst->Quit();
  EXPECT_TRUE(GMS::openQuitRace);
  Seconds(0.5f);
  Key("Escape");
  EXPECT_FALSE(GMS::openQuitRace);
  EXPECT_TRUE(GMS::pause);
  Seconds(0.5f);
  Key("Escape");
  EXPECT_FALSE(GMS::pause);
  Seconds(1);
  EXPECT_NEAR(CarTimer::playTime, time + 1, 0.05f);

  engine::World::Focus(false);
  EXPECT_TRUE(GMS::pause) << "nobody drives while the player is elsewhere";
  engine::World::Focus(true);
  EXPECT_TRUE(GMS::pause);
}

// The strip is cut short, so that 100 km/h and a shift fall into the last metres, inside the slow motion of a
// photo finish.
TEST_F(RaceTest, TheSameDriveGivesTheSameFiguresWhateverHappensAroundIt) {
  enum Around { kNothing, kPauses, kPhotoFinish };
  float time = 0, trapSpeed = 0, to100 = 0, reaction = 0;
  GMS::carSelected = 1;
  for (Around around : {kNothing, kPauses, kPhotoFinish}) {
    SCOPED_TRACE(around);
    Start();
    SkipIntro();
    GMS::distance = Player().transformFinish = 135;
    Computer().SetEnabled(false);
    auto& cluster = *StartCluster::inst;
    // A touch on the pause button, or on its menu, comes at the start of a frame whose time has already
    // passed.
    bool pausesNow = false;
    auto touch = std::make_shared<bool*>(&pausesNow);
    engine::World::BeforeFrame([weak = std::weak_ptr(touch)] {
      if (auto flag = weak.lock(); flag && std::exchange(**flag, false))
        GMS::pause ? PauseMainPanel::inst->Resume() : TopPanelRace::inst->Pause();
    });
    auto step = [&](bool mayPause) {
      pausesNow = mayPause && around == kPauses;
      Frame();
      if (!GMS::pause) return;
      int gear = Player().gear;
      for (auto key : {"P", "Space", "O"}) {
        Key(key);
        EXPECT_EQ(Player().gear, gear);
        EXPECT_FALSE(CarNitro::nitroOn);
      }
      pausesNow = true;
      Frame();
    };
    cluster.Accelerate();
    while (!Race::christmasEnded) Frame();
    step(true);  // in neutral
    cluster.GearUp();
    bool hasShiftedLate = false;
    for (int i = 0; i < 3600 && !Player().carFinish; ++i) {
      float z = Z(InstantiateCars::inst->playerCar);
      if (around == kPhotoFinish) Put(*InstantiateCars::inst->computerCar, z - 1);
      step(i % 40 == 0);
      auto& car = Player();
      if (car.gearUp && car.gear == 2 && car.speedRpm >= car.rpmBestShiftPoint - 50) cluster.GearUp();
      if (car.carSpeed > 101 && !std::exchange(hasShiftedLate, true)) cluster.GearUp();
    }
    ASSERT_TRUE(hasShiftedLate);
    EXPECT_EQ(RaceFinish::zoomHasBeenActivated, around == kPhotoFinish);
    EXPECT_EQ(GMS::pauseTime, 0);
    if (around == kNothing) {
      time = CarTimer::playTime, trapSpeed = CarTimer::speedFinish;
      to100 = CarTimerTo100::playTime, reaction = CarTimerReaction::playTime1;
    }
    // Slow motion integrates in finer steps, as a higher frame rate does.
    float slack = around == kPhotoFinish ? 10 : 1;
    EXPECT_NEAR(CarTimer::playTime, time, 0.0005f * slack);
    EXPECT_NEAR(CarTimer::speedFinish, trapSpeed, 0.03f * slack);
    EXPECT_NEAR(CarTimerTo100::playTime, to100, 0.003f * slack);
    EXPECT_NEAR(CarTimerReaction::playTime1, reaction, 0.0005f);
  }
  Seconds(5.2f);
  EXPECT_TRUE(Results::inst->isActive) << "a car that stays on the line doesn't hold up the results";
}

TEST_F(RaceTest, TheJumpToTheLineAfterASkippedIntroIsNoSpeedRecord) {
  Start("RaceSolo");
  Seconds(1);
  StartCluster::inst->Accelerate();
  StartCluster::inst->GearUp();
  Frames(5);
  EXPECT_EQ(Player().gear, 2);
  EXPECT_LT(CarControleScript::speedRecord, 10);
  EXPECT_FALSE(IsShown("intro1") || IsShown("intro2")) << "the camera goes with the car";
}

TEST_F(RaceTest, WhatIsLeftToTheTargetReadsFromBothSides) {
  Start("RaceSolo");
  SkipIntro();
  StartCluster::inst->Accelerate();
  Seconds(1);
  StartCluster::inst->GearUp();
  Seconds(1);
  auto& eye = GMS::myMainCamera->object();
  for (bool isAtLine : {false, true}) {
    if (isAtLine) Put(*InstantiateCars::inst->playerCar, GMS::distance - 30);
    Frame();
    EXPECT_EQ(eye.Forward().z < 0, isAtLine) << "there the camera looks back at the car";
    auto& sign = Find("TargetCanvas");
    EXPECT_GT(glm::dot(sign.Forward(), sign.Position() - eye.Position()), 0);
  }
}

TEST_F(RaceTest, AnOpponentStillUnderWayStandsLevelInTheResults) {
  Start();
  SkipIntro();
  StartCluster::inst->Accelerate();
  Seconds(5.1f);
  StartCluster::inst->GearUp();
  Seconds(1.5f);
  auto& pitch = InstantiateCars::inst->computerCar->Find("CarBodyWithWheels/CarBody")->localRotation.x;
  EXPECT_NEAR(pitch, -0.009f, 0.001f);
  Put(*InstantiateCars::inst->playerCar, GMS::distance);
  Seconds(5);
  EXPECT_EQ(pitch, 0);
}

TEST_F(RaceTest, TheSkidSoundFollowsThePopupsAndTheStartLineBecomesTheFinishLine) {
  Start();
  SkipIntro();
  StartCluster::inst->Accelerate();
  Seconds(5.1f);
  Player().tireGrip = 0, Player().extraTireGrip = 0.2f;
  StartCluster::inst->GearUp();
  Seconds(0.3f);
  auto& car = *InstantiateCars::inst->playerCar;
  auto squeals = [&] {
    Frames(2);
    return std::ranges::any_of(
        car.Find("CarBodyWithWheels/WheelColliders")->GetAllInChildren<engine::SoundSource>(),
        [](auto& sound) { return sound->isPlaying() && !sound->mute; });
  };
  EXPECT_TRUE(squeals());
  InstantiatePanel::connectionPanel.Show();
  EXPECT_FALSE(squeals());
  InstantiatePanel::connectionPanel.Hide();
  EXPECT_TRUE(squeals());
  Player().tireGrip = 5;
  EXPECT_TRUE(squeals()) << "it dies away";
  Seconds(0.3f);
  EXPECT_FALSE(squeals());

  EXPECT_EQ(Find("StartLine").Position().z, 0);
  Put(car, 51);
  Frame();
  EXPECT_EQ(Find("StartLine").Position().z, GMS::distance);
}

// If the player has such a car, his kits count in its torque, revs and mass, and nowhere else.
TEST_F(RaceTest, ADailyCarHasTheFactorysSetUp) {
  MainMenu::menuDaily = true;
  GMS::dailyRandomCarSelected = 13;
  auto& own = CarUpgrades::Of(13);
  own.driveWheelType = 1, own.nitroRatio = 2, own.launchRpmLimiter = 3000;
  own.upgrade.fill(5), own.unlock.fill(true);
  Start();
  const auto kits = own.Values();
  EXPECT_FLOAT_EQ(Player().Torque(), Player().indicatedTorque * (1 + kits.IndicatedTorque / 100));
  EXPECT_FLOAT_EQ(Player().carMass, Player().defaultCarMass * (1 - kits.RigidBodyMass / 100));
  EXPECT_FLOAT_EQ(Player().engineMaxRpm, Player().defaultEngineMaxRpm * (1 + kits.EngineMaxRpm / 100));
  EXPECT_GT(kits.IndicatedTorque * kits.RigidBodyMass * kits.EngineMaxRpm * kits.TireGrip, 0);
  EXPECT_EQ(Player().tireGrip, StockCarSpecs::kTireGrip);
  EXPECT_FALSE(Player().launchLimiter);
  EXPECT_EQ(CarNitro::nitroRatio, 1);
  for (auto& wheel : InstantiateCars::inst->playerCar->GetAllInChildren<WheelScript>())
    EXPECT_EQ(wheel->typeOfWheel == WheelScript::Motor, wheel->posOfWheel >= WheelScript::RL);
}

TEST_F(RaceTest, GivingUpCostsWhatTheEventSays) {
  struct {
    const char* name;
    game::EventChoice& menu;
    int* challenger;
    int before, after;
    bool goesOn;
  } cases[] = {{"race", MainMenu::menuRace, &GMS::tierCurrentChallenger[1], 3, 3, true},
               {"tournament", MainMenu::menuTournament, &GMS::tournamentCurrentChallenger[1], 5, 1, true},
               {"championship", MainMenu::menuMV, &GMS::mvCurrentChallenger[1], 4, 1, true},
               {"ladder", MainMenu::menuLadder, &GMS::ladderCurrentChallenger[1], 9, 9, true},
               {"daily", MainMenu::menuDaily, &GMS::dailyCurrentChallenger, 1, 2, true},
               {"last daily", MainMenu::menuDaily, &GMS::dailyCurrentChallenger, 3, 1, false},
               {"last car attack", MainMenu::menuCarAttack, &GMS::carAttackCurrentChallenger, 3, 1, false},
               {"challenger", MainMenu::menuChallenger, &GMS::dailyCurrentChallenger, 2, 2, false}};
  GMS::tournamentCurrentMoneyPot = 700, GMS::tournamentCurrentXpPot = 40;
  for (auto& c : cases) {
    SCOPED_TRACE(c.name);
    *c.challenger = c.before;
    c.menu = true;
    GMS::winningStreak = 2;
    GMS::bossChallenged[1] = &c.menu == &MainMenu::menuMV;
    int money = GMS::money, losses = GMS::loses;
    Start();
    TopPanelRace::inst->Pause();
    PauseMainPanel::inst->Quit();
    QuitRacePanel::inst->QuitRaceAccept();
    EXPECT_EQ(*c.challenger, c.after);
    EXPECT_EQ(c.menu, c.goesOn);
    EXPECT_EQ(GMS::money - money, &c.menu == &MainMenu::menuTournament ? 700 : 0);
    EXPECT_EQ(GMS::loses, losses + 1);
    EXPECT_EQ(GMS::winningStreak, 0);
    EXPECT_FALSE(GMS::pause || GMS::openQuitRace || GMS::bossChallenged[1]);
    EXPECT_TRUE(GMS::loading);
    c.menu = false;
  }
}

// In the intro, at the lights, on the way, behind the line: the player gets in and out, and nothing breaks.
TEST_F(RaceTest, TheBackKeyAnswersInEveryPhase) {
  Start();
  Seconds(1);
  auto pauseAndResume = [] {
    Key("Escape");
    EXPECT_TRUE(GMS::pause);
    Seconds(0.5f);
    Key("Escape");
    EXPECT_FALSE(GMS::pause);
  };
  pauseAndResume();  // in the intro
  SkipIntro();
  pauseAndResume();
  StartCluster::inst->Accelerate();
  for (int i = 0; i < 5; ++i) Seconds(1), pauseAndResume();
  EXPECT_TRUE(Race::christmasEnded);
  StartCluster::inst->GearUp();
  while (!Player().carFinish) {
    Seconds(1);
    if (!Player().carFinish) pauseAndResume();
    StartCluster::inst->GearUp();
  }
  for (int i = 0; i < 60 && engine::Scenes::Current() == "Race1"; ++i) {
    Key("Escape");
    EXPECT_FALSE(GMS::pause);
    Seconds(0.5f);
  }
  EXPECT_EQ(engine::Scenes::Current(), "MainMenu");
  EXPECT_EQ(engine::Log::Errors(), 0);
}

TEST_F(RaceTest, EveryStripCanBeRaced) {
  for (std::string scene :
       {"Race1", "Race2", "Race3", "Race4", "Race5", "Race6", "Race7", "RaceMultiplayer", "RaceSolo"}) {
    SCOPED_TRACE(scene);
    bool isSolo = scene == "RaceSolo";
    GMS::quarterMile = scene != "Race3";
    GMS::raceByTime = scene == "Race4";
    Start(scene);
    EXPECT_EQ(GMS::distance, scene == "Race3" ? 804.672f : 402.336f);
    SkipIntro();
    Race::christmasEnded |= isSolo;  // nobody gives a sign there
    Drive();
    EXPECT_TRUE(Player().carFinish);
    if (isSolo) break;
    Seconds(20);
    EXPECT_TRUE(Results::skip);
    EXPECT_EQ(RaceFinish::winner,
              GMS::raceByTime ? CarTimer::playTime <= ComputerTimer::playTime
                              : CarControleScript::progression >= ComputerControleScript::progression);
  }
  EXPECT_EQ(engine::Log::Errors(), 0);
}

// The other device's car has no body here before it arrives, and its driver may leave again.
TEST_F(RaceTest, AnOnlineRaceIsDecidedOnceBothHaveTold) {
  struct SilentPeer : platform::Relay {
    SilentPeer() { state = kInRoom, isHost = true, peer = 1; }
    std::vector<std::string> Update() override { return {}; }
    void Send(const std::string&, bool) override {}
  } peer;
  platform::Relay::Use(&peer);
  GMS::isMultiPlayer = true;
  Start("RaceMultiplayer");
  EXPECT_FALSE(InstantiateCars::inst->playerCar) << "online cars come from elsewhere";
  auto& cars = Object::Create("MultiplayerCars").Add<MultiplayerCars>();
  MultiplayerCars::inst = cars;
  auto make = [](const char* name, engine::Ref<CarControleMultiplayerScript>& model) {
    auto& car = Object::Create(name);
    model = car.Add<CarControleMultiplayerScript>();
    car.Add<MoveCarCinematicMultiplayer>();
    return engine::Ref<Object>(car);
  };
  cars.playerCar = make("Mine", MultiplayerCars::playerCarControleScript);
  auto& mine = *MultiplayerCars::playerCarControleScript;
  Race::inst->launchChristmasTreeForBothPlayers = true;
  Seconds(1);
  EXPECT_FALSE(Race::christmasStart);
  cars.computerCar = make("Theirs", MultiplayerCars::computerCarControleScript);
  auto& theirs = *MultiplayerCars::computerCarControleScript;
  Seconds(5.1f);
  EXPECT_TRUE(Race::christmasEnded);

  for (auto& car : {cars.playerCar, cars.computerCar}) {
    EXPECT_EQ(car->Position().x > 0, car == cars.playerCar) << "the host drives on the right";
    EXPECT_EQ(Z(car), 0);
  }

  Put(*cars.playerCar, GMS::distance + 1);
  Frame();
  EXPECT_TRUE(Race::finish);
  mine.carFinish = theirs.carFinish = true;
  mine.progression = 402, theirs.progression = 403;
  CarTimer::playTime = 12, theirs.carTimerMultiplayer = 12.5f;
  Seconds(3);
  EXPECT_FALSE(RaceFinish::winner) << "the other car's word is still on its way";
  RaceFinish::inst->readyToShowWinner = true;
  Seconds(0.1f);
  EXPECT_TRUE(RaceFinish::winner && RaceFinish::winnerByTime && RaceFinish::winnerByDistance);
  EXPECT_EQ(engine::Preferences::GetInt("WinsOnline"), 1) << "whoever has seen that he won, has won";
  engine::World::Quit();
  EXPECT_EQ(engine::Preferences::GetInt("WinsOnline"), 1);
  platform::Relay::Use(nullptr);
}
}  // namespace
