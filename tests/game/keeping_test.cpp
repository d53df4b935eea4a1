// Whole runs of the game on one data folder, each in a process of its own.
#include <sqlite3.h>
#include <sys/resource.h>
#include <sys/wait.h>

#include <csignal>
#include <functional>
#include <set>
#include <sstream>

#include "engine/scene/templates.h"
#include "game/car/car_controle_script.h"
#include "game/car/car_timer.h"
#include "game/career/event_completed_panel.h"
#include "game/career/level_up_panel.h"
#include "game/career/lost_event_panel.h"
#include "game/career/main_menu.h"
#include "game/career/objectif_panel.h"
#include "game/career/reward_panel.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/hub/shared/notices.h"
#include "game/opponent/computer_controle_script.h"
#include "game/opponent/computer_timer.h"
#include "game/presentation/cameras/camera_rotate.h"
#include "game/presentation/cameras/camera_target.h"
#include "game/race/quit_race_panel.h"
#include "game/race/race_finish.h"
#include "game/race/results/results.h"
#include "game/records/car_upgrades.h"
#include "game/save/mv2_saved_game.h"
#include "game/save/save_and_load_script.h"
#include "game/save/saved_games_panel.h"
#include "game/save/snapshot_encoding.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "game/state/pref_arrays.h"
#include "game/store/loot.h"
#include "platform/saved_games.h"
#include "tests/support/world.h"

using namespace game;
using engine::Preferences, engine::Scenes, engine::World;

namespace {
struct Keeping : WorldTest {
  using Step = std::function<void()>;

  // The process ends without saving anything unless `play` does.
  void RunGame(const Step& play) {
    std::fflush(nullptr);
    pid_t game = fork();
    if (game == 0) {
      Preferences::Open(folder);
      EXPECT_NO_THROW(play());
      std::fflush(nullptr);
      _exit(HasFailure());
    }
    int status = 0;
    waitpid(game, &status, 0);
    ASSERT_EQ(status, 0);
  }
  static void Play(float seconds) {
    Frames(int(seconds * 10) + 1, 0.1f);
    Preferences::Commit();
  }
  template <class T>
  static T& The() {
    return *World::FindAll<T>().at(0);
  }

  static void StartRace(EventChoice& event) {
    event = true;
    Scenes::Start("Race1");
    Frame();
    MainMenu::menuRace = false;
    GMS::tournamentCurrentMoneyPot = 4000, GMS::tournamentCurrentXpPot = 30;
    GMS::raceForMedal = true;
  }
  // The only bonus of this drive is 50 for the nitro saved.
  static void Finish(bool won) {
    auto& car = *CarControleScript::carScript;
    car.carFinish = car.usedAutomaticAcceleration = ComputerControleScript::computerScript->carFinish = true;
    CarTimer::playTime = 13, ComputerTimer::playTime = 12, CarTimerReaction::playTime1 = 1;
    CarControleScript::progression = 400, ComputerControleScript::progression = won ? 400 : 401;
    GMS::carSelected = 1;
    RaceFinish::inst->Decide();
    Results::inst->StartFunction();
  }
  static void Skip() { GMS::canCheckForResult = ResultsScreen::skip = true; }
  static void Collect() { The<RewardPanel>().CollectButton(); }
  static void Minimize() { World::Pause(true), World::Pause(false); }
};

// ---------------------------------------------------------------- prizes

struct Story {
  const char* name;
  std::vector<std::pair<const char*, int>> before, after;
  std::vector<Keeping::Step> moments;
};

const Story kStories[] = {
    {"LastLadderRaceWithALevel",
     {{"Ladder1CurrentChallenger", 25}, {"WinningStreak", 4}},
     {{"Ladder1CurrentChallenger", 26},
      {"Wins", 1},
      {"RecordWinningStreak", 5},
      {"Money", 1550},
      {"Level", 1},
      {"GoldMedal", 2},
      {"Token", 15}},
     {[] { Keeping::StartRace(MainMenu::menuLadder), GMS::xp = 990, Keeping::Finish(true); }, Keeping::Skip,
      [] { Keeping::The<LevelUpPanel>().CloseLevelUp(); }, Keeping::Collect,
      [] { Keeping::The<EventCompletedPanel>().CloseEventCompleted(); }, Keeping::Collect}},
    {"TournamentGivenUp",
     {{"Tournament1CurrentChallenger", 5}},
     {{"Tournament1CurrentChallenger", 1}, {"TournamentLoses", 1}, {"Money", 5050}},
     {[] {
       Keeping::StartRace(MainMenu::menuTournament), Keeping::Finish(false), Keeping::Skip();
       Keeping::Play(1);
       Keeping::Minimize(), LostEventPanel::inst->GiveUp();
     }}},
    {"LostChampionship", {{"MV1CurrentChallenger", 4}}, {{"MV1CurrentChallenger", 4}, {"Money", 1050}}, {[] {
       Keeping::StartRace(MainMenu::menuMV), Keeping::Finish(false);
     }}},
    {"TournamentSavedByAVideoAd",
     {{"Tournament1CurrentChallenger", 5}},
     {{"Tournament1CurrentChallenger", 5}, {"TournamentLoses", 0}, {"Money", 1050}},
     {[] { Keeping::StartRace(MainMenu::menuTournament), Keeping::Finish(false); }, Keeping::Skip,
      [] { LostEventPanel::inst->AdEnded(true); }}},
    {"Forfeit",
     {{"Tournament1CurrentChallenger", 5}},
     {{"Tournament1CurrentChallenger", 1}, {"Money", 5000}},
     {[] {
       Scenes::Start("MainMenu");
       GMS::tournamentCurrentMoneyPot = 4000;
       ForfeitTournamentPanel::Open();
       Keeping::The<ForfeitTournamentPanel>().ForfeitAccept();
     }}},
    {"TournamentQuitWithALevel",
     {{"Tournament1CurrentChallenger", 5}},
     {{"Tournament1CurrentChallenger", 1}, {"Money", 5000}, {"Level", 1}, {"Token", 15}},
     {[] {
        Keeping::StartRace(MainMenu::menuTournament), GMS::xp = 990;
        InstantiatePanel::InstantiatePausePanel();
        InstantiatePanel::InstantiateQuitRacePanel();
        Keeping::The<QuitRacePanel>().QuitRaceAccept();
      },
      [] {
        Scenes::Load("MainMenu");
        EXPECT_TRUE(InstantiatePanel::levelUpPanel.IsActive());
        EXPECT_EQ(SaveAndLoadScript::SaveGame().Get<int>("token"), 15) << "the cloud gets the gifts too";
      }}},
    {"SafeBox", {}, {{"WatchAdIsOnCoolDown", 1}, {"SilverMedal", 3}}, {[] {
       Scenes::Start("PlayerHome");
       int seed = 0;  // One that makes the second of the safe's three prizes the next draw.
       do engine::Random::Seed(++seed);
       while (engine::Random::Range(0, 3) != 1);
       engine::Random::Seed(seed);
       Loot::Collect(Loot::kSafeBox);
     }}},
    {"Objective",
     {},
     {{"Token", 15}},
     {[] {
        Scenes::Start("PlayerHome");
        ObjectifPanel::AddToObjectifCount(ObjectifPanel::kTournament);
        auto& list = ObjectifPanel::objectifList;
        auto row = std::ranges::find(list, int(ObjectifPanel::kTournament), &Objectif::id) - list.begin();
        engine::Templates::Create("UI/SubSelection/ObjectifPanel", &Keeping::Find(Popup::kParent));
        Keeping::The<ObjectifPanel>().ClaimPrize(int(row));
      },
      Keeping::Collect}},
};

struct Prizes : Keeping, testing::WithParamInterface<size_t> {};

TEST_P(Prizes, TheNextStartHasThemExactlyOnce) {
  auto& story = kStories[GetParam()];
  const std::pair<const char*, Step> endings[] = {{"killed", [] {}},
                                                  {"minimised", [] { World::Pause(true); }},
                                                  {"closed", [] { World::Quit(), Preferences::Close(); }}};
  for (size_t last = 0; last < story.moments.size(); ++last)
    for (auto& ending : endings) {
      SCOPED_TRACE(std::string(ending.first) + " at moment " + std::to_string(last));
      std::filesystem::remove_all(folder);
      RunGame([&] {
        for (auto [key, value] : story.before) Preferences::SetInt(key, value);
        for (size_t moment = 0; moment <= last; ++moment) {
          if (moment > 0) Play(1);
          story.moments[moment]();
        }
        Preferences::Commit();  // The frame ends.
        ending.second();
      });
      RunGame([&] {
        Scene(R"(<object name="GMS" behaviour="GMS"/>)", "LogoScene");
        Scene("", "PlayerHome");
        for (auto [key, value] : story.after) EXPECT_EQ(Preferences::GetInt(key, -1), value) << key;
        for (auto& task : ObjectifPanel::objectifList)
          EXPECT_FALSE(task.id == ObjectifPanel::kTournament && task.IsClaimable());
      });
    }
}

// Only what was synced survives one, and the log of the preferences isn't.
TEST_F(Keeping, APowerCutTakesNoPrizeWhoseGoalIsTickedOff) {
  RunGame([] {
    std::ranges::find(kStories, std::string("Objective"), &Story::name)->moments[0]();
    for (int frame = 0; frame < 3; ++frame) Frame(), Preferences::Commit();
  });
  std::filesystem::remove(folder / "preferences.db-wal");
  RunGame([] {
    Scene(R"(<object name="GMS" behaviour="GMS"/>)", "LogoScene");
    auto goal =
        std::ranges::find(ObjectifPanel::objectifList, int(ObjectifPanel::kTournament), &Objectif::id);
    EXPECT_TRUE(goal->hasBeenClaimed);
    EXPECT_EQ(GMS::token, 15);
  });
}

INSTANTIATE_TEST_SUITE_P(Keeping, Prizes, testing::Range(size_t(0), std::size(kStories)),
                         [](auto& one) { return std::string(kStories[one.param].name); });

// ---------------------------------------------------------------- another saved game

void Knows(int tier) {
  for (auto* key : {"HelperScenario0Done", "HelperScenario1Done", "TutorialRaceObligatedPart", "Boss1Intro"})
    Preferences::SetInt(key, 1);
  for (auto* key : {"TutorialHome", "TutorialRace"}) Preferences::SetInt(key, 0);
  Preferences::SetInt("TutorialHomeNumber", 20);
  Preferences::SetInt("TutorialMainMenuNumber", 2);
  Preferences::SetInt("Stage", tier);
  Preferences::SetInt("CurrentStage", tier);
}

const std::pair<const char*, Keeping::Step> kPlayers[] = {
    {"new", [] {}},
    {"poor",
     [] {
       Knows(1);
       Preferences::SetInt("CarSelected", 1);
       Preferences::SetInt("Money", 90);
       Preferences::SetString("Name", "POOR");
     }},
    {"rich", [] {
       Knows(4);
       PrefArrays::SetBoolArray("CarBought", std::vector<bool>(100, true));
       for (int car = 2; car < 20; ++car)
         for (auto* part : {"EngineUpgrade", "EngineTopUpgrade", "TireUpgrade"})
           Preferences::SetInt(KeyPrefix(car) + part, 5);
       for (auto* key : {"Wins", "BronzeMedal", "Level", "Token"}) Preferences::SetInt(key, 230);
       Preferences::SetFloat("Car7Record", 9.5f);
       Preferences::SetInt("CarSelected", 7);
       Preferences::SetInt("Money", 900000);
       Preferences::SetInt("Kph", 1);
       Preferences::SetInt("Language", 2);
       Preferences::SetString("Name", "RICH");
     }}};

struct Replacing : Keeping, testing::WithParamInterface<std::tuple<int, int, const char*>> {
  static void Enter(const char* scene) {
    Scenes::Start(scene);
    Frame();
    if (auto hub = CameraTarget::inst) hub->EndIntro();
    GMS::internetConnection = GMS::playerLoginSucceeded = true;
    MV2SavedGame::inst->CheckForSavedGames();
    Play(4);
  }
  // All that can be read on the screen, and all that a saved game would hold.
  static std::set<std::string> Everything() {
    if (GMS::mainMenu) {  // Another game doesn't turn the globe.
      auto& view = *CameraRotate::inst;
      view.xDeg = -200, view.yDeg = 45, view.desiredDistance = 5;
      Play(4);
    }
    std::set<std::string> all;
    for (auto& text : World::FindAll<engine::Text>())
      if (auto& name = text->object().name; text->object().activeInHierarchy() &&
                                            name != "LicensePlate" &&  // drawn for each opponent
                                            name != "saveText")        // a passing notice
        all.insert(name + ": " + text->text);
    auto data = SaveAndLoadScript::SaveGame();
    for (size_t i = 0; i < data.values.size(); ++i)
      if (auto& name = MySaveData::Fields()[i].name; name != "totalTimePlayed")
        all.insert(name + " = " + testing::PrintToString(data.values[i]));
    all.insert("wins in a row: " + std::to_string(GMS::winningStreak));
    return all;
  }
};

TEST_P(Replacing, NothingIsLeftOfTheOldGame) {
  auto [from, to, scene] = GetParam();
  const std::string game = folder.string() + ".game", seen = folder.string() + ".seen";
  RunGame([&, to = to] {
    kPlayers[to].second();
    Enter("PlayerHome");
    engine::Files::Write(game, SnapshotEncoding::Encode(SaveAndLoadScript::SaveGame()));
  });
  std::filesystem::remove_all(folder);
  RunGame([&, from = from, scene = scene] {
    kPlayers[from].second();
    GMS::winningStreak = 7;
    Enter(scene);
    std::filesystem::remove_all(platform::SavedGames::Folder());
    engine::Files::Write(platform::SavedGames::Folder() + "/Phone~1.10~99999~1~2~3~4~.mv2game",
                         *engine::Files::Read(game));
    MV2SavedGame::inst->CheckForSavedGames();
    Play(1);
    SavedGamesPanel::inst->WantsToLoadGame();
    SavedGamesPanel::inst->AcceptLoadOrSave();
    Play(1);
    SavedGamesPanel::inst->SuccesOrErrorOperationDoneButton();
    Play(5);
    std::string lines;
    for (auto& line : Everything()) lines += line + '\0';
    engine::Files::Write(seen, lines);
    World::Quit();
    Preferences::Close();
  });
  RunGame([&, scene = scene] {
    Enter(scene);
    std::istringstream lines(*engine::Files::Read(seen));
    auto fresh = Everything();
    for (std::string line; std::getline(lines, line, '\0');)
      if (!fresh.erase(line)) ADD_FAILURE() << "after loading " << line;
    for (auto& line : fresh) ADD_FAILURE() << "in a fresh start " << line;
  });
  std::filesystem::remove(game), std::filesystem::remove(seen);
}

INSTANTIATE_TEST_SUITE_P(Keeping, Replacing,
                         testing::Values(std::tuple(0, 2, "PlayerHome"), std::tuple(1, 2, "MainMenu"),
                                         std::tuple(2, 1, "PlayerHome"), std::tuple(2, 1, "MainMenu"),
                                         std::tuple(2, 0, "PlayerHome"), std::tuple(2, 0, "MainMenu")),
                         [](auto& one) {
                           return std::string(kPlayers[std::get<0>(one.param)].first) + "_" +
                                  kPlayers[std::get<1>(one.param)].first + "_" + std::get<2>(one.param);
                         });

// ---------------------------------------------------------------- wild values

// Every stored number is replaced at once, so any one of them that is taken as it stands spoils the run.
struct WildValues : Keeping, testing::WithParamInterface<std::tuple<int, double>> {};

TEST_P(WildValues, TheHubAndARaceStillRun) {
  auto [car, wild] = GetParam();
  RunGame([] {
    Scenes::Start("PlayerHome");
    SaveAndLoadScript::LoadGame(SaveAndLoadScript::SaveGame());  // This stores every key.
    World::Quit();
    Preferences::Close();
  });
  sqlite3* file = nullptr;
  sqlite3_open((folder / "preferences.db").c_str(), &file);
  std::string sql = "UPDATE preferences SET value = CASE typeof(value) WHEN 'integer' THEN " +
                    std::to_string(int(std::clamp(wild, -2147483648., 2147483647.))) + " WHEN 'real' THEN " +
                    std::to_string(wild) +
                    " ELSE value END WHERE key NOT LIKE 'Tutorial%' AND key NOT LIKE '%Scenario%';"
                    "UPDATE preferences SET value = hex(zeroblob(21500)) WHERE key = 'Name';"
                    "UPDATE preferences SET value = " +
                    std::to_string(car) + " WHERE key = 'CarSelected'";
  EXPECT_EQ(sqlite3_exec(file, sql.c_str(), nullptr, nullptr, nullptr), SQLITE_OK);
  sqlite3_close(file);

  Preferences::Open(folder);
  Scenes::Start("PlayerHome");
  Play(15);
  EXPECT_TRUE(Logged("The stored value of Car1FinalDrive") || car == 0);
  EXPECT_EQ(GMS::playerName, "XXX-XXX");
  EXPECT_EQ(CarUpgrades::Of(1).upgrade[CarPart::kEngine], 0);
  EXPECT_GT(GMS::potential, 50);

  MainMenu::menuRace = true;
  GMS::manualTransmission = GMS::manualAcceleration = false, GMS::quarterMile = true;
  GMS::currentStage = 1;
  Scenes::Load("Race1");
  for (int frame = 0; frame < 60 * 30 && !Results::resultIsOn; ++frame) {
    engine::Input::FeedKey("Up", frame % 600 != 0);
    if (frame >= 450 && frame % 90 == 0)
      engine::Input::FeedKey("P", true), engine::Input::FeedKey("P", false);
    Frame(1 / 30.f);
  }
  ASSERT_TRUE(Results::resultIsOn);
  Skip();
  Play(1);
  EXPECT_LT(CarTimer::playTime, 30);
  for (int count : {GMS::money, GMS::token, GMS::bronzeMedal, GMS::winByDistance, GMS::losesByDistance,
                    GMS::sessionForXp})
    EXPECT_GE(count, 0);
  EXPECT_EQ(engine::Log::Errors(), 0) << testing::PrintToString(engine::Log::Lines());
}

INSTANTIATE_TEST_SUITE_P(Keeping, WildValues,
                         testing::Combine(testing::Values(0, 1), testing::Values(0., -3e9, 3e9)));

// ---------------------------------------------------------------- troubles with the data folder

TEST_F(Keeping, ThePlayerIsToldWhenHisProgressIsAtRisk) {
  auto start = [](const char* told, int money) {
    Scenes::Start("LogoScene");
    Play(1);
    ASSERT_TRUE(GMS::openInformation);
    EXPECT_EQ(engine::FindNear(InformationPanel::inst->object(), "mainText")->Get<engine::Text>()->text,
              Tr(told));
    EXPECT_EQ(GMS::money, money);
    EXPECT_EQ(GMS::language, money == 1000 ? 0 : 1);
    GMS::money = 5;
    GMS::SaveProgress();
    InformationPanel::inst->AcceptButton();
    Play(1);
    EXPECT_FALSE(GMS::openInformation);
    EXPECT_EQ(World::quitRequested, Preferences::IsInUse());
  };
  RunGame([] {
    Preferences::SetInt("Money", 100000), Preferences::SetInt("Language", 1), Preferences::Commit();
  });

  RunGame([&] { RunGame([&] { start("DataInUseText", 100000); }); });
  RunGame([&] {
    Preferences::Close();
    std::signal(SIGXFSZ, SIG_IGN);
    rlimit fullDisk{0, RLIM_INFINITY}, before{};
    getrlimit(RLIMIT_FSIZE, &before);
    fullDisk.rlim_max = before.rlim_max;
    setrlimit(RLIMIT_FSIZE, &fullDisk);
    Preferences::Open(folder);
    start("DataNotWrittenText", 100000);
    InstantiatePanel::InstantiateQuitGamePanel();
    Play(0.1f);
    EXPECT_EQ(engine::FindNear(QuitGamePanel::inst->object(), "mainText")->Get<engine::Text>()->key,
              "QuitGameUnsavedText");
    setrlimit(RLIMIT_FSIZE, &before);
  });
  RunGame([] {
    EXPECT_EQ(Preferences::GetInt("Money"), 100000);
    Preferences::Close();
  });
  engine::Files::Write(folder / "preferences.db", std::string(5000, 'x'));
  RunGame([&] { start("DataDamagedText", 1000); });
}
}  // namespace
