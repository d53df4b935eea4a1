#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <thread>

#include "engine/graphics/camera.h"
#include "engine/sound/sound.h"
#include "engine/ui/walk.h"
#include "game/bodyshop/body_shop.h"
#include "game/builder/create_car.h"
#include "game/career/main_menu.h"
#include "game/career/notification_panel.h"
#include "game/career/objectif_panel.h"
#include "game/career/requirement_script.h"
#include "game/garage/car_panel.h"
#include "game/garage/save_tune_regular_car.h"
#include "game/hub/player_home.h"
#include "game/hub/settings_panel.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/hub/shared/gms_panel.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/hub/shared/notices.h"
#include "game/hub/sub_selection_panel.h"
#include "game/presentation/cameras/camera_target.h"
#include "game/presentation/game_sounds.h"
#include "game/presentation/quality/my_dynamic_resolution_script.h"
#include "game/records/car_logos.h"
#include "game/records/car_upgrades.h"
#include "game/save/mv2_saved_game.h"
#include "game/services/privacy_policy_panel.h"
#include "game/state/gms.h"
#include "game/state/my_time_manager.h"
#include "game/state/pref_arrays.h"
#include "game/store/in_app.h"
#include "game/tutorial/scenario_helper.h"
#include "game/tutorial/tutorial_home_panel.h"
#include "platform/browser.h"
#include "platform/notifications.h"
#include "platform/screens/service_screens.h"
#include "tests/support/world.h"

using namespace game;
using engine::Document;
using engine::Preferences;
using engine::Text;
using Panels = InstantiatePanel;

namespace {
// The hub as a player finds it who has been here before and owns the first car.
struct HubTest : WorldTest {
  HubTest() {
    Preferences::SetInt("HelperScenario0Done", 1);
    Preferences::SetInt("TutorialHomeNumber", TutorialHomePanel::kFirstStepsDone);
    Preferences::SetInt("CarSelected", 1);
    engine::Scenes::Start("PlayerHome");
    Arrive();
  }
  static void Arrive() {
    Seconds(1.1f);
    CameraTarget::inst->EndIntro();
    Frame();
  }
  static PlayerHome& Hub() { return *PlayerHome::inst; }
  static void Show(int car) {
    PlayerHome::carDisplay = car - 1;
    Hub().NextCar();
  }
  static void Press(const std::string& key) {
    engine::Input::FeedKey(key, true);
    Frame();
    engine::Input::FeedKey(key, false);
    Frame();
  }
};

// A click is over within a few frames, and most of it is its beginning.
TEST_F(HubTest, APressIsHeardFromItsFirstSample) {
  Seconds(2);  // The panels slide in.
  engine::Mixer::Set("MusicVolume", -80);
  ASSERT_TRUE(engine::Sound::OpenCapture());
  auto play = [](int frames) {
    float peak = 0;
    while (frames-- > 0) {
      Frame();
      engine::Sound::Update();
      for (float sample : engine::Sound::Capture(1 / 60.f)) peak = std::max(peak, std::abs(sample));
      std::this_thread::sleep_for(std::chrono::milliseconds(5));  // The sound is made meanwhile.
    }
    return peak;
  };
  EXPECT_LT(play(5), 0.01f);
  auto at = engine::Interface::MiddleOf(Find("ManualButton"));
  engine::Input::FeedTouch(0, at, engine::Touch::kBegan);
  engine::Input::FeedTouch(0, at, engine::Touch::kEnded);
  float heard = play(40);
  auto& click = *GameSounds::inst->entrySound;
  float peak = 0;
  for (float sample : click.clip->MakeNow()) peak = std::max(peak, std::abs(sample));
  EXPECT_NEAR(heard, peak * click.volume, 0.02f);
  engine::Sound::Close();
}

TEST_F(HubTest, WhateverOpensAndClosesIsHeard) {
  Panels::InstantiateInformationPanel("Hello", 1);
  PrivacyPolicyPanel::inst->Show();
  auto& sounds = *GameSounds::inst;
  for (auto* control : {"acceptButton", "ClosePrivacyPolicy", "TransmissionHelp", "CloseTransmissionNote",
                        "RankingPanel", "BoardTab1", "CloseBoardsScreen"}) {
    auto clicks = {&*sounds.entrySound, &*sounds.acceptSound, &*sounds.cancelSound};
    for (auto* click : clicks) click->Stop();
    Find<engine::Button>(control).clicked.Raise();
    EXPECT_TRUE(std::ranges::any_of(clicks, &engine::SoundSource::isPlaying)) << control;
  }
}

TEST_F(HubTest, EveryCarIsSoldInItsOwnWay) {
  struct {
    int car, stage;  // how far the player has come
    const char *money, *tokens, *medals;
    bool hasRequirement, canBeMain;
  } cases[] = {{0, 1, "", "", "", false, true},
               {1, 1, "", "", "", false, false},
               {2, 1, "<sprite=money>24,000", "<sprite=tokens>96", "", false, false},
               {5, 1, "", "", "", true, false},
               {5, 2, "", "<sprite=tokens>120", "", true, false},
               {15, 4, "", "", "<sprite=gold>5", true, false},
               {24, 1, "", "", "<sprite=gold>20", false, false},
               {22, 1, "<sprite=money>480,000", "<sprite=tokens>1,920", "", false, false}};
  for (auto& c : cases) {
    SCOPED_TRACE(std::to_string(c.car) + " at stage " + std::to_string(c.stage));
    GMS::stage = c.stage;
    RequirementScript::ConstructAllRequirements();
    Show(c.car);
    auto offer = [](const char* name) { return IsShown(name) ? Says(name) : ""; };
    EXPECT_EQ(offer("moneyCarPanel"), c.money);
    EXPECT_EQ(offer("tokenCarPanel"), c.tokens);
    EXPECT_EQ(offer("fortuneCarPanel"), c.medals);
    EXPECT_EQ(IsShown("orText"), *c.money != 0);
    EXPECT_EQ(IsShown("carRequirementPanel"), c.hasRequirement);
    EXPECT_EQ(IsShown("GetInButton"), c.canBeMain);
  }
}

TEST_F(HubTest, ABoughtCarIsTheMainCarAndStaysIt) {
  Show(2);
  GMS::money = 23999;
  Hub().BuyWithMoney();
  EXPECT_TRUE(Panels::dontHaveEnoughPanel.IsActive());
  EXPECT_EQ(InApp::inAppPage, InApp::kMoneyPage);
  EXPECT_FALSE(GMS::carBought[2]);
  EXPECT_EQ(GMS::money, 23999);
  Seconds(0.5f);
  Press("Escape");
  Seconds(0.5f);
  Press("Escape");
  EXPECT_FALSE(GMS::openDontHaveEnough);

  GMS::money = 24000, GMS::token = 96;
  Hub().BuyWithMoney();
  Hub().BuyWithToken();  // it is bought already
  EXPECT_EQ(GMS::money, 0);
  EXPECT_EQ(GMS::token, 96);
  EXPECT_EQ(GMS::carSelected, 2);
  EXPECT_TRUE(IsShown("mainCarText"));
  EXPECT_TRUE(GameSounds::inst->startEngine->isPlaying());
  EXPECT_EQ(Preferences::GetInt("CarSelected"), 2);
  EXPECT_EQ(Preferences::GetInt("Money", -1), 0);
  EXPECT_TRUE(PrefArrays::GetBoolArray("CarBought").at(2));
  Frame();
  Hub().NextCar();
  EXPECT_FALSE(GameSounds::inst->startEngine->isPlaying()) << "its car has gone";
}

TEST_F(HubTest, EachKindOfEngineHasItsStart) {
  struct {
    int car;
    const char* sound;
  } cases[] = {{1, "start-engine4"}, {9, "start-engine9"}, {11, "start-engine8"}, {19, "start-engine12"}};
  for (auto& c : cases) {
    Show(c.car);
    Frame();
    Hub().CarSelected();
    EXPECT_TRUE(GameSounds::inst->startEngine->isPlaying());
    EXPECT_EQ(GameSounds::inst->startEngine->clip->name, c.sound) << c.car;
  }
}

TEST_F(HubTest, TheCarouselGoesRoundAndTheBarKeepsTheMainCar) {
  Seconds(2);
  std::string rating = Says("potentialValueText"), car = Says("selectedCarName");
  EXPECT_NE(rating, "--");
  Hub().BackCar();
  EXPECT_EQ(PlayerHome::carDisplay, 0);
  Hub().BackCar();
  EXPECT_EQ(PlayerHome::carDisplay, GMS::numberOfCars);
  Seconds(2);
  EXPECT_EQ(Says("potentialValueText"), rating);
  EXPECT_EQ(Says("selectedCarName"), car);
  EXPECT_NE(Says("carNameText"), car);
  Hub().NextCar();
  EXPECT_EQ(PlayerHome::carDisplay, 0);
}

TEST_F(HubTest, TheBarsAndPicturesFollowTheCarOnShow) {
  GMS::maxCarStage = 5;
  GMS::carBought[2] = true;
  CarUpgrades::Of(2).upgrade[1] = 3, CarUpgrades::Of(2).topUpgrade[1] = 5;
  Show(2);
  Frame();
  using engine::Image;
  EXPECT_FLOAT_EQ(Find<Image>("partInstalled1").fillAmount, 0.6f);
  EXPECT_EQ(Find<Image>("partInstalled1").sprite, "segments5");
  EXPECT_EQ(Find<Image>("partBought1").fillAmount, 1);
  EXPECT_EQ(Says("partStage1"), "3/5");
  EXPECT_EQ(Find<Image>("mainCarImage").sprite, "ChassisImages/Car1");
  EXPECT_EQ(Find<Image>("currentCarImage").sprite, "ChassisImages/Car2");
  Show(1);
  EXPECT_EQ(Find<Image>("partInstalled1").fillAmount, 0);
  EXPECT_FALSE(IsShown("ChangeCarPanel"));
  for (int car = 0; car <= kCatalogueCars; ++car)
    EXPECT_TRUE(
        engine::Files::Exists(engine::Files::Content("ChassisImages/Car" + std::to_string(car) + ".jpg")))
        << car;
}

TEST_F(HubTest, PanelsComeInWithTheirEffectsOnEveryScreen) {
  const struct {
    const char *scene, *button, *content;
  } cases[] = {{"PlayerHome", "SpecsMainPanel", "SubSelectionPlace"},
               {"GarageStage1", "NitroMainSelectionPanel", "partPanels"},
               {"CreateCar", "ChassisMainSelectionPanel", "pages"},
               {"BodyShop", "WheelsMainSelectionPanel", "SubMenuPanel"},
               {"MainMenu", nullptr, "EventPanels"}};
  for (auto [scene, button, content] : cases) {
    SCOPED_TRACE(scene);
    if (scene != engine::Scenes::Current()) engine::Scenes::Load(scene);
    Seconds(1.2f);
    button ? Find<engine::Button>(button).clicked.Raise() : MainMenu::inst->Enter("Ladder");
    auto group = Find(content).GetInChildren<engine::CanvasGroup>();
    bool hasFormed = false;
    for (int frame = 0; frame < 60; ++frame) {
      Frame();
      hasFormed |= group->alpha > 0 && group->alpha < 0.5f;
    }
    EXPECT_TRUE(hasFormed);
    EXPECT_EQ(group->alpha, 1);
  }
}

TEST_F(HubTest, TheTestDriveRatesTheMainCarIfAnotherWasOnShow) {
  Show(5);
  PlayerHome::inst->GoTestDrive();
  Seconds(8);
  ASSERT_TRUE(GMS::drive);
  EXPECT_TRUE(GMS::potentialChecked);
}

TEST_F(HubTest, TheViewFreezesBehindPopupsAndEventPanels) {
  auto isLive = [] { return GMS::myMainCamera->enabled && engine::World::Find<engine::HitBox>()->enabled; };
  Panels::InstantiateQuitGamePanel();
  Frame();
  Panels::DisableQuitGamePanel();  // It closes before the picture is taken.
  Seconds(1);
  EXPECT_TRUE(isLive() && MyDynamicResolutionScript::isEnabled);

  Panels::InstantiateQuitGamePanel();
  Seconds(2);
  Panels::DisableQuitGamePanel();
  Frames(5);
  Panels::InstantiateQuitGamePanel();  // The view is still blurred and mustn't turn sharp in between.
  for (int frame = 0; frame < 60; ++frame) {
    Frame();
    ASSERT_GT(Find<engine::Image>("OutOfFocusImage").blur, 1);
  }
  EXPECT_TRUE(Find<engine::Image>("OutOfFocusImage").enabled && !GMS::myMainCamera->enabled);
  Panels::DisableQuitGamePanel();
  Seconds(1);
  EXPECT_TRUE(isLive() && MyDynamicResolutionScript::isEnabled);

  engine::Scenes::Load("MainMenu");
  Seconds(1.2f);
  MainMenu::inst->Enter("Races");
  Seconds(3);
  EXPECT_FALSE(GMS::myMainCamera->enabled || engine::World::Find<engine::HitBox>()->enabled);
  EXPECT_TRUE(Find<engine::Image>("OutOfFocusImage").enabled);
  Press("Escape");
  Frames(4);
  EXPECT_TRUE(isLive());
}

TEST_F(HubTest, TheViewGoesOnFromWhereItStoodBehindAPopup) {
  engine::Scenes::Load("GarageStage1");
  Seconds(2);
  auto moved = [before = GMS::myMainCamera->shift.x] {
    return std::abs(GMS::myMainCamera->shift.x - before);
  };
  Panels::InstantiateQuitGamePanel();
  Seconds(1);
  CarPanel::showTabMenu = !CarPanel::showTabMenu;  // The car gets another place between the panels.
  Seconds(2);
  Panels::DisableQuitGamePanel();
  Frames(3);
  EXPECT_LT(moved(), 0.1f);
  Seconds(2);
  EXPECT_GT(moved(), 0.2f);
}

TEST_F(HubTest, TheBarsMakeWayForTheCheckOutAndTheRefill) {
  auto isIn = [](const char* name) { return std::abs(Find(name).rectangle->anchoredPosition.y) < 100; };
  Panels::InstantiateRefillPanel();
  Seconds(1);
  EXPECT_TRUE(isIn("GMSMainPanel") && !isIn("MainSelectionPanel"));
  Panels::DisableRefillPanel();
  engine::Scenes::Load("GarageStage1");
  Seconds(2);
  for (auto [popup, keepsTabs] : {std::pair{&Panels::saveTuneRegularCarsPanel, false},
                                  {&Panels::refillPanel, false},
                                  {&Panels::dontHaveEnoughPanel, true}}) {
    popup->traits& Popup::kJoins ? popup->Join(SaveTuneRegularCar::inst->object()) : void(popup->Show());
    Seconds(1);
    EXPECT_FALSE(isIn("GMSMainPanel"));
    EXPECT_EQ(isIn("MainSelectionPanel"), keepsTabs);
    popup->Hide();
  }
}

TEST_F(HubTest, TheBackKeyDoesNotWaitForTheBarToReturn) {
  const struct {
    const char* what;
    void (*open)();
  } cases[] = {
      {"the check-out", [] { Panels::saveTuneRegularCarsPanel.Join(SaveTuneRegularCar::inst->object()); }},
      {"a popup with a dim", [] { Panels::InstantiateLegendPanel(); }}};
  for (auto& c : cases) {
    engine::Scenes::Load("GarageStage1");
    Seconds(2);
    c.open();
    Seconds(2);
    Press("Escape");
    Panels::saveTuneRegularCarsPanel.Hide();
    Seconds(0.22f);
    EXPECT_FALSE(GMS::loading) << c.what << " takes the first press";
    Press("Escape");
    EXPECT_TRUE(GMS::loading) << c.what;
    while (GMS::loading) Frame();
  }
}

TEST_F(HubTest, TapsThatWereForAButtonDoNotClearThePanelsAway) {
  Panels::InstantiateInformationPanel("Okay", 1);
  Seconds(2);
  auto at = engine::Interface::MiddleOf(Find("acceptButton"));
  auto tap = [at](int times) {
    for (int i = 0; i < times; ++i)
      for (auto phase : {engine::Touch::kBegan, engine::Touch::kEnded}) {
        engine::Input::FeedTouch(0, at, phase);
        Seconds(0.05f);
      }
  };
  tap(4);
  EXPECT_FALSE(GMS::openInformation || GMS::cameraCheck);
  Seconds(0.7f);
  tap(2);
  EXPECT_TRUE(GMS::cameraCheck);
}

TEST_F(HubTest, TapsOnTheLoadingScreenAndPinchesDoNotClearThePanelsAway) {
  using engine::Touch;
  auto feed = [](int finger, Touch::Phase phase) {
    engine::Input::FeedTouch(finger, {640 + 100.f * float(finger), 300}, phase);
    Seconds(0.05f);
  };
  engine::Scenes::Load("GarageStage1");
  for (int i = 0; i < 30; ++i) {
    feed(0, Touch::kBegan), feed(0, Touch::kEnded);
    EXPECT_FALSE(GMS::cameraCheck);
  }
  Seconds(0.7f);
  for (auto phase : {Touch::kBegan, Touch::kEnded}) feed(0, phase), feed(1, phase);
  EXPECT_FALSE(GMS::cameraCheck);
  Seconds(0.3f);
  for (int i = 0; i < 2; ++i) feed(0, Touch::kBegan), feed(0, Touch::kEnded);
  EXPECT_TRUE(GMS::cameraCheck);
}

TEST_F(HubTest, ADoubleClickOnATabOpensItsPageAndLeavesItOpen) {
  const struct {
    const char *scene, *tab;
    bool& isOpen;
  } cases[] = {{"PlayerHome", "SpecsMainPanel", CarPanel::showTabMenu},
               {"GarageStage1", "EngineMainSelectionPanel", GarageStage::showTabMenu},
               {"BodyShop", "WheelsMainSelectionPanel", BodyShop::showTabMenu},
               {"CreateCar", "DynoMainSelectionPanel", CreateCar::showTabMenu}};
  for (auto& c : cases) {
    engine::Scenes::Load(c.scene);
    Seconds(1.1f);
    if (GMS::playerHome) CameraTarget::inst->EndIntro();
    Seconds(2);
    auto at = engine::Interface::MiddleOf(Find(c.tab));
    Tap(at);
    Seconds(0.1f);
    Tap(at);
    EXPECT_TRUE(c.isOpen) << c.tab;
    Seconds(0.3f);
    Tap(at);
    EXPECT_FALSE(c.isOpen) << c.tab;
  }
}

TEST_F(HubTest, TheBackKeyPressedOnAndOnLeavesAPageOnlyWhenItHasBeenSeen) {
  for (float rhythm : {0.15f, 0.25f, 0.5f}) {
    engine::Scenes::Load("GarageStage1");
    float after = 0;
    for (; after < 5 && !GMS::loading; after += rhythm) {
      Press("Escape");
      Seconds(rhythm);
    }
    EXPECT_GT(after, 0.6f) << rhythm;
    EXPECT_LT(after, 1.6f) << "the key never seems dead, " << rhythm;
    while (GMS::loading) Frame();
  }
}

TEST_F(HubTest, TheSaveIconTellsHowTheCloudIsDoing) {
  auto says = [] {
    Frame();
    auto text = engine::FindNear(Find("HubSaveIcon"), "saveText")->Get<Text>();
    return text->activeAndEnabled() ? text->key : "";
  };
  GMS::internetConnection = GMS::playerLoginSucceeded = false;
  EXPECT_EQ(says(), "Offline");
  GMS::internetConnection = true;
  EXPECT_EQ(says(), "NotLoggedInText");
  GMS::playerLoginSucceeded = MV2SavedGame::isSaving = MV2SavedGame::saveGameDone = true;
  EXPECT_EQ(says(), "SavingText");
  MV2SavedGame::isSaving = false;
  EXPECT_EQ(says(), "SavedText");
  Seconds(2.1f);
  EXPECT_EQ(Find<engine::CanvasGroup>("HubSaveIcon").alpha, 0);
  MV2SavedGame::thereIsAnErrorSavingTheSavedGame = true;
  EXPECT_EQ(says(), "ErrorText");
  EXPECT_EQ(Find<engine::CanvasGroup>("HubSaveIcon").alpha, 1);
}

TEST_F(HubTest, AnUpdateThatIsPutOffWaitsInTheBar) {
  struct Browser : platform::Browser {
    std::string opened;
    void Open(const std::string& address) override { opened = address; }
  };
  static Browser browser;
  platform::Browser::Use(&browser);
  GMS::updateURLAndroid = "https://example.org/game";
  GMS::openUpdate = true;
  Seconds(2.2f);
  UpdatePanel::inst->CloseUpdate();
  EXPECT_TRUE(IsShown("upgradeNotificationPanel"));
  GMSPanel::inst->OpenUpdate();
  GMS::internetConnection = true;
  UpdatePanel::inst->Accept();
  EXPECT_EQ(browser.opened, GMS::updateURLAndroid);
  EXPECT_TRUE(engine::World::quitRequested);
}

// Kits of the first car cost 2166, 1669, 1353, 1083 and 1579; one must be cheaper than all the money.
TEST_F(HubTest, TheGarageCountsPartsWithAKitThatCanBePaid) {
  const struct {
    int money, owned;  // stages of each part, none of them installed
    const char* parts;
  } cases[] = {{1082, 0, "0"}, {1083, 0, "1"}, {1600, 0, "3"},
               {2166, 0, "5"}, {2166, 1, "1"}, {99999, 7, "0"}};
  for (auto [money, owned, parts] : cases) {
    GMS::money = money;
    CarUpgrades::Of(1).topUpgrade.fill(owned);
    Show(1);
    Seconds(2);
    EXPECT_EQ(Says("garageNotificationValueText"), parts) << money << " " << owned;
  }
  Show(2);
  Seconds(2);
  EXPECT_EQ(Says("garageNotificationValueText"), "0") << "it isn't the player's";
}

TEST_F(HubTest, PopupsWaitForAMomentAndForEachOther) {
  for (auto* offer : {&Panels::megaSaleOfferPanel, &Panels::limitedOfferPanel, &Panels::starterPackPanel})
    Document::Define(offer->path, "<group/>");
  GMS::openUpdate = GMS::openMegaSaleOffer = GMS::openLimitedOffer = true;
  MyTimeManager::limitedOffer.timeRemaining = 5000;
  Seconds(1.8f);
  EXPECT_FALSE(Panels::IsAPanelActive());
  Seconds(0.3f);
  EXPECT_TRUE(Panels::updatePanel.IsActive());
  EXPECT_FALSE(Panels::megaSaleOfferPanel.IsActive());
  UpdatePanel::inst->CloseUpdate();
  Frames(2);
  EXPECT_TRUE(Panels::megaSaleOfferPanel.IsActive()) << "without another wait";
  Panels::DisableMegaSaleOfferPanel();
  Seconds(3);
  EXPECT_FALSE(Panels::IsAPanelActive()) << "one offer a visit";

  engine::Scenes::Load("PlayerHome");
  Arrive();
  platform::BoardsScreen::Open(0);
  Seconds(3);
  EXPECT_FALSE(Panels::megaSaleOfferPanel.IsActive()) << "the leaderboards are being read";
  Find<engine::Button>("CloseBoardsScreen").clicked.Raise();
  Seconds(2.2f);
  EXPECT_TRUE(Panels::megaSaleOfferPanel.IsActive());
}

TEST_F(HubTest, TheChoiceBetweenTwoGamesIsSeenBeforeItIsMade) {
  auto isAsked = [] { return Panels::savedGamesPanel.IsActive(); };
  auto canAnswer = [] {
    return engine::Interface::Answers(engine::Interface::MiddleOf(Find("WantsToSaveGame")));
  };
  engine::Input::FeedTouch(0, {640, 300}, engine::Touch::kBegan);
  GMS::openSavedGamesConflict = true;
  Seconds(0.5f);
  EXPECT_FALSE(isAsked()) << "below a thumb";
  engine::Input::FeedTouch(0, {640, 300}, engine::Touch::kEnded);
  Frames(3);
  EXPECT_TRUE(isAsked());
  EXPECT_FALSE(canAnswer()) << "the next tap was already under way";
  Seconds(0.3f);
  EXPECT_TRUE(canAnswer());
}

TEST_F(HubTest, EachLongAbsenceBringsItsGift) {
  for (int gift : {1, 4}) {
    NotificationPanel::Request(gift);
    Seconds(2.2f);
    EXPECT_TRUE(Panels::notificationPanel.IsActive()) << gift;
    Panels::DisableNotificationPanel();
  }
}

TEST_F(HubTest, TheBackKeyClosesWhatIsInFrontAndThenAsksWhetherToQuit) {
  Hub().OpenTransmissionNote();
  EXPECT_TRUE(GMS::openTransmission);
  engine::Scenes::Load("PlayerHome");
  Arrive();
  EXPECT_FALSE(GMS::openTransmission) << "it ends with its scene";
  Hub().OpenTransmissionNote();
  Seconds(0.5f);
  Press("Escape");
  EXPECT_FALSE(GMS::openTransmission);
  CarPanel::showTabMenu = true;
  Seconds(1);
  Press("Escape");
  EXPECT_FALSE(CarPanel::showTabMenu || GMS::quitGame);
  GMS::cameraCheck = true;
  Seconds(1.5f);
  Press("Escape");
  EXPECT_FALSE(GMS::cameraCheck);
  Seconds(1.5f);
  SubSelectionPanel::inst->ShowTab(SubSelectionPanel::kSettings);
  SettingsPanel::inst->OpenDisclaimer();
  Seconds(1);
  Press("Escape");
  EXPECT_FALSE(SettingsPanel::disclaimer || GMS::quitGame);
  Seconds(1);
  SettingsPanel::inst->PrivacyPolicy();
  Seconds(0.5f);
  Press("Escape");
  EXPECT_FALSE(GMS::openPrivacyPolicy || GMS::quitGame);
  Seconds(0.5f);
  Press("Escape");
  EXPECT_TRUE(GMS::quitGame && Panels::quitGamePanel.IsActive());
  Seconds(0.5f);
  Press("Escape");
  EXPECT_FALSE(GMS::quitGame || Panels::quitGamePanel.IsActive());
}

TEST_F(HubTest, ANewPlayerIsWelcomedOrBeginsByHimself) {
  ScenarioHelper::helperScenario0Done = false;
  TutorialHomePanel::number = 0;
  Document::Define(Panels::scenarioHelperPanel.path, "<group/>");
  engine::Scenes::Load("PlayerHome");
  Arrive();
  EXPECT_TRUE(GMS::openHelperScenario && Panels::scenarioHelperPanel.IsActive());
  EXPECT_EQ(PlayerHome::carDisplay, 0);
  EXPECT_EQ(GMS::carSelected, -1);
  Press("Escape");
  EXPECT_FALSE(GMS::quitGame);
}

// ---------------------------------------------------------------- the top bar

TEST_F(HubTest, TheBarShowsRanksNamesAndNews) {
  auto& bar = *GMSPanel::inst;
  for (auto [rank, text] : {std::pair{-1, "<sprite=world>--"},
                            {0, "<sprite=world>--"},
                            {99999, "<sprite=world>99999"},
                            {100000, "<sprite=world> 99999+"}}) {
    GMS::globalRanking = rank;
    bar.RefreshGlobalRanking();
    EXPECT_EQ(Says("globalRankingText"), text);
  }
  for (bool isDouble : {true, false}) {
    GMS::mvPointsBonusActivated = isDouble;  // The clock ends it.
    Seconds(0.1f);
    EXPECT_EQ(IsShown("mvPointBonusPanel"), isDouble);
  }
  GMS::potentialChecked = true;
  for (auto [potential, text] :
       {std::pair{512.5f, "<sprite=potential>512"}, {513.5f, "<sprite=potential>514"}}) {
    GMS::potential = potential;
    bar.RefreshPotential();
    EXPECT_EQ(Says("potentialValueText"), text);
  }
  Find<engine::InputField>("NameInputField").text = "A~B~";
  bar.NameInputEnded();
  EXPECT_EQ(GMS::playerName, "A-B-");
  Frame();
  EXPECT_EQ(Says("LicensePlate"), "A-B-");
  auto& field = Find<engine::InputField>("NameInputField");
  field.Activate();
  field.Set("half a na");
  engine::World::Refresh();  // Money that comes in, for one, has the bar write its texts.
  Frame();
  EXPECT_EQ(field.text, "half a na");
  field.Deactivate();

  GMS::freeRedeemMedal = GMS::dailyOfferAvailable = true;
  GMS::freeRedeemMedalAlreadyCheckedInApp = GMS::dailyOfferMedalAlreadyCheckedInApp = false;
  GMS::freeDailyRewardAvailable = true;  // With the safe, that makes two rewards for ads.
  bar.RefreshInAppNotification();
  EXPECT_EQ(Says("inAppNotificationValue"), "4");
  GMS::oilLife = 120;
  bar.RefreshMaintenance();
  EXPECT_EQ(GMS::oilLife, GMS::oilLifeCapacity);
}

TEST_F(HubTest, TheBarShowsEverySumWhole) {
  Seconds(1);
  for (int sum : {0, 1'250'000, 99'999'999, std::numeric_limits<int>::max()}) {
    GMS::money = GMS::token = GMS::bronzeMedal = GMS::silverMedal = GMS::goldMedal = sum;
    GMSPanel::inst->RefreshCurrency();
    engine::LayOutCanvases();
    auto window = Find("CurrencyPanel").rectangle->OnCanvas();
    for (auto* name : {"playerMoney", "playerToken", "bronzeValueText", "silverValueText", "goldValueText"}) {
      auto box = Find(name).rectangle->OnCanvas();
      EXPECT_TRUE(box.min.x >= window.min.x && box.max.x <= window.max.x + 0.5f) << name << " " << sum;
    }
  }
}

TEST_F(HubTest, MoneyComesBackIntoViewAfterTheBoosts) {
  Seconds(1);
  auto& strip = Find<engine::ScrollView>("CurrencyPanel");
  auto place = [&strip] { return strip.normalizedPosition().x; };
  for (float wait : {1, 8}) {
    strip.SetNormalizedPosition({1, 0});
    Seconds(wait);
    EXPECT_EQ(place(), wait > 5 ? 0 : 1);
  }
  for (float dragged : {0.3f, 0.7f}) {
    strip.SetNormalizedPosition({dragged, 0});
    Seconds(1);
    EXPECT_EQ(place(), std::round(dragged)) << "no sum is left half in view";
  }
  strip.SetNormalizedPosition({1, 0});
  GMS::Earn(GMS::money, 100, "Prize");
  Seconds(1);
  EXPECT_EQ(place(), 0);
}

// ---------------------------------------------------------------- the menu at the left

TEST_F(HubTest, TabsKeepTheirPanelsAndCountWhatIsNew) {
  auto& menu = *SubSelectionPanel::inst;
  menu.ShowTab(SubSelectionPanel::kSettings);
  auto panel = SettingsPanel::inst;
  ASSERT_TRUE(panel);
  menu.ShowTab(SubSelectionPanel::kSpecifications);
  EXPECT_FALSE(panel->object().activeSelf());
  EXPECT_TRUE(CarPanel::inst->object().activeSelf());
  menu.ShowTab(SubSelectionPanel::kSettings);
  EXPECT_EQ(SettingsPanel::inst, panel);
  EXPECT_FALSE(CarPanel::inst->object().activeSelf());

  GMS::freeRedeemMedal = true;
  GMS::bronzeMedal = 2 * GMS::bronzeMedalCost + 1;
  Frames(2);
  menu.RefreshNotificationCount(3);
  ObjectifPanel::unClaimedObjectif = 1;
  menu.RefreshObjectifNotification();
  EXPECT_EQ(Says("redeemMedalNotificationText"), "3");
  EXPECT_EQ(Says("objectifNotificationText"), "1");
  EXPECT_EQ(Says("mainNotificationText"), "4") << "medals can wait";
}

TEST_F(HubTest, TheObjectivesBadgeIsRecountedOnArrival) {
  engine::Scenes::Start("PlayerHome");
  auto& task = ObjectifPanel::objectifList.at(1);
  task.count = task.maxCount;
  engine::Scenes::Load("PlayerHome");
  EXPECT_EQ(Says("objectifNotificationText"), "1");
}

TEST_F(HubTest, SettingsTakeEffectAtOnce) {
  SubSelectionPanel::inst->ShowTab(SubSelectionPanel::kSettings);
  auto& settings = *SettingsPanel::inst;
  for (auto [volume, text] : {std::pair{0.125f, "12"}, {0.375f, "38"}, {0.f, "0"}}) {
    Find<engine::Slider>("musicSlider").Set(volume);
    Frame();
    EXPECT_EQ(GMS::musicVolume, volume);
    EXPECT_EQ(Says("musicValueText"), text);
  }
  EXPECT_FALSE(GMS::musicOn);
  EXPECT_TRUE(Says("musicText").starts_with("Music off"));

  struct Push : platform::Notifications {
    bool isSubscribed = true;
    void SetPushSubscription(bool isOn) override { isSubscribed = isOn; }
  };
  static Push push;
  platform::Notifications::Use(&push);
  settings.Notification();
  EXPECT_FALSE(push.isSubscribed);
  Frame();
  EXPECT_FALSE(Find<engine::Toggle>("notificationCheck").isOn);
  GMS::notificationConsent = false;
  settings.Notification();
  Frame();
  EXPECT_TRUE(GMS::openPrivacyPolicy && !Find<engine::Toggle>("notificationCheck").isOn) << "he refused them";
  Find<engine::Button>("ConsentClose").clicked.Raise();
  settings.Transmission();
  Frame();
  EXPECT_TRUE(Find<engine::Toggle>("transmissionCheck").isOn);
  EXPECT_EQ(Find<engine::Image>("ManualButton").color, engine::Color(ColorsAndSprites::accent));

  Show(5);
  std::string requirement = Says("carRequirementPanel");
  settings.French();
  EXPECT_EQ(GMS::language, 1);
  Frame();
  EXPECT_EQ(Says("carTierText"), "Palier 1");
  EXPECT_NE(Says("carRequirementPanel"), requirement);
  Show(0);
  settings.Spanish();
  Frame();
  EXPECT_EQ(Says("carNameText"), "Proyecto");
  settings.KPH();
  Frame();
  EXPECT_EQ(GMS::speedConversion, 1);

  EXPECT_FALSE(IsShown("qualitySlider")) << "the game finds it itself";
  settings.AdaptiveQuality();
  Frame();
  EXPECT_TRUE(Find("qualityChoices").activeSelf());
  EXPECT_EQ(Says("screenResolutionValueText"), "1280 x 720");
  GMS::internetConnection = false;
  settings.WebSite();
  EXPECT_TRUE(Panels::connectionPanel.IsActive());
}

TEST_F(HubTest, LighterWheelsCountInTheRatingThatARaceShows) {
  GMS::carSelected = 0;
  auto rating = [] {
    engine::Scenes::Start("PlayerHome");
    Arrive();
    Seconds(2);
    EXPECT_EQ(CarPanel::lastPotential, GMS::potential);
    return GMS::potential;
  };
  float before = rating();
  CarLogos::Of(0).wheelNumber = 10;
  EXPECT_GT(rating(), before);
}

TEST_F(HubTest, TheProjectCarIsRatedEvenIfItIsLeftAtOnce) {
  constexpr float kQuickTaps = 0.1f;
  Show(0);
  Seconds(kQuickTaps);
  Hub().CarSelected();
  Seconds(kQuickTaps);
  Hub().NextCar();
  Frame();
  EXPECT_TRUE(Says("potentialValueText").ends_with("128")) << Says("potentialValueText");
}

TEST_F(HubTest, PerksAreThoseOfTheLiveryOnShow) {
  auto expectMoney = [](int percent) {
    SubSelectionPanel::inst->ShowTab(SubSelectionPanel::kSpecifications);
    CarPanel::showTabMenu = true;
    Seconds(1);
    EXPECT_EQ(Says("moneyBonusValue"), std::to_string(percent));
    EXPECT_FLOAT_EQ(Find<engine::Image>("moneyBonusBar").fillAmount, float(percent) / 100);
  };
  CarLogos::Of(1).carPaintLogoNumber = 25;
  Show(1);
  expectMoney(10);
  Show(2);
  expectMoney(0);
  engine::Scenes::Start("BodyShop");
  Seconds(1);
  expectMoney(10);
  BodyShop::shown.carPaintLogoNumber = 40;
  expectMoney(12);
}

TEST_F(HubTest, TutorialsStartOverWithTheProjectCar) {
  TutorialHomePanel::tutorialIsOn = true;
  SubSelectionPanel::inst->ShowTab(SubSelectionPanel::kSettings);
  Frame();
  EXPECT_FALSE(Find("resetTutorialButton").activeSelf()) << "while they run";
  Document::Define(Panels::scenarioHelperPanel.path, "<group/>");
  Seconds(2);
  std::string rating = Says("potentialValueText");
  SettingsPanel::inst->ResetTutorials();
  EXPECT_EQ(PlayerHome::carDisplay, 0);
  EXPECT_EQ(GMS::carSelected, -1);
  EXPECT_EQ(Preferences::GetInt("HelperScenario0Done", -1), 0);
  Frames(2);
  EXPECT_TRUE(Panels::scenarioHelperPanel.IsActive());
  EXPECT_EQ(Says("selectedCarName"), "Project");
  EXPECT_NE(Says("potentialValueText"), rating) << "that was the other car's";
  Seconds(1);
  rating = Says("potentialValueText");
  Hub().NextCar();
  Seconds(1);
  EXPECT_EQ(Says("potentialValueText"), rating) << "He drives the project car until he chooses another.";
}
}  // namespace
