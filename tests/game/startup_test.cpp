#include "engine/input/input.h"
#include "engine/ui/widgets.h"
#include "game/career/main_menu.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/quality/my_adaptive_quality_script.h"
#include "game/services/check_for_internet_script.h"
#include "game/state/gms.h"
#include "game/state/startup/exploded_parts_manager.h"
#include "game/state/startup/loading_panel.h"
#include "game/state/startup/logo_scene.h"
#include "game/state/startup/start_game_script.h"
#include "game/tutorial/tutorial_race_panel.h"
#include "platform/ads.h"
#include "platform/game_services.h"
#include "platform/notifications.h"
#include "platform/payments.h"
#include "tests/support/world.h"

using namespace engine;
using namespace game;

namespace {
constexpr const char* kScreen = R"(<use template="scenes/parts/Popups"/>)";

struct Startup : WorldTest {
  // Scenes to go to that hold nothing but what every screen has.
  static void Define(const std::string& name) {
    Document::Define("scenes/" + name, std::string("<scene>") + kScreen + "</scene>");
  }
  static void Enter(const std::string& name = "PlayerHome") {
    Scene(std::string(R"(<object name="GMS" persist="true" behaviour="GMS"/>)") + kScreen, name);
    Frame();
  }
  // Seconds until that scene is there, or the limit.
  static float Until(const std::string& scene, float limit) {
    int frames = 0;
    for (; Scenes::Current() != scene && float(frames) < limit * 60; ++frames) Frame();
    return float(frames) / 60;
  }
  static LoadingPanel& Loader() { return *LoadingPanel::inst; }
};

TEST_F(Startup, EveryLoaderReachesItsScene) {
  struct {
    void (LoadingPanel::*load)();
    const char* scene;
  } cases[] = {{&LoadingPanel::StartLoadingStartGame, "StartGame"},
               {&LoadingPanel::StartLoadingPlayerHome, "PlayerHome"},
               {&LoadingPanel::StartLoadingMainMenu, "MainMenu"},
               {&LoadingPanel::StartLoadingGarage, "GarageStage1"},
               {&LoadingPanel::StartLoadingBodyShop, "BodyShop"},
               {&LoadingPanel::StartLoadingCreateCar, "CreateCar"},
               {&LoadingPanel::StartLoadingTestDrive, "TestDrive"},
               {&LoadingPanel::StartLoadingMultiplayerLobby, "MultiPlayerLobby"}};
  Enter("Test");
  for (auto& c : cases) {
    SCOPED_TRACE(c.scene);
    Define(c.scene);
    (Loader().*c.load)();
    EXPECT_TRUE(GMS::loading);
    EXPECT_EQ(Loader().mainPanel->activeSelf(), std::string(c.scene) != "StartGame");
    Loader().StartLoadingMainMenu();  // does nothing now
    EXPECT_LT(Until(c.scene, 3), 1);
    EXPECT_FALSE(GMS::loading);
  }
}

TEST_F(Startup, WhatCannotBeLoadedGivesThePlayerBack) {
  Enter();
  GMS::currentStage = 99;
  MainMenu::menuRace = true;
  Loader().StartLoadingRace();
  EXPECT_FALSE(GMS::loading);
  EXPECT_TRUE(Logged("Race99"));

  Document::Define("scenes/MainMenu", "<scene><canvas></scene>");
  Loader().StartLoadingMainMenu();
  Seconds(1);
  EXPECT_FALSE(GMS::loading || Loader().mainPanel->activeSelf());
  EXPECT_EQ(Scenes::Current(), "PlayerHome");
  Define("GarageStage1");
  Loader().StartLoadingGarage();
  EXPECT_LT(Until("GarageStage1", 3), 1);
}

TEST_F(Startup, TheEventChoosesTheStrip) {
  struct {
    EventChoice& event;
    int stage;
    const char* scene;
  } cases[] = {{MainMenu::menuRace, 3, "Race3"},
               {MainMenu::menuLadder, 1, "Race1"},
               {MainMenu::menuTournament, 7, "Race7"},
               {MainMenu::menuTier, 2, "Race2"},
               {MainMenu::menuMV, 5, "Race5"},
               {MainMenu::menuGhostAttack, 3, "RaceMultiplayer"},
               {MainMenu::menuTuneAttack, 3, "RaceMultiplayer"},
               {MainMenu::menuManualAttack, 3, "RaceMultiplayer"},
               {MainMenu::menuCosmeticAttack, 3, "RaceMultiplayer"},
               {MainMenu::menuTimeAttack, 3, "RaceSolo"},
               {MainMenu::menuSpeedAttack, 3, "RaceSolo"}};
  for (auto& c : cases) {
    SCOPED_TRACE(c.scene);
    Define(c.scene);
    Enter();
    EXPECT_FALSE(MainMenu::IsAnEventChosen()) << "the hub ends the event";
    c.event = true;
    GMS::currentStage = c.stage;
    Loader().StartLoadingRace();
    Until(c.scene, 2);
    EXPECT_EQ(Scenes::Current(), c.scene);
  }

  // By chance: every open strip once before one comes again.
  for (int i = 1; i <= 7; ++i) Define("Race" + std::to_string(i));
  std::set<std::string> seen;
  for (int i = 0; i < GMS::maxStage + 1; ++i) {
    Enter();
    MainMenu::menuDaily = true;
    Loader().StartLoadingRace();
    Seconds(1);
    seen.insert(Scenes::Current());
  }
  EXPECT_EQ(seen, (std::set<std::string>{"RaceMultiplayer", "Race1", "Race2", "Race3", "Race4", "Race5"}));
}

TEST_F(Startup, TheFirstRaceShiftsAndAcceleratesByItself) {
  for (bool isLearning : {true, false}) {
    Enter();
    TutorialRacePanel::tutorialIsOn = true;
    TutorialRacePanel::obligatedPartDone = !isLearning;
    GMS::manualTransmission = GMS::manualAcceleration = true;
    MainMenu::menuRace = true;
    GMS::currentStage = 1;
    Define("Race1");
    Loader().StartLoadingRace();
    EXPECT_EQ(GMS::manualTransmission, !isLearning);
    EXPECT_EQ(GMS::manualAcceleration, !isLearning);
    Until("Race1", 2);
  }
}

TEST_F(Startup, TheQualityFollowsTheFrameRateOnlyWhileItIsAutomatic) {
  Define("MainMenu");
  for (bool isAutomatic : {false, true}) {
    Enter();
    Object::Create("AdaptiveQuality").Add<MyAdaptiveQualityScript>();
    GMS::detailQualityLevel = GMS::maxDetailQualityLevel;
    GMS::useAdaptiveQuality = isAutomatic;
    MyAdaptiveQualityScript::needToDecrease = true;
    Loader().StartLoadingMainMenu();
    EXPECT_EQ(GMS::detailQualityLevel < GMS::maxDetailQualityLevel, isAutomatic);
    Until("MainMenu", 2);
  }
}

// One that never hears anything.
struct DeafChecker : CheckForInternetScript {};

TEST_F(Startup, ChecksThatNeverEndHoldALoadForTheirTimeOnly) {
  Define("MainMenu");
  Enter();
  auto& checker = Object::Create("Checker").Add<DeafChecker>();
  CheckForInternetScript::inst = checker;
  Loader().StartLoadingMainMenu();
  checker.StopAll();
  CheckForInternetScript::checkingDone = false;
  float waited = Until("MainMenu", 20);
  EXPECT_NEAR(waited, LoadingPanel::waitLimit, 0.1f);
}

TEST_F(Startup, TipsAndPicturesChange) {
  Define("MainMenu");
  Enter();
  EXPECT_EQ(Loader().loadingMainText->text, "");
  Seconds(1.1f);
  std::string first = Loader().loadingMainText->text;
  EXPECT_NE(first, "");
  Loader().StartLoadingMainMenu();
  Until("MainMenu", 2);
  Frame();
  std::string second = Loader().loadingMainText->text;
  EXPECT_NE(second, "");
  EXPECT_NE(second, first);
  GMS::SetLanguage(1);
  EXPECT_NE(Loader().loadingMainText->text, second) << "the next loading screen is in French";
  GMS::SetLanguage(0);
  EXPECT_EQ(Loader().loadingMainText->text, second);
}

TEST_F(Startup, TheOnlineRaceClosesWhatIsOpen) {
  Enter();
  InstantiatePanel::InstantiateUpdatePanel();
  Loader().StartLoadingMultiplayer();
  EXPECT_FALSE(GMS::openUpdate || InstantiatePanel::updatePanel.IsActive());
  EXPECT_TRUE(GMS::loading && Loader().mainPanel->activeSelf());
}

// ---------------------------------------------------------------- logo and title

template <class Service>
struct Silent : Service {
  Silent() { Service::Use(this); }
  ~Silent() override { Service::Use(nullptr); }
  void Start() override { this->state = Service::kStarting; }
};

TEST_F(Startup, WithNothingAvailableTheTitleComesInSeconds) {
  Scenes::Load("LogoScene");
  EXPECT_LT(Until("StartGame", 30), 9);
}

TEST_F(Startup, SilentServicesDontKeepTheGameFromStarting) {
  Silent<platform::GameServices> games;
  Silent<platform::Payments> payments;
  Silent<platform::Notifications> notifications;
  Silent<platform::Ads> ads;
  Scenes::Load("LogoScene");
  Seconds(3);
  LogoScene::inst->StartGame();  // a touch can't hurry what isn't ready
  Frame();
  EXPECT_FALSE(GMS::loading);
  float waited = Until("StartGame", 60);
  EXPECT_GT(waited, 17);
  EXPECT_LT(waited, 27);
}

TEST_F(Startup, TheLogoWaitsForTheSignInAndNotOnlyForTheService) {
  struct SlowSignIn : Silent<platform::GameServices> {
    void Start() override { state = kReady; }
  } games;
  Scenes::Load("LogoScene");
  Seconds(3);
  EXPECT_FALSE(platform::Payments::Get().HasAnswered());
  games.signInFailed();
  Seconds(0.2f);
  EXPECT_TRUE(platform::Payments::Get().HasAnswered());
}

TEST_F(Startup, ATouchSkipsTheLogoOnce) {
  Scenes::Load("LogoScene");
  Seconds(1);
  LogoScene::inst->StartGame();
  LogoScene::inst->StartGame();
  EXPECT_LT(Until("StartGame", 9), 0.5f);
  Seconds(8);
  EXPECT_EQ(Scenes::Current(), "StartGame");
}

TEST_F(Startup, TheTitleShakesChangesItsWordsAndOpensTheFlares) {
  Enter("Test");
  Scenes::Load("StartGame");
  for (int i = 0; i < 1000 && !ExplodedPartsManager::inst->finishExplode; ++i) Frame();
  EXPECT_LT(Find<MeshRenderer>("fireImage").OwnMaterial().floats.at("_Power"), 0.1f) << "the fire is rising";
  auto& camera = Find("guiCamera");
  auto rest = camera.Position();
  Seconds(1.4f);
  EXPECT_EQ(camera.Position(), rest);
  EXPECT_NEAR(glm::distance(Find("Main Camera").Position(), {13.2f, 0.78f, 0}), 0, 0.01f)
      << "the last path's end";
  float farthest = 0;
  for (int i = 0; i < 24; ++i) {
    Frame();
    farthest = std::max(farthest, glm::distance(camera.Position(), rest));
  }
  EXPECT_GT(farthest, 0.5f);
  Seconds(4.1f);
  EXPECT_TRUE(IsShown("miroTitleText"));
  Seconds(0.3f);
  EXPECT_FALSE(IsShown("miroTitleText") || IsShown("finalFlare0"));
  Seconds(3);
  EXPECT_NEAR(Find<Text>("finalMiroTitleText").fontSize, 300, 0.5f);
  EXPECT_TRUE(IsShown("finalFlare0"));
  EXPECT_NEAR(Find("finalFlare1").localScale.x, 1, 0.01f);
}

TEST_F(Startup, TheTitlePutsItsCarTogetherAndATouchLeaves) {
  Define("PlayerHome");
  for (float seconds : {2.f, 16.f}) {
    Enter("Test");
    Scenes::Load("StartGame");
    Seconds(seconds);
    bool isWhole = seconds > 10;
    EXPECT_EQ(Find("wholeCar").activeSelf(), isWhole);
    EXPECT_EQ(IsShown("finalVaneTitleText"), isWhole);
    EXPECT_TRUE(IsShown("touchText"));
    Input::FeedTouch(0, {640, 360}, Touch::kBegan);
    EXPECT_LT(Until("PlayerHome", 10), 1.5f);
    Input::FeedTouch(0, {640, 360}, Touch::kEnded);
  }
}
}  // namespace
