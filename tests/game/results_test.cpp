#include "game/race/results/results.h"

#include <utility>

#include "engine/ui/widgets.h"
#include "game/car/car_controle_script.h"
#include "game/car/car_timer.h"
#include "game/career/lost_event_panel.h"
#include "game/career/main_menu.h"
#include "game/career/solo_challenge_panel.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/opponent/computer_controle_script.h"
#include "game/opponent/computer_design.h"
#include "game/opponent/computer_timer.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/presentation/cameras/my_camera_rig_script.h"
#include "game/race/hud/top_panel_race.h"
#include "game/race/instantiate_cars.h"
#include "game/race/race.h"
#include "game/race/race_finish.h"
#include "game/race/race_solo.h"
#include "game/race/results/event_result.h"
#include "game/race/results/race_details.h"
#include "game/race/results/results_solo.h"
#include "game/state/gms.h"
#include "game/state/my_time_manager.h"
#include "game/tutorial/tutorial_race_panel.h"
#include "platform/notifications.h"
#include "tests/support/world.h"

using namespace game;
using engine::Preferences;

namespace {
using Map = MainMenu;

// ---------------------------------------------------------------- the bonus of a drive

TEST(RaceBonusTest, EveryPartHasItsRule) {
  // Nothing but the part in question: nitro used, throttle automatic, slow off the line, behind in both.
  const RaceDrive dull{.nitroUsed = true,
                       .usedAutomaticAcceleration = true,
                       .time = 13,
                       .computerTime = 12,
                       .computerProgression = 1,
                       .reaction = 0.6f};
  using Bonus = RaceBonus;
  struct {
    const char* name;
    void (*change)(RaceDrive&);
    float (*part)(const Bonus&);
    float worth;
  } cases[] = {
      {"ahead", [](auto& d) { d.progression = 31.4f; }, [](auto& b) { return b.distance; }, 30},
      {"far ahead", [](auto& d) { d.progression = 90; }, [](auto& b) { return b.distance; }, 50},
      {"half to even", [](auto& d) { d.stage = 3, d.progression = 13.5f; },
       [](auto& b) { return b.distance; }, 36},
      {"faster", [](auto& d) { d.stage = 2, d.time = 11.63f; }, [](auto& b) { return b.time; }, 37},
      {"much faster", [](auto& d) { d.stage = 2, d.time = 10; }, [](auto& b) { return b.time; }, 100},
      {"a tie", [](auto& d) { d.time = 12, d.progression = 1; }, [](auto& b) { return float(b.duo); }, 50},
      {"first only", [](auto& d) { d.progression = 1; }, [](auto& b) { return float(b.duo); }, 0},
      {"reaction", [](auto& d) { d.reaction = 0.1f; }, [](auto& b) { return float(b.launch); }, 25},
      {"slower reaction", [](auto& d) { d.reaction = 0.5f; }, [](auto& b) { return float(b.launch); }, 12},
      {"perfect launch", [](auto& d) { d.reaction = 0.08f, d.launchPerformance = 2; },
       [](auto& b) { return float(b.launch); }, 75},
      {"launch by time", [](auto& d) { d.byTime = d.falseStart = true, d.launchPerformance = 2; },
       [](auto& b) { return float(b.launch); }, 100},
      {"shifts", [](auto& d) { d.stage = 2, d.perfectShiftCount = 3; },
       [](auto& b) { return float(b.shift); }, 300},
      {"project car", [](auto& d) { d.isProjectCar = true; }, [](auto& b) { return b.Sum(); }, 50},
      {"manual", [](auto& d) { d.usedAutomaticAcceleration = false; }, [](auto& b) { return b.Sum(); }, 50},
      {"nitro saved", [](auto& d) { d.nitroUsed = false; }, [](auto& b) { return b.Sum(); }, 50},
      {"false start",
       [](auto& d) {
         d.falseStart = true, d.progression = 90, d.time = 10, d.reaction = 0, d.launchPerformance = 2;
       },
       [](auto& b) { return b.Sum(); }, 0}};
  EXPECT_EQ(RaceBonus::Of(dull).Sum(), 0);
  for (auto& c : cases) {
    RaceDrive drive = dull;
    c.change(drive);
    EXPECT_EQ(c.part(RaceBonus::Of(drive)), c.worth) << c.name;
  }
}

// ---------------------------------------------------------------- events

struct EventTest : WorldTest {
  EventTest() {
    GMS::xpGain = 100, GMS::difficulty = 3, GMS::currentStage = 2;
    GMS::moneyBet = 500, GMS::ladderBet = 600, GMS::tierBet = 700, GMS::dailyBet = 800;
    GMS::tournamentPrize = 5000, GMS::tournamentCurrentMoneyPot = 900, GMS::tournamentCurrentXpPot = 300;
    GMS::mvChampionshipPrize = 7000, GMS::mvCurrentMoneyPot = 100, GMS::mvCurrentXpPot = 50;
    GMS::tournamentTotalChallengers = GMS::mvTotalChallengers = 5;
  }
};

TEST_F(EventTest, PaysAndMovesOn) {
  const struct {
    const char* name;
    game::EventChoice& menu;
    int* challenger;
    int at;
    bool won;
    int money;
    float xp;
    int next;
    Popup* popup = nullptr;
    bool isLeft = false;  // the map forgets the event
  } cases[] = {
      {"race", Map::menuRace, nullptr, 0, true, 500, 300, 0},
      {"lost race", Map::menuRace, nullptr, 0, false, 0, 150, 0},
      {"ladder", Map::menuLadder, &GMS::ladderCurrentChallenger[2], 24, true, 600, 300, 25},
      {"end of the ladder", Map::menuLadder, &GMS::ladderCurrentChallenger[2], 25, true, 600, 300, 26,
       &InstantiatePanel::eventCompletedPanel},
      {"lost ladder", Map::menuLadder, &GMS::ladderCurrentChallenger[2], 25, false, 0, 150, 25},
      {"end of the cup", Map::menuTier, &GMS::tierCurrentChallenger[2], 5, true, 700, 300, 6,
       &InstantiatePanel::eventCompletedPanel},
      {"tournament", Map::menuTournament, &GMS::tournamentCurrentChallenger[2], 4, true, 0, 0, 5},
      {"end of the tournament", Map::menuTournament, &GMS::tournamentCurrentChallenger[2], 5, true, 5900, 480,
       1, &InstantiatePanel::eventCompletedPanel},
      {"first round lost", Map::menuTournament, &GMS::tournamentCurrentChallenger[2], 1, false, 0, 0, 1},
      {"later round lost", Map::menuTournament, &GMS::tournamentCurrentChallenger[2], 2, false, 0, 0, 2,
       &InstantiatePanel::tournamentResultsPanel},
      {"championship lost", Map::menuMV, &GMS::mvCurrentChallenger[2], 3, false, 0, 0, 3,
       &InstantiatePanel::mvResultsPanel},
      {"end of the championship", Map::menuMV, &GMS::mvCurrentChallenger[2], 5, true, 7100, 230, 6,
       &InstantiatePanel::eventCompletedPanel},
      {"daily", Map::menuDaily, &GMS::dailyCurrentChallenger, 1, true, 800, 300, 2,
       &InstantiatePanel::eventCompletedPanel},
      {"lost daily", Map::menuDaily, &GMS::dailyCurrentChallenger, 1, false, 0, 150, 2},
      {"last daily lost", Map::menuDaily, &GMS::dailyCurrentChallenger, 3, false, 0, 150, 1, nullptr, true},
      {"last car attack", Map::menuCarAttack, &GMS::carAttackCurrentChallenger, 3, true, 0, 300, 1,
       &InstantiatePanel::eventCompletedPanel},
      {"last week-end race", Map::menuWeekEnd, &GMS::weekEndCurrentChallenger, 10, true, 0, 300, 11,
       &InstantiatePanel::eventCompletedPanel},
      {"lost week-end race", Map::menuWeekEnd, &GMS::weekEndCurrentChallenger, 10, false, 0, 150, 10},
      {"ghost", Map::menuGhostAttack, &GMS::ghostAttackCurrentChallenger, 2, true, 0, 300, 3,
       &InstantiatePanel::eventCompletedPanel},
      {"last tune attack", Map::menuTuneAttack, &GMS::tuneAttackCurrentChallenger, 3, true, 0, 300, 1,
       &InstantiatePanel::eventCompletedPanel},
      {"lost cosmetic attack", Map::menuCosmeticAttack, &GMS::cosmeticAttackCurrentChallenger, 3, false, 0,
       150, 3},
      {"challenger", Map::menuChallenger, nullptr, 0, true, 0, 300, 0,
       &InstantiatePanel::eventCompletedPanel},
      {"lost to a challenger", Map::menuChallenger, nullptr, 0, false, 0, 50, 0, nullptr, true}};
  for (auto& c : cases) {
    SCOPED_TRACE(c.name);
    if (c.challenger) *c.challenger = c.at;
    c.menu = true;
    int wins = GMS::wins, loses = GMS::loses;
    GMS::winningStreak = GMS::losingStreak = 4;
    auto result = EventResult::Book(c.won);
    EXPECT_EQ(result.money, c.money);
    EXPECT_EQ(result.xp, c.xp);
    EXPECT_EQ(result.popup, c.popup);
    EXPECT_EQ(c.challenger ? *c.challenger : 0, c.next);
    EXPECT_EQ(c.menu, !c.isLeft);
    EXPECT_EQ(GMS::wins - wins, c.won);
    EXPECT_EQ(GMS::loses - loses, !c.won);
    EXPECT_EQ(GMS::winningStreak, c.won ? 5 : 0);
    EXPECT_EQ(GMS::losingStreak, c.won ? 0 : 5);
    c.menu = false;
  }
  EXPECT_EQ(GMS::bronzeMedal, 1);
  EXPECT_EQ(GMS::tournamentPrize, 5900) << "its popup names the whole prize";
  EXPECT_TRUE(GMS::bossDefeated[2] && GMS::gameRewardDone[2]);
  EXPECT_EQ(GMS::stage, 3);
  EXPECT_EQ(Preferences::GetInt("Stage"), 3);
  EXPECT_EQ(GMS::totalDailyDone, 1);
  EXPECT_EQ(GMS::totalWeekEndDone, 1);
  EXPECT_TRUE(Results::weekEndCompleted && Results::carAttackCompleted && Results::tuneAttackCompleted);
  EXPECT_FALSE(Results::dailyCompleted || Results::ghostAttackCompleted);
}

TEST_F(EventTest, TheLastWinOfAnAttackStartsItsCooldownAndSchedulesAReminder) {
  Scene(R"(<object behaviour="MV2PushNotifications"/>)");
  const struct {
    std::string name;
    game::EventChoice& menu;
    int& challenger;
    Cooldown& cooldown;
  } cases[] = {
      {"ghost", Map::menuGhostAttack, GMS::ghostAttackCurrentChallenger, MyTimeManager::ghost},
      {"cosmetic", Map::menuCosmeticAttack, GMS::cosmeticAttackCurrentChallenger, MyTimeManager::cosmetic},
      {"tuning", Map::menuTuneAttack, GMS::tuneAttackCurrentChallenger, MyTimeManager::tune}};
  for (auto& c : cases) {
    SCOPED_TRACE(c.name);
    c.menu = true;
    c.challenger = 3;
    EventResult::Book(true);
    c.menu = false;
    EXPECT_EQ(c.challenger, 1);
    EXPECT_NE(Preferences::GetString(c.cooldown.key), "");
    int reminders = 0;
    platform::Notifications::Get().ListPending([&](auto& all) {
      for (auto& one : all) reminders += one.content.category.ends_with(c.name);
    });
    EXPECT_EQ(reminders, 1);
  }
}

TEST_F(EventTest, AManualAttackCountsNowhere) {
  Map::menuManualAttack = true;
  auto result = EventResult::Book(true);
  EXPECT_EQ(result.money + int(result.xp) + GMS::wins, 0);
  EXPECT_EQ(result.popup, &InstantiatePanel::eventCompletedPanel);
  EXPECT_FALSE(EventResult::Book(false).popup);
  EXPECT_EQ(GMS::manualAttackCurrentChallenger, 2) << "only the win moves it on";
}

TEST_F(EventTest, ATuneAttacksOpponentKeepsHisLookUntilHeIsBeaten) {
  Map::menuTuneAttack = true;
  ComputerDesign::tuneAttackLastComputerDesign = 4;
  for (bool won : {false, true}) {
    EventResult::Book(won);
    EXPECT_EQ(ComputerDesign::tuneAttackLastComputerDesign, won ? 0 : 4);
  }
}

TEST_F(EventTest, AnEarlierChampionshipDoesNotCloseLaterTiers) {
  Map::menuMV = true;
  GMS::stage = 8, GMS::currentStage = 6, GMS::mvCurrentChallenger[6] = 5;
  GMS::bossChallenged[6] = true;
  EventResult::Book(true);
  EXPECT_EQ(GMS::stage, 8);
  EXPECT_FALSE(GMS::bossChallenged[6]) << "another saved game would meet him everywhere";
}

// ---------------------------------------------------------------- pay

struct ResultsTest : WorldTest {
  explicit ResultsTest(bool hasTournamentPopup = false) {
    TutorialRacePanel::tutorialIsOn = false, TutorialRacePanel::obligatedPartDone = true;
    engine::Document::Define(InstantiatePanel::levelUpPanel.path, "<group/>");
    if (!hasTournamentPopup)
      engine::Document::Define(InstantiatePanel::tournamentResultsPanel.path, "<group/>");
  }

  // A race just over, nothing in it worth a bonus but the nitro saved: 50.
  static void EndRace(EventChoice& event, bool won, int moneyBonus = 0, int selectedCar = 1) {
    event = true;
    engine::Scenes::Start("Race1");
    Frame();
    Map::menuRace = &event == &Map::menuRace;
    auto& car = *CarControleScript::carScript;
    car.carFinish = car.usedAutomaticAcceleration = true;
    GMS::carSelected = selectedCar;
    CarTimer::playTime = 13, ComputerTimer::playTime = 12, CarTimerReaction::playTime1 = 1;
    CarControleScript::progression = 400, ComputerControleScript::progression = won ? 400 : 401;
    ComputerControleScript::computerScript->carFinish = true;
    GMS::totalMoneyBonus = moneyBonus;
    GMS::money = 1000, GMS::xp = 0, GMS::xpGain = 100, GMS::difficulty = 1, GMS::moneyBet = 500;
    RaceFinish::inst->Decide();
    Results::inst->StartFunction();
  }
  static void ShowPanel() {
    GMS::canCheckForResult = true;
    Seconds(0.6f);
    ResultsScreen::skip = true;
    Seconds(0.2f);
  }
};

TEST_F(ResultsTest, ARacePaysOnceAndAtOnce) {
  GMS::sessionForXp = 1, GMS::sessionForMedal = 25, GMS::bonusSessionDuration = 10;
  GMS::doubleXpActivated = GMS::doubleBronzeMedalActivated = true;
  EndRace(Map::menuRace, true, 10);
  Seconds(0.6f);
  EXPECT_EQ(GMS::money, 1000) << "the cars are shown first";
  ShowPanel();
  EXPECT_EQ(GMS::money, 1000 + 550 + 55);
  EXPECT_EQ(GMS::xp, 200);
  EXPECT_GT(Find<engine::Image>("experienceFillImage").fillAmount, 0);
  EXPECT_EQ(Preferences::GetInt("Money"), 1605);
  EXPECT_EQ(Preferences::GetFloat("Xp"), 200);
  EXPECT_EQ(GMS::bronzeMedal, 2);
  EXPECT_EQ(GMS::sessionForXp, 0);
  EXPECT_EQ(GMS::sessionForMedal, 10);
  engine::World::Pause(true);
  Seconds(1);
  EXPECT_EQ(GMS::money, 1605);
}

TEST_F(ResultsTest, TheDetailsSayHowMuchMoreLiveryAndPerkPayTogether) {
  GMS::sessionForBonus = 5;
  EndRace(Map::menuRace, true, 10);
  ShowPanel();
  EXPECT_EQ(GMS::money, 1000 + 550 + 110);
  Results::inst->ToggleDetails();
  Frame();
  EXPECT_NE(Find<engine::Text>("totalTitle0").text.find("(+120 %)"), std::string::npos);
}

TEST_F(ResultsTest, TheLastDailyRacePaysNothingForThePlayersOwnCar) {
  GMS::dailyCurrentChallenger = GMS::dailyTotalChallengers;
  EndRace(Map::menuDaily, false, 20, 0);
  ShowPanel();
  EXPECT_EQ(GMS::money, 1000 + 50) << "neither for its livery nor for being the project car";
}

TEST_F(ResultsTest, WhoLeavesBeforeThePanelHasEarnedIt) {
  EndRace(Map::menuRace, true);
  EXPECT_EQ(Preferences::GetInt("Money"), 1550);
  ShowPanel();
  EXPECT_EQ(GMS::money, 1550);
  EXPECT_EQ(Preferences::GetInt("Money"), 1550);
}

struct SecondTry : ResultsTest, testing::WithParamInterface<std::pair<bool, bool>> {
  SecondTry() : ResultsTest(true) {}
};

TEST_P(SecondTry, AVideoKeepsALostEventGoingUnlessItIsSkipped) {
  auto [isTournament, isSkipped] = GetParam();
  auto& challenger = (isTournament ? GMS::tournamentCurrentChallenger : GMS::mvCurrentChallenger)[1];
  challenger = 3;
  EndRace(isTournament ? Map::menuTournament : Map::menuMV, false);
  ShowPanel();
  LostEventPanel::inst->WatchAd();
  if (isSkipped) Find<engine::Button>("SkipVideo").clicked.Raise();
  Seconds(5.1f);
  EXPECT_FALSE(GMS::openTournamentResults || GMS::openMVResults);
  EXPECT_EQ(challenger, isSkipped ? 1 : 3);
}
INSTANTIATE_TEST_SUITE_P(Events, SecondTry,
                         testing::Values(std::pair{true, false}, std::pair{true, true},
                                         std::pair{false, false}));

TEST_F(ResultsTest, ALostTournamentPaysWhatItsPopupAdds) {
  GMS::tournamentCurrentChallenger[1] = 3;
  EndRace(Map::menuTournament, false);
  ShowPanel();
  EXPECT_TRUE(GMS::openTournamentResults);
  EXPECT_EQ(GMS::money, 1000);
  Results::inst->moneyGain += 300;
  GMS::openTournamentResults = false;
  Frame();
  EXPECT_EQ(GMS::money, 1350);
}

TEST_F(ResultsTest, OneLevelAtMostAndBeforeTheEventsPopup) {
  GMS::xpForNextLvl = 40;
  GMS::ladderCurrentChallenger[1] = 25;
  EndRace(Map::menuLadder, true);
  GMS::xpForNextLvl = 40;
  ShowPanel();
  EXPECT_EQ(GMS::level, 1);
  EXPECT_TRUE(GMS::openLevelUp && GMS::openEventCompleted);
  EXPECT_FALSE(InstantiatePanel::eventCompletedPanel.IsActive());
}

TEST_F(ResultsTest, ThePanelWaitsOutsideForTheEventsPopup) {
  GMS::ladderCurrentChallenger[1] = 25;
  EndRace(Map::menuLadder, true);
  GMS::canCheckForResult = true;
  Seconds(0.6f);
  auto& panel = *Find("ResultsMainPanel").rectangle;
  auto outside = panel.anchoredPosition;
  ResultsScreen::skip = true;
  for (int i = 0; i < 12; ++i) {
    Frame();
    EXPECT_EQ(panel.anchoredPosition, outside);
  }
  EXPECT_TRUE(InstantiatePanel::eventCompletedPanel.IsActive());
  InstantiatePanel::eventCompletedPanel.Hide();
  GMS::cameraCheck = false;
  Seconds(0.5f);
  EXPECT_NE(panel.anchoredPosition, outside);
}

TEST_F(ResultsTest, ALossCanBeTriedAgainWhereTheEventGoesOn) {
  GMS::dailyCurrentChallenger = 3;  // the last one: the loss ends the event
  GMS::sessionForXp = 9;
  const struct {
    game::EventChoice& menu;
    bool won, retry;
  } cases[] = {{Map::menuRace, false, true},        {Map::menuRace, true, false},
               {Map::menuLadder, false, true},      {Map::menuGhostAttack, false, true},
               {Map::menuTournament, false, false}, {Map::menuDaily, false, false},
               {Map::menuChallenger, false, false}};
  for (auto& c : cases) {
    EndRace(c.menu, c.won);
    EXPECT_EQ(Find("RetryButton").activeSelf(), c.retry) << &c - cases;
    EXPECT_EQ(Find("WatchAdButton").activeSelf(), &c.menu == &Map::menuRace) << "where perks count";
    c.menu = false;
  }
}

TEST_F(ResultsTest, WhoIsStillUnderWayArrivesAsFastAsItDrives) {
  EndRace(Map::menuRace, true);
  auto& car = *ComputerControleScript::computerScript;
  car.carFinish = false, car.capture0To100 = true;
  car.carSpeed = 180;
  car.object().SetPosition({0, 0, GMS::distance - 100});
  ComputerTimer::playTime = 14;
  Results::StopOpponent();
  Results::inst->StartFunction();
  EXPECT_NEAR(ComputerTimer::playTime, 16, 0.01f);
  const char *own = "playerTimeTo100", *other = "computerTimeTo100";
  if (!MyCameraRigScript::IsRightSide()) std::swap(own, other);
  EXPECT_EQ(Says(own), "--") << "the player's car hasn't been that fast";
  EXPECT_EQ(Find<engine::Text>(other).color, engine::Color(ColorsAndSprites::resultsColors[1]));
  EXPECT_TRUE(car.carFinish);
}

TEST_F(ResultsTest, DetailsShowTheDriveAsGraphs) {
  EndRace(Map::menuRace, true);
  RaceDetails::PlaceDot(2, 5, 130, 50, 0);
  RaceDetails::PlaceDot(3, 90, 120, 100, GMS::distance / 2);
  RaceDetails::PlaceEmptyDot(150, 170, 90, GMS::distance - 0.5f);
  RaceDetails::PlaceEmptyDot(160, 110, 90, GMS::distance);
  ShowPanel();
  GMS::kph = true;
  GMS::RefreshConversion();
  Results::inst->ToggleDetails();
  Frames(2);
  auto text = [](const char* name) { return Find<engine::Text>(name).text; };
  auto& car = *CarControleScript::carScript;
  EXPECT_EQ(text("graphValue3"), std::to_string(int(engine::RoundHalfEven(car.engineMaxRpm * 0.75f))));
  EXPECT_EQ(text("graphDistance3"), "121");
  EXPECT_EQ(text("graphDistance10"), "402");
  engine::Ref<engine::Object> tab = Find("graphTab1");
  tab->Get<engine::Button>()->clicked.Raise();
  Frame();
  auto& line = Find<engine::Polyline>("graphLine");
  ASSERT_EQ(line.points.size(), 4u);
  EXPECT_NEAR(line.points[1].x, line.points[3].x / 2, 0.1f);
  EXPECT_NEAR(line.points[3].y, line.object().rectangle->Size().y * 160 / car.maxSpeed, 0.1f);
  auto marks = Find("graphMarks").Children();
  ASSERT_EQ(marks.size(), 3u) << "the changes of gear and the finish";
  EXPECT_EQ(engine::FindNear(*marks[1], "GearText")->Get<engine::Text>()->text, "2");
  tab = Find("graphTab2");
  tab->Get<engine::Button>()->clicked.Raise();
  Frame();
  auto number = [](int mark) {
    return engine::FindNear(*Find("graphMarks").Children()[size_t(mark)], "ValueText")
        ->rectangle->anchoredPosition;
  };
  EXPECT_GT(number(0).x, 15) << "beside the axis and its numbers";
  EXPECT_EQ(number(1).x, 0);
  EXPECT_LT(number(1).y, 0) << "The torque rises from here, so the number is below.";
  Seconds(1.5f);
  engine::Input::FeedKey("Escape", true);
  Frame();
  EXPECT_FALSE(InstantiatePanel::resultsDetailPanel.IsActive());
  EXPECT_FALSE(GMS::cameraCheck);
}

// ---------------------------------------------------------------- solo challenges

TEST_F(ResultsTest, AChallengeEndsWhereItsFigureIsMeasured) {
  float quarter = 402.336f;
  struct {
    const char* name;
    game::EventChoice& menu;
    float z, speed;  // of the last frame
    bool isOver, won;
  } cases[] = {{"on the way", Map::menuTimeAttack, quarter - 1, 250, false, false},
               {"at the line", Map::menuTimeAttack, quarter + 1, 90, true, true},
               {"below 100", Map::menuAccelerationAttack, 100, 99, false, false},
               {"at the line before 100", Map::menuAccelerationAttack, quarter + 1, 99, true, false},
               {"100", Map::menuAccelerationAttack, 100, 101, true, true},
               {"almost there", Map::menuSpeedAttack, 500, 199.4f, false, false},
               {"there, rounded", Map::menuSpeedAttack, 500, 199.6f, true, true},
               {"too slow after 1000 m", Map::menuSpeedAttack, 1001, 190, true, false}};
  for (auto& c : cases) {
    SCOPED_TRACE(c.name);
    c.menu = true;
    SpeedAttackPanel::speedToBeat = 200;
    engine::Scenes::Start("RaceSolo");
    for (int i = 0; i < 600 && !CameraRace::isAnimationFinish; ++i) Frame();
    EXPECT_FALSE(RaceSolo::startChallenge);
    auto& car = *CarControleScript::carScript;
    auto put = [&](float z, float speed) {
      car.object().SetPosition({1.8f, 0, z});
      car.carSpeed = speed;
      RaceSolo::inst->Frame();
    };
    put(0.01f, 0);
    EXPECT_FALSE(RaceSolo::startChallenge);
    put(0.1f, 5);
    EXPECT_TRUE(RaceSolo::startChallenge);
    int runs = GMS::wins + GMS::loses;
    put(c.z - 0.5f, c.speed - 0.1f);
    put(c.z, c.speed);
    EXPECT_EQ(GMS::wins + GMS::loses, runs + c.isOver) << "it counts at once";
    EXPECT_EQ(RaceSolo::challengeFinish, c.isOver);
    EXPECT_EQ(RaceSolo::challengeCompleted, c.won);
    EXPECT_TRUE(!c.won || c.speed < 150 || RaceSolo::inst->trapSpeed >= 200) << "no winner reads below it";
    EXPECT_TRUE(c.speed > 99 || CarTimerTo100::recordTo100 == CarUpgrades::kNoRecordTo100);
    c.menu = false;
  }
}

TEST_F(ResultsTest, ABeatenTargetLeadsToTheNextOne) {
  Map::menuTimeAttack = true;
  engine::Scenes::Start("RaceSolo");
  Frame();
  struct {
    bool won;
    int challenger, next;
    bool isLast;
  } cases[] = {{true, 3, 4, false}, {false, 20, 20, false}, {true, 20, 21, true}};
  for (auto& c : cases) {
    GMS::timeAttackCurrentChallenger = c.challenger;
    GMS::openEventCompleted = false;
    RaceSolo::challengeCompleted = c.won;
    ResultsSolo::inst->Book();
    ResultsSolo::inst->StartFunction();
    EXPECT_EQ(GMS::timeAttackCurrentChallenger, c.next);
    EXPECT_EQ(GMS::openEventCompleted, c.won);
    EXPECT_EQ(ResultsSolo::timeAttackCompleted, c.isLast);
    EXPECT_EQ(Find("RetryButton").activeSelf(), !c.won);
  }
  EXPECT_EQ(GMS::money, 1000) << "the popup brings the prize";
}

TEST_F(ResultsTest, AChallengeThatItsPrizeHasEndedKeepsItsResults) {
  Map::menuSpeedAttack = true;
  engine::Scenes::Start("RaceSolo");
  Frame();
  RaceSolo::challengeFinish = RaceSolo::challengeCompleted = CameraRace::isAnimationFinish = true;
  ResultsSolo::inst->Book();
  ResultsSolo::inst->StartFunction();
  Map::menuSpeedAttack = false;
  ResultsSolo::inst->Refreshed();
  for (int i = 0; i < 60; ++i) Frame();
  EXPECT_EQ(Find("categoryText").Get<engine::Text>()->text, "Top speed");
  EXPECT_FALSE(engine::Object::FindByName("difTitle")) << "how far a speed was surpassed isn't told";
  EXPECT_EQ(engine::Vec2(GMS::topPanelPosition), TopPanelRace::inst->object().rectangle->anchoredPosition);
}
}  // namespace
