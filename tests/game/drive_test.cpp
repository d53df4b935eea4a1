#include <gtest/gtest.h>

#include "engine/core/clock.h"
#include "engine/scene/templates.h"
#include "engine/ui/style.h"
#include "engine/ui/widgets.h"
#include "game/builder/create_car.h"
#include "game/builder/save_tune.h"
#include "game/car/car_controle_script.h"
#include "game/car/car_timer.h"
#include "game/car/torque_curves_list.h"
#include "game/garage/garage_stage.h"
#include "game/garage/mechanical_model.h"
#include "game/garage/test_drive/test_drive.h"
#include "game/garage/test_drive/test_drive_time_panel.h"
#include "game/garage/test_drive/test_run_panel.h"
#include "game/garage/torque_curve_type_graph.h"
#include "game/garage/tune_warning_panel.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/cameras/camera_drive.h"
#include "game/records/car_upgrades.h"
#include "game/state/gms.h"
#include "game/state/splash.h"
#include "game/tutorial/tutorial_tune_panel.h"
#include "tests/support/world.h"

using namespace game;
using engine::Input;
using engine::Object;
using engine::Text;

namespace {
// On the road, the intro is over; the car does nothing by itself.
struct DriveTest : WorldTest {
  engine::Ref<CarControleScript> car;

  void SetUp() override {
    engine::Scenes::Start("TestDrive");
    Frames(3);
    CameraDrive::inst->AnimationFinish();
    Seconds(2);
    car = CarControleScript::carScript;
    car->SetEnabled(false);
    car->object().SetPosition({0, 0, 0});
    car->carSpeed = 0;
    GMS::kph = true;
    GMS::RefreshConversion();
  }
  static void Key(const char* key, bool isDown) {
    Input::FeedKey(key, isDown);
    Frame();
  }
  static void Tap(const char* key) { Key(key, true), Key(key, false); }
  static void Escape() {
    Seconds(0.5f);  // What has just come up waits for the key to rest.
    Tap("Escape");
  }

  // --- the timing board
  void SetUpBoard() {
    InstantiatePanel::InstantiateTestDriveTimePanel();
    InstantiatePanel::InstantiateChristmasTreePanel();
    Frame();
    TestDriveTimePanel::inst->StartCountDownButton();
  }
  void At(float z, float speed = 0, float seconds = 0.1f) {
    car->object().SetPosition({0, 0, z});
    car->carSpeed = speed;
    Frame(seconds);
  }
  void WaitForGreen() {
    for (int i = 0; i < 300 && !IsShown("Lamp3"); ++i) Frame(0.01f);
    ASSERT_TRUE(IsShown("Lamp3"));
  }
};

TEST_F(DriveTest, ItsViewIsNotThatOfChallenges) {
  EXPECT_EQ(CameraDrive::inst->cameraView, 1);
  EXPECT_EQ(CameraDrive::lastCameraView, 2);
}

TEST_F(DriveTest, TheLightsCountDownInHalfSeconds) {
  SetUpBoard();
  struct {
    float until;
    const char *lit, *dark;
  } cases[] = {
      {1.1f, "Lamp0", "Lamp3"}, {1.6f, "Lamp1", "Lamp0"}, {2.1f, "Lamp2", "Lamp1"}, {2.6f, "Lamp3", "Lamp2"}};
  float now = 0;
  for (auto& [until, lit, dark] : cases) {
    for (; now < until; now += 0.05f) Frame(0.05f);
    EXPECT_TRUE(IsShown(lit)) << until;
    EXPECT_FALSE(IsShown(dark)) << until;
  }
  Seconds(1.2f);
  EXPECT_FALSE(IsShown("Lamp3"));
}

TEST_F(DriveTest, ARunIsTimedBetweenFramesAndItsBestsAreKept) {
  Splash::IsPlayerPrefs = true;
  CarUpgrades& own = CarUpgrades::Of(GMS::carSelected = 7);
  SetUpBoard();
  WaitForGreen();
  At(0);
  At(0.04f);  // passed 0.02 m in the middle of that frame: 0.15 s
  EXPECT_EQ(Says("reactionValueText"), "00.150");
  At(40, 98, 4);
  At(43, 102);
  EXPECT_EQ(Says("timeTo100ValueText"), "04.100");
  At(400, 200, 7.8f);
  At(404, 202);
  EXPECT_EQ(Says("quarterMileValueText"), "12.008 @ 201");
  EXPECT_EQ(Says("halfMileValueText"), "--");
  At(804, 240, 6);
  At(808, 240);
  EXPECT_EQ(Says("halfMileValueText"), "18.067 @ 240");

  struct {
    float overall, ofTheCar;
    const char* key;
    float expected;
  } bests[] = {{CarTimerReaction::reactionRecord, own.recordReaction, "ReactionRecord", 0.15f},
               {CarTimerTo100::recordTo100, own.recordTo100, "AccelerationRecord", 4.1f},
               {CarTimer::recordTime, own.record, "CarTimerRecord", 12.0084f},
               {CarTimer::recordTrapSpeed, own.recordTrapSpeed, "CarTimerRecordTrapSpeed", 201},
               {CarTimer::recordTimeMile, own.recordMile, "CarTimerRecordMile", 18.067f},
               {CarTimer::recordTrapSpeedMile, own.recordMileTrapSpeed, "CarTimerRecordTrapSpeedMile", 240}};
  for (auto& best : bests) {
    EXPECT_NEAR(best.overall, best.expected, 2e-3f) << best.key;
    EXPECT_NEAR(best.ofTheCar, best.expected, 2e-3f) << best.key;
    EXPECT_NEAR(engine::Preferences::GetFloat(best.key), best.expected, 2e-3f) << best.key;
  }
  EXPECT_EQ(GMS::carBestRecord, 7);
  for (auto& [row, best] : {std::pair("reaction", own.recordReaction),
                            {"timeTo100", own.recordTo100},
                            {"quarterMile", own.record},
                            {"halfMile", own.recordMile}})
    EXPECT_EQ(Says(row + std::string("ValueText")).substr(0, 6), GMS::Format(best)) << "as in the records";

  // A slower run with a higher speed at the line.
  TestDriveTimePanel::inst->StartCountDownButton();  // stops the car first
  Seconds(1);
  car->carSpeed = 0;
  WaitForGreen();
  At(900, 150, 14);
  At(1300, 260, 1);
  EXPECT_NEAR(CarTimer::recordTime, 12.0084f, 2e-3f);
  EXPECT_GT(CarTimer::recordTrapSpeed, 201);
}

TEST_F(DriveTest, ARunWithoutAMainCarCountsOverall) {
  GMS::carSelected = -1;
  SetUpBoard();
  WaitForGreen();
  At(0);
  At(0.04f);
  EXPECT_NEAR(engine::Preferences::GetFloat("ReactionRecord"), 0.15f, 2e-3f);
}

TEST_F(DriveTest, WhoMovesBeforeGreenIsTimedFromThere) {
  SetUpBoard();
  Seconds(1.2f);
  At(0.03f, 3);
  EXPECT_EQ(Says("reactionValueText"), "N/A");
  EXPECT_EQ(Find<Text>("quarterMileValueText").color, ColorsAndSprites::timerColors[1]);
  EXPECT_TRUE(IsShown("Lamp4"));
  float best = CarTimerReaction::reactionRecord;
  At(400, 200, 9.9f);
  EXPECT_FALSE(IsShown("Lamp3"));
  At(404, 200);
  EXPECT_EQ(Says("quarterMileValueText"), "09.958 @ 200");
  EXPECT_EQ(CarTimerReaction::reactionRecord, best);
}

TEST_F(DriveTest, TimesAreRoundedToTheThousandth) {
  for (auto& [time, text] :
       {std::pair(12.0584f, "12.058"), {4.05f, "04.050"}, {9.9996f, "10.000"}, {59.999f, "59.999"}})
    EXPECT_EQ(TestDriveTimePanel::Format(time), text);
}

// ---------------------------------------------------------------- the screen

TEST_F(DriveTest, ATestRunCostsAToken) {
  for (auto& [tokens, left, isBought] : {std::tuple(0, 0, false), {1, 0, true}, {3, 2, true}}) {
    GMS::token = tokens;
    InstantiatePanel::dontHaveEnoughPanel.Hide();
    TestDrive::inst->OpenTestRun();
    Frame();
    TestRunPanel::inst->BuyTokenTestRun();
    Frame();
    EXPECT_EQ(GMS::token, left);
    EXPECT_EQ(bool(InstantiatePanel::testDriveTimePanel), isBought) << tokens;
    EXPECT_EQ(GMS::openDontHaveEnough, !isBought) << tokens;
    EXPECT_EQ(GMS::openTestRun, !isBought) << tokens;
  }
}

TEST_F(DriveTest, TheBackKeyClosesOneThingAfterTheOther) {
  TestDrive::inst->OpenTestRun();
  TestDrive::inst->OpenTestDriveNotes();
  Seconds(1);
  Escape();
  EXPECT_FALSE(GMS::displayNotesTestDrive);
  EXPECT_TRUE(GMS::openTestRun);
  Escape();
  EXPECT_FALSE(GMS::openTestRun);
  TestDrive::inst->CameraCheck();
  Seconds(2);
  Escape();
  EXPECT_FALSE(GMS::cameraCheck || GMS::loading);

  Seconds(3);
  GMS::pause = true;
  engine::Clock::timeScale = 0;
  Escape();
  EXPECT_TRUE(GMS::loading);
  EXPECT_FALSE(GMS::pause);
  EXPECT_EQ(engine::Clock::timeScale, 1);
}

TEST_F(DriveTest, KeysDriveOnlyWhileNothingLiesOverTheRoad) {
  Key("Up", true);
  EXPECT_TRUE(car->accelerate);
  InstantiatePanel::userReportPanel.Show();
  Key("Up", false);
  EXPECT_FALSE(car->accelerate) << "a release counts all the same";
  for (auto key : {"Up", "P"}) Tap(key);
  EXPECT_EQ(car->gear, 1);
  InstantiatePanel::userReportPanel.Hide();
  engine::InputField::focused = Find<engine::InputField>("summaryInput");
  Tap("P");
  EXPECT_EQ(car->gear, 1) << "the player is typing";
  engine::InputField::focused = nullptr;
  Tap("P");
  EXPECT_EQ(car->gear, 2);
}

TEST_F(DriveTest, InAPausePanelsJumpToTheirPlaces) {
  auto position = [](const char* name) { return Find(name).rectangle->anchoredPosition; };
  TestDrive::inst->Pause();
  TestDrive::inst->OpenCarSpecification();
  EXPECT_EQ(position("carTestSpecificationPanel").x, 0);
  TestDrive::inst->OpenTestDriveNotes();
  Frame();
  EXPECT_EQ(InstantiatePanel::testDriveNotesPanel->rectangle->anchoredPosition.x, 0);
  EXPECT_EQ(position("ClusterMainPanel").y, GMS::bottomPanelPosition.y);
  Escape();
  EXPECT_EQ(position("ClusterMainPanel").y, 0);
  EXPECT_EQ(position("topPanel").y, 0);
  EXPECT_EQ(position("SubSelectionPanel").x, 0) << "its button stands in the top bar";
  TestDrive::inst->Pause();
  EXPECT_EQ(engine::Clock::timeScale, 1);
}

TEST_F(DriveTest, TheRoadFollowsInSteps) {
  for (auto& [z, road] :
       {std::pair(48.f, 0.f), {48.1f, 48.f}, {96, 48}, {200, 96}, {200, 144}, {200, 192}, {200, 192}}) {
    At(z);
    EXPECT_EQ(Find("GridGroup").Position().z, road) << z;
  }
}

TEST_F(DriveTest, ThePeakOfPowerMovesOnlyWithAHigherOne) {
  float peak = car->powerRpm;
  ASSERT_GT(car->maxHp, 0);
  car->SetEnabled(true);
  for (auto [boost, expected] : {std::pair(1.f, peak), {1.05f, peak - 100}}) {
    GMS::mechanicTuneAcceleration = boost;
    car->gear = 3, car->speedRpm = peak - 100;
    car->currentHp = car->maxHp + 5;  // as while the revs rise quickly
    Frame();
    EXPECT_EQ(car->powerRpm, expected) << boost;
  }
}

TEST_F(DriveTest, ReadOutsFollowTheCarWhereThereIsSomethingToTell) {
  car->topGear = 5;
  car->finalRatio = 11.234f;
  car->rpmAfterShiftUp = 4321;
  car->currentHp = 100;
  struct {
    int gear;
    const char *ratio, *next;
  } cases[] = {
      {1, "--", "--"}, {2, "11.23", "4,321"}, {6, "11.23", "--"}, {5, "11.23", "4,321"}, {1, "--", "--"}};
  for (auto& [gear, ratio, next] : cases) {
    car->gear = gear;
    Frame();
    EXPECT_EQ(Says("finalRatioValue"), ratio) << gear;
    EXPECT_EQ(Says("nextGearRpmValue"), next) << gear;
  }
  EXPECT_EQ(Says("powerValue"), "75");  // kW
  car->powerToWeightRatio = 0.1f;       // hp/lb
  Frame();
  EXPECT_EQ(Says("powerToWeightValue"), "0.16");  // kW/kg

  car->estimatedET = 14.879f;
  Frame();
  EXPECT_TRUE(Says("estimatedETValue").starts_with("14.879 @")) << "it changes once the wheels are weighed";

  GMS::kph = false;
  Frame();
  Frame();
  EXPECT_EQ(Says("powerValue"), "100");
  EXPECT_EQ(Says("powerToWeightValue"), "0.1");
  auto& label = engine::FindNear(Find("powerValue"), "powerText")->Get<Text>()->text;
  EXPECT_TRUE(label.ends_with(GMS::powerText)) << "the label follows the units too";
}

// ---------------------------------------------------------------- shared with the garage and the builder

TEST_F(DriveTest, TheMechanicSpeaksWhereHeIsAskedAndOneAtATime) {
  engine::Templates::Create("UI/TuneWarningPanel", &Find("Canvas"));
  Frame();
  auto& panel = *TuneWarningPanel::inst;
  struct {
    bool isTutorial, isGarage, isBuilder;
    int info, warning;
    const char* key;  // null: he says nothing
  } cases[] = {{true, false, true, -1, 5, nullptr},
               {true, true, false, 0, -1, "TuneInfoMainText0"},
               {false, false, false, 0, -1, nullptr},
               {false, true, false, 4, -1, "TuneInfoMainText4"},
               {false, false, true, -1, 5, "TuneWarningMainText5"},
               {false, false, true, -1, 8, "EngineSpecialDescription"}};
  for (auto& one : cases) {
    TutorialTunePanel::tutorialIsOn = one.isTutorial;
    GarageStage::showTabMenu = one.isGarage;
    CreateCar::showTabMenu = one.isBuilder;
    one.info >= 0 ? panel.InfoMessage(one.info) : panel.WarningMessage(one.warning);
    Seconds(0.5f);
    EXPECT_EQ(GMS::openTuneWarning, one.key != nullptr);
    if (!one.key) continue;
    std::string text = Text::translate(one.key);
    EXPECT_EQ(Says("tuneText"), text);
    one.info >= 0 ? panel.InfoMessage(1) : panel.WarningMessage(1);
    EXPECT_EQ(Says("tuneText"), text);
    EXPECT_TRUE(engine::Interface::WhyUntouchable(Find("acceptButton")).empty());
    panel.CloseWarning();
    Frame();
    EXPECT_FALSE(GMS::openTuneWarning);
    EXPECT_FALSE(engine::Interface::WhyUntouchable(Find("acceptButton")).empty());
  }
}

TEST_F(DriveTest, TheTorqueGraphComparesWithTheStageBeingBrowsed) {
  GMS::drive = false;
  GMS::garage = true;
  GMS::carSelected = 7;
  GMS::maxCarStage = 5;
  GMS::kph = false;
  GMS::RefreshConversion();
  car->indicatedTorque = 300;
  car->IndicatedTorque = 0;
  car->engineMaxRpm = car->defaultEngineMaxRpm = 6000;
  TorqueCurvesList::upgradeCurve = TorqueCurvesList::veCurve =
      engine::Curve::Linear({{0, 1}, {0.08f, 1}, {1, 1}});
  auto& garage = Object::Create("GarageStage");
  garage.SetActive(false);  // only its stages count
  GarageStage::inst = garage.Add<GarageStage>();
  GarageStage::upgradeInstalled[CarPart::kEngine] = 2;
  auto graph = engine::Templates::Create("UI/TorqueCurveTypeGraph", &Find("Canvas"));
  auto lines = graph->GetAllInChildren<engine::Polyline>();
  auto &other = *lines[0], &own = *lines[1];
  struct {
    bool isEngine;
    int browsed;
    const char* color;  // of the other curve; null: none
  } cases[] = {{true, 4, "pure-green"}, {true, 1, "pure-red"}, {true, 2, nullptr}, {false, 4, nullptr}};
  for (auto& [isEngine, browsed, color] : cases) {
    GMS::potentialChecked = false;
    Frames(2);
    EXPECT_TRUE(IsShown("calculatingText"));
    GarageStage::open[CarPart::kEngine] = isEngine;
    GarageStage::inst->currentUpgrade[CarPart::kEngine] = browsed;
    GMS::potentialChecked = true;
    Frame();
    ASSERT_EQ(own.points.size(), 20u);
    EXPECT_FALSE(IsShown("calculatingText"));
    ASSERT_EQ(other.points.size(), color ? 20u : 0u) << browsed;
    if (!color) continue;
    EXPECT_EQ(other.color, engine::Style::ColorOf(color));
    EXPECT_EQ(other.points[9].y > own.points[9].y, browsed > 2);
    EXPECT_EQ(other.points.back().x > own.points.back().x, browsed > 2);
  }
  EXPECT_EQ(Says("torqueGraphText"), "Torque x 55");

  GMS::garage = false, GMS::createCar = true;
  GMS::carSelected = 0;
  TorqueCurvesList::projectCarStockCurve = TorqueCurvesList::veCurve;
  CreateCar::installed.assign(Build::kCount, 0);
  CreateCar::installed[Build::kPeakTorque] = 900, CreateCar::installed[Build::kMaxRpm] = 9000;
  SaveTune::cost[CreateCar::kDyno] = 5000;
  GMS::potentialChecked = false;
  Frames(2);
  GMS::potentialChecked = true;
  Frame();
  ASSERT_EQ(other.points.size(), 20u);
  auto size = other.object().rectangle->Size();
  EXPECT_TRUE(other.points[9].y < size.y && other.points.back().x < size.x) << "the stronger build fits, too";
}

TEST(MechanicalModelTest, APartWearsTheStateOfItsStage) {
  GMS::maxCarStage = 7;
  constexpr int kBought = MechanicalModel::kBought, kNext = MechanicalModel::kPreview,
                kGone = MechanicalModel::kRemoval;
  struct {
    int browsed;
    bool isOpen;
    int expected[7];  // with stage 2 installed and 4 bought
  } cases[] = {{4, true, {1, 2, kNext, kNext, 0, 0, 0}},
               {6, true, {1, 2, kNext, kNext, kNext, kNext, 0}},
               {1, true, {1, kGone, kBought, kBought, 0, 0, 0}},
               {1, false, {1, 2, kBought, kBought, 0, 0, 0}}};
  for (auto& [browsed, isOpen, expected] : cases)
    for (int stage = 1; stage <= 7; ++stage)
      EXPECT_EQ(MechanicalModel::MaterialNumber(stage, browsed, 2, 4, isOpen), expected[stage - 1])
          << browsed << " " << stage;
  GMS::maxCarStage = 5;
  EXPECT_EQ(MechanicalModel::MaterialNumber(6, 7, 7, 7, true), 0);
}
}  // namespace
