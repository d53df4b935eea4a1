#include <map>

#include "engine/ui/widgets.h"
#include "game/bodyshop/car_style.h"
#include "game/builder/create_car.h"
#include "game/car/car_controle_script.h"
#include "game/career/attack_panels.h"
#include "game/career/event_completed_panel.h"
#include "game/career/hp_panel.h"
#include "game/career/lost_event_panel.h"
#include "game/career/main_menu.h"
#include "game/career/map_event.h"
#include "game/career/new_challenger_panel.h"
#include "game/career/purchase_tier_panel.h"
#include "game/career/race_panel.h"
#include "game/career/requirement_script.h"
#include "game/career/reward_panel.h"
#include "game/career/scenario_versus.h"
#include "game/career/solo_challenge_panel.h"
#include "game/career/special_event_panels.h"
#include "game/career/tier_event_panels.h"
#include "game/career/zone.h"
#include "game/hub/shared/black_screen.h"
#include "game/hub/shared/gms_panel.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/opponent/computer_controle_script.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/presentation/cameras/camera_rotate.h"
#include "game/race/hud/start_cluster.h"
#include "game/race/instantiate_cars.h"
#include "game/race/race.h"
#include "game/records/car_logos.h"
#include "game/records/car_upgrades.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "platform/ads.h"
#include "tests/support/world.h"

using namespace game;

namespace {
struct CareerTest : WorldTest {};

// ---------------------------------------------------------------- what must be earned

TEST_F(CareerTest, WhatOpensCarsAndItems) {
  using Script = RequirementScript;
  struct Case {
    const char* what;
    void (*almost)();
    void (*done)();
    Requirements& kind;
    int item;
    const char* text;
  };
  const Case cases[] = {
      {"a boss", [] { GMS::stage = 1; }, [] { GMS::stage = 2; }, Script::cars, 5,
       "Beat Dravik, the boss of<lowercase> Tier 1"},
      {"rank", [] { GMS::mvPoints = 1999; }, [] { GMS::mvPoints = 2000; }, Script::cars, 9,
       "<sprite=points> <color=#FF9FB2>2000 +</color>"},
      {"rank and new content", [] { GMS::mvPoints = 90000; }, [] { GMS::stage5Part = 2; }, Script::cars, 30,
       "<sprite=points> <color=#FF9FB2>6000 +</color>"},
      {"a boss of a tier to buy", [] { GMS::stage = 7; }, [] { GMS::hasUnlockTier6 = true; }, Script::cars,
       35, "Beat Voldan, the boss of<lowercase> Tier 6"},
      {"dailies", [] { GMS::totalDailyDone = 7; }, [] { GMS::totalDailyDone = 8; }, Script::carPaint, 16,
       "Finish 8 daily challenges"},
      {"tournaments", [] { GMS::tournamentWins = 11; }, [] { GMS::tournamentWins = 12; }, Script::carPaint,
       17, "Finish 12 tournaments unbeaten"},
      {"the last rung", [] { GMS::ladderCurrentChallenger[2] = 25; },
       [] { GMS::ladderCurrentChallenger[2] = 26; }, Script::carPaint, 10, "Finish the ladder of tier 2"},
      {"level", [] { GMS::level = 19; }, [] { GMS::level = 20; }, Script::complete, 10, "Reach level 20 +"},
      {"wins", [] { GMS::wins = 149; }, [] { GMS::wins = 150; }, Script::hood, 10, "Win 150 races"},
      {"a cup", [] { GMS::tierCurrentChallenger[3] = 5; }, [] { GMS::tierCurrentChallenger[3] = 6; },
       Script::side, 11, "Win the cup of tier 3"},
      {"week-ends", [] { GMS::totalWeekEndDone = 1; }, [] { GMS::totalWeekEndDone = 2; }, Script::wheels, 8,
       "Finish 2 weekend challenges"},
      {"car attacks", [] { GMS::totalCarAttackDone = 3; }, [] { GMS::totalCarAttackDone = 4; },
       Script::spoiler, 20, "Finish 4 car attacks"}};
  GMS::SetLanguage(0);
  for (auto& c : cases) {
    SCOPED_TRACE(c.what);
    c.almost();
    Script::ConstructAllRequirements();
    EXPECT_FALSE(c.kind.isMet[c.item]);
    EXPECT_EQ(c.kind.text[c.item], c.text);
    EXPECT_TRUE(c.kind.Needs(c.item));
    c.done();
    Script::ConstructAllRequirements();
    EXPECT_TRUE(c.kind.isMet[c.item]);
  }
  EXPECT_FALSE(Script::cars.Needs(6));
  EXPECT_FALSE(Script::carPaint.isMet[27]);  // offered with a later tier only
}

TEST_F(CareerTest, TasksThatNoItemUsesAreMetAtTheirThreshold) {
  using Script = RequirementScript;
  const struct {
    Script::Task task;
    int& counter;
    int needed;
  } cases[] = {{Script::kGhostAttack, GMS::totalGhostDone, 6},
               {Script::kCosmeticAttack, GMS::totalCosmeticDone, 6},
               {Script::kTuneAttack, GMS::totalTuneDone, 6},
               {Script::kTimeAttack, GMS::timeAttackCurrentChallenger, 21},
               {Script::kTimeAttackMile, GMS::timeAttackMileCurrentChallenger, 21},
               {Script::kAccelerationAttack, GMS::accelerationAttackCurrentChallenger, 21},
               {Script::kTopSpeedAttack, GMS::speedAttackCurrentChallenger, 21}};
  for (auto& c : cases) {
    c.counter = c.needed - 1;
    EXPECT_FALSE(Script::CheckForRequirement(c.task, 2)) << c.task;
    c.counter = c.needed;
    EXPECT_TRUE(Script::CheckForRequirement(c.task, 2)) << c.task;
  }
}

TEST_F(CareerTest, NewItemsAreCountedUntilSeenOrOwned) {
  auto& kind = RequirementScript::carPaint;  // 12 and 24 ask for nothing
  kind.isSeen[7] = true;                     // left over from another version
  kind.Construct();
  EXPECT_EQ(kind.totalNotificationToDisplay, 2);
  EXPECT_FALSE(kind.isSeen[7]);
  kind.isSeen[12] = true;
  GMS::colorBought[24] = true;
  kind.CheckForNotificationsSeen();
  EXPECT_EQ(kind.totalNotificationToDisplay, 0);
  EXPECT_TRUE(kind.isSeen[24]);

  GMS::mvPoints = 3000;  // 13 opens, is seen, and is lost again with an older saved game
  kind.Construct();
  EXPECT_EQ(kind.totalNotificationToDisplay, 1);
  kind.isSeen[13] = true;
  GMS::mvPoints = 2000;
  kind.Construct();
  GMS::mvPoints = 3000;
  kind.Construct();
  EXPECT_EQ(kind.totalNotificationToDisplay, 1);
}

TEST_F(CareerTest, ChassisAreNewForTheProjectCarOnly) {
  auto& chassis = RequirementScript::chassis;
  GMS::carBought[0] = GMS::carBought[1] = GMS::carBought[4] = true;
  GMS::carSelected = 1;
  chassis.Construct();
  EXPECT_EQ(chassis.totalNotificationToDisplay, 0);
  GMS::carSelected = 0;
  chassis.Construct();
  EXPECT_EQ(chassis.totalNotificationToDisplay, 1);

  int onBadge = 1;
  auto badge =
      RequirementScript::notificationsChanged.Add([&] { onBadge = chassis.totalNotificationToDisplay; });
  GMS::carSelected = 1;
  chassis.Construct();
  EXPECT_EQ(onBadge, 0);
  RequirementScript::notificationsChanged.Remove(badge);
}

// ---------------------------------------------------------------- the map

struct MapTest : CareerTest {
  static void Start() {
    engine::Scenes::Start("MainMenu");
    Seconds(1.5f);
    ASSERT_TRUE(BlackScreen::isFinish);
  }
  // Its panel, worked out anew.
  static void Open(const char* event, const char* panel) {
    MainMenu::Choose(&MapEvent::Named(event));
    Find(panel).SetActive(false);
    Find(panel).SetActive(true);
    Frame();
  }
  static void Potentials(float own, float computer) {
    GMS::potentialTime = own, GMS::computerPotentialTime = computer;
    GMS::potentialChecked = GMS::computerPotentialChecked = true;
  }
  static std::string TextOf(const std::string& object) { return Find<engine::Text>(object).text; }
};

TEST_F(MapTest, WhatWinningPays) {
  Start();
  GMS::gameDifficultySetting = 0.95f, GMS::xpGain = 95;
  const struct {
    const char *event, *panel;
    PerTier<int>& next;
    int tier, challenger;
    const int& prize;
    int worth;
    const int* pot = nullptr;
    int inPot = 0;
    const int* xpPot = nullptr;
    int xpInPot = 0;
  } cases[] = {{"Ladder", "LadderPanel", GMS::ladderCurrentChallenger, 1, 1, GMS::ladderBet, 1190},
               {"Ladder", "LadderPanel", GMS::ladderCurrentChallenger, 1, 25, GMS::ladderBet, 5750},
               {"Ladder", "LadderPanel", GMS::ladderCurrentChallenger, 3, 2, GMS::ladderBet, 2900},
               {"TierCup", "TierPanel", GMS::tierCurrentChallenger, 1, 1, GMS::tierBet, 4512},
               {"TierCup", "TierPanel", GMS::tierCurrentChallenger, 5, 4, GMS::tierBet, 67688},
               {"Tournament", "TournamentPanel", GMS::tournamentCurrentChallenger, 1, 1, GMS::tournamentPrize,
                1000, &GMS::tournamentCurrentMoneyPot, 0, &GMS::tournamentCurrentXpPot, 0},
               {"Tournament", "TournamentPanel", GMS::tournamentCurrentChallenger, 2, 8, GMS::tournamentPrize,
                4500, &GMS::tournamentCurrentMoneyPot, 17500, &GMS::tournamentCurrentXpPot, 863},
               {"Championship", "MVPanel", GMS::mvCurrentChallenger, 1, 5, GMS::mvChampionshipPrize, 5000,
                &GMS::mvCurrentMoneyPot, 10000, &GMS::mvCurrentXpPot, 494}};
  for (auto& c : cases) {
    SCOPED_TRACE(std::string(c.event) + " " + std::to_string(c.tier) + ", " + std::to_string(c.challenger));
    GMS::currentStage = c.tier, GMS::betMedium = 1000;
    c.next[c.tier] = c.challenger;
    Open(c.event, c.panel);
    EXPECT_EQ(c.prize, c.worth);
    EXPECT_TRUE(!c.pot || (*c.pot == c.inPot && *c.xpPot == c.xpInPot));
    EXPECT_EQ(GMS::raceForMedal, c.challenger == *MapEvent::Named(c.event).total);
  }

  const int stakes[][5] = {{1, 1140, 912, 1140, 1368}, {5, 10925, 9712, 10925, 12138}};
  for (auto& [tier, medium, novice, amateur, pro] : stakes) {
    GMS::currentStage = tier, GMS::betMedium = medium;
    EXPECT_EQ(RacePanel::Stake(1), novice);
    EXPECT_EQ(RacePanel::Stake(2), amateur);
    EXPECT_EQ(RacePanel::Stake(3), pro);
  }
}

TEST_F(MapTest, HowHardAnEventIs) {
  Start();
  GMS::gameDifficultySetting = 1;
  auto rating = [] {
    MainMenu::difficultyFinished = false;
    Frame();
    return MainMenu::difficulty;
  };
  const struct {
    float slower;  // s that the player's car is
    int driver, rating;
  } cars[] = {{-0.6f, 2, 1}, {0.35f, 3, 5}, {0.35f, 2, 3}, {0.36f, 1, 3},
              {0.5f, 1, 5},  {0, 1, 1},     {-0.4f, 3, 3}};
  MainMenu::Choose(&MapEvent::Named("Ladder"));
  Frame();
  for (auto& c : cars) {
    Potentials(c.slower, 0);
    GMS::difficulty = c.driver;
    EXPECT_EQ(rating(), c.rating) << c.slower << " s, driver " << c.driver;
  }
  GMS::computerPotentialChecked = false;
  InstantiateCars::inst->computerCar->DestroyNow();  // nobody who would work it out
  EXPECT_EQ(rating(), 0);

  auto& own = CarUpgrades::Of(GMS::carSelected);
  const struct {
    const char* event;
    float &record, driven, &target, toBeat;
    int rating;
  } records[] = {{"TimeAttack", own.record, 20, TimeAttackPanel::timeToBeat, 14, 3},  // none yet
                 {"TimeAttack", own.record, 13, TimeAttackPanel::timeToBeat, 13.2f, 3},
                 {"TimeAttack", own.record, 13, TimeAttackPanel::timeToBeat, 13.4f, 2},
                 {"TimeAttack", own.record, 13, TimeAttackPanel::timeToBeat, 13, 4},
                 {"SpeedAttack", own.recordSpeed, 200, SpeedAttackPanel::speedToBeat, 203, 4},
                 {"SpeedAttack", own.recordSpeed, 200, SpeedAttackPanel::speedToBeat, 205, 5},
                 {"SpeedAttack", own.recordSpeed, 200, SpeedAttackPanel::speedToBeat, 199.5f, 3},
                 {"SpeedAttack", own.recordSpeed, 210, SpeedAttackPanel::speedToBeat, 200, 1}};
  for (auto& c : records) {
    MainMenu::Choose(&MapEvent::Named(c.event));
    Seconds(0.1f);  // The panel sets its own target.
    c.record = c.driven, c.target = c.toBeat;
    EXPECT_EQ(rating(), c.rating) << c.event << " " << c.driven << " against " << c.toBeat;
  }
}

TEST_F(MapTest, APanelIsNeverSeenWithTheRatingOfAnotherOpponent) {
  GMS::SetLanguage(0);
  Start();
  ASSERT_NE(MainMenu::difficulty, 0);
  MainMenu::inst->Enter("Races");
  Frame();
  EXPECT_EQ(engine::World::Find<MenuDifficultyPanel>()->difficultyText->text, "Calculating");
}

TEST_F(MapTest, LinesOfAZoneTellHowFarItsEventsAre) {
  GMS::SetLanguage(0);
  Start();
  GMS::stage = 2;
  const struct {
    const char* event;
    PerTier<int>& counter;
    int next;
    const char* status;
    bool isOpen;
  } cases[] = {{"Ladder", GMS::ladderCurrentChallenger, 1, "0%", true},
               {"Ladder", GMS::ladderCurrentChallenger, 25, "96%", true},
               {"Ladder", GMS::ladderCurrentChallenger, 26, "<color=accent><sprite=check>Complete", false},
               {"Tournament", GMS::tournamentCurrentChallenger, 2, "12%", true},
               {"Tournament", GMS::tournamentCurrentChallenger, 4, "38%", true},
               {"Championship", GMS::mvCurrentChallenger, 3, "<color=accent><sprite=check>Complete", false}};
  for (auto& c : cases) {
    c.counter[1] = c.next;
    auto& line = Find<ZoneEvent>(std::string("Zone1") + c.event);
    line.Refresh();
    EXPECT_EQ(line.statusText->text, c.status) << c.event << " " << c.next;
    EXPECT_EQ(line.object().Get<engine::Image>()->color.a == 1, c.isOpen) << "whether it stands out";
    GMS::currentStage = 1;
    MainMenu::inst->Enter(c.event);
    EXPECT_EQ(*MapEvent::Named(c.event).isChosen, c.isOpen) << c.event << " " << c.next;
    MainMenu::Choose(nullptr);
  }
  auto& online = Find<ZoneEvent>("SpecialZoneDailyChallenge");
  GMS::internetConnection = true;
  online.Refresh();
  EXPECT_EQ(online.statusText->text, "");
  GMS::internetConnection = false;
  online.Refresh();
  EXPECT_EQ(online.statusText->text, "<uppercase>Offline");
  online.Enter();
  EXPECT_TRUE(GMS::openConnection);
  EXPECT_FALSE(MainMenu::menuDaily);
}

TEST_F(MapTest, ACarThatDoesNotFitStaysOut) {
  Start();
  GMS::currentStage = 1;
  auto go = [] { Find<LadderPanel>("LadderPanel").GoRace(); };
  Open("Ladder", "LadderPanel");
  GMS::potentialChecked = false;
  go();  // not measured yet
  EXPECT_FALSE(GMS::openHp || GMS::loading);
  GMS::potentialChecked = true, GMS::potential = 300;
  go();
  EXPECT_TRUE(GMS::openHp);
  EXPECT_FALSE(GMS::loading);
  GMS::potential = 190.4f;  // counts as 190, which is the most
  go();
  EXPECT_TRUE(GMS::loading);
}

TEST_F(MapTest, TheMechanicsAdviceLeadsIntoTheEvent) {
  GMS::SetLanguage(0);
  const struct {
    int car;
    float potential, least, most;  // of the car, and what the event admits
    const char* advice;
  } cases[] = {{1, 125, 160, 175, "Install engine, gearbox or chassis kits"},
               {1, 175, 262, 277, "Choose or buy a stronger one"},
               {6, 215, 125, 190, "go back to lower engine, gearbox or chassis stages"},
               {24, 295, 125, 190, "Choose or buy a weaker one"},
               {0, 128, 160, 175, "Give it more power"}};
  MainMenu::Choose(&MapEvent::Named("Ladder"));
  for (auto& c : cases) {
    GMS::carSelected = c.car, GMS::potential = c.potential;
    GMS::hpBracketMin = c.least, GMS::hpBracketMax = c.most;
    EXPECT_NE(HpPanel::MainText().find(c.advice), std::string::npos) << HpPanel::MainText();
  }
}

TEST_F(MapTest, WhoseWheelsSlipIsAdvisedToBetterOnes) {
  constexpr int kFirst = 1, kGift = 10, kLight = 45;  // with a grip of 0.85, 2 and 1.75
  const struct {
    const char* event;
    int tier;
    bool advises;
  } cases[] = {{"Races", 1, false},
               {"Races", 2, true},
               {"Ladder", 1, false},
               {"Ladder", 2, true},
               {"Championship", GMS::maxStage, true}};
  for (auto& c : cases)
    for (int car : {0, 21})
      for (int wheels : {kFirst, kGift, kLight}) {
        GMS::stage = GMS::currentStage = c.tier;
        GMS::carSelected = car;
        CarLogos::Of(car).wheelNumber = wheels;
        auto text = MapEvent::Named(c.event).Explanation();
        EXPECT_EQ(text.ends_with(Tr("GripHint")), c.advises && wheels == kFirst) << car << ": " << text;
      }
}

TEST_F(MapTest, ARefillOpensTheManualAttackAtOnce) {
  Start();
  GMS::manualTransmission = true, GMS::oilLife = 0;
  Open("ManualAttack", "ManualAttackPanel");
  Seconds(1);
  EXPECT_FALSE(GMS::hasRaceRequirement);
  GMS::oilLife = 100;
  GMSPanel::inst->RefreshMaintenance();
  EXPECT_TRUE(GMS::hasRaceRequirement);
}

TEST_F(MapTest, ASpeakerWaitsOnlyTheFirstTime) {
  Start();
  for (bool isFirst : {true, false}) {
    InstantiatePanel::InstantiateTournamentResultsPanel();
    Seconds(1.2f);
    EXPECT_EQ(Find("Says").GetInChildren<engine::Button>()->interactable, !isFirst);
    Seconds(1);
    InstantiatePanel::DisableTournamentResultsPanel();
  }
}

TEST_F(MapTest, TheBackKeyClosesWhatIsInFront) {
  Start();
  auto back = [] {
    engine::Input::FeedKey("Escape", true);
    Frame();
    engine::Input::FeedKey("Escape", false);
  };
  GMS::carSelected = 0;
  Open("TierCup", "TierPanel");
  Seconds(0.5f);
  Find<TierCupPanel>("TierPanel").GoRace();
  Seconds(1);
  ASSERT_TRUE(InstantiateMainMenuPanel::hpPanel.IsActive());
  back();
  Seconds(1);
  EXPECT_FALSE(InstantiateMainMenuPanel::hpPanel.IsActive());
  EXPECT_TRUE(MainMenu::menuTier);
  back();
  Seconds(1);
  EXPECT_FALSE(MainMenu::menuTier);
  EXPECT_FALSE(Find("TierPanel").activeSelf());
  EXPECT_EQ(engine::Scenes::Current(), "MainMenu");
  back();
  Seconds(2);
  EXPECT_EQ(engine::Scenes::Current(), "PlayerHome");
}

TEST_F(MapTest, TheBackKeyPressedOnSinceTheRaceLeavesItsEventAndTheMap) {
  Start();
  MainMenu::Choose(&MapEvent::Named("Races"));
  engine::Scenes::Load("MainMenu");
  for (int i = 0; i < 25 && engine::Scenes::Current() == "MainMenu"; ++i) {
    for (bool down : {true, false}) {
      engine::Input::FeedKey("Escape", down);
      Frame();
    }
    Seconds(0.2f);
    EXPECT_TRUE(MainMenu::menuRace || i > 0) << "not before it is seen";
  }
  EXPECT_EQ(engine::Scenes::Current(), "PlayerHome");
}

TEST_F(MapTest, ALentCarGoesBackWithItsEvent) {
  Start();
  constexpr int kOwn = 2, kLent = 7;
  GMS::carSelected = kOwn, GMS::dailyRandomCarSelected = kLent;
  CarUpgrades::Of(kLent).upgrade.fill(5);
  InstantiateCars::resetDailyComputer = false;
  for (bool isLent : {true, false}) {
    MainMenu::Choose(nullptr);
    if (isLent) MainMenu::inst->Enter("DailyChallenge");
    EXPECT_EQ(GMS::carName(), CarUpgrades::Of(isLent ? kLent : kOwn).carName);
    EXPECT_EQ(GMS::carStage(), 0) << "as it left the works";
    EXPECT_FALSE(GMS::potentialChecked) << "each car is rated by itself";
    Seconds(2);
    EXPECT_TRUE(GMS::potentialChecked);
    EXPECT_EQ(CarControleScript::carScript->car, isLent ? kLent : kOwn);
  }
}

TEST_F(MapTest, ANewTierOpensBeforeThePlayersEyes) {
  GMS::stage = 3;
  GMS::showedFirstTimeZone[2] = true;
  engine::Scenes::Start("MainMenu");
  Frame();
  auto& zone = Find<Zone>("Zone3");
  EXPECT_TRUE(Find<Zone>("Zone2").events->activeSelf());
  EXPECT_FALSE(zone.events->activeSelf());
  Seconds(6);
  EXPECT_TRUE(zone.events->activeSelf());
  EXPECT_FALSE(MainMenu::inst->animatePanel);
  EXPECT_TRUE(zone.label->object().activeSelf());  // the camera is there
  EXPECT_FALSE(Find<Zone>("Zone4").events->activeSelf());
  EXPECT_FALSE(Find("Zone6").activeSelf());  // not in today's content
}

TEST_F(MapTest, AnEventBelongsToItsZoneWhateverWasTappedBefore) {
  Start();
  Find<Zone>("Zone5").Select();
  Find<ZoneEvent>("Zone1Races").Enter();
  EXPECT_EQ(GMS::currentStage, 1);
  int bet = GMS::betMedium;
  GMS::BetMediumValue();
  EXPECT_EQ(bet, GMS::betMedium);
}

TEST_F(MapTest, AForfeitLeavesThePanelOpenAtTheFirstChallenger) {
  GMS::tournamentCurrentChallenger[1] = 8;
  Start();
  Find<ZoneEvent>("Zone1Tournament").Enter();
  Seconds(1);
  int money = GMS::money + GMS::tournamentCurrentMoneyPot;
  Find<TournamentPanel>("TournamentPanel").Forfeit();
  Seconds(1);
  Find<ForfeitTournamentPanel>("ForfeitTournamentPanel(Clone)").ForfeitAccept();
  Seconds(1);
  EXPECT_EQ(GMS::money, money);
  EXPECT_TRUE(IsShown("TournamentPanel"));
  EXPECT_FALSE(IsShown("ForfeitTournament") || GMS::raceForMedal);
  EXPECT_EQ(GMS::tournamentCurrentMoneyPot, 0);
}

TEST_F(MapTest, AChallengerReturnsAfterALossWhereNoAdFollowsHim) {
  Start();
  NewChallengerPanel::showInterstitial = GMS::internetConnection = true;
  GMS::totalTimePlayed = GMS::timePlayedToShowAnyOffers + 1, GMS::todayRaces = 5;
  for (int visit = 0; visit < 100 && !GMS::openNewChallenger; ++visit) MainMenu::inst->Started();
  EXPECT_TRUE(GMS::openNewChallenger);
}

TEST_F(MapTest, AnInterstitialFollowsAFinishedEventOnce) {
  setenv("MV2_ADS", "test", 1);
  Start();
  platform::Ads::Get().Start();
  Seconds(5);
  GMS::dailyChallengeDone = GMS::carChallengeDone = true;
  MainMenu::inst->Started();
  EXPECT_TRUE(DailyChallengePanel::showInterstitial);
  EXPECT_FALSE(CarAttackPanel::showInterstitial) << "one ad a visit";
}

TEST_F(MapTest, AnInterstitialIsLoadedOnEnteringAnEventThatItFollows) {
  struct Network : platform::Ads {
    int loads = 0;
    bool Serves(Kind) const override { return true; }
    bool HasLoaded(const Slot&) const override { return false; }
    void Load(const Slot& slot) override { loads += slot.kind == kInterstitial; }
  } network;
  Start();
  platform::Ads::Use(&network);
  for (auto [event, loads] : {std::pair{"Ladder", 0}, {"DailyChallenge", 1}}) {
    MainMenu::inst->Enter(event);
    EXPECT_EQ(network.loads, loads) << event;
  }
  platform::Ads::Use(nullptr);
}

TEST_F(MapTest, ALoadedGameOpensItsTiers) {
  Start();
  MainMenu::Choose(&MapEvent::Named("Ladder"));
  InstantiateMainMenuPanel::InstantiateHpPanel();
  Frame();
  GMS::stage = 3;
  GMS::RefreshTexts();
  MainMenu::inst->HandleTutorialCauseOfLoadedGame();
  Seconds(6);
  EXPECT_FALSE(MainMenu::menuLadder || GMS::openHp);
  EXPECT_EQ(engine::Log::Errors(), 0);
  for (int tier : {2, 3, 4}) EXPECT_EQ(Zone::OfTier(tier)->events->activeSelf(), tier <= 3) << tier;
}

// What it takes to add an event: its row, its texts, and its line and its panel on the map.
void AddSprint() {
  static EventChoice menuSprint;
  static int sprintCurrentChallenger = 1, sprintTotalChallengers = 5;
  MapEvent::All().push_back({.name = "Sprint",
                             .isChosen = &menuSprint,
                             .zone = "Challenge",
                             .icon = "race",
                             .text = "SprintPanelMainText",
                             .counter = &sprintCurrentChallenger,
                             .total = &sprintTotalChallengers,
                             .stepText = "EventCompleteSprintMainText"});
  Localizatron::Translate("Tier");  // The game's own texts are read with the first one.
  Localizatron::ReadTable("sprint.txt",
                          "key;English;French;Spanish\nSprint;Sprint;Sprint;Sprint\n"
                          "SprintPanelMainText;Five races;Cinq courses;Cinco carreras\n"
                          "EventCompleteSprintMainText;Well done;Bravo;Bravo\n");
  auto map = *engine::Files::Read(engine::Files::Content("scenes/MainMenu.xml"));
  auto insert = [&](const char* before, const char* text) { map.insert(map.find(before), text); };
  insert("TuneAttack\"/>", "Sprint ");
  insert("<repeat each=\"WeekEndChallenge", R"(
    <use template="UI/MainMenu/EventPanel" name="SprintPanel" behaviour="MenuTemplatePanel" event="Sprint">
      <use template="UI/MainMenu/Challengers"/>
      <use template="UI/MainMenu/RaceInformation"/>
    </use>)");
  engine::Document::Define("scenes/MainMenu", map);
}

// The opponent waits at the start, so that any car wins.
TEST_F(MapTest, EventsLeadFromTheirPanelToTheirPrize) {
  setenv("MV2_NOW", "1757160000", 1);  // a Saturday
  AddSprint();
  Start();
  GMS::maxStage = 7;
  GMS::hasUnlockTier6 = GMS::hasUnlockTier7 = true;
  GMS::bossIntro[7] = GMS::bossDefeatedAlreadyShown[7] = true;
  for (int tier = 2; tier <= 7; ++tier) GMS::showedFirstTimeZone[tier] = true;

  auto fit = [] { GMS::potential = GMS::MaxPotentialOnTier(7), GMS::potentialChecked = true; };
  const std::map<std::string, void (*)()> qualify{
      {"Ladder", fit},
      {"Tournament", fit},
      {"Championship", fit},
      {"TierCup", [] { GMS::carSelected = 41; }},
      {"CarAttack", [] { GMS::carAttackRandomCarSelected = GMS::carSelected; }},
      {"TimeAttack", [] { TimeAttackPanel::timeToBeat = 60; }},
      {"TimeAttackMile", [] { TimeAttackMilePanel::timeToBeat = 60; }},
      {"AccelerationAttack", [] { AccelerationAttackPanel::accelerationTimeToBeat = 60; }},
      {"SpeedAttack", [] { SpeedAttackPanel::speedToBeat = 100; }},
      {"CosmeticAttack",
       [] {
         CarStyle::look.carPaintLogoNumber = CosmeticAttackPanel::carPaintReqNumber;
         CarStyle::look.wheelNumber = CosmeticAttackPanel::wheelReqNumber;
         CarStyle::look.spoilerNumber = CosmeticAttackPanel::spoilerReqNumber;
       }},
      {"TuneAttack", [] { TuneAttackPanel::chassisReqNumber = 900, TuneAttackPanel::wheelReqNumber = 1; }},
      {"ManualAttack", [] { GMS::manualTransmission = true; }}};
  auto until = [](auto isReached) {
    for (int frame = 0; frame < 1800 && !isReached(); ++frame) Frame(1 / 30.f);
    return isReached();
  };

  std::vector<std::pair<const MapEvent*, std::string>> lines{{&MapEvent::Named("Races"), "Zone6Races"}};
  for (auto& event : MapEvent::All()) {
    if (event.isMultiplayer) continue;
    lines.push_back({&event, ""});
    for (auto& line : engine::World::FindAll<ZoneEvent>(true))
      if (*line->event == event.name) lines.back().second = line->object().name;
  }
  for (auto& [event, line] : lines) {
    SCOPED_TRACE(event->name);
    MainMenu::Choose(nullptr);
    GMS::stage = GMS::currentStage = 7, GMS::carSelected = 1;
    if (!event->prize && event->total) *event->Next() = *event->total;  // Only the last race has one.
    engine::Scenes::Load("MainMenu");
    Seconds(1.5f);
    GMS::oilLife = 100, GMS::xp = 0, GMS::xpForNextLvl = 1e6f,
    GMS::isWeekEnd = GMS::internetConnection = true;
    MenuTemplatePanel* panel = nullptr;
    if (line.empty()) {
      MainMenu::Choose(event);
      InstantiateMainMenuPanel::InstantiateNewChallengerPanel();
    } else {
      Find<ZoneEvent>(line).Enter();
      for (auto& own : engine::World::FindAll<MenuTemplatePanel>(true))
        if (&own->Event() == event) panel = own.Get();
      ASSERT_TRUE(panel);
    }
    Seconds(1);
    if (qualify.contains(event->name)) qualify.at(event->name)();
    const Reward prize = event->prize        ? *event->prize
                         : event->medal >= 0 ? Reward{event->medal, 1}
                                             : Reward{Reward::kMoney, GMS::moneyBet};
    const int before = prize.Wallet();
    if (panel && event->prize) {
      auto& promise = engine::FindNear(panel->object(), "prizeText")->Get<engine::Text>()->text;
      EXPECT_NE(promise.find(prize.NamedText()), promise.npos) << promise;
    }
    panel ? panel->GoRace() : Find<NewChallengerPanel>("NewChallengerPanel(Clone)").AcceptNewChallenger();
    if (GMS::openVersusScenario) Find<ScenarioVersus>("ScenarioVersusPanel(Clone)").Skip();
    ASSERT_TRUE(until([] { return StartCluster::inst && CameraRace::isAnimationFinish; }));

    auto& car = *CarControleScript::carScript;
    auto* opponent = event->solo ? nullptr : &ComputerControleScript::computerScript->object();
    const auto start = opponent ? opponent->Position() : engine::Vec3();
    StartCluster::inst->Accelerate();
    ASSERT_TRUE(until([&] { return event->solo || Race::christmasEnded; }));
    Seconds(0.2f);
    car.GearUpButton();
    ASSERT_TRUE(until([&] {
      if (opponent) opponent->SetPosition(start);
      if (car.gear > 1 && car.gearUp && car.gear <= car.topGear && car.speedRpm >= car.rpmBestShiftPoint - 50)
        car.GearUpButton();
      return car.carFinish;
    }));
    if (prize.category != Reward::kMoney) {
      ASSERT_TRUE(until([] { return InstantiatePanel::eventCompletedPanel.IsActive(); }));
      Find<EventCompletedPanel>("EventCompletedPanel(Clone)").CloseEventCompleted();
      Find<RewardPanel>("RewardPanel(Clone)").CollectButton();
    }
    EXPECT_TRUE(until([&] { return prize.Wallet() >= before + prize.amount; }));
  }
}

TEST_F(MapTest, AnEventWithoutAPanelIsAnError) {
  Start();
  MainMenu::inst->Enter("NewChallenger");  // He comes by himself.
  EXPECT_TRUE(Logged("no panel is for NewChallenger"));
  EXPECT_FALSE(MainMenu::IsAnEventChosen());
}

TEST_F(MapTest, ATierCanBeBought) {
  Start();
  GMS::maxStage = 6;
  engine::Scenes::Load("MainMenu");
  Seconds(1.5f);
  auto& zone = Find<Zone>("Zone6");
  EXPECT_FALSE(zone.events->activeSelf());
  GMS::goldMedal = 10, GMS::token = 100, GMS::money = 999999;
  zone.PurchaseTier();
  Frame();
  auto& offer = Find<PurchaseTierPanel>("PurchaseTierPanel(Clone)");
  offer.PurchaseTier();
  EXPECT_TRUE(GMS::openDontHaveEnough);
  EXPECT_EQ(GMS::goldMedal, 10);
  GMS::money = 1000000;
  offer.PurchaseTier();
  EXPECT_EQ(GMS::goldMedal + GMS::token + GMS::money, 0);
  EXPECT_TRUE(engine::Preferences::GetInt("Tier6Purchased"));
  EXPECT_FALSE(GMS::openTierPurchase);
  Seconds(6);
  EXPECT_TRUE(zone.events->activeSelf());
  EXPECT_TRUE(Find("Challenge2Zone").activeSelf());
  EXPECT_FALSE(MapEvent::Named("Championship").CanEnter(6));  // its bosses come in their order
}

TEST_F(MapTest, PopupsWaitForAQuietMoment) {
  GMS::openUpdate = true;
  Start();
  EXPECT_FALSE(InstantiatePanel::updatePanel.IsActive());
  Seconds(2);
  EXPECT_TRUE(InstantiatePanel::updatePanel.IsActive());
  InstantiatePanel::DisableUpdatePanel();
  Seconds(3);
  EXPECT_FALSE(InstantiatePanel::updatePanel.IsActive());  // once a visit, though still asked for
}
}  // namespace
