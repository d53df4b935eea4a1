#include <map>

#include "game/car/car_controle_script.h"
#include "game/car/car_timer.h"
#include "game/career/main_menu.h"
#include "game/career/notification_panel.h"
#include "game/garage/garage_stage.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/services/mv2_achievements_and_leaderboards.h"
#include "game/services/mv2_push_notifications.h"
#include "game/services/mv2_rate.h"
#include "game/services/my_analytics_script.h"
#include "game/services/standings_panel.h"
#include "game/state/gms.h"
#include "game/state/my_time_manager.h"
#include "game/tutorial/tutorial_race_panel.h"
#include "platform/account.h"
#include "platform/analytics.h"
#include "platform/clock.h"
#include "platform/desktop.h"
#include "platform/game_services.h"
#include "platform/notifications.h"
#include "tests/support/world.h"

using namespace engine;
using namespace game;
using Ours = MV2AchievementsAndLeaderboards;

namespace {
// What reaches the services of a phone.
struct Outside : WorldTest {
  struct Store : platform::GameServices {
    std::map<std::string, long long> scores;
    std::vector<std::string> unlocked, revealed;
    std::vector<Score> best, around;
    std::string shownBoard;
    Store() { state = kReady; }
    void ShowBoard(const std::string& board) override { shownBoard = board; }
    void Report(const std::string& board, long long score) override { scores[board] = score; }
    void Unlock(const std::string& name) override { unlocked.push_back(name); }
    void Reveal(const std::string& name) override { revealed.push_back(name); }
    void LoadScores(const std::string&, int, int, Scores answered) override { answered(best); }
    void LoadScoresAroundPlayer(const std::string&, Scores answered) override { answered(around); }
    void LoadRank(const std::string&, std::function<void(int)>) override {}
    void LoadProfiles(const std::vector<std::string>& users, Profiles answered) override {
      std::vector<std::shared_ptr<Profile>> all;
      for (auto& user : users) all.push_back(std::make_shared<Profile>(Profile{user, nullptr}));
      answered(all);
    }
  } store;

  Outside() {
    platform::GameServices::Use(&store);
    GMS::playerLoginSucceeded = TutorialRacePanel::obligatedPartDone = true;
  }
  ~Outside() override { platform::GameServices::Use(nullptr); }
  bool Has(const std::string& name) { return std::ranges::count(store.unlocked, name) > 0; }
};

TEST_F(Outside, WhoHasNeverRacedStandsOnNoBoardOfRecords) {
  Ours::SubmitScore();
  EXPECT_EQ(store.scores.size(), 5u);
  for (auto& [board, score] : store.scores) EXPECT_FALSE(board.starts_with("Fastest"));
}

TEST_F(Outside, BrokenRecordsAreNotReported) {
  CarTimer::recordTime = CarTimerTo100::recordTo100 = 0.001f;
  CarTimer::recordTimeMile = 5;
  CarControleScript::speedRecord = 246.5f;
  Ours::SubmitScore();
  EXPECT_FALSE(store.scores.contains("Fastest 1/4 mile") || store.scores.contains("Fastest 1/2 mile") ||
               store.scores.contains("Fastest 0 - 62 mph"));
  EXPECT_EQ(store.scores["Fastest racer"], 246);
}

TEST_F(Outside, ARaceReportsWhatItChanged) {
  Scene(R"(<object behaviour="MV2AchievementsAndLeaderboards"/>)");
  Frames(2);
  Ours::SubmitScoreInRace();
  EXPECT_TRUE(store.scores.empty());
  GMS::quarterMile = true;
  GMS::mvPoints = 40;
  CarTimer::recordTime = 12.3456f;
  CarTimer::recordTimeMile = 20;
  Ours::SubmitScoreInRace();
  EXPECT_EQ(store.scores, (std::map<std::string, long long>{{"Fastest 1/4 mile", 12345}}));
  store.scores.clear();
  GMS::isMultiPlayer = true;
  GMS::quarterMile = false;
  GMS::CountRace(false);
  GMS::Earn(GMS::money, 35000, "Prize");
  GMS::Spend(GMS::money, 30000, "Car");
  Ours::SubmitScoreInRace();
  EXPECT_EQ(
      store.scores,
      (std::map<std::string, long long>{
          {"Fastest 1/2 mile", 20000}, {"World ranking", 40}, {"Most game played", 1}, {"Richest", 36000}}));
}

TEST_F(Outside, AchievementsByTheirThresholds) {
  struct {
    const char* name;
    std::function<void(bool isEnough)> play;
  } cases[] = {
      {"Newbies On the road", [](bool yes) { GMS::wins = yes ? 50 : 49; }},
      {"Still need to work on it", [](bool yes) { CarTimerReaction::reactionRecord = yes ? 0.49f : 0.5f; }},
      {"Seat gluer", [](bool yes) { CarTimerTo100::recordTo100 = yes ? 2.9f : 3; }},
      {"Tier 3 leader", [](bool yes) { GMS::bossDefeated[3] = yes; }},
      {"Car collection 2",
       [](bool yes) {
         for (int car = 6; car <= 9 + yes; ++car) GMS::carBought[car] = true;
       }},
      {"Tuning kit stage 2", [](bool yes) { GarageStage::carStage = yes ? 7 : 1; }},  // several at once
      {"Millionaire", [](bool yes) { GMS::money = yes ? 1000000 : 999999; }},
      {"Racing made easy", [](bool yes) { GMS::firstInAppPurchased = yes; }}};
  for (auto& c : cases) {
    SCOPED_TRACE(c.name);
    c.play(false);
    Ours::CheckForAchievements();
    EXPECT_FALSE(Has(c.name));
    c.play(true);
    Ours::CheckForAchievements();
    EXPECT_TRUE(Has(c.name));
  }
  store.unlocked.clear();
  Ours::CheckForAchievements();
  EXPECT_FALSE(Has("Millionaire")) << "asked for once";
}

TEST_F(Outside, WhatWasEarnedSignedOutComesLater) {
  GMS::playerLoginSucceeded = false;
  GMS::level = 1;
  Ours::AchievementsLevel();
  EXPECT_TRUE(store.unlocked.empty());
  GMS::playerLoginSucceeded = true;
  Ours::CheckForAchievements();
  EXPECT_TRUE(Has("Happy birthday"));
}

TEST_F(Outside, ALoadedGameBringsNoKitAchievementThatTheGarageWouldNotGive) {
  GMS::maxCarStage = 7;
  CarUpgrades::Of(3).upgrade = {1, 1, 1, 1, 2};
  Ours::UnlockRestoredAchievements();
  EXPECT_FALSE(Has("Tuning kit stage 1"));
  CarUpgrades::Of(3).upgrade = {3, 3, 3, 3, 2};
  Ours::UnlockRestoredAchievements();
  EXPECT_TRUE(Has("Tuning kit stage 1") && Has("Tuning kit stage 2") && !Has("Tuning kit stage 3"));
}

TEST_F(Outside, HiddenAchievementsWaitForTheirTiers) {
  GMS::bossDefeated[6] = GMS::bossDefeated[7] = true;
  Ours::RevealBossLeader();
  Ours::CheckForAchievements();
  EXPECT_TRUE(store.revealed.empty() && !Has("Tier 6 leader"));
  GMS::maxStage = 6;
  Ours::CheckForAchievements();
  EXPECT_TRUE(Has("Tier 6 leader") && !Has("Tier 7 leader"));
  EXPECT_EQ(std::ranges::count(store.revealed, "Tier 6 leader"), 1);
  Ours::RevealBossLeader();
  EXPECT_EQ(std::ranges::count(store.revealed, "Tier 6 leader"), 2)
      << "the bosses are revealed at every call";
  for (int race = 0; race < 2; ++race) Ours::RevealRecordQuarterMile();
  EXPECT_EQ(std::ranges::count(store.revealed, "Under 7.5"), 1);
  Ours::UnlockRestoredAchievements();
  EXPECT_EQ(std::ranges::count(store.revealed, "Under 7.5"), 2) << "a loaded game tells this device's list";
}

TEST_F(Outside, StandingsShowEveryoneOnce) {
  store.best = {{1, "Ann", 12345, 0}, {2, "ME", 999, 0}};
  store.around = {{2, "ME", 999, 0}, {3, "Bob", 5, 0}};
  GMS::playerProfileName = "me";
  Scene(R"(<object name="GMS" persist="true" behaviour="GMS"/><use template="sounds/GameSounds"/>)"
        R"(<use template="scenes/parts/Popups"/>)");
  InstantiatePanel::standingsPanel.Show();
  Seconds(0.5f);
  auto names = [] {
    std::string all;
    for (auto* row : Find<ScrollView>("standingsRows").content->object().Children())
      all += FindNear(*row, "standingName")->Get<Text>()->text +
             FindNear(*row, "standingLevel")->Get<Text>()->text +
             (FindNear(*row, "standingIsMe")->activeSelf() ? "* " : " ");
    return all;
  };
  EXPECT_EQ(names(), "Ann12 ME0* Bob0 ");
  Find<Button>("showMoreButton").clicked.Raise();
  EXPECT_EQ(store.shownBoard, "World ranking");
  StandingsPanel::inst->CloseStandings();
  EXPECT_FALSE(GMS::openStandings || InstantiatePanel::standingsPanel.IsActive());

  store.best[0].user = "Zoe";
  InstantiatePanel::standingsPanel.Show();
  Seconds(0.5f);
  EXPECT_EQ(names(), "Zoe12 ME0* Bob0 ") << "they are asked for anew whenever they are opened";
}

struct Rating : WorldTest {};

TEST_F(Rating, OnlyThoseWhoPlayAndWinPassTheGate) {
  struct {
    float played;
    int races, streak;
    bool passes;
  } cases[] = {{10800, 5, 3, false}, {10801, 4, 3, false}, {10801, 5, 2, false}, {10801, 5, 3, true}};
  Scene(R"(<object persist="true" behaviour="GMS MV2Rate"/>)", "PlayerHome");
  for (auto& c : cases) {
    GMS::totalTimePlayed = c.played;
    GMS::todayRaces = c.races;
    GMS::winningStreak = c.streak;
    Scene("", "MainMenu");
    EXPECT_EQ(MV2Rate::onlyOnce, c.passes) << c.played << " " << c.races << " " << c.streak;
  }
}

// ---------------------------------------------------------------- reminders

struct Reminders : WorldTest {
  struct Phone : platform::Notifications {
    std::vector<std::pair<Content, int>> pending;
    Phone() { state = kReady; }
    void Schedule(const Content& content, int seconds) override { pending.push_back({content, seconds}); }
    void ListPending(std::function<void(const std::vector<Pending>&)> answered) override {
      std::vector<Pending> all;
      for (auto& [content, seconds] : pending) all.push_back({content.category, content});
      answered(all);
    }
    void Cancel(const std::string& id) override {
      std::erase_if(pending, [&](auto& one) { return one.first.category == id; });
    }
  } phone;

  Reminders() {
    platform::Notifications::Use(&phone);
    Scene(R"(<object behaviour="MV2PushNotifications"/>)");
  }
  ~Reminders() override {
    World::Quit();
    platform::Notifications::Use(nullptr);
  }
  std::string Pending() {
    std::string all;
    for (auto& [content, seconds] : phone.pending)
      all += content.category.substr(content.category.rfind('.') + 1) + " " + std::to_string(seconds) + " ";
    return all;
  }
};

TEST_F(Reminders, OffersOnlyWhileThereIsTime) {
  auto& ours = *MV2PushNotifications::inst;
  struct {
    float remaining;
    bool isSale, isOn, isAllowed;
    const char *shop, *scheduled;
  } cases[] = {{2100, false, true, true, "test", "starterKit 300 "},
               {2099, false, true, true, "test", ""},
               {9000, true, true, true, "test", ""},
               {9000, false, false, true, "test", ""},
               {9000, false, true, false, "test", ""},
               {9000, false, true, true, "", ""}};
  for (auto& c : cases) {
    phone.pending.clear();
    MyTimeManager::starterPack.timeRemaining = c.remaining;
    GMS::megaSaleOn = c.isSale;
    GMS::notificationOn = c.isOn;
    GMS::notificationConsent = c.isAllowed;
    setenv("MV2_SHOP", c.shop, 1);
    ours.ScheduleStarterKitNotification();
    EXPECT_EQ(Pending(), c.scheduled) << c.remaining;
  }
}

TEST_F(Reminders, WhoIsBackNeedsNoCall) {
  auto& ours = *MV2PushNotifications::inst;
  ours.Schedule3DaysRetentionNotification();
  ours.ScheduleLocalDailyNotification();
  ours.ScheduleLocalMedalNotification();
  ours.GetPendingLocalNotifications();
  EXPECT_EQ(Pending(), "daily 86400 medal 10800 ");
  ours.GetPendingRedeemMedalNotification();
  EXPECT_EQ(Pending(), "daily 86400 ");

  phone.opened({"notification.category.daily", "", "", "", ""});
  EXPECT_FALSE(GMS::openNotifications);
  for (auto* category : {"notification.category.day6", "notification.category.day3"}) {
    phone.opened({category, "", "", "", ""});
    EXPECT_TRUE(GMS::openNotifications);
    EXPECT_EQ(NotificationPanel::reward, 4) << "the larger gift counts";
  }
}

// ---------------------------------------------------------------- the desktop's providers

struct DesktopProviders : WorldTest {};

TEST_F(DesktopProviders, SharedBoardsKeepEachPlayersBestInTheirOwnOrder) {
  setenv("MV2_CLOUD", (folder / "cloud").c_str(), 1);
  auto& services = platform::GameServices::Get();
  for (auto [account, score] :
       {std::pair{"anna", 15000}, {"../bob", 9000}, {"anna", 16000}, {"carl", 20000}}) {
    setenv("MV2_ACCOUNT", account, 1);
    services.Start();
    for (auto* board : {"Fastest 1/4 mile", "Richest", "World ranking"}) services.Report(board, score);
  }
  for (auto [board, wanted] : {std::pair{"Fastest 1/4 mile", std::vector<long long>{9000, 15000}},
                               {"Richest", {20000, 16000, 9000}},
                               {"World ranking", {20000, 16000, 9000}}}) {
    std::vector<long long> values;
    services.LoadScores(board, 1, 9, [&](auto& scores) {
      for (auto& score : scores) values.push_back(score.value);
    });
    EXPECT_EQ(values, wanted) << board;
  }
  EXPECT_EQ(Files::List(folder), std::vector<std::string>{"cloud"}) << "no account leaves the folder";

  for (auto [account, name] : {std::pair{"anna", "AYLA"}, {"carl", "Ayla"}}) {
    setenv("MV2_ACCOUNT", account, 1);
    services.SetPlayerName(name);
    services.Report("Richest", 30000);
  }
  services.LoadProfiles({"anna", "carl"}, [](auto& profiles) {
    EXPECT_EQ(profiles[0]->name + ", " + profiles[1]->name, "AYLA (anna), Ayla");
  });
}

TEST_F(DesktopProviders, TwoLoginsNeverShareAnAccount) {
  setenv("MV2_CLOUD", (folder / "cloud").c_str(), 1);
  for (auto* variable : {"MV2_ACCOUNT", "USER"}) unsetenv(variable);
  EXPECT_NE(platform::Account::Name(), "player");
}

TEST_F(DesktopProviders, WhoeverWritesToTheSharedFolderNeitherStopsTheGameNorReadsPrivateFiles) {
  const auto cloud = folder / "cloud";
  setenv("MV2_CLOUD", cloud.c_str(), 1);
  setenv("MV2_ACCOUNT", "anna", 1);
  constexpr size_t kDeep = 100000;
  Files::Write(cloud / "bob.scores",
               R"({"name": "BOB", "Richest": )" + std::string(kDeep, '[') + std::string(kDeep, ']') + "}");
  Files::Write(folder / "private.json", R"({"password": "secret"})");
  std::filesystem::create_symlink(folder / "private.json", cloud / "anna.scores");
  auto& services = platform::GameServices::Get();
  services.Start();
  services.Report("Richest", 5);
  services.LoadRank("Richest", [](int rank) { EXPECT_EQ(rank, 1); });
  EXPECT_EQ(Files::Read(cloud / "anna.scores")->find("secret"), std::string::npos);
}

TEST_F(DesktopProviders, EveryAchievementThatTheGameUnlocksIsInTheList) {
  Scene(R"(<object behaviour="GMS"/>)");
  auto& services = platform::GameServices::Get();
  services.Start();
  TutorialRacePanel::obligatedPartDone = GMS::firstInAppPurchased = GMS::licensePlateRename = true;
  GMS::firstCarBought = true;
  GMS::maxStage = 7;
  GMS::wins = GMS::tournamentWins = GMS::recordWinningStreak = GMS::level = GMS::token = GMS::mvPoints =
      10000;
  GMS::money = 1000000, GMS::totalTimePlayed = 1e6;
  CarTimer::recordTime = CarTimer::recordTimeMile = CarTimerTo100::recordTo100 = 1;
  CarTimerReaction::reactionRecord = 0.005f;
  CarTimer::recordTrapSpeed = CarTimer::recordTrapSpeedMile = CarControleScript::speedRecord = 500;
  std::ranges::fill(GMS::carBought, true);
  for (int tier = 1; tier <= 7; ++tier) {
    GMS::bossDefeated[tier] = true;
    GMS::quarterMile = tier % 2;
    GarageStage::carStage = tier;
    Ours::CheckForAchievements();
  }
  services.ShowAchievements();
  auto count = std::to_string(services.Achievements().size());
  EXPECT_EQ(Says("achievementCount"), count + " / " + count);
  EXPECT_EQ(Log::Errors(), 0) << "each has its texts";
}

TEST_F(DesktopProviders, LeavingTwiceSchedulesEachReminderOnceAndTheWaiterShowsThem) {
  struct Programs : platform::Desktop {
    std::vector<std::string> titles;
    bool Run(const std::vector<std::string>& command) override {
      if (command[0] == "notify-send") titles.push_back(command[command.size() - 2]);
      return true;
    }
  } programs;
  struct Later : platform::UtcClock {
    double Now() const override { return UtcClock::Now() + 11 * 86400; }
  } later;
  platform::Desktop::Use(&programs);
  auto pending = [] {
    size_t count = 0;
    platform::Notifications::Get().ListPending([&](auto& all) { count = all.size(); });
    return count;
  };
  Scene(R"(<object behaviour="GMS MV2PushNotifications"/>)");
  GMS::starterPackAvailable = false;
  GMS::inst->Paused(true);
  GMS::inst->Paused(false);
  EXPECT_EQ(pending(), 0u) << "the player is back";
  GMS::inst->Paused(true);
  GMS::inst->Quitting();
  EXPECT_EQ(pending(), 3u);

  for (bool hasGameStarted : {true, false}) {
    platform::Notifications::StartWaiter();
    if (hasGameStarted) platform::Notifications::StopWaiter();
    platform::UtcClock::Use(&later);
    platform::Notifications::Wait();
    platform::UtcClock::Use(nullptr);
    EXPECT_EQ(programs.titles.size(), hasGameStarted ? 0u : 3u);
  }
  EXPECT_EQ(pending(), 0u);
  platform::Desktop::Use(nullptr);
}

TEST_F(DesktopProviders, AClickOnAReminderStartsTheGameWithItsGift) {
  struct Programs : platform::Desktop {
    std::string lastOption;
    bool Run(const std::vector<std::string>&) override { return true; }
    void Launch(const std::vector<std::string>& command) override { lastOption = command[1]; }
    std::unique_ptr<Program> Start(const std::vector<std::string>& command) override {
      auto shown = std::make_unique<Program>();
      shown->hasSucceeded = true;
      if (command[1].starts_with("--action")) shown->output = "default\n";  // It is clicked at once.
      return shown;
    }
  } programs;
  platform::Desktop::Use(&programs);
  for (bool isClosed : {false, true}) {
    platform::Notifications::Get().Schedule({"notification.category.day6"}, 100);
    platform::Notifications::StartWaiter(isClosed);
    platform::Notifications::Get().Schedule({"notification.category.day6"}, 0);
    platform::Notifications::Wait();
    EXPECT_EQ(programs.lastOption, isClosed ? "--data" : "--remind")
        << "a minimised game isn't started again";
  }
  platform::Desktop::Use(nullptr);

  Scene(R"(<object behaviour="GMS MV2PushNotifications"/>)");
  EXPECT_TRUE(std::exchange(GMS::openNotifications, false));
  EXPECT_EQ(NotificationPanel::reward, 4);
  platform::Notifications::Get().TellIfOpened();
  EXPECT_FALSE(GMS::openNotifications) << "a click counts once";
}

// ---------------------------------------------------------------- reports on progress

TEST(Analytics, EventsByTheirNames) {
  struct Listener : platform::Analytics {
    std::string heard;
    Values last;
    void Send(const std::string& event, const Values& values) override {
      heard += event + "|", last = values;
    }
  } listener;
  platform::Analytics::Use(&listener);
  using Report = MyAnalyticsScript;
  GMS::level = 12;
  struct {
    std::function<void()> happens;
    const char* heard;
  } cases[] = {{[] { Report::TierCupDone(3); }, "Tier Cup 3 Finished|"},
               {[] { Report::LadderDone(8); }, ""},
               {[] { Report::TimeAttackChallengeDone(0); }, ""},
               {[] { Report::TimeAttackMileChallengeDone(2); }, "Time Attack Mile Challenge 2 Finished|"},
               {[] { Report::SpeedAttackChallengeDone(20); }, "Speed Attack Challenge 20 Finished|"},
               {[] { Report::LevelUp(); }, "PlayerLvl_12_Currency|"},
               {[] {
                  for (int races = 1; races <= 400; ++races) Report::MultiplayerRaces(races);
                },
                "Multiplayer 0 Races|Multiplayer 50 Races|Multiplayer 100 Races|Multiplayer 150 Races|"
                "Multiplayer 200 Races|Multiplayer 250 Races|"}};
  for (auto& c : cases) {
    listener.heard.clear();
    c.happens();
    EXPECT_EQ(listener.heard, c.heard);
  }
  GMS::money = 900, GMS::token = 3, GMS::goldMedal = 1, GMS::silverMedal = 2, GMS::bronzeMedal = 4;
  Report::LevelUp();
  EXPECT_EQ(
      listener.last,
      (Listener::Values{
          {"Money", 900}, {"Tokens", 3}, {"Gold_Medals", 1}, {"Silver_Medals", 2}, {"Bronze_Medals", 4}}));

  listener.heard.clear();
  GMS::analyticsOn = false;
  Report::MultiplayerPrivateRaces(50);
  EXPECT_EQ(GMS::lastOnlinePrivateRacesAnalyticBracket, -1) << "told once it is allowed again";
  EXPECT_EQ(listener.heard, "");
  platform::Analytics::Use(nullptr);
}
}  // namespace
