#include <gtest/gtest.h>

#include "engine/scene/templates.h"
#include "engine/ui/widgets.h"
#include "game/car/car_controle_script.h"
#include "game/car/car_nitro.h"
#include "game/car/car_timer.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/opponent/computer_controle_script.h"
#include "game/opponent/computer_timer.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/race/hud/comment_panel.h"
#include "game/race/hud/start_cluster.h"
#include "game/race/hud/top_panel_race.h"
#include "game/race/instantiate_cars.h"
#include "game/race/race.h"
#include "game/race/race_finish.h"
#include "game/race/results/race_details.h"
#include "game/state/gms.h"
#include "game/tutorial/tutorial_race_panel.h"
#include "tests/support/world.h"

using namespace game;
using engine::Animator;
using engine::Image;
using engine::Input;
using engine::Interface;
using engine::Slider;
using engine::Text;
using engine::Touch;
using engine::Vec2;

namespace {
// A race on a real strip, waiting for the first touch of the pedal.
struct HudTest : WorldTest {
  engine::Ref<CarControleScript> car;

  void SetUp() override {
    engine::Preferences::SetInt("TutorialRace", 0);
    engine::Preferences::SetInt("TutorialRaceObligatedPart", 1);
    Begin();
  }
  void Begin(const char* scene = "Race1") {
    engine::Scenes::Start(scene);
    Frame();
    for (int i = 0; i < 20 * 60 && !Interface::WhyUntouchable(Find("AcceleratorPedalButton")).empty(); ++i)
      Frame();
    Seconds(1);
    car = CarControleScript::carScript;
  }
  // The car does nothing by itself any more: its figures are the test's.
  void Hold(float max = 8000, float best = 6000) {
    car->SetEnabled(false);
    car->engineMaxRpm = max;
    car->rpmBestShiftPoint = best;
    car->gear = 2;
    car->gearUp = true;
  }
  void At(float rpm) {
    car->rpm = rpm;
    Frame();
  }
  static void Finger(int finger, const std::string& on, Touch::Phase phase) {
    Input::FeedTouch(finger, Interface::MiddleOf(Find(on)), phase);
    Frame();
  }
  static void Tap(int finger, const std::string& on) {
    Finger(finger, on, Touch::kBegan);
    Finger(finger, on, Touch::kEnded);
  }
};

TEST_F(HudTest, TheShiftIndicatorFillsUpTowardsTheBestPoint) {
  Hold();
  auto& indicator = Find<Image>("shiftIndicator");
  struct {
    float rpm, fill;
  } cases[] = {{3000, 0}, {4000, 0}, {5000, 0.5f}, {5999, 0.9995f}, {6000, 1}, {7900, 1}};
  for (auto [rpm, fill] : cases) {
    At(rpm);
    EXPECT_FLOAT_EQ(indicator.fillAmount, fill) << rpm;
  }
  car->gearUp = false;  // a change of half a second
  car->shiftTime = 0.5f;
  Frames(15);
  EXPECT_NEAR(indicator.fillAmount, 0.5f, 0.01f);

  Seconds(2);
  auto& gauge = *Find("revImage").rectangle;
  auto& perfect = *Find("perfectImage").rectangle;
  auto window = perfect.OnCanvas();
  float from = gauge.OnCanvas().min.x, width = gauge.Size().x;
  EXPECT_NEAR((window.min.x - from) / width, 5800 / 8000.f, 0.001f);
  EXPECT_NEAR((window.max.x - from) / width, 6200 / 8000.f, 0.001f);
}

// An engine at the shift point asks for a shift only if the road is as fast, and else for grip if it has
// none.
TEST_F(HudTest, TheWordsTellAShiftFromWheelSpin) {
  Hold();
  struct {
    float rpm;
    bool isFast, isSpinning;
    const char* word;
    bool isWarned;
  } cases[] = {{5900, true, false, "", false},
               {6000, true, false, "ShiftUp", false},
               {6000, false, false, "", false},
               {6000, false, true, "WheelSpin", true},
               {5000, false, true, "WheelSpin", false}};
  for (bool isManual : {false, true})
    for (auto& c : cases) {
      GMS::manualTransmission = isManual;
      car->shiftUp = c.isFast, car->wheelSpin = c.isSpinning;
      At(c.rpm);
      EXPECT_FALSE(c.isWarned && Find<Animator>("wheelSpinWarning").GetBool("Show")) << "for a single frame";
      At(c.rpm);
      EXPECT_EQ(Find<Text>("shiftingText").key, c.word) << c.rpm;
      EXPECT_EQ(Find<Animator>("wheelSpinWarning").GetBool("Show"), c.isWarned) << c.rpm;
    }
}

TEST_F(HudTest, TheGearFlashesWhenItIsTimeToChangeIt) {
  Hold(8000, 6000);
  struct {
    int gear;
    float rpm;
    bool isFast, flashes;
  } cases[] = {
      {1, 6000, false, true}, {1, 8000, false, false}, {2, 8000, false, false}, {2, 8000, true, true}};
  for (bool isManual : {false, true})
    for (auto& c : cases) {
      GMS::manualTransmission = isManual;
      car->gear = c.gear, car->shiftUp = c.isFast;
      At(c.rpm);
      bool hasFlashed = false;
      for (int frame = 0; frame < 12; ++frame) Frame(), hasFlashed |= IsShown("shiftEffect");
      EXPECT_EQ(hasFlashed, c.flashes) << "gear " << c.gear << " at " << c.rpm;
    }
}

TEST_F(HudTest, TheShiftTimeSliderPeaksAtTheBestPointAndRunsOutDuringAShift) {
  Hold();
  engine::Templates::Create("UI/SlipDisplay", &Find("Canvas"));
  auto& slider = Find<Slider>("ShiftTimeSlider");
  for (auto [rpm, share] : {std::pair(4000.f, 0.f), {5500, 0.5f}, {6000, 1}, {6250, 0.75f}}) {
    At(rpm);
    EXPECT_NEAR(slider.Normalized(), share, 1e-3f) << rpm;
  }
  car->gearUp = false, car->shiftTime = 0.5f;
  Seconds(0.2f);
  EXPECT_NEAR(slider.value, 0.3f, 1e-3f);
}

TEST_F(HudTest, TheGearAndWhatCanBeDoneWithIt) {
  Hold();
  car->topGear = 5;
  car->speedRpm = 4000;
  struct {
    int gear;
    const char* text;
    bool up, down;
    float speedRpm;
  } cases[] = {{0, "R", true, true, 0.5f},
               {1, "N", true, false, 0},
               {2, "1", true, true, 0.5f},
               {6, "5", false, true, 0.5f}};
  for (auto& c : cases) {
    car->gear = c.gear;
    Frame();
    EXPECT_EQ(Says("gearText"), c.text);
    EXPECT_EQ(IsShown("GearUpImage"), c.up) << c.text;
    EXPECT_EQ(IsShown("GearDownImage"), c.down) << c.text;
    EXPECT_FLOAT_EQ(Find<Image>("speedRpmFill").fillAmount, c.speedRpm) << c.text;
  }
}

TEST_F(HudTest, NitroInWholePercent) {
  CarNitro::inst->SetEnabled(false);
  CarNitro::nitroCapacity = 10;
  for (auto [left, text] : {std::pair(10.f, "100"), {2.5f, "25"}, {1.25f, "12"}, {0.f, "0"}}) {
    CarNitro::X = left;
    Frame();
    EXPECT_EQ(Says("nitroText"), text);
  }
}

// Launch and shift with both hands; what the car does when the pedal is let go depends on the gearbox.
TEST_F(HudTest, ThePedalIsHeldWhileAnotherFingerShifts) {
  for (bool isManual : {false, true}) {
    GMS::manualAcceleration = isManual;
    Finger(0, "AcceleratorPedalButton", Touch::kBegan);
    Seconds(5.2f);
    Tap(1, "GearUpButton");
    EXPECT_EQ(car->gear, 2);
    EXPECT_TRUE(car->accelerate);
    Seconds(1);
    Tap(1, "NitroClusterPanel");
    EXPECT_TRUE(CarNitro::nitroOn);
    Finger(0, "AcceleratorPedalButton", Touch::kEnded);
    EXPECT_EQ(car->accelerate, !isManual);
    Begin();
  }
}

// A thumb takes short cuts; the lever finds its way through the gates.
TEST_F(HudTest, TheLeverOfTheManualGearbox) {
  GMS::manualTransmission = true;
  Begin();
  EXPECT_FALSE(IsShown("GearUpButton"));
  car->topGear = 5;
  Vec2 at = Interface::MiddleOf(Find("ManualShifter"));
  Input::FeedTouch(0, at, Touch::kBegan);
  Frame();
  auto pull = [&](float x, float y) {
    for (int i = 0; i < 4; ++i) {
      at += Vec2(x, y) / 4.f;
      Input::FeedTouch(0, at, Touch::kMoved);
      Frame();
    }
    return car->gear - 1;
  };
  EXPECT_EQ(pull(-50, -75), 0);  // before the first lamp
  Race::canShift = true;
  Frame();
  EXPECT_EQ(car->gear, 1) << "who still holds the lever must not leave by himself";
  EXPECT_EQ(pull(50, 75), 0);  // back, to pull it anew
  EXPECT_EQ(pull(-50, -75), 1);
  EXPECT_EQ(pull(0, 30), 1);    // out of the gate, but in no other one yet
  EXPECT_EQ(pull(0, 120), 2);   // straight down
  EXPECT_EQ(pull(50, 0), 2);    // no way across
  EXPECT_EQ(pull(0, -150), 3);  // up and right
  EXPECT_EQ(pull(0, 150), 4);
  EXPECT_EQ(pull(50, -150), 5);
  EXPECT_TRUE(GMS::HasPedal());
  EXPECT_FALSE(GMS::manualAcceleration) << "the sequential gearbox has its own setting";
  EXPECT_EQ(pull(0, 150), 5);  // this gearbox has no sixth
  EXPECT_EQ(pull(-50, -150), 3);
  Input::FeedTouch(0, at, Touch::kEnded);
  Frame();
  EXPECT_EQ(car->gear, 4);
}

TEST_F(HudTest, AnUnfinishedPullChangesToNeutralInTestDrivesOnly) {
  GMS::manualTransmission = true;
  for (std::string scene : {"Race1", "RaceSolo", "TestDrive"}) {
    Begin(scene.c_str());
    Race::canShift = true;
    car->gear = 4;
    Frame();
    Vec2 at = Interface::MiddleOf(Find("ManualShifter")) - Vec2(0, 72);
    Input::FeedTouch(0, at, Touch::kBegan);
    Frame();
    Input::FeedTouch(0, at + Vec2(0, 50), Touch::kMoved);
    Frame();
    Input::FeedTouch(0, at + Vec2(0, 50), Touch::kEnded);
    Frame();
    EXPECT_EQ(car->gear, scene == "TestDrive" ? 1 : 4) << scene;
  }
}

TEST_F(HudTest, TheControlsLeaveWithTheCar) {
  auto place = [](const char* name) { return Find(name).rectangle->anchoredPosition.y; };
  EXPECT_NEAR(place("ClusterMainPanel(Clone)"), 0, 60);
  car->carFinish = true;
  Seconds(3);
  EXPECT_NEAR(place("ClusterMainPanel(Clone)"), -720, 1);
  EXPECT_NEAR(place("TopPanelRace"), 720, 1);
}

TEST_F(HudTest, CommentsOnTheLaunch) {
  struct {
    int byRevs;
    float reaction;
    bool byTime;
    const char *key, *figure;
    int color, grade;
  } cases[] = {
      {2, 0.15f, false, "PerfectLaunchComment", "00.150", 2, 2},
      {2, 0.35f, false, "GoodLaunchComment", "00.350", 1, 1},
      {2, 0.5f, false, "GoodLaunchComment", "00.500", 1, 1},
      {1, 0.2f, false, "GoodLaunchComment", "00.200", 1, 1},
      {1, 0.5f, false, "PoorLaunchComment", "00.500", 0, 0},
      {0, 0.1f, false, "GoodLaunchComment", "00.100", 1, 1},
      {-1, 0.25f, false, "FalseStartComment", "-00.250", 0, 1},
      {0, 0.1f, true, "GoodLaunchComment", "4321 rpm", 1, 1},  // the revs' own grade stands
      {-1, 0.25f, true, "GoodLaunchComment", "4321 rpm", 1, 1},
  };
  for (auto& c : cases) {
    GMS::raceByTime = c.byTime;
    car->launchPerformance = 1;
    CommentPanel::ReactionComment(c.byRevs, c.reaction, 4321);
    auto& text = Find<Text>("launchCommentText");
    EXPECT_EQ(text.key, c.key) << c.byRevs << " " << c.reaction;
    EXPECT_EQ(text.color, ColorsAndSprites::commentColors[c.color]);
    EXPECT_EQ(Says("launchTimeText"), c.figure);
    EXPECT_EQ(car->launchPerformance, c.grade);
  }
  GMS::race = false;  // A test drive is no race, however the last one was won.
  CommentPanel::ReactionComment(-1, 0, 4321);
  EXPECT_EQ(Find<Text>("launchCommentText").key, "FalseStartComment");
}

TEST_F(HudTest, ANewCommentStaysItsWholeSecond) {
  auto isSaid = [] { return Find<Animator>("shiftComment").GetBool("Show"); };
  CommentPanel::ShiftComment(2);
  EXPECT_EQ(Find<Text>("shiftCommentText").key, "PerfectShiftComment");
  Seconds(0.7f);
  CommentPanel::ShiftComment(-1);
  Seconds(0.7f);
  EXPECT_TRUE(isSaid());
  EXPECT_EQ(Find<Text>("shiftCommentText").key, "VeryPoorShiftComment");
  Seconds(0.4f);
  EXPECT_FALSE(isSaid());
}

TEST_F(HudTest, TheOutcomeAndTheRecordAreGoneWhenTheOpponentIsShown) {
  CommentPanel::WhoWonComment(1);
  CommentPanel::PersonalBest(0);
  Seconds(0.5f);
  EXPECT_TRUE(IsShown("outcomeComment") && IsShown("recordPanel"));
  RaceFinish::stopCars = true;
  Frame();
  EXPECT_FALSE(IsShown("outcomeComment") || IsShown("recordPanel"));
}

TEST_F(HudTest, BothCarsOnTheirBarsUntilOneIsOverTheLine) {
  auto& cars = *InstantiateCars::inst;
  car->SetEnabled(false);
  ComputerControleScript::computerScript->SetEnabled(false);
  auto put = [&](float player, float computer) {
    cars.playerCar->SetPosition({0, 0, player});
    cars.computerCar->SetPosition({0, 0, computer});
    Frame();
  };
  GMS::distance = 400;
  for (int lane : {0, 1}) {
    cars.lane = lane;
    put(200, 100);
    auto &own = Find<Slider>(lane ? "playerProgression" : "computerProgression"),
         &other = Find<Slider>(lane ? "computerProgression" : "playerProgression");
    EXPECT_FLOAT_EQ(own.value, 0.5f);
    EXPECT_FLOAT_EQ(other.value, 0.25f);
    EXPECT_EQ(own.fill->color, ColorsAndSprites::accent);
    EXPECT_EQ(other.fill->color, ColorsAndSprites::white);
    EXPECT_EQ(Says("distanceText") + Says("distanceUnitText"), "+109.36yd");
  }
  Race::isRaceFinish = true;
  put(400.5f, 399);
  put(420, 419);
  EXPECT_FLOAT_EQ(CarControleScript::progression, 400.5f);
  EXPECT_FLOAT_EQ(ComputerControleScript::progression, 399);
  EXPECT_EQ(Says("distanceText"), "+1.64");
}

TEST_F(HudTest, TheCameraButtonGoesRoundTheViewsOfTheDriveOnly) {
  auto& view = CameraRace::inst->cameraView;
  for (auto [from, to] : {std::pair(0, 1), {1, 2}, {2, 1}, {3, 3}, {6, 6}}) {
    view = from;
    TopPanelRace::inst->CameraAngle();
    EXPECT_EQ(view, to);
  }
}

TEST_F(HudTest, TheFinishTellsEachLaneItsOwnTime) {
  auto& cars = *InstantiateCars::inst;
  car->SetEnabled(false);
  ComputerControleScript::computerScript->SetEnabled(false);
  for (auto& timer : {CarTimer::inst}) timer->SetEnabled(false);
  ComputerTimer::inst->SetEnabled(false);
  GMS::speedConversion = 1;
  CarTimer::playTime = 9.5f, CarTimer::speedFinish = 187.5f;
  ComputerTimer::playTime = 12.3456f, ComputerTimer::speedFinish = 186.5f;
  auto label = [](bool isRight) -> engine::Object& {
    for (auto& canvas : engine::World::FindAll<engine::Canvas>())
      if (auto& o = canvas->object(); o.Find("plate") && (o.Position().x > 0) == isRight) return o;
    throw std::runtime_error("no label");
  };
  auto lines = [&](bool isRight) {
    auto& plate = *label(isRight).Find("plate");
    if (!plate.activeSelf()) return std::string();
    return plate.Find("topText")->Get<Text>()->text + " " + plate.Find("bottomText")->Get<Text>()->text;
  };
  bool own = cars.lane == 1;
  ComputerControleScript::computerScript->carFinish = true;
  Frame();
  EXPECT_EQ(lines(!own), "") << "decided, but still under way";
  cars.computerCar->SetPosition({0, 0, GMS::distance});
  Frame();
  EXPECT_EQ(lines(!own), "12.345 186");
  EXPECT_EQ(lines(own), "");
  car->carFinish = true;
  Frame();
  EXPECT_EQ(lines(own), "09.500 188");
}

TEST_F(HudTest, TelemetryStaysUntilTheNextRace) {
  RaceDetails::PlaceEmptyDot(100, 200, 300, 50);
  RaceDetails::PlaceDot(3, 120, 210, 310, 60);
  RaceDetails::PlaceRpmDot(3, 6000, 60);
  Scene("");
  ASSERT_EQ(RaceDetails::dotList.size(), 2u);
  auto& shift = RaceDetails::dotList.back();
  EXPECT_EQ(shift.typeOfDot, RaceDetails::Dot::withGear);
  EXPECT_EQ(shift.gear, 3);
  EXPECT_EQ(shift.torqueValue, 210);
  Begin();
  EXPECT_TRUE(RaceDetails::dotList.empty() && RaceDetails::rpmDotList.empty());
}
}  // namespace
