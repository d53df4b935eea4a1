#include <gtest/gtest.h>

#include <ranges>

#include "engine/graphics/renderables.h"
#include "engine/ui/widgets.h"
#include "game/car/car_controle_script.h"
#include "game/car/car_nitro.h"
#include "game/constants.h"
#include "game/garage/car_panel.h"
#include "game/garage/garage_stage.h"
#include "game/garage/garage_tab_menu.h"
#include "game/garage/save_tune_regular_car.h"
#include "game/hub/shared/cart_panel.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/records/car_upgrades.h"
#include "game/state/gms.h"
#include "game/store/dont_have_enough_panel.h"
#include "game/store/in_app.h"
#include "tests/support/world.h"

using namespace game;
using engine::Preferences;
using engine::Text;

namespace {
enum { kEngine, kTransmission, kChassis, kTires, kNitro };

// The garage as a player finds it who owns the first car.
struct GarageTest : WorldTest {
  using Stages = std::array<int, CarPart::kCount>;

  static CarUpgrades& Car() { return CarUpgrades::Of(1); }
  static GarageStage& Garage() { return *GarageStage::inst; }
  static SaveTuneRegularCar& Dialog() { return *SaveTuneRegularCar::inst; }

  void Enter(Stages installed = {}, Stages bought = {}, std::array<bool, CarPart::kCount> unlocked = {}) {
    engine::Scenes::Start("PlayerHome");
    GMS::carSelected = 1;
    GMS::money = 50000, GMS::token = 20, GMS::goldMedal = 3;
    GMS::gameDifficultySetting = 0.95f;
    Car().upgrade = installed, Car().topUpgrade = bought, Car().unlock = unlocked;
    Car().loadCar = Car().loadTune = true;
    engine::Scenes::Load("GarageStage1");
    Frames(4);
  }
  static void Open(int part) {
    GarageTabMenu::inst->Main(part);
    Frames(3);
  }
  static void Look(int part, int stage) {
    while (Garage().currentUpgrade[part] < stage) Garage().NextStage(part);
    while (Garage().currentUpgrade[part] > stage) Garage().BackStage(part);
    Frames(3);
  }
  static void Slide(int part, float value) {
    Garage().currentTune[part] = value;
    for (auto& page : engine::World::FindAll<GaragePartPanel>(true))
      if (page->part == part) page->tuneSlider->Set(value);
    Frames(3);
  }
};

TEST_F(GarageTest, AKitCostsAllStagesAboveTheHighestOneBought) {
  struct {
    int tier, base;
    float difficulty;
    int bought, stage, price;
  } cases[] = {{1, 2400, 0.95f, 0, 1, 2166},  {1, 2400, 0.95f, 0, 5, 43320}, {1, 2400, 0.95f, 2, 4, 19494},
               {1, 2400, 0.95f, 5, 6, 23826}, {1, 2400, 0.95f, 4, 4, 0},     {1, 2400, 0.95f, 4, 2, 0},
               {1, 1850, 0.95f, 0, 5, 33390}, {1, 1500, 0.95f, 0, 5, 27073}, {1, 1200, 0.95f, 0, 5, 21660},
               {1, 1750, 0.95f, 0, 5, 31586}, {5, 2400, 0.95f, 0, 1, 32490}, {1, 2400, 1, 0, 5, 48000},
               {1, 2400, 0.95f, 6, 7, 30324}};
  for (auto& c : cases) {
    GMS::gameDifficultySetting = c.difficulty;
    EXPECT_EQ(GarageStage::UpgradeCost(c.bought, c.stage, GMS::BaseUpgradeCost(c.tier, c.base)), c.price)
        << c.tier << " " << c.base << " " << c.bought << " to " << c.stage;
  }
}

TEST_F(GarageTest, TabsCountTheStagesThatCouldStillBePaid) {
  Enter();
  EXPECT_EQ(GarageStage::upgradesAvailable[kEngine], 5);
  Look(kEngine, 2);
  EXPECT_EQ(GarageStage::upgradesAvailable[kEngine], 3);
  GMS::money = 0;
  Look(kEngine, 1);
  EXPECT_EQ(GarageStage::upgradesAvailable[kEngine], -1);
  EXPECT_EQ(Says("partNotification0"), "0") << "no badge";
  Look(kEngine, 7);
  Garage().NextStage(kEngine);
  EXPECT_EQ(Garage().currentUpgrade[kEngine], 7);
}

TEST_F(GarageTest, AKitIsBoughtAtOnceOrNotAtAll) {
  struct {
    const char* what;
    int installed, bought, browsed, money;
    bool byTokens;
    int tokens, nowInstalled, nowBought, moneyLeft, tokensLeft, nowBrowsed, storePage;
  } cases[] = {{"exactly enough", 2, 2, 3, 6498, false, 0, 3, 3, 0, 0, 4, 0},
               {"one short", 2, 2, 3, 6497, false, 0, 2, 2, 6497, 0, 3, InApp::kMoneyPage},
               {"several at once", 2, 2, 7, 100000, false, 0, 7, 7, 9028, 0, 7, 0},
               {"for tokens", 2, 2, 3, 0, true, 25, 3, 3, 0, 0, 4, 0},
               {"a token short", 2, 2, 3, 0, true, 24, 2, 2, 0, 24, 3, InApp::kTokenPage},
               {"owned already", 4, 4, 2, 10, false, 0, 2, 4, 10, 0, 3, 0},
               {"nothing above it", 7, 7, 3, 10, false, 0, 7, 7, 10, 0, 3, 0}};
  Enter();
  Open(kEngine);
  for (auto& c : cases) {
    SCOPED_TRACE(c.what);
    Car().upgrade[kEngine] = c.installed, Car().topUpgrade[kEngine] = c.bought;
    GMS::money = c.money, GMS::token = c.tokens;
    InApp::inAppPage = 0;
    Garage().Reset(kEngine);
    Look(kEngine, c.browsed);
    c.byTokens ? Garage().BuyWithToken() : Garage().BuyWithMoney();
    EXPECT_EQ(Car().upgrade[kEngine], c.nowInstalled);
    EXPECT_EQ(Car().topUpgrade[kEngine], c.nowBought);
    EXPECT_EQ(GMS::money, c.moneyLeft);
    EXPECT_EQ(GMS::token, c.tokensLeft);
    EXPECT_EQ(Garage().currentUpgrade[kEngine], c.nowBrowsed);
    EXPECT_EQ(InApp::inAppPage, c.storePage);
    EXPECT_EQ(GMS::openDontHaveEnough, c.storePage != 0);
    InstantiatePanel::dontHaveEnoughPanel.Hide();
  }
}

TEST_F(GarageTest, WhatIsShownBeforeThePurchaseIsWhatTheCarHasAfterwards) {
  Enter({1, 0, 0, 0, 0}, {1, 0, 0, 0, 0});
  Open(kEngine);
  CarPanel::showTabMenu = true;
  auto& panel = *CarPanel::inst;
  Seconds(1);
  std::string before = panel.Value(CarPanel::kPower).text;
  auto& raised = ColorsAndSprites::specColors[2];

  Look(kEngine, 4), Look(kTransmission, 3), Look(kChassis, 2), Look(kTires, 5);
  Seconds(1);
  std::map<CarPanel::Line, std::string> promised;
  for (auto line : {CarPanel::kPower, CarPanel::kTorque, CarPanel::kMaxRpm, CarPanel::kEfficiency,
                    CarPanel::kWeight, CarPanel::kPotential})
    promised[line] = panel.Value(line).text;
  std::string grip = panel.Extra(CarPanel::kGrip).text, speed = panel.Extra(CarPanel::kGear1).text;
  EXPECT_NE(promised[CarPanel::kPower], before);
  EXPECT_EQ(panel.Value(CarPanel::kPower).color, raised);
  EXPECT_EQ(Car().upgrade[kEngine], 1) << "not before it is paid";

  GMS::money = 1000000;
  Dialog().PayNewTuneNow();
  Dialog().AcceptPayNow();
  Seconds(1);
  EXPECT_EQ(Car().upgrade, (Stages{4, 3, 2, 5, 0}));
  for (auto& [line, text] : promised) EXPECT_EQ(panel.Value(line).text, text);
  EXPECT_EQ(panel.Extra(CarPanel::kGrip).text, grip);
  EXPECT_EQ(panel.Extra(CarPanel::kGear1).text, speed);
  EXPECT_NE(panel.Value(CarPanel::kPower).color, raised);
  EXPECT_EQ(Preferences::GetInt("Car1EngineUpgrade"), 4);
}

TEST_F(GarageTest, TheCartShowsTheSpecificationsBeforeAndAfterBuying) {
  const struct {
    const char* what;
    std::function<void()> change;
    size_t rows;  // of results, besides those of the gears
    bool hasGears;
  } cases[] = {
      {"an engine kit", [] { Look(kEngine, 3); }, 2, true},
      {"after tokens bought the stage before", [] { Look(kEngine, 5), Garage().BuyWithToken(); }, 2, true},
      {"a step back", [] { Look(kChassis, 2); }, 1, false},
      {"a final drive", [] { Slide(kTransmission, 3); }, 0, true},
      {"a second try, then another tab",
       [] { Slide(kTransmission, 4), Slide(kTransmission, 2), Open(kTires); }, 0, true},
      {"a nitro ratio", [] { Slide(kNitro, 1.5f); }, 2, false},
      {"kits and tunes", [] { Look(kEngine, 7), Look(kNitro, 3), Slide(kNitro, 2), Slide(kTransmission, 5); },
       4, true}};
  Enter({0, 7, 7, 7, 7}, {0, 7, 7, 7, 7}, {false, true, true, true, true});
  CarPanel::showTabMenu = true;
  GMS::money = GMS::token = 1000000;
  Open(kEngine);

  // The spec panel's figures by the name of their row in the cart.
  auto specifications = [] {
    Seconds(1);
    auto& panel = *CarPanel::inst;
    auto extra = [&](int line) {
      std::string text = panel.Extra(CarPanel::Line(line)).text;
      if (text.empty()) return std::string("0");
      text.erase(text.find_first_of(" )"));
      return text.substr(text.find_first_not_of("(+"));
    };
    std::map<std::string, std::string> figures{{"Potential", panel.Value(CarPanel::kPotential).text},
                                               {"Power", panel.Value(CarPanel::kPower).text},
                                               {"Torque", extra(CarPanel::kNitroPower)},
                                               {"Capacity", extra(CarPanel::kNitroCapacity)}};
    for (int n = 1; n <= 6; ++n) figures["Gear " + std::to_string(n)] = extra(CarPanel::kGear1 + n - 1);
    return figures;
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.what);
    c.change();
    std::map<std::string, std::pair<std::string, std::string>> cart;
    for (int i = 0; auto* row : Find("cartResults").Children()) {
      std::string number = std::to_string(i++), name = Says("resultName" + number);
      if (row->activeInHierarchy())
        cart[name.substr(0, name.find('<'))] = {Says("resultBefore" + number), Says("resultAfter" + number)};
    }
    EXPECT_EQ(cart.size(), c.rows + (c.hasGears ? size_t(CarControleScript::carScript->topGear) : 0));

    const auto stages = Garage().currentUpgrade;
    const auto tune = Garage().currentTune;
    for (int part = 0; part < CarPart::kCount; ++part) Garage().Reset(part);
    auto before = specifications();
    for (int part = 0; part < CarPart::kCount; ++part) Look(part, stages[part]), Slide(part, tune[part]);
    Dialog().PayNewTuneNow();
    Dialog().AcceptPayNow();
    auto after = specifications();
    for (auto& [name, figures] : cart) {
      EXPECT_EQ((name == "Potential" ? "<sprite=potential>" : "") + figures.first, before[name]) << name;
      EXPECT_EQ(figures.second, after[name]) << name;
    }
  }
}

TEST_F(GarageTest, LeavingSettlesOnlyWhatCostsSomething) {
  struct {
    const char* what;
    int browsed, money;
    void (SaveTuneRegularCar::*answer)();
    bool asks, isLeaving;
    int installed, moneyLeft;
  } cases[] = {{"nothing changed", 2, 0, nullptr, false, true, 2, 0},
               {"a step back is free", 1, 0, nullptr, false, true, 2, 0},
               {"stays", 3, 6498, &SaveTuneRegularCar::CloseOnlySaveTune, true, false, 2, 6498},
               {"drops it", 3, 6498, &SaveTuneRegularCar::CancelNewTune, true, true, 2, 6498},
               {"can't pay", 3, 6497, &SaveTuneRegularCar::AcceptPayNow, true, false, 2, 6497},
               {"pays", 3, 6498, &SaveTuneRegularCar::AcceptPayNow, true, true, 3, 0}};
  Enter({2, 0, 0, 0, 0}, {2, 0, 0, 0, 0});
  for (auto& c : cases) {
    SCOPED_TRACE(c.what);
    InstantiatePanel::saveTuneRegularCarsPanel.Hide();
    GMS::loading = Garage().backPressed = false;
    GMS::money = c.money;
    Look(kEngine, c.browsed);
    Garage().GoSaveTuneRegularCars();
    EXPECT_EQ(GMS::openSaveTuneRegularCars, c.asks);
    if (c.answer) (Dialog().*c.answer)();
    EXPECT_EQ(GMS::loading, c.isLeaving);
    EXPECT_EQ(Car().upgrade[kEngine], c.installed);
    EXPECT_EQ(GMS::money, c.moneyLeft);
  }
}

TEST_F(GarageTest, ADoubleTapOnCheckOutOnlyAsks) {
  Enter();
  Open(kEngine);
  for (int part = 0; part < CarPart::kCount; ++part) Look(part, 1);  // The long list puts a button there.
  Seconds(1);
  auto at = engine::Interface::MiddleOf(Find("CheckOut"));
  for (int tap = 0; tap < 2; ++tap)
    for (auto phase : {engine::Touch::kBegan, engine::Touch::kEnded})
      engine::Input::FeedTouch(0, at, phase), Frames(3);
  EXPECT_TRUE(GMS::openSaveTuneRegularCars);
  EXPECT_EQ(GMS::money, 50000);
}

TEST_F(GarageTest, TokensAreOfferedOnlyForAllThatIsInTheCart) {
  Enter({0, 3, 0, 0, 0}, {0, 3, 0, 0, 0});
  Open(kEngine);
  Look(kEngine, 1);
  EXPECT_TRUE(IsShown("BuyWithToken"));
  Look(kTransmission, 2);  // a free change
  EXPECT_FALSE(IsShown("BuyWithToken"));
  Look(kTransmission, 3);
  EXPECT_TRUE(IsShown("BuyWithToken"));
  Open(kTransmission);
  EXPECT_FALSE(IsShown("BuyWithToken")) << "they would buy the open part";
}

TEST_F(GarageTest, ANewNitroKitComesWithAFullTank) {
  Enter();
  Car().nitroX = 1;
  Look(kNitro, 3);
  Dialog().PayNewTuneNow();
  Dialog().AcceptPayNow();
  EXPECT_FLOAT_EQ(Car().nitroX, 6.8f);
  EXPECT_FLOAT_EQ(CarNitro::X, 6.8f);
  EXPECT_FLOAT_EQ(Preferences::GetFloat("Car1NitroX"), 6.8f);
}

TEST_F(GarageTest, AnEmptyCartIsNeverInSight) {
  Enter();
  EXPECT_EQ(Find("GarageTotalCostPanel").rectangle->anchoredPosition.x, GMS::leftPanelPosition.x);
}

TEST_F(GarageTest, TuningCountsFromWhatWasPaidLast) {
  Enter({7, 7, 7, 7, 7}, {7, 7, 7, 7, 7}, {true, true, true, true, false});
  float drive = Car().finalDrive, drag = Car().dragCoefficient;
  struct {
    int part;
    float value;
    bool counts;
  } cases[] = {{kTransmission, drive + 0.07f, true},
               {kTransmission, drive, false},
               {kChassis, drag - 0.05f, true},
               {kChassis, drag, false},
               {kTires, 2, true},
               {kTires, 0, false},
               {kEngine, 3000, true},
               {kEngine, 4200, false},
               {kNitro, 1.5f, false}};
  for (auto& c : cases) {
    Slide(c.part, c.value);
    EXPECT_EQ(SaveTuneRegularCar::tuneCost[c.part] > 1, c.counts) << c.part << " " << c.value;
    EXPECT_EQ(Find<CartPanel>("GarageTotalCostPanel").Covered().y > 0, c.counts);
  }
  Slide(kTransmission, 3), Slide(kTires, 1);
  EXPECT_EQ(CarControleScript::carScript->finalDrive, 3) << "the car follows at once";
  EXPECT_EQ(Car().finalDrive, drive);
  GMS::money = 0;
  Dialog().PayNewTuneNow();
  Dialog().AcceptPayNow();
  EXPECT_EQ(Car().finalDrive, 3);
  EXPECT_EQ(Car().driveWheelType, 1);
  EXPECT_EQ(Car().dragCoefficient, drag);
  EXPECT_EQ(Preferences::GetFloat("Car1FinalDrive"), 3);

  Slide(kTransmission, 5);
  Garage().Default(kTransmission);
  Frames(2);
  EXPECT_FLOAT_EQ(Garage().currentTune[kTransmission], Car().defaultFinalDrive);
  Garage().Reset(kTransmission);
  Frames(2);
  EXPECT_EQ(Garage().currentTune[kTransmission], 3);
}

TEST_F(GarageTest, TheSlidersReachTheFactoryTuneOfEveryCar) {
  Enter();
  for (auto& page : engine::World::FindAll<GaragePartPanel>(true))
    for (int car = 1; page->part != kEngine && car <= kCatalogueCars; ++car) {
      float factory = CarUpgrades::Of(car).DefaultTune()[page->part];
      page->tuneSlider->SetQuietly(factory);
      EXPECT_EQ(page->tuneSlider->value, factory) << "car " << car << ", part " << page->part;
    }
}

TEST_F(GarageTest, TheBackKeyClosesTheTopmostThingAndLeavesLast) {
  using Panels = InstantiatePanel;
  auto back = [] {
    engine::Input::FeedKey("Escape", true), Frame();
    engine::Input::FeedKey("Escape", false), Frame();
  };
  const struct {
    const char* what;
    std::function<void()> open;
    const Popup* popup;
    bool IsOpen() const { return popup ? popup->IsActive() : GMS::cameraCheck; }
  } layers[] = {
      {"photo view", [] { GMS::cameraCheck = true; }, nullptr},
      {"notes", [] { CarPanel::inst->OpenSpecsNotes(); }, &Panels::specsNotesPanel},
      {"standings", [] { Panels::InstantiateStandingsPanel(); }, &Panels::standingsPanel},
      {"refill", [] { Panels::InstantiateRefillPanel(); }, &Panels::refillPanel},
      {"not enough", [] { DontHaveEnoughPanel::Show(InApp::kMoneyPage); }, &Panels::dontHaveEnoughPanel},
      {"store", [] { InApp::Open(InApp::kMoneyPage); }, &Panels::inAppPanel},
      {"message", [] { Panels::InstantiateInformationPanel("Hello", 1); }, &Panels::informationPanel},
      {"reset", [] { Panels::InstantiateResetTutorialConfirmationPanel(); },
       &Panels::resetTutorialConfirmationPanel},
      {"legend", [] { Panels::InstantiateLegendPanel(); }, &Panels::legendPanel},
      {"connection", [] { Panels::InstantiateConnectionPanel(); }, &Panels::connectionPanel}};
  for (auto [car, scene] : {std::pair(1, "GarageStage1"), {0, "CreateCar"}}) {
    SCOPED_TRACE(scene);
    Enter();
    GMS::carSelected = car;
    engine::Scenes::Load(scene);
    Frames(4);
    back();
    EXPECT_FALSE(GMS::loading) << "while the screen fades in";
    Seconds(3);
    for (auto& layer : layers) {
      layer.open();
      Seconds(1);
      back();
      EXPECT_FALSE(layer.IsOpen() || GMS::loading) << layer.what;
      Seconds(1);
    }
    for (auto& layer : layers | std::views::drop(1)) layer.open(), Seconds(1);
    for (auto& layer : layers | std::views::drop(1) | std::views::reverse) {
      EXPECT_TRUE(layer.IsOpen()) << layer.what;
      back();
      EXPECT_FALSE(layer.IsOpen() || GMS::loading) << layer.what << " in the stack";
      Seconds(1);
    }
    back();
    EXPECT_TRUE(GMS::loading);
    Seconds(3);
  }
}

TEST_F(GarageTest, GoldMedalsUnlockTheTuningOfACompletePart) {
  Enter({7, 6, 0, 0, 0}, {7, 7, 0, 0, 0});
  struct {
    int part;
    bool asks, isOffered;
  } cases[] = {{kTransmission, true, false}, {kChassis, false, false}, {kEngine, true, true}};
  for (auto& c : cases) {
    Open(c.part);
    auto shows = [](const char* name) {
      return engine::FindNear(engine::World::FindAll<GaragePartPanel>()[0]->object(), name)
          ->activeInHierarchy();
    };
    EXPECT_EQ(shows("noteText"), c.asks) << c.part;
    EXPECT_EQ(shows("medalPanel"), c.isOffered) << c.part;
    EXPECT_EQ(shows("alreadyInstallText"), !c.isOffered) << c.part;
  }
  GMS::goldMedal = 2;
  Garage().BuyTuneMedal(kEngine);
  EXPECT_FALSE(Car().unlock[kEngine]);
  EXPECT_EQ(InApp::inAppPage, InApp::kMedalPage);
  GMS::goldMedal = 3;
  Garage().BuyTuneMedal(kEngine);
  Frames(4);
  EXPECT_EQ(GMS::goldMedal, 0);
  EXPECT_TRUE(Car().unlock[kEngine]);
  EXPECT_FLOAT_EQ(Car().launchRpmLimiter, 7980) << "all the revs that the car has";
  EXPECT_EQ(SaveTuneRegularCar::tuneOnlyTotalCost, 0);
  EXPECT_EQ(Preferences::GetInt("Car1EngineUnlock"), 1);
  EXPECT_FLOAT_EQ(Preferences::GetFloat("Car1LaunchRpmLimiter"), 7980);

  auto& tuning = *engine::FindNear(engine::World::FindAll<GaragePartPanel>()[0]->object(), "tune");
  EXPECT_FALSE(tuning.Get<engine::CanvasGroup>()->interactable) << "a double tap would hit the slider";
  Seconds(1);
  EXPECT_TRUE(tuning.Get<engine::CanvasGroup>()->interactable);
}

TEST_F(GarageTest, ATabOpensItsPartAndLeadsBack) {
  Enter();
  EXPECT_FALSE(GarageStage::showTabMenu);
  Open(kEngine);
  Open(kChassis);
  EXPECT_EQ(GarageStage::open, (std::array{false, false, true, false, false}));
  Garage().NextMode(), Garage().NextMode(), Garage().NextMode();
  EXPECT_TRUE(GarageStage::open[kEngine]) << "round and round";
  Garage().BackMode();
  EXPECT_TRUE(GarageStage::open[kNitro]);
  Open(kNitro);
  EXPECT_FALSE(GarageStage::showTabMenu);
  Garage().NextMode();
  EXPECT_FALSE(GarageStage::showTabMenu);
}

TEST_F(GarageTest, TheOpenPartStaysAndTheOthersShrink) {
  auto size = [](const char* name) { return Find(name).localScale.x; };
  Enter();
  EXPECT_LT(size("EngineBlock"), 0.5f) << "it is still growing";
  Seconds(1.5f);
  Open(kEngine);
  Seconds(0.7f);
  EXPECT_NEAR(size("EngineBlock"), 1, 0.01f);
  EXPECT_TRUE(size("Mags") > 0.1f && size("Mags") < 0.9f);
  for (bool isAll : {true, false}) {
    Find<engine::Button>("ShowAll").clicked.Raise();
    Seconds(1.5f);
    EXPECT_NEAR(size("Mags"), isAll, 0.05f);
  }
  Open(kEngine);
  Seconds(1.5f);
  EXPECT_NEAR(size("Mags"), 1, 0.01f);
}

TEST_F(GarageTest, TheXRayBeginsAnewOnEachPage) {
  Enter();
  for (auto [scene, car] : {std::pair("GarageStage1", 1), {"CreateCar", 0}}) {
    GMS::carSelected = car;
    engine::Scenes::Load(scene);
    Seconds(1);
    for (auto* page : {"TransmissionMainSelectionPanel", "NitroMainSelectionPanel"}) {
      Find<engine::Button>("XRay").clicked.Raise();
      EXPECT_EQ(Find<engine::MeshRenderer>("CrankAssembly").materials[0]->shader, "xray:GHOST") << scene;
      Find<engine::Button>(page).clicked.Raise();
      Frames(3);
    }
  }
}

TEST_F(GarageTest, PricesFollowTheDifficulty) {
  Enter();
  Open(kEngine);
  Look(kEngine, 1);
  int before = GMS::upgradeCost[kEngine];
  GMS::gameDifficultySetting *= 2;
  Frames(3);
  EXPECT_GT(GMS::upgradeCost[kEngine], before);
  EXPECT_TRUE(Find<Text>("CheckOut").text.ends_with(GMS::CurrencyFormat(GMS::upgradeCost[kEngine])));
}

TEST_F(GarageTest, AKitIsCreditedOnlyWithItsOwnGain) {
  auto gain = [] {
    auto& page = engine::World::FindAll<GaragePartPanel>()[0]->object();
    return engine::FindNear(page, "gain0")->Get<Text>()->text;
  };
  Enter({}, {}, {false, false, false, true, false});
  GMS::kph = true;
  GMS::RefreshConversion();
  Open(kNitro);
  Look(kEngine, 7), Look(kNitro, 1);
  EXPECT_EQ(gain(), "+8.2");

  GMS::kph = false;
  Frames(3);
  EXPECT_EQ(gain(), "+6.1") << "the page follows the units";

  Slide(kTires, 2);  // Four driven wheels cost more than the kit gains.
  Open(kTransmission);
  Look(kTransmission, 1);
  EXPECT_EQ(gain(), "+1");
}

TEST_F(GarageTest, ATraceBesideTheInstalledTuneIsNoChange) {
  Enter({7, 7, 7, 7, 7}, {7, 7, 7, 7, 7}, {true, true, true, true, true});
  for (int part : {kTransmission, kChassis, kNitro}) Slide(part, Garage().currentTune[part] + 0.003f);
  Seconds(0.5f);
  EXPECT_EQ(CarPanel::numberOfTextPlaying, 0);
}

TEST_F(GarageTest, ChangedValuesStandOut) {
  auto& colors = ColorsAndSprites::specColors;
  struct {
    float value, before;
    bool emphasise;
    int color;
  } cases[] = {{2, 1, false, 2}, {1, 2, true, 3}, {1, 1, false, 0}, {1, 1, true, 1}};
  for (auto& c : cases)
    EXPECT_EQ(CarPanel::CreateCarTextColor(c.value, c.before, c.emphasise), colors[c.color]);
  EXPECT_EQ(CarPanel::ChangeColor(CarPanel::kWeight, 2, 1), colors[3]) << "less is better";

  Enter({1, 0, 0, 0, 0}, {1, 0, 0, 0, 0});
  for (auto [stage, color] : {std::pair{2, 2}, {0, 3}}) {
    Look(kEngine, stage);
    EXPECT_EQ(Find<Text>("resultAfter0").color, colors[color]) << "in the cart too, stage " << stage;
  }
  Look(kEngine, 1);
  CarPanel::showTabMenu = true;
  Open(kTires);
  Look(kTires, 1);
  Seconds(0.5f);
  EXPECT_EQ(CarPanel::numberOfTextPlaying, 1) << "grip";
  Seconds(0.2f);
  EXPECT_GT(Find("gripExtra").localScale.y, 1) << "it pulses";
  EXPECT_EQ(Find("powerValue").localScale.y, 1);
  Look(kEngine, 2);
  Seconds(0.5f);
  EXPECT_EQ(CarPanel::numberOfTextPlaying, 6) << "potential, power, torque, rpm, the nitro's torque";
}
}  // namespace
