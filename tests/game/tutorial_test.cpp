#include <gtest/gtest.h>

#include "engine/core/clock.h"
#include "engine/ui/widgets.h"
#include "game/bodyshop/body_shop.h"
#include "game/builder/build_value.h"
#include "game/car/car_controle_script.h"
#include "game/car/car_nitro.h"
#include "game/career/main_menu.h"
#include "game/garage/save_tune_regular_car.h"
#include "game/hub/player_home.h"
#include "game/hub/settings_panel.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/hub/sub_selection_panel.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/presentation/cameras/camera_target.h"
#include "game/race/hud/start_cluster.h"
#include "game/race/race.h"
#include "game/race/results/results_screen.h"
#include "game/race/results/results_tab_menu.h"
#include "game/records/car_logos.h"
#include "game/records/car_upgrades.h"
#include "game/state/gms.h"
#include "game/tutorial/scenario_helper.h"
#include "game/tutorial/scenario_mecano.h"
#include "game/tutorial/tips_and_hints_panel.h"
#include "game/tutorial/tutorial_body_shop_panel.h"
#include "game/tutorial/tutorial_garage_panel.h"
#include "game/tutorial/tutorial_home_panel.h"
#include "game/tutorial/tutorial_main_menu_panel.h"
#include "game/tutorial/tutorial_race_panel.h"
#include "game/tutorial/tutorial_tune_panel.h"
#include "platform/device.h"
#include "platform/notifications.h"
#include "tests/support/world.h"

using namespace game;
using engine::Input, engine::Interface, engine::Preferences, engine::Text, engine::Touch, engine::Vec2;

namespace {
struct TutorialTest : WorldTest {
  // As after a first start, but straight in that scene.
  static void Start(const std::string& scene) {
    for (auto* key : {"HelperScenario0Done", "HelperScenario1Done", "ScenarioMecanoIntroductionDone",
                      "ScenarioMecanoIntroTestDrive", "TutorialHomeNumber", "TutorialRaceObligatedPart"})
      if (!Preferences::HasKey(key)) Preferences::SetInt(key, 0);
    for (auto* key : {"TutorialHome", "TutorialMainMenu", "TutorialRace", "TutorialTune", "TutorialGarage",
                      "TutorialBodyshop"})
      if (!Preferences::HasKey(key)) Preferences::SetInt(key, 1);
    if (!Preferences::HasKey("TutorialMainMenuNumber")) Preferences::SetInt("TutorialMainMenuNumber", -1);
    engine::Scenes::Start(scene);
    Seconds(1.1f);
    if (scene == "PlayerHome") CameraTarget::inst->EndIntro();
    Seconds(1);
  }
  static bool CanTouch(const std::string& name) { return Interface::WhyUntouchable(Find(name)).empty(); }
  static void Tap(const std::string& name) {
    ASSERT_EQ(Interface::WhyUntouchable(Find(name)), "") << name;
    Vec2 at = Interface::MiddleOf(Find(name));
    Input::FeedTouch(0, at, Touch::kBegan);
    Frame();
    Input::FeedTouch(0, at, Touch::kEnded);
    Seconds(1);
  }
  static void Drag(Vec2 from, Vec2 by) {
    for (int i = 0; i <= 4; ++i) {
      Input::FeedTouch(0, from + by * (float(i) / 4),
                       i == 0  ? Touch::kBegan
                       : i < 4 ? Touch::kMoved
                               : Touch::kEnded);
      Frame();
    }
    Frames(3);
  }
  static void Press(const std::string& key) {
    for (bool isDown : {true, false}) {
      Input::FeedKey(key, isDown);
      Frame();
    }
  }
  static void Arrive(const std::string& scene) {
    engine::Scenes::Load(scene);
    Seconds(1.1f);
    if (scene == "PlayerHome") CameraTarget::inst->EndIntro();
    Seconds(1);
  }
  static bool IsSpeaking() { return Panels::scenarioMecanoPanel.IsActive(); }
  using Panels = InstantiatePanel;
};

// ---------------------------------------------------------------- no dead ends

// Somebody who tries everything else before he follows a hint.
struct FidgetTest : TutorialTest {
  std::vector<std::string> followed;  // The texts of the hints, in order.

  static engine::Ref<TutorialPanel> Pointing() {
    for (auto& panel : engine::World::FindAll<TutorialPanel>())
      if (panel->inPosition && panel->IsPointing()) return panel;
    return nullptr;
  }
  static void PageKeys() {
    for (auto* key : {"PageDown", "PageUp", "PageUp"}) Press(key);
  }

  void Fidget(TutorialPanel& panel) {
    auto control = panel.HintedControl();
    auto text = engine::FindNear(panel.object(), "hintText")->Get<Text>()->key;
    SCOPED_TRACE(text);
    auto ring = engine::FindNear(panel.object(), "circleAnimationImage")->rectangle->OnCanvas();
    Vec2 outside = glm::max(-ring.min, ring.max - engine::Canvas::kSize);
    EXPECT_LT(std::max(outside.x, outside.y), 1) << "the ring leaves the screen";
    if (followed.empty() || followed.back() != text) {
      followed.push_back(text);
      PageKeys();
      Press("Escape");
      if (GMS::quitGame) Seconds(0.5f), Press("Escape"), Seconds(1.5f);
      // Upwards comes last, as it is what a hint on a list asks for.
      for (Vec2 by : {Vec2(0, 300), Vec2(700, 0), Vec2(-700, 0), Vec2(0, -300)}) {
        Vec2 before = Interface::MiddleOf(*control);
        Drag(before, by);
        if (panel.HintedControl() != control) return;
        float moved = glm::length(Interface::MiddleOf(*control) - before);
        ASSERT_FALSE(control->GetInParents<engine::ScrollView>() && moved > 40)
            << control->name << " was scrolled away";
      }
    }
    if (control->name == "AcceleratorPedalButton") return StartCluster::inst->Accelerate();
    if (auto list = control->Get<engine::ScrollView>()) return Drag(Interface::MiddleOf(*control), {0, -300});
    // The middle of a group of buttons may be a gap between them.
    auto button = control->GetInChildren<engine::Button>(false);
    Drag(Interface::MiddleOf(button ? button->object() : *control), {0, 0});
  }

  void Walk(const std::function<bool()>& isOver) {
    for (int turn = 0; turn < 600 && !isOver() && !HasFatalFailure(); ++turn) {
      if (Panels::scenarioHelperPanel.IsActive() || IsSpeaking()) {
        PageKeys();
        Drag({640, 60}, {0, 0});
      } else if (auto panel = Pointing()) {
        Fidget(*panel);
      }
      Seconds(0.1f);
    }
    ASSERT_TRUE(isOver()) << "stuck after " << testing::PrintToString(followed);
  }
};

// A career won to the end, with cars that already have what the lessons teach.
void HasItAll(const CarLook& tried) {
  GMS::stage = 8;
  std::ranges::fill(GMS::bossDefeated, true);
  CreateCar::Multipliers();
  for (int value : {Build::kPeakTorque, Build::kMaxRpm, Build::kEndTorque, Build::kGrip})
    BuildValue::Of(value).field.Set(BuildValue::Of(value).Most());
  BuildValue::Of(Build::kMass).field.Set(BuildValue::Of(Build::kMass).Least());
  CreateCar::SaveChanges();
  static_cast<CarLook&>(CarLogos::Of(1)) = tried;
  CarUpgrades::Of(1).upgrade.fill(GMS::maxCarStage);
  CarUpgrades::Of(1).topUpgrade.fill(GMS::maxCarStage);
  GMS::bronzeMedal = 1000;
  TutorialHomePanel::tutorialIsOn = false;  // The settings offer to restart tutorials that are over.
}

TEST_F(FidgetTest, EveryLessonCanBeFinished) {
  CarLook tried;  // in the body shop
  const struct {
    const char* scene;  // Null: the lesson before leads there.
    int car;
    std::function<bool()> isOver;
    size_t hints, hintsAgain;
  } lessons[] = {
      {nullptr, 0, [] { return TutorialHomePanel::number == TutorialHomePanel::kFirstStepsDone; }, 2, 2},
      {nullptr, 0, [] { return !TutorialMainMenuPanel::tutorialIsOn; }, 3, 3},
      {nullptr, 0, [] { return TutorialRacePanel::obligatedPartDone; }, 6, 6},
      {"CreateCar", 0, [] { return !TutorialTunePanel::tutorialIsOn; }, 9, 9},
      {"GarageStage1", 1, [] { return !TutorialGaragePanel::tutorialIsOn; }, 3, 0},
      {"BodyShop", 1,
       [&] {
         if (TutorialBodyShopPanel::number == TutorialBodyShopPanel::kPay) tried = BodyShop::shown;
         return !TutorialBodyShopPanel::tutorialIsOn;
       },
       10, 9},
      {"PlayerHome", 1, [] { return PlayerHome::redeemFirstTime; }, 2, 2}};
  Start("PlayerHome");
  for (bool again : {false, true}) {
    SCOPED_TRACE(again ? "with everything, after a reset" : "new");
    if (again) {
      while (GMS::loading) Frame();
      HasItAll(tried);
      Arrive("PlayerHome");
      Tap("SpecsMainPanel");
      Tap("SettingsTab");
      SettingsPanel::inst->ResetTutorials();
    }
    MainMenu::garageFirstTime = MainMenu::bodyshopFirstTime = MainMenu::testDriveFirstTime = true;
    for (auto& [scene, car, isOver, hints, hintsAgain] : lessons) {
      if (scene) {
        while (GMS::loading) Frame();
        GMS::carSelected = car;
        Arrive(scene);
      }
      followed.clear();
      ASSERT_NO_FATAL_FAILURE(Walk(isOver));
      EXPECT_EQ(followed.size(), again ? hintsAgain : hints) << testing::PrintToString(followed);
    }
    EXPECT_EQ(TutorialBodyShopPanel::number, 11);
  }
}

TEST_F(TutorialTest, ABackdropGoesWhenItsControlIsOutOfReach) {
  Start("PlayerHome");
  Tap("ScenarioSkip");
  EXPECT_FALSE(CanTouch("NextCar"));
  Find("GetInButton").SetActive(false);
  Seconds(2);
  EXPECT_TRUE(CanTouch("NextCar"));
  Find("GetInButton").SetActive(true);
  Frames(2);
  EXPECT_FALSE(CanTouch("NextCar"));
}

// ---------------------------------------------------------------- dialogs

TEST_F(TutorialTest, TheManagerIsHeardToTheEndBeforeItCounts) {
  Start("PlayerHome");
  EXPECT_EQ(Says("scenarioTouchText"), "1/7");
  for (int page = 2; page <= 7; ++page) {
    Tap("ScenarioTouch");  // anywhere
    EXPECT_EQ(Says("scenarioTouchText"), std::to_string(page) + "/7");
    if (page == 2) {
      EXPECT_NE(Says("scenarioText").find("<color=accent>Lorrah</color>"), std::string::npos);
    }
  }
  Arrive("PlayerHome");  // left too early
  EXPECT_EQ(Says("scenarioTouchText"), "1/7");
  Tap("ScenarioSkip");
  EXPECT_FALSE(Panels::scenarioHelperPanel.IsActive());
  EXPECT_TRUE(CanTouch("GetInButton"));
  for (auto* other : {"ContinueMainSelectionPanel", "GarageMainSelectionPanel", "NextCar", "SpecsMainPanel"})
    EXPECT_FALSE(CanTouch(other)) << other;
  Tap("GetInButton");
  EXPECT_EQ(GMS::carSelected, 0);
  EXPECT_TRUE(CanTouch("ContinueMainSelectionPanel"));
  EXPECT_FALSE(CanTouch("GarageMainSelectionPanel"));
  EXPECT_EQ(Preferences::GetInt("HelperScenario0Done"), 0) << "nothing is stored before the race is chosen";
}

TEST_F(TutorialTest, TheMechanicIntroducesHimselfOnce) {
  struct {
    const char *scene, *pages;
  } cases[] = {{"CreateCar", "1/7"}, {"GarageStage1", "1/2"}, {"BodyShop", "1/4"}};
  Preferences::SetInt("CarSelected", 1);
  bool isKnown = false;
  for (auto [scene, pages] : cases) {
    SCOPED_TRACE(scene);
    isKnown ? engine::Scenes::Load(scene) : Start(scene);
    Seconds(2.1f);
    if (!std::exchange(isKnown, true)) {
      EXPECT_EQ(Says("scenarioTouchText"), "1/1");
      EXPECT_TRUE(IsShown("scenarioTouchText"));
      Tap("ScenarioAccept");
    }
    EXPECT_TRUE(IsSpeaking());
    EXPECT_EQ(Says("scenarioTouchText"), pages);
  }
  EXPECT_EQ(Preferences::GetInt("ScenarioMecanoIntroductionDone"), 1);
}

TEST_F(TutorialTest, TipsGoRound) {
  TipsAndHintsPanel::tipNumber = 70;
  Start("PlayerHome");
  Tap("ScenarioSkip");
  Panels::InstantiateTipsAndHintsPanel();
  Seconds(0.5f);
  EXPECT_EQ(Says("tipsCountText"), "70 / 70");
  Tap("NextTips");
  EXPECT_EQ(Says("tipsCountText"), "0 / 70");
  Tap("BackTips");
  Tap("BackTips");
  EXPECT_EQ(Says("tipsCountText"), "69 / 70");
}

// ---------------------------------------------------------------- the hub

TEST_F(TutorialTest, TheHubHasOneHintAVisitUntilItIsClosed) {
  Preferences::SetInt("HelperScenario0Done", 1);
  Preferences::SetInt("TutorialHomeNumber", TutorialHomePanel::kFirstStepsDone);
  Preferences::SetInt("RedeemFirstTime", 1);  // its hint leads
  Preferences::SetInt("CarSelected", 1);
  Start("PlayerHome");
  const char* flags[] = {"GarageFirstTime", "BodyShopFirstTime", "TestDriveFirstTime", "ChangeNameFirstTime",
                         "CarSpecFirstTime"};
  for (auto* flag : flags) {
    SCOPED_TRACE(flag);
    EXPECT_TRUE(TutorialHomePanel::inst->IsPointing());
    EXPECT_TRUE(CanTouch("ContinueMainSelectionPanel")) << "nobody has to follow it";
    EXPECT_EQ(Preferences::GetInt(flag), 0);
    Tap("closeButton");
    EXPECT_EQ(Preferences::GetInt(flag), 1);
    EXPECT_FALSE(TutorialHomePanel::inst->IsPointing());
    Arrive("PlayerHome");
  }
}

TEST_F(TutorialTest, ASuggestionDoesNotDarkenTheCarsOnOffer) {
  Preferences::SetInt("HelperScenario0Done", 1);
  Preferences::SetInt("TutorialHomeNumber", TutorialHomePanel::kFirstStepsDone);
  Preferences::SetInt("GarageFirstTime", 1);
  Preferences::SetInt("CarSelected", 1);
  Preferences::SetInt("Money", 100000);
  Start("PlayerHome");
  EXPECT_TRUE(TutorialHomePanel::inst->IsPointing());
  Tap("NextCar");
  EXPECT_FALSE(TutorialHomePanel::inst->IsPointing());
  Tap("moneyCarPanel");
  EXPECT_EQ(GMS::carSelected, 2);
  EXPECT_FALSE(TutorialHomePanel::inst->IsPointing()) << "nor the new car";
  Arrive("PlayerHome");
  EXPECT_TRUE(TutorialHomePanel::inst->IsPointing()) << "nobody has followed it yet";
}

TEST_F(TutorialTest, NoHintShowsWhatThePlayerFoundBeforeTheGameWasKilled) {
  Preferences::SetInt("HelperScenario0Done", 1);
  Preferences::SetInt("TutorialHomeNumber", TutorialHomePanel::kFirstStepsDone);
  Preferences::SetInt("CarSelected", 1);
  Start("PlayerHome");
  EXPECT_EQ(Preferences::GetInt("CarSpecFirstTime"), 0);
  Tap("SpecsMainPanel");
  EXPECT_EQ(Preferences::GetInt("CarSpecFirstTime"), 1);
}

TEST_F(TutorialTest, RequestedPopupsWaitForAHintOfTheHub) {
  struct Push : platform::Notifications {
    std::string tags;
    std::string SetPushTag(const std::string& key, const std::string& value) override {
      tags += key + "=" + value;
      return "no service";  // The lesson goes on all the same.
    }
  };
  static Push push;
  platform::Notifications::Use(&push);
  Preferences::SetInt("HelperScenario0Done", 1);
  Preferences::SetInt("TutorialHomeNumber", TutorialHomePanel::kFirstStepsDone);
  Start("PlayerHome");
  GMS::openUpdate = true;
  Seconds(3);
  EXPECT_FALSE(Panels::updatePanel.IsActive());
  GMS::internetConnection = GMS::notificationOn = true;
  Tap("closeButton");
  EXPECT_TRUE(push.tags.ends_with("Tutorial=true"));
  Seconds(1.5f);
  EXPECT_TRUE(Panels::updatePanel.IsActive());
}

// ---------------------------------------------------------------- the map

TEST_F(TutorialTest, TheMapsRaceWaitsForItsHint) {
  Start("MainMenu");
  Tap("ScenarioSkip");
  Drag(Interface::MiddleOf(Find("Zone1Marker")), {0, 0});
  Seconds(0.7f);
  ASSERT_EQ(TutorialMainMenuPanel::number, TutorialMainMenuPanel::kRace);
  MainMenu::inst->Enter("Races");
  EXPECT_FALSE(TutorialMainMenuPanel::inst->IsPointing() || MainMenu::aPanelIsActive());
  Seconds(1);
  Tap("Zone1Races");
  EXPECT_TRUE(MainMenu::menuRace);
}

TEST_F(TutorialTest, TheMapsHintStandsAtItsZoneAsSoonAsTheDialogIsClosed) {
  Start("MainMenu");
  Seconds(2);
  Vec2 skip = Interface::MiddleOf(Find("ScenarioSkip"));
  Input::FeedTouch(0, skip, Touch::kBegan);
  Frame();
  Input::FeedTouch(0, skip, Touch::kEnded);
  do Frame();
  while (!TutorialMainMenuPanel::inst || !TutorialMainMenuPanel::inst->IsPointing());
  auto ring = [] { return Find("circleAnimationImage").rectangle->anchoredPosition; };
  Vec2 first = ring();
  Seconds(0.2f);
  EXPECT_LT(glm::distance(ring(), first), 10);
}

// ---------------------------------------------------------------- the race

struct FirstRaceTest : TutorialTest {
  FirstRaceTest() {
    Start("Race1");
    CameraRace::isAnimationFinish = true;
    Seconds(1);
  }
  static CarControleScript& Car() { return *CarControleScript::carScript; }
  static bool IsFrozen() { return GMS::pause && engine::Clock::timeScale == 0; }
  static void UntilFrozen() {
    for (int i = 0; i < 60 * 20 && !IsFrozen(); ++i) Frame();
    ASSERT_TRUE(IsFrozen());
    Frame();
    if (TutorialRacePanel::number == TutorialRacePanel::kLaunch) {
      StartCluster::inst->GearUp();
      EXPECT_TRUE(IsFrozen()) << "the hint is still on its way";
    }
    Seconds(0.5f);
  }
};

TEST_F(FirstRaceTest, ItWaitsForWhatTheHintAsks) {
  auto& cluster = *StartCluster::inst;
  EXPECT_TRUE(TutorialRacePanel::inst->IsPointing());
  cluster.Accelerate();
  Seconds(2);
  cluster.GearUp();
  EXPECT_EQ(Car().gear, 1) << "not before green";
  using Panel = TutorialRacePanel;
  for (int step :
       {Panel::kLaunch, Panel::kFirstShift, Panel::kNitro, Panel::kSecondShift, Panel::kThirdShift}) {
    SCOPED_TRACE(step);
    UntilFrozen();
    EXPECT_EQ(Panel::number, step);
    bool isNitro = step == Panel::kNitro;
    EXPECT_EQ(CanTouch("GearUpButton"), !isNitro);
    EXPECT_EQ(CanTouch("NitroClusterPanel"), isNitro);
    int gear = Car().gear;
    cluster.GearDown();
    if (isNitro) cluster.GearUp();
    EXPECT_EQ(Car().gear, gear);
    isNitro ? cluster.Nitro() : cluster.GearUp();
    EXPECT_FALSE(IsFrozen());
    EXPECT_EQ(Car().gear, gear + !isNitro);
    Frame();
  }
}

TEST_F(FirstRaceTest, TheKeyShiftsBeforeItsHintHasCome) {
  auto& cluster = *StartCluster::inst;
  cluster.Accelerate();
  cluster.GearUpByKey();
  EXPECT_EQ(Car().gear, 1) << "not before green";
  for (int i = 0; i < 60 * 20 && !IsFrozen(); ++i) Frame();
  cluster.GearUpByKey();
  EXPECT_EQ(Car().gear, 2);
  Seconds(0.5f);
  EXPECT_FALSE(IsFrozen());
  cluster.GearUp();
  EXPECT_EQ(Car().gear, 2) << "the button waits for its hint";
  cluster.GearUpByKey();
  EXPECT_EQ(Car().gear, 3);
  UntilFrozen();
  EXPECT_EQ(TutorialRacePanel::number, TutorialRacePanel::kNitro);
  cluster.GearUpByKey();
  EXPECT_EQ(Car().gear, 3) << "it is the nitro's turn";
}

TEST_F(FirstRaceTest, HintsNameTheKeysWhereNobodyCanTouch) {
  struct Phone : platform::Device {
    bool HasTouchScreen() const override { return true; }
  } phone;
  auto& shown = Find<Text>("hintText").text;
  EXPECT_NE(shown.find("Pedal (Up) on"), shown.npos) << shown;
  platform::Device::Use(&phone);
  TutorialRacePanel::inst->RefreshTraduction();
  platform::Device::Use(nullptr);
  EXPECT_NE(shown.find("Pedal on"), shown.npos) << shown;
}

TEST_F(FirstRaceTest, AnEmptyBottleDoesNotHoldItUp) {
  auto& cluster = *StartCluster::inst;
  cluster.Accelerate();
  for (int shift = 0; shift < 2; ++shift) {
    UntilFrozen();
    cluster.GearUp();
    Frame();
  }
  CarNitro::X = 0;
  UntilFrozen();
  Tap("NitroClusterPanel");
  EXPECT_EQ(TutorialRacePanel::number, TutorialRacePanel::kSecondShift);
}

TEST_F(FirstRaceTest, WhoFiresTheNitroByHimselfIsNotToldTo) {
  auto& cluster = *StartCluster::inst;
  cluster.Accelerate();
  UntilFrozen();
  cluster.GearUp();
  UntilFrozen();
  cluster.GearUp();
  cluster.Nitro();
  UntilFrozen();
  EXPECT_EQ(TutorialRacePanel::number, TutorialRacePanel::kSecondShift);
  EXPECT_TRUE(CarNitro::nitroOn);
}

TEST_F(FirstRaceTest, WhoNeverShiftsIsDoneWithItAllTheSame) {
  StartCluster::inst->Accelerate();
  UntilFrozen();
  StartCluster::inst->GearUp();
  Car().SetEnabled(false);  // never reaches the point to shift
  Car().object().SetPosition({0, 0, 500});
  Car().carFinish = true;
  Race::resultsPanelOn = GMS::canCheckForResult = true;
  Seconds(1);
  EXPECT_EQ(TutorialRacePanel::number, TutorialRacePanel::kNext);
  ResultsTabMenu::inst->ResultsNext();
  EXPECT_TRUE(TutorialRacePanel::obligatedPartDone);
  EXPECT_EQ(Preferences::GetInt("TutorialRaceNumber"), TutorialRacePanel::kMore);
  for (int i = 0; i < 1200 && engine::Scenes::Current() == "Race1"; ++i) Frame();
  EXPECT_EQ(engine::Scenes::Current(), "PlayerHome");
}

TEST_F(FirstRaceTest, ALostOneCanBeTriedAgainBesideTheHint) {
  StartCluster::inst->Accelerate();
  UntilFrozen();
  StartCluster::inst->GearUp();
  Car().SetEnabled(false);
  Race::resultsPanelOn = GMS::canCheckForResult = game::ResultsScreen::skip = true;
  ResultsTabMenu::inst->RefreshRetryTab();
  Seconds(2);
  ASSERT_TRUE(TutorialRacePanel::inst->inPosition);
  EXPECT_LT(Find("RetryButton").rectangle->OnCanvas().max.x, Find("hintPanel").rectangle->OnCanvas().min.x);
}

TEST_F(TutorialTest, LaterRacesShowBoostCameraAndDetailsOnce) {
  Preferences::SetInt("TutorialRaceObligatedPart", 1);
  Preferences::SetInt("TutorialRaceNumber", TutorialRacePanel::kMore);
  Start("Race1");
  auto hinted = [] { return TutorialRacePanel::inst->IsPointing() ? Find<Text>("hintText").key : ""; };
  EXPECT_EQ(hinted(), "TutorialRaceHint4Text");
  CameraRace::isAnimationFinish = true;
  Seconds(1);
  EXPECT_EQ(Preferences::GetInt("TutorialRaceBoostFirstTime"), 1);
  StartCluster::inst->Accelerate();
  while (!Race::canShift || !Race::christmasEnded) Frame();
  EXPECT_EQ(hinted(), "") << "the start's banners stand in its place";
  StartCluster::inst->GearUp();
  Seconds(3);
  EXPECT_EQ(hinted(), "TutorialRaceHint5Text") << "it stays while racing";
  EXPECT_EQ(Preferences::GetInt("TutorialRaceCameraFirstTime"), 0);
  Race::resultsPanelOn = true;
  Frames(2);
  EXPECT_EQ(Preferences::GetInt("TutorialRaceCameraFirstTime"), 1);
  InstantiatePanel::InstantiateResultsPanel(engine::Object::FindByName("CanvasResults"));
  GMS::canCheckForResult = true;
  Seconds(2);
  EXPECT_EQ(Find<Text>("hintText").key, "TutorialRaceHint7Text");
  TutorialRacePanel::inst->AcceptButton();
  EXPECT_EQ(Preferences::GetInt("TutorialRace"), 0);
}

TEST_F(TutorialTest, FollowingTheCameraHintShowsHowToLookAround) {
  Preferences::SetInt("TutorialRaceObligatedPart", 1);
  Preferences::SetInt("TutorialRaceNumber", TutorialRacePanel::kMore);
  Start("Race1");
  for (int i = 0; i < 1200 && !CameraRace::isAnimationFinish; ++i) Frame();
  Seconds(2);
  Tap("CameraButton");
  EXPECT_FALSE(TutorialRacePanel::inst->IsPointing());
  EXPECT_TRUE(IsShown("scrollHint"));
  Drag({640, 250}, {100, 0});
  EXPECT_FALSE(IsShown("scrollHint"));
}

// ---------------------------------------------------------------- the workshops

TEST_F(TutorialTest, TheMechanicExplainsTheTestDriveOnce) {
  Preferences::SetInt("ScenarioMecanoIntroductionDone", 1);
  Start("TestDrive");
  CameraRace::isAnimationFinish = true;
  Seconds(1);
  EXPECT_EQ(Says("scenarioTouchText"), "1/5");
  Tap("ScenarioSkip");
  EXPECT_EQ(Preferences::GetInt("ScenarioMecanoIntroTestDrive"), 1);
}

TEST_F(FidgetTest, AResetRightAfterALessonLeavesTheScreenUsable) {
  Preferences::SetInt("TutorialHome", 0);
  Start("CreateCar");
  CreateCar::carMass = 1030;  // from an earlier visit, not installed
  Walk([] { return !TutorialTunePanel::tutorialIsOn && !GMS::openMecanoScenario; });
  EXPECT_EQ(CreateCar::carMass, 1030) << "only the lesson's own changes are taken back";
  TutorialBodyShopPanel::number = TutorialBodyShopPanel::kDone;
  Seconds(1.5f);
  Tap("SettingsTab");
  SettingsPanel::inst->ResetTutorialConfirmation();
  Seconds(0.5f);
  Tap("ResetTutorialConfirmationPanelAccept");
  EXPECT_EQ(Preferences::GetInt("TutorialTune"), 1);
  EXPECT_EQ(TutorialTunePanel::number, 0);
  EXPECT_EQ(TutorialBodyShopPanel::number, 0);
  Seconds(1);
  Tap("ChassisMainSelectionPanel");
  EXPECT_TRUE(CanTouch("CarWeightPlusButton"));
}

TEST_F(TutorialTest, TheGarageShowsThePartThatCanGetBetter) {
  const char* tabs[] = {"EngineMainSelectionPanel", "TransmissionMainSelectionPanel",
                        "ChassisMainSelectionPanel", "WheelsMainSelectionPanel", "NitroMainSelectionPanel"};
  const char* next[] = {"EngineNextButtonText", "TransmissionNextButtonText", "ChassisNextButtonText",
                        "TireNextButtonText", "NitroNextButtonText"};
  Preferences::SetInt("CarSelected", 1);
  Preferences::SetInt("ScenarioMecanoIntroductionDone", 1);
  Start("GarageStage1");
  for (int part = 0; part < CarPart::kCount; ++part) {
    SCOPED_TRACE(part);
    Tap("ScenarioSkip");
    for (int other = 0; other < CarPart::kCount; ++other) EXPECT_EQ(CanTouch(tabs[other]), other == part);
    Tap(tabs[part]);
    Tap(next[part]);
    int money = GMS::money;
    Tap("CheckOutButtonForTutorial");
    EXPECT_FALSE(GarageStage::isChangingAnUpgrade) << "the kit is taken out again";
    EXPECT_EQ(GMS::money, money);
    EXPECT_EQ(CarUpgrades::Of(1).topUpgrade[part], 0);
    EXPECT_EQ(Preferences::GetInt("TutorialGarage"), 0);
    Tap("ScenarioAccept");
    EXPECT_FALSE(GMS::aTutorialIsOn);

    CarUpgrades::Of(1).topUpgrade[part] = GMS::maxCarStage;
    TutorialGaragePanel::tutorialIsOn = true;
    engine::Scenes::Load("GarageStage1");
    Seconds(2.1f);
  }
  EXPECT_EQ(Says("scenarioTouchText"), "1/1") << "nothing left to do";
  Tap("ScenarioAccept");
  EXPECT_FALSE(TutorialGaragePanel::tutorialIsOn);
  EXPECT_FALSE(Panels::garageTutorialPanel.IsActive());
}

TEST_F(TutorialTest, BetweenALessonAndItsDialogsTheScreenDoesNotFlash) {
  Preferences::SetInt("CarSelected", 1);
  Preferences::SetInt("ScenarioMecanoIntroductionDone", 1);
  Start("GarageStage1");
  auto light = [] {
    auto& dim = Find("BlackScreen");
    auto& backdrop = Find("blackScreen");
    float left = dim.activeInHierarchy() ? 1 - dim.Get<engine::Image>()->color.a : 1;
    if (!backdrop.activeInHierarchy()) return left;
    return left * (1 - backdrop.Get<engine::Image>()->color.a * backdrop.Get<engine::CanvasGroup>()->alpha);
  };
  auto staysDim = [&] {
    for (int frame = 0; frame < 60; ++frame) {
      Frame();
      ASSERT_GT(light(), 0.17f) << frame;
      ASSERT_LT(light(), 0.5f) << frame;
    }
  };
  Panels::scenarioMecanoPanel.Get()->Get<ScenarioMecano>()->Skip();
  staysDim();
  Tap("EngineMainSelectionPanel");
  Tap("nextStageButton");
  TutorialGaragePanel::inst->AcceptButton();
  staysDim();
  EXPECT_TRUE(IsSpeaking());
}

TEST_F(TutorialTest, AHintSurroundsItsControlFromTheFirstFrame) {
  Preferences::SetInt("CarSelected", 1);
  Preferences::SetInt("ScenarioMecanoIntroductionDone", 1);
  Start("BodyShop");
  for (auto* name : {"ScenarioSkip", "PaintMainSelectionPanel", "PrimaryColorPreset5"}) Tap(name);
  Seconds(1);
  Tap("ScenarioAccept");
  auto& lesson = *TutorialBodyShopPanel::inst;
  WorldTest::Tap(Interface::MiddleOf(Find("DecalMainSelectionPanel")));
  ASSERT_TRUE(lesson.IsPointing());
  ASSERT_EQ(lesson.HintedControl()->name, "CompleteButton");
  Vec2 ring = Find("circleAnimationImage").rectangle->anchoredPosition;
  EXPECT_NEAR(ring.x, Interface::MiddleOf(*lesson.HintedControl()).x, 1);
}

TEST_F(TutorialTest, TheBodyShopLeadsTheShorterWay) {
  Preferences::SetInt("CarSelected", 1);
  Preferences::SetInt("ScenarioMecanoIntroductionDone", 1);
  Start("BodyShop");
  Tap("ScenarioSkip");
  BodyShop::shown.carPaintLogoNumber = 2;
  Tap("PaintMainSelectionPanel");
  // The player's own picture is on the way, too.
  const int kMiddle = (GMS::numberOfCarPaintDecals + 2) / 2;
  for (auto [pattern, way] : {std::pair(GMS::numberOfCarPaintDecals - 1, "NextItem"),
                              {kMiddle + 1, "NextItem"},
                              {kMiddle, "BackItem"},
                              {2, "BackItem"}}) {
    BodyShop::shown.carPaintLogoNumber = pattern;
    Seconds(0.1f);
    EXPECT_EQ(TutorialBodyShopPanel::inst->HintedControl()->name, way) << pattern;
  }
  Tap("BackItem");
  Tap("BackItem");
  Tap("PrimaryColorPreset3");
  EXPECT_FALSE(IsSpeaking()) << "the paint is there to be seen first";
  Seconds(1);
  EXPECT_TRUE(IsSpeaking());
}
}  // namespace
