#include <gtest/gtest.h>

#include "engine/ui/widgets.h"
#include "game/career/objectif_panel.h"
#include "game/career/requirement_script.h"
#include "game/garage/car_panel.h"
#include "game/hub/player_home.h"
#include "game/hub/settings_panel.h"
#include "game/hub/shared/gms_panel.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/hub/shared/notices.h"
#include "game/hub/sub_selection_panel.h"
#include "game/presentation/cameras/camera_target.h"
#include "game/state/gms.h"
#include "game/state/my_time_manager.h"
#include "game/state/pref_arrays.h"
#include "game/store/in_app.h"
#include "game/tutorial/scenario_helper.h"
#include "game/tutorial/tutorial_home_panel.h"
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
  Press("Escape");
  Seconds(0.3f);
  Press("Escape");
  EXPECT_FALSE(GMS::openDontHaveEnough);

  GMS::money = 24000, GMS::token = 96;
  Hub().BuyWithMoney();
  Hub().BuyWithToken();  // it is bought already
  EXPECT_EQ(GMS::money, 0);
  EXPECT_EQ(GMS::token, 96);
  EXPECT_EQ(GMS::carSelected, 2);
  EXPECT_TRUE(IsShown("mainCarText"));
  EXPECT_EQ(Preferences::GetInt("CarSelected"), 2);
  EXPECT_EQ(Preferences::GetInt("Money", -1), 0);
  EXPECT_TRUE(PrefArrays::GetBoolArray("CarBought").at(2));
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

// Kits of the first car cost 2166, 1669, 1353, 1083 and 1579; one must be cheaper than all the money.
TEST_F(HubTest, TheGarageCountsPartsWithAKitThatCanBePaid) {
  for (auto [money, parts] : {std::pair{1083, "0"}, {1084, "1"}, {1600, "3"}, {2167, "5"}}) {
    GMS::money = money;
    Show(1);
    Seconds(2);
    EXPECT_EQ(Says("garageNotificationValueText"), parts) << money;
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
}

TEST_F(HubTest, TheBackKeyClosesWhatIsInFrontAndThenAsksWhetherToQuit) {
  Hub().OpenTransmissionNote();
  Seconds(0.5f);
  Press("Escape");
  EXPECT_FALSE(GMS::openTransmission);
  GMS::cameraCheck = true;
  Seconds(1.5f);
  Press("Escape");
  EXPECT_FALSE(GMS::cameraCheck);
  Seconds(1.5f);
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
  EXPECT_EQ(Says("LicensePlate"), "A-B-");

  GMS::freeRedeemMedal = GMS::dailyOfferAvailable = true;
  GMS::freeRedeemMedalAlreadyCheckedInApp = GMS::dailyOfferMedalAlreadyCheckedInApp = false;
  GMS::freeDailyRewardAvailable = true;  // With the safe, that makes two rewards for ads.
  bar.RefreshInAppNotification();
  EXPECT_EQ(Says("inAppNotificationValue"), "4");
  GMS::oilLife = 120;
  bar.RefreshMaintenance();
  EXPECT_EQ(GMS::oilLife, GMS::oilLifeCapacity);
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
  GMS::bronzeMedalNotification = 2;
  menu.RefreshMedalNotification();
  menu.RefreshNotificationCount(3);
  ObjectifPanel::objectifList = {{.isCompleted = true}, {.isCompleted = true, .hasBeenClaimed = true}, {}};
  menu.RefreshObjectifNotification();
  EXPECT_EQ(Says("redeemMedalNotificationText"), "3");
  EXPECT_EQ(Says("objectifNotificationText"), "1");
  EXPECT_EQ(Says("mainNotificationText"), "4") << "medals can wait";
}

TEST_F(HubTest, SettingsTakeEffectAtOnce) {
  SubSelectionPanel::inst->ShowTab(SubSelectionPanel::kSettings);
  auto& settings = *SettingsPanel::inst;
  for (auto [volume, text] : {std::pair{0.125f, "12 %"}, {0.375f, "38 %"}, {0.f, "0 %"}}) {
    Find<engine::Slider>("musicSlider").Set(volume);
    EXPECT_EQ(GMS::musicVolume, volume);
    EXPECT_EQ(Says("musicValueText"), text);
  }
  EXPECT_FALSE(GMS::musicOn);

  Show(5);
  std::string requirement = Says("carRequirementPanel");
  settings.French();
  EXPECT_EQ(GMS::language, 1);
  EXPECT_EQ(Says("carTierText"), "Palier 1");
  EXPECT_NE(Says("carRequirementPanel"), requirement);
  settings.KPH();
  EXPECT_EQ(GMS::speedConversion, 1);

  EXPECT_FALSE(IsShown("qualitySlider")) << "the game finds it itself";
  settings.AdaptiveQuality();
  EXPECT_TRUE(Find("qualityChoices").activeSelf());
  EXPECT_EQ(Says("screenResolutionValueText"), "1280 x 720");
  GMS::internetConnection = false;
  settings.WebSite();
  EXPECT_TRUE(Panels::connectionPanel.IsActive());
}

TEST_F(HubTest, TutorialsStartOverWithTheProjectCar) {
  TutorialHomePanel::tutorialIsOn = true;
  SubSelectionPanel::inst->ShowTab(SubSelectionPanel::kSettings);
  Frame();
  EXPECT_FALSE(Find("resetTutorialButton").activeSelf()) << "while they run";
  Document::Define(Panels::scenarioHelperPanel.path, "<group/>");
  SettingsPanel::inst->ResetTutorials();
  EXPECT_EQ(PlayerHome::carDisplay, 0);
  EXPECT_EQ(GMS::carSelected, -1);
  EXPECT_EQ(Preferences::GetInt("HelperScenario0Done", -1), 0);
  Frames(2);
  EXPECT_TRUE(Panels::scenarioHelperPanel.IsActive());
}
}  // namespace
