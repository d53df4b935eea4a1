#include <array>
#include <numeric>

#include "engine/scene/templates.h"
#include "engine/ui/widgets.h"
#include "game/bodyshop/car_style.h"
#include "game/car/car_controle_script.h"
#include "game/career/attack_panels.h"
#include "game/career/event_completed_panel.h"
#include "game/career/level_up_panel.h"
#include "game/career/lost_event_panel.h"
#include "game/career/main_menu.h"
#include "game/career/map_event.h"
#include "game/career/new_challenger_panel.h"
#include "game/career/notification_panel.h"
#include "game/career/objectif_panel.h"
#include "game/career/requirement_script.h"
#include "game/career/reward_panel.h"
#include "game/career/scenario_versus.h"
#include "game/career/solo_challenge_panel.h"
#include "game/career/special_event_panels.h"
#include "game/hub/shared/effect_manager.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/race/instantiate_cars.h"
#include "game/race/results/results.h"
#include "game/state/gms.h"
#include "game/tutorial/scenario_helper.h"
#include "game/tutorial/tutorial_main_menu_panel.h"
#include "tests/support/world.h"

using namespace game;
using Map = MainMenu;
using Wealth = std::array<int, Rewards::maxCategory>;

namespace {
struct PrizeTest : WorldTest {
  PrizeTest() { engine::Scenes::Start("CareerGallery"); }

  static Wealth Owned() {
    return {GMS::money,
            GMS::token,
            GMS::mechanicTuneCount,
            GMS::tireGripBonusCount,
            GMS::shiftTimeBonusCount,
            GMS::bronzeMedal,
            GMS::silverMedal,
            GMS::goldMedal};
  }
  static Wealth Gain(const Wealth& before) {
    Wealth gain = Owned();
    for (size_t i = 0; i < gain.size(); ++i) gain[i] -= before[i];
    return gain;
  }
  static std::string TextIn(const char* popup, const char* name) {
    return engine::FindNear(Find(popup), name)->Get<engine::Text>()->text;
  }
  // All pieces are shown, then the player takes them.
  static void Collect(int pieces) {
    auto& panel = Find<RewardPanel>("RewardPanel(Clone)");
    auto& button = Find("CollectButton");
    Seconds(1.6f * float(pieces) - 0.3f);
    EXPECT_FALSE(button.activeInHierarchy());
    Seconds(0.5f);
    EXPECT_TRUE(button.activeInHierarchy());
    panel.CollectButton();
    EXPECT_FALSE(GMS::openRedeemMedal);
  }
};

TEST_F(PrizeTest, AmountsGrowWithTheCareer) {
  const struct {
    int category, size, stage, amount, sprite;
  } cases[] = {{Reward::kMoney, 0, 1, 2500, 0},      {Reward::kMoney, 4, 1, 20000, 4},
               {Reward::kMoney, 4, 3, 60000, 6},     {Reward::kTokens, 3, 3, 12, 14},
               {Reward::kMechanicTune, 1, 1, 1, 17}, {Reward::kTireGrip, 2, 5, 3, 23},
               {Reward::kShiftTime, 4, 1, 5, 30},    {Reward::kBronze, 1, 2, 5, 31},
               {Reward::kSilver, 2, 1, 1, 36},       {Reward::kSilver, 4, 1, 3, 36},
               {Reward::kGold, 4, 7, 1, 41},         {Reward::kMoney, 4, 8, 160000, 10}};
  for (auto& c : cases) {
    GMS::stage = c.stage;
    EXPECT_EQ(Reward::Of(c.category, c.size).amount, c.amount) << c.category << " " << c.size;
    ASSERT_EQ(Rewards::RewardSprite(c.category, c.size), c.sprite);
    auto& picture = Rewards::bronzeImageList[size_t(c.sprite)];
    EXPECT_EQ(picture.icon, Reward{c.category}.Icon());
    EXPECT_LE(picture.count, c.amount) << c.category << " " << c.size;
  }
}

// What an ended event or a won step brings, and whether the map stays with it.
TEST_F(PrizeTest, EveryEventBringsItsPrize) {
  NewChallengerPanel::randomReward = {Reward::kBronze, 15};
  CarAttackPanel::randomReward = {Reward::kTireGrip, 3};
  WeekEndChallengePanel::randomReward = GhostAttackPanel::randomReward = {Reward::kShiftTime, 5};
  const struct {
    const char* event;
    bool isLast;
    Wealth gain;
    const char* title;
    bool isLeft = true;
  } cases[] = {{"Championship", true, {0, 0, 0, 0, 0, 0, 0, 1}, "CHAMPION"},
               {"Tournament", true, {0, 0, 0, 0, 0, 0, 1}, "TOURNAMENT WON"},
               {"TierCup", true, {0, 0, 0, 0, 0, 0, 0, 1}, "EVENT COMPLETED"},
               {"Ladder", true, {0, 0, 0, 0, 0, 0, 0, 1}, "EVENT COMPLETED"},
               {"DailyChallenge", false, {0, 0, 0, 0, 0, 0, 1}, "CHALLENGE WON", false},
               {"CarAttack", true, {0, 0, 0, 3}, "CHALLENGE WON", false},
               {"WeekEndChallenge", false, {0, 0, 0, 0, 5}, "CHALLENGE WON", false},
               {"WeekEndChallenge", true, {0, 0, 0, 0, 5, 0, 0, 1}, "EVENT COMPLETED", false},
               {"GhostAttack", true, {0, 0, 0, 0, 5, 0, 1}, "EVENT COMPLETED", false},
               {"CosmeticAttack", false, {0, 12}, "CHALLENGE WON", false},
               {"TuneAttack", true, {0, 12, 0, 0, 0, 0, 0, 1}, "EVENT COMPLETED", false},
               {"TimeAttack", false, {0, 12}, "CHALLENGE WON", false},
               {"SpeedAttack", true, {0, 12, 0, 0, 0, 0, 0, 1}, "EVENT COMPLETED", false},
               {"NewChallenger", false, {0, 0, 0, 0, 0, 15}, "CHALLENGE WON"}};
  for (auto& c : cases) {
    SCOPED_TRACE(std::string(c.event) + (c.isLast ? ", the last one" : ""));
    Map::Choose(&MapEvent::Named(c.event));
    GMS::raceForMedal = c.isLast;
    EventCompletedPanel::OwePrize();
    InstantiatePanel::InstantiateEventCompletedPanel();
    EXPECT_EQ(TextIn("EventCompletedPanel(Clone)", "titleText"), c.title);
    Seconds(2);
    auto before = Owned();
    Find<EventCompletedPanel>("EventCompletedPanel(Clone)").CloseEventCompleted();
    EXPECT_FALSE(GMS::openEventCompleted);
    Collect(int(std::ranges::count_if(c.gain, [](int gain) { return gain > 0; })));
    EXPECT_EQ(Gain(before), c.gain);
    EXPECT_EQ(*MapEvent::Named(c.event).isChosen, !c.isLeft);
  }
  // An event that ended with this race is left, too.
  Results::dailyCompleted = true;
  Map::Choose(&MapEvent::Named("DailyChallenge"));
  EventCompletedPanel::OwePrize();
  InstantiatePanel::InstantiateEventCompletedPanel();
  Find<EventCompletedPanel>("EventCompletedPanel(Clone)").CloseEventCompleted();
  Collect(1);
  EXPECT_FALSE(Map::menuDaily);
}

TEST_F(PrizeTest, ALevelBringsFiveGiftsOnce) {
  GMS::LevelUp();
  InstantiatePanel::InstantiateLevelUpPanel();
  Seconds(2);
  auto before = Owned();
  Find<LevelUpPanel>("LevelUpPanel(Clone)").CloseLevelUp();
  EXPECT_TRUE(GMS::openLevelUp) << "other popups wait";
  auto list = [] { return TextIn("RewardPanel(Clone)", "RewardList"); };
  Seconds(0.3f);
  EXPECT_EQ(list(), "") << "the case is still closed";
  Seconds(0.7f);
  EXPECT_EQ(list(), (Reward{Reward::kGold, 1}.Text()));
  Seconds(2);
  const Wealth gifts{0, 12, 1, 1, 1, 0, 0, 1};
  EXPECT_EQ(Gain(before), Wealth{});
  EXPECT_EQ(engine::Preferences::GetInt("Token"), before[Reward::kTokens] + 12);
  Seconds(6);
  Find<RewardPanel>("RewardPanel(Clone)").CollectButton();
  EXPECT_EQ(Gain(before), gifts);
  EXPECT_FALSE(GMS::openLevelUp);
}

TEST_F(PrizeTest, WelcomeBack) {
  GMS::stage = 2;
  const struct {
    int level, pieces;
    Wealth gain;
  } cases[] = {{1, 1, {20000}}, {4, 3, {30000, 60, 0, 0, 0, 0, 3}}, {5, 3, {30000, 60, 0, 0, 0, 0, 0, 1}}};
  for (auto& c : cases) {
    NotificationPanel::reward = c.level;
    InstantiatePanel::InstantiateNotificationPanel();
    Seconds(1);
    auto before = Owned();
    Find<NotificationPanel>("NotificationPanel(Clone)").CloseNotifications();
    Collect(c.pieces);
    EXPECT_EQ(Gain(before), c.gain) << c.level;
  }
  EXPECT_NE(engine::Preferences::GetString("LogOutTimeStamp"), "");
}

// ---------------------------------------------------------------- bosses

TEST_F(PrizeTest, BossesSpeakOnceAndThenRace) {
  GMS::currentStage = 3;
  auto read = [](int pages) {
    for (int i = 0; i < pages; ++i) {
      EXPECT_TRUE(GMS::openVersusScenario) << i;
      Find<ScenarioVersus>("ScenarioVersusPanel(Clone)").Accept();
    }
    EXPECT_FALSE(GMS::openVersusScenario);
  };
  EXPECT_TRUE(ScenarioVersus::BossIntro());
  EXPECT_EQ(TextIn("ScenarioVersusPanel(Clone)", "nameText"), "Marnee");
  read(3);
  EXPECT_EQ(engine::Preferences::GetInt("Boss3Intro"), 1);
  EXPECT_FALSE(ScenarioVersus::BossIntro());
  EXPECT_TRUE(ScenarioVersus::BossDefeated());
  read(2);
  EXPECT_FALSE(ScenarioVersus::BossDefeated());

  for (int tier : {5, 6}) {
    GMS::currentStage = tier;
    GMS::oilLife = 15, GMS::raceByTime = true, GMS::loading = false;
    EXPECT_TRUE(ScenarioVersus::BossChallenged());
    Map::menuMV = true;
    read(2);
    EXPECT_EQ(GMS::oilLife, 5);
    EXPECT_EQ(GMS::quarterMile, tier == 5);
    EXPECT_FALSE(GMS::raceByTime);
    EXPECT_TRUE(GMS::loading);
  }
}

// ---------------------------------------------------------------- objectives

struct ObjectivesTest : PrizeTest {
  ObjectivesTest() { engine::Templates::Create("UI/SubSelection/ObjectifPanel", &Find("CareerGallery")); }
  static int RowOf(int id) {
    auto& list = ObjectifPanel::objectifList;
    return int(std::ranges::find(list, id, &Objectif::id) - list.begin());
  }
  static void Claim(int id) { Find<ObjectifPanel>("ObjectifPanel(Clone)").ClaimPrize(RowOf(id)); }
  static int Waiting() { return ObjectifPanel::CheckIfThereIsAnUnClaimedObjectif(); }
};

TEST_F(ObjectivesTest, FiveTasksAndTheirSum) {
  const struct {
    int id, steps;
    Wealth gain;
  } tasks[] = {{ObjectifPanel::kRedeem, 2, {0, 0, 0, 0, 0, 5}},
               {ObjectifPanel::kDaily, 1, {0, 0, 0, 0, 0, 5}},
               {ObjectifPanel::kAd, 1, {0, 0, 0, 0, 0, 5}},
               {ObjectifPanel::kTournament, 1, {0, 12}},
               {ObjectifPanel::kHardRace, 6, {0, 12}}};
  for (auto& task : tasks) {
    SCOPED_TRACE(task.id);
    for (int i = 0; i < task.steps; ++i) {
      auto before = Owned();
      Claim(task.id);
      EXPECT_EQ(Gain(before), Wealth{}) << "not done yet";
      EXPECT_FALSE(GMS::openRedeemMedal);
      ObjectifPanel::AddToObjectifCount(task.id);
    }
    ObjectifPanel::AddToObjectifCount(task.id);  // once more changes nothing
    EXPECT_EQ(Waiting(), 1);
    auto before = Owned();
    Claim(task.id);
    Collect(1);
    Claim(task.id);
    EXPECT_EQ(Gain(before), task.gain);
  }
  EXPECT_EQ(Waiting(), 1);
  auto before = Owned();
  Claim(ObjectifPanel::kTotal);
  Collect(1);
  EXPECT_EQ(Gain(before), (Wealth{0, 0, 0, 0, 0, 0, 0, 1}));
  EXPECT_EQ(Waiting(), 0) << "all begin anew";
  EXPECT_EQ(std::accumulate(ObjectifPanel::objectifList.begin(), ObjectifPanel::objectifList.end(), 0,
                            [](int sum, auto& task) { return sum + task.count; }),
            0);
}

TEST_F(ObjectivesTest, ADamagedListIsMended) {
  auto& list = ObjectifPanel::objectifList;
  list.resize(3);
  EXPECT_EQ(Waiting(), 0);
  EXPECT_EQ(list.size(), 6u);
  list[2].rewardCategory = 99, list[2].reward = -7, list[2].count = 1000;
  Waiting();
  Claim(list[2].id);  // what it brings isn't up to the file
  Collect(1);
  EXPECT_LE(GMS::bronzeMedal + GMS::token, 3 + 12);
}

// ---------------------------------------------------------------- events of the map

struct SpecialEventsTest : WorldTest {
  SpecialEventsTest() {
    GMS::gameDifficultySetting = 0.95f;
    engine::Scenes::Start("MainMenu");
    Seconds(1.5f);
  }
  static void Open(const std::string& event) {
    Map::Choose(&MapEvent::Named(event));
    auto& panel = Find(event + "Panel");
    panel.SetActive(false);
    panel.SetActive(true);
    Frame();
  }
};

TEST_F(SpecialEventsTest, TheDailyPaysByTier) {
  const struct { int stage, bet; } cases[] = {{1, 4750}, {2, 11875}, {3, 23750}, {5, 71250}, {8, 71250}};
  for (auto& c : cases) {
    GMS::stage = c.stage;
    Open("DailyChallenge");
    EXPECT_EQ(GMS::dailyBet, c.bet) << c.stage;
  }
}

TEST_F(SpecialEventsTest, TargetsOfSoloChallengesTighten) {
  const struct {
    const char* event;
    int& next;
    const float& target;
    float first, second, last;
  } cases[] = {
      {"TimeAttack", GMS::timeAttackCurrentChallenger, TimeAttackPanel::timeToBeat, 14.5f, 14.2625f, 9.9875f},
      {"TimeAttackMile", GMS::timeAttackMileCurrentChallenger, TimeAttackMilePanel::timeToBeat, 23, 22.62f,
       15.78f},
      {"AccelerationAttack", GMS::accelerationAttackCurrentChallenger,
       AccelerationAttackPanel::accelerationTimeToBeat, 6, 5.7925f, 2.0575f},
      {"SpeedAttack", GMS::speedAttackCurrentChallenger, SpeedAttackPanel::speedToBeat, 200, 205.5f, 304.5f}};
  for (auto& c : cases) {
    SCOPED_TRACE(c.event);
    for (auto [step, target] : {std::pair{1, c.first}, {2, c.second}, {20, c.last}}) {
      c.next = step;
      Open(c.event);
      EXPECT_NEAR(c.target, target, 1e-4f) << step;
      EXPECT_EQ(GMS::raceForMedal, step == 20);
    }
  }
}

TEST_F(SpecialEventsTest, TheCarAttackKeepsItsCarUntilItIsWon) {
  for (int stage : {1, 5}) {
    GMS::stage = stage;
    std::vector<int> drawn;
    for (int race = 0; race < 20; ++race) {
      InstantiateCars::resetCarAttackComputer = true;
      Open("CarAttack");
      int car = GMS::carAttackRandomCarSelected;
      EXPECT_TRUE(car >= 1 && car <= 5 * stage) << car;
      EXPECT_TRUE(RequirementScript::cars.IsOpen(car)) << car << " can't be bought yet";
      auto prize = CarAttackPanel::randomReward;
      EXPECT_TRUE(prize.category >= Reward::kMechanicTune && prize.category <= Reward::kShiftTime);
      Open("CarAttack");
      EXPECT_EQ(GMS::carAttackRandomCarSelected, car);
      GMS::carSelected = car;
      Find<CarAttackPanel>("CarAttackPanel").CheckRequirement();
      EXPECT_TRUE(GMS::hasRaceRequirement);
      GMS::carSelected = car + 1;
      Find<CarAttackPanel>("CarAttackPanel").CheckRequirement();
      EXPECT_FALSE(GMS::hasRaceRequirement);
      drawn.push_back(car);
    }
    std::ranges::sort(drawn);
    EXPECT_GE(std::unique(drawn.begin(), drawn.end()) - drawn.begin(), stage == 1 ? 4 : 10);
  }
  GMS::stage = 1, GMS::carAttackRandomCarSelected = 24;  // an older saved game was loaded
  Open("CarAttack");
  EXPECT_LE(GMS::carAttackRandomCarSelected, 5);
}

TEST_F(SpecialEventsTest, LookAndTuningAreChecked) {
  Open("CosmeticAttack");
  auto& look = CarStyle::look;
  look.carPaintLogoNumber = CosmeticAttackPanel::carPaintReqNumber;
  look.wheelNumber = CosmeticAttackPanel::wheelReqNumber;
  look.spoilerNumber = CosmeticAttackPanel::spoilerReqNumber + 1;
  auto check = [](const char* event) {
    Find<MenuTemplatePanel>(std::string(event) + "Panel").CheckRequirement();
    return GMS::hasRaceRequirement;
  };
  EXPECT_FALSE(check("CosmeticAttack"));
  --look.spoilerNumber;
  EXPECT_TRUE(check("CosmeticAttack"));

  Open("TuneAttack");
  auto& car = *CarControleScript::carScript;
  TuneAttackPanel::engineReqNumber = 250.5f, TuneAttackPanel::chassisReqNumber = 1200;
  TuneAttackPanel::wheelReqNumber = 0.35f;
  const struct {
    float hp, mass, grip;
    bool fits;
  } cars[] = {{250, 1200, 0.35f, true},
              {250.4f, 1200, 0.3f, false},
              {200, 1199, 0.3f, false},
              {200, 1500, 0.4f, false}};
  for (auto& c : cars) {
    GMS::carHp = c.hp, car.carMass = c.mass, car.extraTireGrip = c.grip;
    EXPECT_EQ(check("TuneAttack"), c.fits) << c.hp << " " << c.mass << " " << c.grip;
  }
}

TEST_F(SpecialEventsTest, AStrangerWantsToRace) {
  TutorialMainMenuPanel::number = 2;
  TutorialMainMenuPanel::tutorialIsOn = false;
  ScenarioHelper::helperScenario1Done = GMS::openNewChallenger = true;
  Seconds(1.5f);
  EXPECT_FALSE(InstantiateMainMenuPanel::newChallengerPanel.IsActive()) << "first it is quiet";
  Seconds(1);
  ASSERT_TRUE(InstantiateMainMenuPanel::newChallengerPanel.IsActive());
  EXPECT_GE(NewChallengerPanel::randomReward.category, Reward::kMechanicTune);
  EXPECT_FALSE(Find<EffectManager>("EventPage").IsEnabled()) << "he has no page on the map";
  const engine::Vec2 at(749, 544);
  for (int i = 0; i < 20; ++i) {
    Tap(at);
    Seconds(0.15f);
  }
  ASSERT_FALSE(GMS::loading) << "the taps weren't for him";
  EXPECT_EQ(engine::Interface::At(at)->name, "NewChallengerAccept") << "who came up below them";
  Seconds(1.2f);
  Tap(at);
  EXPECT_TRUE(Map::menuChallenger && GMS::loading);
  EXPECT_FALSE(GMS::raceByTime || GMS::openNewChallenger);
}

TEST_F(SpecialEventsTest, NobodyRacesOnAWeekday) {
  for (bool isWeekEnd : {false, true}) {
    Open("WeekEndChallenge");
    GMS::isWeekEnd = isWeekEnd;
    Find<MenuTemplatePanel>("WeekEndChallengePanel").GoRace();
    EXPECT_EQ(GMS::loading, isWeekEnd);
  }
}
}  // namespace
