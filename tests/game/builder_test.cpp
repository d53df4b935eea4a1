#include <gtest/gtest.h>

#include "engine/graphics/camera.h"
#include "engine/ui/widgets.h"
#include "game/builder/build_row.h"
#include "game/builder/build_value.h"
#include "game/builder/create_car_tab_menu.h"
#include "game/builder/create_car_torque_curve.h"
#include "game/builder/save_tune.h"
#include "game/car/car_controle_script.h"
#include "game/car/wheel_script.h"
#include "game/garage/car_panel.h"
#include "game/garage/tune_warning_panel.h"
#include "game/hub/player_home.h"
#include "game/hub/shared/cart_panel.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/records/car_logos.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "game/tutorial/tutorial_tune_panel.h"
#include "tests/support/world.h"

using namespace game;
using engine::Preferences;
using B = Build;

namespace {
// The builder as a player finds it who has the project car.
struct BuilderTest : WorldTest {
  using Values = std::vector<std::pair<int, float>>;  // by Build::Number

  static CreateCar& Builder() { return *CreateCar::inst; }
  static const BuildValue& Of(int value) { return BuildValue::Of(value); }
  static void Put(const Values& values) {
    for (auto [value, to] : values) Of(value).field.Set(to);
  }

  void Enter(int stage = 1) {
    engine::Scenes::Start("PlayerHome");
    GMS::carSelected = 0;
    GMS::stage = stage;
    TutorialTunePanel::tutorialIsOn = false;
    engine::Scenes::Load("CreateCar");
    Frames(4);
  }
  static void Open(int section) {
    if (!CreateCar::open[section]) CreateCarTabMenu::inst->Main(section);
    Say();
    Frames(3);
  }
  // The number of what the mechanic has said; -1: nothing.
  static int Say() {
    if (!GMS::openTuneWarning) return -1;
    auto& text = Find<engine::Text>("tuneText").text;
    InstantiatePanel::tuneWarningPanel.Hide();
    for (int warning = 0; warning < 7; ++warning)
      if (text == Localizatron::Translate("TuneWarningMainText" + std::to_string(warning))) return warning;
    return 8;
  }
  static void Step(int value, int by) {
    auto& row = Find<BuildRow>(std::string(Of(value).name) + "TunePanel");
    by > 0 ? row.Plus() : row.Minus();
  }
};

TEST_F(BuilderTest, TheCareerWidensWhatCanBeBuilt) {
  struct {
    int stage;
    float torque, rpm, mass;                                     // limits
    float start, peak, end, peakRpm, maxRpm;                     // defaults
    float defaultMass, drag, efficiency, grip, power, capacity;  // and those
  } cases[] = {
      {1, 300, 7000, 980, 94, 177, 135, 4080, 6630, 1040, 0.38f, 0.83f, 0, 15, 5},
      {2, 400, 8000, 940, 121, 229, 175, 4160, 6760, 1030, 0.37f, 0.84f, 0.1f, 19, 5.6f},
      {3, 500, 8500, 920, 152, 287, 220, 4240, 6890, 1019, 0.36f, 0.85f, 0.2f, 23, 6.2f},
      {5, 700, 10000, 880, 225, 424, 325, 4400, 7150, 998, 0.34f, 0.87f, 0.4f, 31, 7.4f},
  };
  GMS::maxCarStage = 7;
  for (auto& c : cases) {
    SCOPED_TRACE(c.stage);
    GMS::stage = c.stage;
    CreateCar::Multipliers();
    EXPECT_EQ(Of(B::kPeakTorque).Most(), c.torque);
    EXPECT_EQ(Of(B::kMaxRpm).Most(), c.rpm);
    EXPECT_EQ(Of(B::kMass).Least(), c.mass);
    const Values defaults{
        {B::kStartTorque, c.start}, {B::kPeakTorque, c.peak},        {B::kEndTorque, c.end},
        {B::kTorqueRpm, c.peakRpm}, {B::kMaxRpm, c.maxRpm},          {B::kMass, c.defaultMass},
        {B::kDrag, c.drag},         {B::kEfficiency, c.efficiency},  {B::kGrip, c.grip},
        {B::kNitroPower, c.power},  {B::kNitroCapacity, c.capacity}, {B::kBore, 103}};
    for (auto [value, expected] : defaults) EXPECT_FLOAT_EQ(Of(value).Default(), expected) << Of(value).name;
  }
  GMS::stage = 9;
  CreateCar::Multipliers();
  EXPECT_EQ(Of(B::kMass).Least(), 880) << "stays as it was";

  std::vector<int> opened;
  for (GMS::stage = 1; GMS::stage < 7; ++GMS::stage)
    opened.push_back(int(std::ranges::count_if(BuildValue::All(), &BuildValue::IsLocked)));
  EXPECT_EQ(opened, (std::vector{5, 4, 3, 2, 1, 0}));
}

TEST_F(BuilderTest, ArrowsStopAtALimitAndTheMechanicSaysWhy) {
  struct {
    Values before;
    int value, by;
    float after;
    int says = -1;
  } cases[] = {
      {{}, B::kCompression, 1, 9.3f},
      {{}, B::kGear1, -1, 3.1f},
      {{}, B::kEfficiency, 1, 0.84f},
      {{{B::kBore, 200}}, B::kBore, 1, 200, 0},
      {{{B::kCylinders, 4}}, B::kCylinders, -1, 4, 0},
      {{{B::kMass, 980}}, B::kMass, -1, 980, 0},
      {{{B::kGear1 + 5, 0.1f}}, B::kGear1 + 5, -1, 0.1f, 5},
      {{{B::kGear1 + 5, 0.15f}}, B::kGear1 + 5, -1, 0.1f, 5},
      {{{B::kFinalDrive, 1.05f}}, B::kFinalDrive, -1, 1, 0},
      {{{B::kGear1, 1.05f}}, B::kGear1, -1, 1},
      {{{B::kStartTorque, 95}, {B::kPeakTorque, 97}, {B::kEndTorque, 90}}, B::kStartTorque, 1, 97, 1},
      {{{B::kStartTorque, 10}}, B::kStartTorque, -1, 5},
      {{{B::kStartTorque, 5}}, B::kStartTorque, -1, 5, 0},
      {{{B::kStartTorque, 30}, {B::kPeakTorque, 108}, {B::kEndTorque, 60}}, B::kPeakTorque, -1, 100, 0},
      {{{B::kStartTorque, 112}, {B::kPeakTorque, 115}, {B::kEndTorque, 60}}, B::kPeakTorque, -1, 112, 2},
      {{{B::kStartTorque, 30}, {B::kPeakTorque, 120}, {B::kEndTorque, 118}}, B::kPeakTorque, -1, 118, 6},
      {{{B::kPeakTorque, 300}}, B::kPeakTorque, 1, 300, 0},
      {{{B::kTorqueRpm, 5500}}, B::kTorqueRpm, 1, 5500, 3},
      {{{B::kTorqueRpm, 5500}}, B::kMaxRpm, -1, 6500, 3},
      {{{B::kEndTorque, 170}}, B::kEndTorque, 1, 170, 4}};
  Enter();
  for (auto& c : cases) {
    SCOPED_TRACE(std::string(Of(c.value).name) + " to " + std::to_string(c.after));
    for (auto& value : BuildValue::All()) value.field.Set(value.first);
    Open(Of(c.value).section);
    Put(c.before);
    Step(c.value, c.by);
    EXPECT_FLOAT_EQ(Of(c.value).field, c.after);
    EXPECT_EQ(Say(), c.says);
    Frames(2);
    EXPECT_FLOAT_EQ(Of(c.value).field, c.after) << "once the build was looked at";
    EXPECT_NE(Say(), 5) << "only once";
  }
}

TEST_F(BuilderTest, SlidersMoveInTheStepsOfTheArrows) {
  const struct {
    int value;
    float to, after;
  } cases[] = {{B::kNitroPower, 15, 15}, {B::kNitroPower, 19.9f, 19}, {B::kNitroPower, 30, 31},
               {B::kMass, 1013, 1010},   {B::kMaxRpm, 6640, 6600},    {B::kGear6, 0, 0.1f}};
  Enter();
  for (auto& c : cases) {
    Builder().Slide(c.value, c.to);
    EXPECT_FLOAT_EQ(Of(c.value).field, c.after) << Of(c.value).name;
  }
}

TEST_F(BuilderTest, DefaultSparesOnlyTheLockedDragAndLaunchLimiter) {
  const struct {
    int value;
    float before, after;
  } cases[] = {{B::kFinalDrive, 4, 3.45f},
               {B::kDriveType, 2, 0},
               {B::kNitroPressure, 1.5f, 1},
               {B::kDrag, 0.5f, 0.5f}};
  Enter();
  for (auto& c : cases) {
    SCOPED_TRACE(Of(c.value).name);
    Put({{c.value, c.before}});
    Open(Of(c.value).section);
    auto& button = *engine::FindNear(Find(std::string(Of(c.value).name) + "TunePanel"), "defaultPanel");
    EXPECT_EQ(button.activeInHierarchy(), c.before != c.after);
    Builder().Default(Of(c.value).section);
    Frames(2);
    EXPECT_FLOAT_EQ(Of(c.value).field, c.after);
    EXPECT_FALSE(button.activeInHierarchy());
  }
}

TEST_F(BuilderTest, TheCartListsEveryFigureThatChanges) {
  Enter(5);
  Seconds(3);
  Builder().Default(CreateCar::kDyno);
  Builder().Change(B::kWidth, 2), Builder().Change(B::kTireWidth, 245),
      Builder().Change(B::kNitroPressure, 1.5f);
  Seconds(3);
  EXPECT_TRUE(Says("itemName0").starts_with("Dyno"));
  ASSERT_EQ(Find("cartResults").Children().size(), 12u);
  EXPECT_TRUE(Says("resultName11").starts_with("Capacity"));
  EXPECT_EQ(Says("resultBefore11"), "0");
  EXPECT_EQ(Says("resultAfter11"), "(-3.7)");  // lb

  SaveTune::inst->AcceptNewTune();
  Seconds(1);
  Builder().Change(B::kNitroPower, 35);
  Seconds(3);
  auto adds = [](auto* row) {
    return row->activeInHierarchy() && Says(row->Children()[0]->name).starts_with("Torque");
  };
  EXPECT_EQ(std::ranges::count_if(Find("cartResults").Children(), adds), 1) << "the same pressure adds more";
}

TEST_F(BuilderTest, TheCartWeighsTheProjectCarsWheelsWhicheverCarWasSeenLast) {
  engine::Scenes::Start("PlayerHome");
  Seconds(1);
  PlayerHome::carDisplay = 0;
  PlayerHome::inst->CarSelected();
  PlayerHome::inst->BackCar();
  Seconds(1);
  engine::Scenes::Load("CreateCar");
  Seconds(1);
  EXPECT_EQ(CarPanel::lastWheelMassRatio, WheelScript::wheelMassRatio);
}

// A career that was reset allows less than the car has.
TEST_F(BuilderTest, TheOpenPageIsBroughtBackIntoItsLimits) {
  Enter();
  Put({{B::kNitroPower, 40}, {B::kNitroCapacity, 9}, {B::kMass, 900}});
  Open(CreateCar::kNitro);
  EXPECT_EQ(CreateCar::nitroPower, 40);
  Builder().CheckLimitAndCost();
  Frames(2);
  EXPECT_EQ(CreateCar::nitroPower, 35);
  EXPECT_EQ(CreateCar::nitroCapacity, 8);
  EXPECT_EQ(CreateCar::carMass, 900) << "on another page";
  EXPECT_EQ(Say(), 0);
}

TEST_F(BuilderTest, TheMechanicWarnsOfAGearThatStopsPullingUntilHeIsToldNotTo) {
  Enter(2);
  Open(CreateCar::kTransmission);
  Put({{B::kGear1 + 1, 1}, {B::kEndTorque, 5}});
  Builder().CheckLimitAndCost();
  Seconds(10);
  ASSERT_TRUE(GMS::openTuneWarning);
  EXPECT_TRUE(Says("tuneText").ends_with("+ rpm")) << Says("tuneText");
  ASSERT_TRUE(IsShown("dontShowAgainButton"));
  TuneWarningPanel::inst->DontShowAgainButton();
  Builder().CheckLimitAndCost();
  Seconds(10);
  EXPECT_TRUE(GMS::potentialChecked);
  EXPECT_FALSE(GMS::openTuneWarning);
}

TEST_F(BuilderTest, AFirstGearTooTallToLaunchIsRatedAsSlow) {
  Enter(2);
  Put({{B::kGear1, 1}, {B::kFinalDrive, 1.25f}});
  Builder().CheckLimitAndCost();
  Seconds(5);
  ASSERT_TRUE(GMS::potentialChecked);
  EXPECT_EQ(GMS::potential, 0);
}

TEST_F(BuilderTest, GearsEndWhereOneIsNotLonger) {
  struct {
    int gear;
    float ratio;
    int topGear;
  } cases[] = {{6, 0.8f, 6}, {4, 1.85f, 3}, {4, 1.849f, 3}, {4, 1.84f, 6},
               {2, 1, 1},    {6, 0.1f, 5},  {3, 3, 2}};
  const auto stock = CreateCar::gearRatio;
  for (auto& c : cases) {
    CreateCar::gearRatio = stock;
    CreateCar::gearRatio[c.gear + 1] = c.ratio;
    CreateCar::DeriveValues();
    EXPECT_EQ(CreateCar::topGear, c.topGear) << "gear " << c.gear << " at " << c.ratio;
  }
}

TEST_F(BuilderTest, ChangesWeighMoreTheFurtherTheyGoBeyondWhatWasPaid) {
  struct {
    const char* what;
    int value;
    float paid, lowest, highest, now, potential, cost;
  } cases[] = {{"nothing changed", B::kStartTorque, 90, 90, 90, 90, 0, 0},
               {"four steps up", B::kStartTorque, 90, 90, 90, 110, 0, 8000},
               {"back within what was paid", B::kStartTorque, 110, 90, 110, 100, 0, 800},
               {"beyond it again", B::kStartTorque, 100, 90, 110, 115, 0, 10400},
               {"the same in a better car", B::kStartTorque, 100, 90, 110, 115, 190, 11552},
               {"hardly a change", B::kStartTorque, 90, 90, 90, 91, 0, 80},
               {"never paid before", B::kStartTorque, 90, 20000, 0, 100, 0, 7200 + 2400},
               {"worse", B::kPeakTorque, 170, 170, 170, 150, 225, 4000 * 1.24f},
               {"lighter by two steps", B::kMass, 1040, 1040, 1040, 1020, 0, 30000},
               {"heavier", B::kMass, 1040, 1040, 1040, 1050, 0, 5000},
               {"more efficient", B::kEfficiency, 0.83f, 0.83f, 0.83f, 0.85f, 0, 45000},
               {"bore", B::kBore, 103, 103, 103, 110, 500, 700},
               {"launch limiter, locked", B::kLaunchRpm, 6500, 6500, 6500, 5000, 0, 0}};
  CreateCar::LoadCar();
  GMS::stage = 1;
  CreateCar::Multipliers();
  for (auto& c : cases) {
    CreateCar::installed[c.value] = c.paid;
    CreateCar::paidRange[c.value] = {c.lowest, c.highest};
    GMS::potential = c.potential;
    Of(c.value).field.Set(c.now);
    EXPECT_NEAR(SaveTune::Cost(c.value), c.cost, 1) << c.what;
    Of(c.value).field.Set(Of(c.value).first);
  }
  GMS::stage = 6;
  CreateCar::installed[B::kDriveType] = 0, CreateCar::driveWheelType = 2;
  EXPECT_EQ(SaveTune::Cost(B::kDriveType), 10000);
  GMS::tuneCostPerPotential = false;
  CreateCar::installed[B::kMass] = 1040, CreateCar::carMass = 1050;
  EXPECT_EQ(SaveTune::Cost(B::kMass), 5000 * 2.25f) << "by career stage instead of potential";
  EXPECT_EQ(SaveTune::Accumulation(-1, 0, 4, 800), 0);
  EXPECT_EQ(SaveTune::Accumulation(3, -2, 9, 800), 4800);
}

TEST_F(BuilderTest, ABuildComesBackAsItWasSaved) {
  CreateCar::LoadCar();
  EXPECT_EQ(CreateCar::bore, 103) << "nothing is stored";
  auto changed = [](const BuildValue& value) { return value.first + (value.step > 0 ? value.step : 1); };
  for (auto& value : BuildValue::All()) value.field.Set(changed(value));
  CreateCar::gearRatio[0] = 2.5f, CreateCar::topGear = 4;
  CreateCar::SaveChanges();
  EXPECT_EQ(Preferences::GetFloat("StartTorque"), 95);
  EXPECT_FLOAT_EQ(Preferences::GetFloat("PlayerCarGear6"), 0.85f);
  EXPECT_EQ(Preferences::GetInt("PlayerCarNumberCylinders"), 5);
  EXPECT_EQ(Preferences::GetFloat("CarMassHighestValue"), 1050);

  for (auto& value : BuildValue::All()) value.field.Set(value.first);
  CreateCar::SetMaxAndLowValues();
  CreateCar::gearRatio[0] = 0, CreateCar::topGear = 1, CreateCar::paidRange = {};
  Preferences::DeleteKey("PlayerCarNitroPressure");
  CreateCar::LoadCar();
  for (auto& value : BuildValue::All()) {
    bool isMissing = &value == &Of(B::kNitroPressure);  // it stays as it is
    EXPECT_FLOAT_EQ(value.field, isMissing ? value.first : changed(value)) << value.name;
  }
  EXPECT_EQ(CreateCar::gearRatio[0], 2.5f);
  EXPECT_EQ(CreateCar::topGear, 4);
  EXPECT_EQ(CreateCar::paidRange[B::kMass].lowest, 1040);
  EXPECT_EQ(CreateCar::paidRange[B::kMass].highest, 1050);

  Preferences::SetFloat("PlayerCarEngineMaxRpm", 3000);  // lower than where the torque peaks
  CreateCar::LoadCar();
  EXPECT_EQ(Preferences::GetFloat("PlayerCarEngineMaxRpm"), 6500) << "mended in the store, too";
}

TEST_F(BuilderTest, WhatWasPaidForCountsWithoutAStoredBuild) {
  CreateCar::carMass = 1000;
  CreateCar::SetMaxAndLowValues();
  CreateCar::paidRange = {}, CreateCar::maxAndLowValuesOnlyOnce = false;
  EXPECT_FALSE(CreateCar::LoadCar());
  EXPECT_EQ(CreateCar::paidRange[B::kMass].lowest, 1000);
  EXPECT_TRUE(CreateCar::maxAndLowValuesOnlyOnce);
}

TEST_F(BuilderTest, AClosedLaunchLimiterNeverHoldsTheEngineBack) {
  Enter();
  Open(CreateCar::kDyno);
  Builder().Change(B::kMaxRpm, 7000);
  Frames(3);
  CreateCar::SaveChanges();
  EXPECT_EQ(Preferences::GetFloat("PlayerCarLaunchRpmLimiter"), 7000);

  engine::Scenes::Load("PlayerHome");
  Preferences::SetFloat("PlayerCarLaunchRpmLimiter", 6500);  // as an earlier version left it
  CreateCar::LoadCar();
  EXPECT_EQ(CreateCar::launchRpmLimiter, 7000);
  GMS::stage = 6;
  Preferences::SetFloat("PlayerCarLaunchRpmLimiter", 5000);
  CreateCar::LoadCar();
  EXPECT_EQ(CreateCar::launchRpmLimiter, 5000);
}

TEST_F(BuilderTest, WhoLeavesKeepsTheChangesOrNot) {
  struct {
    const char* what;
    void (SaveTune::*press)();
    bool isLeaving, leaves;
    float mass, stored;
  } cases[] = {{"close", &SaveTune::CloseOnlySaveTune, true, false, 1030, 0},
               {"look into the store", &SaveTune::InAppSaveTune, true, false, 1030, 0},
               {"back key", &SaveTune::CancelSaveTune, true, true, 1030, 0},
               {"back key, staying", &SaveTune::CancelSaveTune, false, false, 1030, 0},
               {"cancel", &SaveTune::CancelNewTune, false, false, 1030, 0},
               {"leave", &SaveTune::CancelNewTune, true, true, 1040, 0},
               {"install and stay", &SaveTune::AcceptNewTune, false, false, 1030, 1030},
               {"install and leave", &SaveTune::AcceptNewTune, true, true, 1020, 1020}};
  for (auto& c : cases) {
    SCOPED_TRACE(c.what);
    Enter();
    if (CreateCar::carMass == CreateCar::installed[B::kMass])
      Builder().Change(B::kMass, CreateCar::carMass - 10);
    Frames(3);
    EXPECT_EQ(SaveTune::cost[CreateCar::kChassis], SaveTune::totalTuneCost);
    c.isLeaving ? Builder().GoSaveTune() : SaveTune::inst->OpenSaveTune();
    EXPECT_TRUE(GMS::openSaveTune);
    (*SaveTune::inst.*c.press)();
    EXPECT_FALSE(GMS::openSaveTune);
    EXPECT_TRUE(GMS::loading == c.leaves && Builder().hitBackButton == c.leaves);
    EXPECT_EQ(CreateCar::carMass, c.mass);
    EXPECT_EQ(Preferences::GetFloat("PlayerCarMass"), c.stored);
    Seconds(3);
  }
  Enter();
  Builder().GoSaveTune();
  EXPECT_TRUE(GMS::loading) << "without a change nobody asks";
}

// Whatever is open beside it, the car stays in sight: large enough and, on the dyno, next to the graph.
TEST_F(BuilderTest, PanelsLeaveRoomForTheCar) {
  Enter();
  Builder().Change(B::kMass, 1000);  // The cart is there, too.
  for (bool hasMenu : {false, true})
    for (int section = 0; section < CreateCar::kSections; ++section) {
      CarPanel::showTabMenu = hasMenu;
      Open(section);
      Seconds(3);
      EXPECT_GT(GMS::myMainCamera->zoom, 0.2f) << section << (hasMenu ? " with the menu" : "");
      auto engine = engine::Object::FindByName("EngineModelBoundingBox")->Position();
      if (section == CreateCar::kDyno && !hasMenu) {
        EXPECT_LT(GMS::myMainCamera->WorldToScreen(engine).x,
                  Find<CreateCarTorqueCurve>("TorqueCurvePanel").object().rectangle->OnCanvas().min.x);
      }
    }
}

TEST_F(BuilderTest, APartsButtonStandsOnItWhileTheCameraMoves) {
  Enter();
  Open(CreateCar::kEngine);
  auto part = engine::Object::FindByName("EngineModelBoundingBox");
  auto button = engine::Object::FindByName("GarageEngineButton");
  for (int i = 0; i < 10; ++i) {
    Frames(1);
    engine::Vec2 there(GMS::myMainCamera->WorldToScreen(part->Position()));
    EXPECT_LT(glm::distance(button->rectangle->anchoredPosition, there), 0.01f) << i;
  }
}

TEST_F(BuilderTest, WhatIsBeingTriedWaitsInTheBuilder) {
  Enter();
  auto mass = [] { return CarControleScript::carScript->defaultCarMass; };
  for (float installed : {1040.f, 1030.f}) {
    Builder().Change(B::kMass, 1000);
    Frames(3);
    Builder().StartTestVexa();
    Seconds(3);
    EXPECT_EQ(mass(), 1000);
    engine::Scenes::Load("PlayerHome");
    Frames(4);
    GMS::FullNitro();
    EXPECT_EQ(mass(), installed);

    engine::Scenes::Load("CreateCar");
    Frames(4);
    GMS::FullNitro();
    EXPECT_EQ(mass(), 1000);
    EXPECT_GT(Find<CartPanel>("CreateCarTotalCostPanel").Covered().y, 0) << "the cart offers it at once";
    Builder().Reset(CreateCar::kChassis);
    EXPECT_EQ(CreateCar::carMass, installed);
    Builder().Change(B::kMass, 1030);
    CreateCar::SaveChanges();
  }
}

TEST_F(BuilderTest, TheCartComparesWithTheInstalledBuildWhateverElseWasMeasured) {
  auto before = [] {
    Seconds(3);
    std::string all;
    for (auto* row : Find("cartResults").Children())
      if (row->activeInHierarchy())
        for (int column : {0, 1}) all += row->Children()[column]->Get<engine::Text>()->text + " ";
    return all;
  };
  Enter(5);
  Seconds(3);
  Builder().Default(CreateCar::kDyno);
  Builder().Change(B::kWidth, 2), Builder().Change(B::kFinalDrive, 4);
  std::string was = before();
  EXPECT_NE(was, "");
  Builder().GoSaveTune();
  SaveTune::inst->CancelSaveTune();
  Seconds(3);
  engine::Scenes::Load("CreateCar");
  Seconds(2);
  EXPECT_EQ(before(), was) << "the changes waited";
  Builder().StartTestVexa();
  Seconds(3);
  for (auto [car, scene] : {std::pair(1, "GarageStage1"), {0, "CreateCar"}}) {
    engine::Scenes::Load("PlayerHome");
    Seconds(1);
    PlayerHome::carDisplay = car;
    PlayerHome::inst->CarSelected();
    engine::Scenes::Load(scene);
    Seconds(2);
  }
  EXPECT_EQ(before(), was);
}

TEST_F(BuilderTest, WheelsBoughtWhileChangesWaitCountInTheInstalledRating) {
  Enter();
  Seconds(3);
  const float before = CarPanel::lastPotential;
  Builder().Change(B::kMass, 1000);
  Frames(3);
  CarLogos::Of(0).wheelNumber = 10;
  engine::Scenes::Load("PlayerHome");
  Seconds(3);
  const float installed = GMS::potential;
  EXPECT_GT(installed, before);
  engine::Scenes::Load("CreateCar");
  Seconds(3);
  EXPECT_EQ(CarPanel::lastPotential, installed);
  Builder().Reset(CreateCar::kChassis);
  Seconds(3);
  EXPECT_EQ(GMS::potential, installed);
}
}  // namespace
