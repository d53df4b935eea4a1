#include <gtest/gtest.h>

#include <cstring>
#include <limits>
#include <map>

#include "engine/core/clock.h"
#include "engine/ui/widgets.h"
#include "game/builder/create_car.h"
#include "game/car/car_timer.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/hub/shared/notices.h"
#include "game/presentation/cameras/camera_target.h"
#include "game/records/car_logos.h"
#include "game/records/car_upgrades.h"
#include "game/save/mv2_saved_game.h"
#include "game/save/save_and_load_script.h"
#include "game/save/saved_game_name.h"
#include "game/save/saved_games_panel.h"
#include "game/save/snapshot_encoding.h"
#include "game/state/gms.h"
#include "game/tutorial/tutorial_home_panel.h"
#include "platform/game_services.h"
#include "platform/saved_games.h"
#include "tests/support/world.h"

using namespace game;
using namespace std::string_literals;
using engine::Random;
using Saved = MV2SavedGame;
using Panels = InstantiatePanel;

namespace {
// The hub of a player who has been here before; the cloud does what the test wants.
struct SaveTest : WorldTest {
  struct Cloud : platform::SavedGames {
    std::vector<std::pair<std::string, std::string>> games;  // the newest first
    std::string error;
    bool isSilent = false;
    float storedTime = 0;  // What the device had kept of the play time when it last wrote a game.
    enum { kOpens, kRefuses, kClosesAgain } opening = kOpens;

    Coming Say(Answer answer) {
      answer.error = error;
      answer.isDone = !isSilent;
      return std::make_shared<Answer>(answer);
    }
    auto Find(const std::string& name) {
      return std::ranges::find(games, name, [](auto& game) { return game.first; });
    }
    bool Works() const { return error.empty() && !isSilent; }

    Coming List() override {
      Answer answer;
      for (auto& game : games) answer.names.push_back(game.first);
      return Say(answer);
    }
    Coming Open(const std::string& name) override {
      openGame = opening == kOpens ? name : "";
      return std::make_shared<Answer>(Answer{.isDone = true, .error = opening == kRefuses ? "locked" : ""});
    }
    Coming Read(const std::string& name) override {
      Answer answer;
      if (auto game = Find(name); game != games.end()) answer.bytes = game->second;
      return Say(answer);
    }
    Coming Write(const std::string& name, const std::string& bytes) override {
      storedTime = engine::Preferences::GetFloat("TotalPlayedTime");
      if (Works()) {
        std::erase_if(games, [&](auto& game) { return game.first == name; });
        games.insert(games.begin(), {name, bytes});
      }
      return Say({});
    }
    Coming Delete(const std::string& name) override {
      if (Works()) std::erase_if(games, [&](auto& game) { return game.first == name; });
      return Say({});
    }
  } cloud;
  struct SignedIn : platform::GameServices {
    SignedIn() { state = kReady; }
  } services;

  SaveTest() {
    engine::Preferences::SetInt("HelperScenario0Done", 1);
    engine::Preferences::SetInt("TutorialHomeNumber", TutorialHomePanel::kFirstStepsDone);
    platform::SavedGames::Use(&cloud);
    platform::GameServices::Use(&services);
    engine::Scenes::Start("PlayerHome");
    Seconds(1.1f);
    CameraTarget::inst->EndIntro();
    Frame();
    GMS::internetConnection = GMS::playerLoginSucceeded = true;
  }

  static std::string Bytes() { return SnapshotEncoding::Encode(SaveAndLoadScript::SaveGame()); }
  static void Fetch() {
    Saved::inst->CheckForSavedGames();
    Seconds(0.2f);
  }
  // A game of another device.
  void Put(float timePlayed, int money, const std::string& version = "1.10") {
    int mine = std::exchange(GMS::money, money);
    cloud.games.insert(cloud.games.begin(), {"Phone~" + version + "~" + std::to_string(timePlayed) + "~1~2~" +
                                                 std::to_string(money) + "~4~",
                                             Bytes()});
    GMS::money = mine;
  }
  static int Money(const std::string& bytes) {
    return SnapshotEncoding::Decode(bytes).value().Get<int>("money");
  }
  static void Time(float seconds) {
    GMS::lastTotalPlayedTime = GMS::totalTimePlayed = seconds;
    GMS::lastCurrentTimePlayed = float(engine::Clock::time);
  }
};

// A game that version 1.10 saved.
std::string SavedBefore() {
  auto file = engine::Files::Content("../tests/game/saved-by-1.10.mv2game.gz");
  std::unique_ptr<FILE, int (*)(FILE*)> unpacked(popen(("gzip -dc '" + file + "'").c_str(), "r"), pclose);
  std::string bytes(1 << 20, 0);
  bytes.resize(std::fread(bytes.data(), 1, bytes.size(), unpacked.get()));
  return bytes;
}

// Another value for each field, all of them possible.
MySaveData Different() {
  MySaveData data;
  auto& fields = MySaveData::Fields();
  for (size_t i = 0; i < fields.size(); ++i) {
    auto& value = data.values[i];
    double low = fields[i].least, high = std::min(fields[i].most, low + 50);
    if (value.index() == 1) value = int(low) + int(i) % (int(high - low) + 1);
    if (value.index() == 2) value = float(low + (high - low) * double(i % 97) / 97);
    if (value.index() == 3) value = i % 2 == 0;
    if (value.index() == 4) value = "Zoé " + std::to_string(i);
    if (value.index() == 5) value = engine::Color(float(i), -0.2f, 1.5f, 0.5f);
    if (auto* all = std::get_if<std::vector<bool>>(&value))
      for (size_t n = 0; n < all->size(); ++n) (*all)[n] = n % 3 < 2;
  }
  // The best of all cars has to be one of theirs.
  for (int car = 0; car <= kCatalogueCars; ++car) {
    std::string record = car == 0 ? "playerCarRecord" : "car" + std::to_string(car) + "Record";
    for (auto [after, time] : {std::pair("", 12.f), {"Mile", 22.f}, {"To100", 7.f}})
      data.values[MySaveData::Find(record + after)] = time + float(car % 7) / 8;
  }
  data.values[MySaveData::Find("recordTime")] = 12.f;
  data.values[MySaveData::Find("recordTimeMile")] = 22.f;
  data.values[MySaveData::Find("recordTo100")] = 7.f;
  data.values[MySaveData::Find("versionNumber")] = 1.1f;
  return data;
}

// ---------------------------------------------------------------- the format

TEST_F(SaveTest, TheFormatStaysAsItIs) {
  auto& fields = MySaveData::Fields();
  ASSERT_GE(fields.size(), MySaveData::kInEveryGame);
  struct {
    int number;
    const char* name;
  } places[] = {{1, "versionNumber"},
                {22, "firstInAppPurchasedTime"},
                {92, "carSelected"},
                {157, "driveLastCameraView"},
                {165, "bore"},
                {173, "gearRatio"},
                {222, "nitroCapacityHighestValue"},
                {229, "playerCarRecordSpeed"},
                {230, "playerCarCarColor"},
                {267, "playerCarChassisNumber"},
                {287, "car1Color"},
                {324, "car1WheelNumber"},
                {342, "car1SideCustomImagePath"},
                {356, "car1TiresUnlock"},
                {373, "car2Color"},
                {5446, "car60NitroCapacity"},
                {5448, "achievementRevealDone"},
                {5454, "recordTo100"},
                {5484, "scenarioMecanoIntroTestDriveDone"}};
  for (auto& p : places) EXPECT_EQ(fields[p.number - 1].name, p.name) << p.number;

  auto bytes = SnapshotEncoding::Encode({});
  EXPECT_TRUE(bytes.substr(4).starts_with("\x0DversionNumber\xB8\x1E\x85\x3F\x0AplayerName\x07XXX-XXX"s));
  EXPECT_TRUE(bytes.ends_with("\0\0\0\0"s));
  EXPECT_NE(
      bytes.find("LogoColor\4\0\0\0\1r\0\0\x80\x3F\1g\0\0\x80\x3F\1b\0\0\x80\x3F\1a\0\0\x80\x3F\0\0\0\0"s),
      bytes.npos);
  EXPECT_NE(bytes.find("carBought\1\0\0\0\x64\0\0\0"s + std::string(100, '\0')), bytes.npos);

  // Between their counts, today's fields are written just as before, and new ones follow.
  auto before = SavedBefore();
  auto again = SnapshotEncoding::Encode(SnapshotEncoding::Decode(before).value());
  EXPECT_TRUE(again.substr(4).starts_with(before.substr(4, before.size() - 8)));
}

// To add a field, a row at the end of the list is all that it takes.
struct NewField {
  inline static int gearChanges = 500;
  NewField() {
    auto& fields = const_cast<std::vector<MySaveData::Field>&>(MySaveData::Fields());
    fields.push_back({Stored::kMain, "GearChanges", "gearChanges", &gearChanges, 3, 0, 1e9, 0, 0});
  }
};
struct NextVersion : NewField, SaveTest {};

TEST_F(NextVersion, AGameFromBeforeAFieldWasAddedLoads) {
  ASSERT_TRUE(SaveAndLoadScript::LoadGame(SnapshotEncoding::Decode(SavedBefore()).value()));
  EXPECT_EQ(GMS::playerName, "NIGHTJAR");
  EXPECT_EQ(GMS::money, 64900);
  EXPECT_EQ(CarUpgrades::Of(2).topUpgrade[CarPart::kEngine], 4);
  EXPECT_EQ(CarUpgrades::Of(2).record, 11.25f);
  EXPECT_EQ(gearChanges, 3);
  EXPECT_EQ(CarTimer::recordTime, 11.25f);

  // That version had no more of a borrowed car's record than this.
  auto borrowed = SnapshotEncoding::Decode(SavedBefore()).value();
  borrowed.values[MySaveData::Find("recordTime")] = 10.5f;
  borrowed.values[MySaveData::Find("carBestRecord")] = 9;
  ASSERT_TRUE(SaveAndLoadScript::LoadGame(borrowed));
  EXPECT_EQ(CarTimer::recordTime, 10.5f);
  EXPECT_EQ(CarUpgrades::Of(9).record, 10.5f);

  gearChanges = 12;
  auto bytes = Bytes();
  gearChanges = 500;
  ASSERT_TRUE(SaveAndLoadScript::LoadGame(SnapshotEncoding::Decode(bytes).value()));
  EXPECT_EQ(gearChanges, 12);
  gearChanges = 500;
  GMS::LoadGMS();  // as the next start does
  EXPECT_EQ(gearChanges, 12);
}

TEST_F(SaveTest, BytesAreReadByNameAndAsAWholeOrNotAtAll) {
  auto shortest = [](const std::string& fields, char count) {
    return count + "\0\0\0"s + fields + "\0\0\0\0"s;
  };
  auto read = SnapshotEncoding::Decode(shortest("\5money\7\0\0\0\3kph\2"s, 2) + "more");
  ASSERT_TRUE(read);
  EXPECT_EQ(read->Get<int>("money"), 7);
  EXPECT_TRUE(read->Get<bool>("kph"));
  EXPECT_EQ(read->Get<int>("tutorialMainMenuPanelNumber"), 0) << "not written";

  std::string damaged[] = {"",
                           shortest("\5Money\7\0\0\0"s, 1),
                           shortest("\xFF\xFF\xFF\xFF\xFF\1money", 1),
                           shortest("\x09"
                                    "carBought\2\0\0\0\0\0\0\0"s,
                                    1),
                           shortest("\x09"
                                    "carBought\1\0\0\0\xFF\xFF\xFF\xFF"s,
                                    1),
                           "\xFF\xFF\xFF\xFF\0\0\0\0"s,
                           "\0\0\0\0\1\0\0\0"s};
  for (auto& bytes : damaged) EXPECT_FALSE(SnapshotEncoding::Decode(bytes)) << testing::PrintToString(bytes);
  auto whole = Bytes();
  for (size_t size = 0; size < whole.size(); size += 1 + size / 40)
    ASSERT_FALSE(SnapshotEncoding::Decode(whole.substr(0, size))) << size;
}

// ---------------------------------------------------------------- there and back

TEST_F(SaveTest, EveryFieldComesBack) {
  auto data = Different();
  data.values[MySaveData::Find("playerName")] = std::string(200, 'n');
  data.values[MySaveData::Find("mvPoints")] = 3000;
  auto sent = SnapshotEncoding::Decode(SnapshotEncoding::Encode(data));
  ASSERT_TRUE(sent);
  EXPECT_EQ(sent->values, data.values);
  GMS::loading = true;  // no hub that takes part
  ASSERT_TRUE(SaveAndLoadScript::LoadGame(*sent));

  auto now = SaveAndLoadScript::SaveGame();
  auto& fields = MySaveData::Fields();
  for (size_t i = 0; i < fields.size(); ++i) {
    auto& [group, key, name, place, initial, least, most, since, car] = fields[i];
    if (since == Stored::kNever || name.ends_with("NitroX") || name.ends_with("NitroCapacity")) continue;
    if (name.ends_with("estValue") || name == "gearRatio") continue;  // widened by the build; the ninth stays
    if (name == "maxMvPoints") continue;
    bool isOwned = !fields[i].NeedsCar() || car % 3 < 2;
    EXPECT_EQ(now.values[i], isOwned ? data.values[i] : initial) << name;
  }
  EXPECT_EQ(GMS::maxMvPoints, 3000);
  EXPECT_EQ(CarUpgrades::Of(7).nitroX, CarUpgrades::Of(7).nitroCapacity) << "full";
  EXPECT_EQ(engine::Preferences::GetInt("Money"), GMS::money);
  EXPECT_EQ(engine::Preferences::GetInt("CarSelected"), GMS::carSelected);
  EXPECT_EQ(engine::Preferences::GetInt("Car7EngineUpgrade"), CarUpgrades::Of(7).upgrade[0]);
}

TEST_F(SaveTest, WhatAnOlderVersionDidNotKnowStays) {
  struct {
    float version;
    bool isNamedOld, hasWheels, hasTutorials;
  } cases[] = {{1.1f, false, true, true},
               {1.08f, false, true, true},
               {1.05f, false, true, false},
               {1.03f, false, false, false},
               {1.08f, true, false, false}};
  for (auto& c : cases) {
    SCOPED_TRACE(c.version);
    auto data = SaveAndLoadScript::SaveGame();
    auto set = [&](const char* name, MySaveData::Value value) {
      data.values[MySaveData::Find(name)] = value;
    };
    set("versionNumber", c.version);
    set("money", 77);
    set("car1WheelMetallicValue", 0.75f);
    set("tutorialTunePanelNumber", 5);
    if (!c.hasTutorials) set("mainMenuGarageFirstTime", {});  // it isn't even there
    GMS::money = 0;
    CarLogos::Of(1).wheelMetallicValue = 0.5f;
    TutorialHomePanel::number = 9;
    set("tutorialHomePanelNumber", 4);
    Saved::isSavedGameLowerThanVersion104 = c.isNamedOld;
    ASSERT_TRUE(SaveAndLoadScript::LoadGame(data));
    EXPECT_EQ(GMS::money, 77);
    EXPECT_EQ(CarLogos::Of(1).wheelMetallicValue, c.hasWheels ? 0.75f : 0.5f);
    EXPECT_EQ(TutorialHomePanel::number, c.hasTutorials ? 4 : 9);
  }
}

TEST_F(SaveTest, AGameThatCannotBeChangesNothing) {
  float nan = std::numeric_limits<float>::quiet_NaN();
  std::pair<const char*, MySaveData::Value> cases[] = {{"money", {}},
                                                       {"money", -1},
                                                       {"level", 2000000000},
                                                       {"stage", 9},
                                                       {"carSelected", 61},
                                                       {"versionNumber", nan},
                                                       {"versionNumber", {}},
                                                       {"xp", nan},
                                                       {"carMass", 0.f},
                                                       {"carBought", std::vector<bool>(60)},
                                                       {"gearRatio", std::vector<float>(8, 1.f)},
                                                       {"car60Color", engine::Color(1, nan, 1)},
                                                       {"playerName", std::string(100000, 'x')}};
  auto before = Bytes();
  for (auto& [name, value] : cases) {
    auto data = Different();
    data.values[MySaveData::Find(name)] = value;
    EXPECT_FALSE(SaveAndLoadScript::LoadGame(data)) << name;
    ASSERT_EQ(Bytes(), before) << name;
  }
  EXPECT_FALSE(SaveAndLoadScript::LoadGame(*SnapshotEncoding::Decode(std::string(8, '\0')))) << "empty";
}

// Whatever happens to the bytes: either nothing changes or the game has only values that it can use.
TEST_F(SaveTest, MutatedBytes) {
  GMS::loading = true;
  auto whole = Bytes();
  int refused = 0, loaded = 0;
  for (int round = 0; round < 3000; ++round) {
    auto bytes = whole;
    for (int n = Random::Range(1, 4); n > 0; --n) {
      size_t at = size_t(Random::Range(0, int(bytes.size())));
      int kind = Random::Range(0, 3);
      if (kind == 0) bytes[at] = char(Random::Range(0, 256));
      if (kind == 1) bytes[at] = char(bytes[at] ^ (1 << Random::Range(0, 8)));
      if (kind == 2) bytes.erase(at, size_t(Random::Range(1, 9)));
    }
    auto data = SnapshotEncoding::Decode(bytes);
    if (!data || !SaveAndLoadScript::LoadGame(*data)) {
      ++refused;
      continue;
    }
    ++loaded;
    for (auto& field : MySaveData::Fields()) ASSERT_TRUE(field.Fits(field.Now())) << field.name;
    ASSERT_FALSE(Logged("usual value"));
  }
  EXPECT_GT(refused, 50);
  EXPECT_GT(loaded, 50);
}

TEST_F(SaveTest, TheSnapshotHasTheInstalledBuildAndLeavesTheOneBeingTried) {
  CreateCar::VEStart = -0.032f;
  CreateCar::SaveChanges();
  engine::Scenes::Load("CreateCar");
  CreateCar::VEStart = 0.5f;
  auto data = SaveAndLoadScript::SaveGame();
  EXPECT_EQ(data.Get<float>("VEStart"), -0.032f);
  EXPECT_EQ(CreateCar::VEStart, 0.5f);
  EXPECT_TRUE(SaveAndLoadScript::LoadGame(data));
}

// ---------------------------------------------------------------- the cloud

TEST_F(SaveTest, TheNameTellsWhatIsInIt) {
  GMS::myDeviceName = "DeviceName";
  GMS::level = 12, GMS::mvPoints = 340, GMS::money = 900, GMS::token = 35;
  for (auto [time, text] : {std::pair(912.25f, "912.25"), {100.f, "100"}, {123456.789f, "123456.8"}}) {
    GMS::totalTimePlayed = time;
    EXPECT_EQ(SavedGameName::OfThisGame(), "DeviceName~1.10~"s + text + "~12~340~900~35~");
  }
  auto old = SavedGameName::Read("My Phone~912.25~3~40~");
  ASSERT_TRUE(old);
  EXPECT_EQ(old->device, "MyPhone");
  EXPECT_EQ(old->version, "");
  EXPECT_EQ(old->timePlayed, 912.25f);
  EXPECT_EQ(old->level, 3);
  EXPECT_FALSE(old->money);
  for (auto* foreign : {"", "notes", "a~b~c~", "D~1.08~soon~1~2~3~4~", "D~1.08~nan~1~2~3~4~", "D~1.08~5~1~"})
    EXPECT_FALSE(SavedGameName::Read(foreign)) << foreign;
}

TEST_F(SaveTest, TheCloudIsJudgedByTheName) {
  struct {
    const char* name;
    bool conflict, higher, lower;
  } cases[] = {{"D~1.10~101~1~2~3~4~", false, false, false},
               {"D~1.10~101.5~1~2~3~4~", true, false, false},
               {"D~1.2~5~1~2~3~4~", false, true, false},
               {"D~1.08~5~1~2~3~4~", false, false, true},
               {"D~12.345~1~2~", true, false, true}};
  for (auto& c : cases) {
    SCOPED_TRACE(c.name);
    cloud.games = {{c.name, ""}, {"notes", ""}, {"D~1.08~1~1~2~3~4~", ""}};
    Time(100);
    Fetch();
    EXPECT_EQ(GMS::openSavedGamesConflict, c.conflict);
    EXPECT_EQ(Saved::lastGameSavedHasAHigherVersion, c.higher);
    EXPECT_EQ(Saved::lastGameSavedHasALowerVersion, c.lower);
    EXPECT_EQ(Saved::savedGameDescription, c.name);
    ASSERT_EQ(cloud.games.size(), 2u) << "one game; nothing that isn't ours goes";
  }
}

TEST_F(SaveTest, AGameThatIsNotOpenIsNeitherWrittenNorRead) {
  GMS::money = 500;
  Fetch();
  auto first = cloud.games;
  GMS::money = 600;
  int errors = 0;
  int onSave = Saved::savedGameErrorAction.Add([&](auto&) { ++errors; });
  int onLoad = Saved::loadGameErrorAction.Add([&](auto&) { ++errors; });
  for (auto opening : {Cloud::kRefuses, Cloud::kClosesAgain})
    for (auto button : {&Saved::SaveGameButton, &Saved::LoadGameButton}) {
      cloud.opening = opening;
      ((*Saved::inst).*button)();
      Seconds(0.2f);
      EXPECT_EQ(std::exchange(errors, 0), 1);
      EXPECT_EQ(cloud.games, first);
      EXPECT_EQ(GMS::money, 600);
    }
  Saved::savedGameErrorAction.Remove(onSave);
  Saved::loadGameErrorAction.Remove(onLoad);
}

TEST_F(SaveTest, TheAccountAlwaysHasOneGame) {
  GMS::money = 500;
  Fetch();  // finds none and makes one
  ASSERT_EQ(cloud.games.size(), 1u);
  EXPECT_EQ(Money(cloud.games[0].second), 500);

  auto first = cloud.games;
  GMS::money = 600;
  GMS::SaveCurrency();
  cloud.error = "full";
  Saved::inst->SaveGameButton();
  Seconds(0.2f);
  EXPECT_EQ(cloud.games, first) << "the old game stays until the new one is written";
  EXPECT_TRUE(Saved::thereIsAnErrorSavingTheSavedGame);
  EXPECT_TRUE(Saved::ErrorString().starts_with("Your game"));

  cloud.error = "";
  Saved::inst->SaveGameInBackground();
  GMS::money = 700;  // too late
  Seconds(0.2f);
  ASSERT_EQ(cloud.games.size(), 1u);
  EXPECT_EQ(Money(cloud.games[0].second), 600);
  EXPECT_FALSE(Saved::isSaving || Saved::thereIsAnErrorSavingTheSavedGame);

  // Another device may have played meanwhile, so it looks first.
  Put(1e6, 1);
  Saved::inst->SaveGameInBackground();
  Seconds(0.2f);
  EXPECT_TRUE(GMS::openSavedGamesConflict);
  Saved::inst->SaveGameInBackground();
  Seconds(0.2f);
  ASSERT_EQ(cloud.games.size(), 1u);
  EXPECT_EQ(Money(cloud.games[0].second), 1) << "nothing is written before the player has chosen";
}

TEST_F(SaveTest, ADeviceIsNeverBehindTheGameThatItSaves) {
  Time(100);
  Seconds(20);
  Fetch();
  ASSERT_EQ(cloud.games.size(), 1u);
  EXPECT_GE(cloud.storedTime, SavedGameName::Read(cloud.games[0].first)->timePlayed);
}

TEST_F(SaveTest, AfterAPowerCutAndAFailedSaveTheOwnGameIsStillKnown) {
  setenv("MV2_CLOUD", "/nowhere", 1);
  Fetch();
  ASSERT_EQ(cloud.games.size(), 1u);
  engine::Preferences::DeleteKey("LastSavedGameName");  // The power went before the cloud's answer came.
  Fetch();
  Time(GMS::totalTimePlayed + 100);
  cloud.error = "full";
  Saved::inst->SaveGameButton();
  Seconds(0.2f);
  cloud.error = "";
  Fetch();
  EXPECT_FALSE(GMS::openSavedGamesConflict);
}

TEST_F(SaveTest, ASilentCloudKeepsNobodyWaiting) {
  cloud.isSilent = true;
  int money = GMS::money;
  Saved::inst->CheckForSavedGames();
  Saved::inst->SaveGameButton();
  Saved::inst->LoadGameButton();
  Seconds(5);
  EXPECT_TRUE(Saved::isSaving && Saved::isCheckingSavedGameInBackground);
  Seconds(60);
  EXPECT_FALSE(Saved::isSaving || Saved::isCheckingSavedGameInBackground);
  EXPECT_EQ(GMS::money, money);
  cloud.isSilent = false;
  Fetch();
  EXPECT_EQ(cloud.games.size(), 1u);
}

TEST_F(SaveTest, ASaveThatIsAskedForDuringABackgroundSaveEnds) {
  Fetch();
  cloud.isSilent = true;
  Saved::inst->SaveGameInBackground();
  Panels::savedGamesPanel.Show();
  Seconds(1);
  SavedGamesPanel::inst->WantsToSaveGame();
  SavedGamesPanel::inst->AcceptLoadOrSave();
  Seconds(100);
  EXPECT_TRUE(Find("SavedGamesDone").activeInHierarchy()) << "the player can go on";
}

TEST_F(SaveTest, AfterDamageNothingIsReplacedBeforeThePlayerHasChosen) {
  GMS::money = 500;
  Fetch();
  engine::Preferences::SetInt("SavedGameInDoubt", 1);  // as after a start on a damaged file
  GMS::money = 1;
  for (int screen = 0; screen < 3; ++screen) {
    Saved::inst->SaveGameInBackground();
    Seconds(0.2f);
    EXPECT_TRUE(GMS::openSavedGamesConflict);
    GMS::openSavedGamesConflict = false;  // the network was gone, and the panel was closed
  }
  EXPECT_EQ(Money(cloud.games.at(0).second), 500);
  Saved::inst->SaveGameButton();
  Seconds(0.2f);
  EXPECT_FALSE(GMS::openSavedGamesConflict);
  EXPECT_EQ(Money(cloud.games.at(0).second), 1);
}

// ---------------------------------------------------------------- the choice

struct Conflict : SaveTest {
  Conflict() {
    Time(100);
    GMS::money = 11;
    GMS::SaveCurrency();
    Put(5000, 22);
    Fetch();
    EXPECT_TRUE(Panels::savedGamesPanel.IsActive());
    EXPECT_FALSE(Find("CloseSavedGames").activeInHierarchy());
    Panel().CloseSavedGames();
    EXPECT_TRUE(Panels::savedGamesPanel.IsActive());
  }
  static SavedGamesPanel& Panel() { return *SavedGamesPanel::inst; }
  static std::string Says() { return Find<engine::Text>("successOrErrorMainText").text; }
  static void Finish() {
    Seconds(0.3f);
    EXPECT_TRUE(Find("SavedGamesDone").activeInHierarchy());
    Panel().SuccesOrErrorOperationDoneButton();
    EXPECT_FALSE(Panels::savedGamesPanel.IsActive());
    EXPECT_FALSE(GMS::openSavedGamesConflict);
  }
};

TEST_F(SaveTest, AMessageIsReadBeforeTheChoice) {
  Panels::InstantiateInformationPanel("Your data was damaged.", 1);
  Time(100);
  Put(5000, 22);
  Fetch();
  EXPECT_TRUE(GMS::openSavedGamesConflict);
  EXPECT_FALSE(Panels::savedGamesPanel.IsActive());
  InformationPanel::inst->AcceptButton();
  Frame();
  EXPECT_TRUE(Panels::savedGamesPanel.IsActive());
}

TEST_F(Conflict, TheGameOfTheCloud) {
  Panel().WantsToLoadGame();
  Panel().CancelLoadOrSave();
  Panel().WantsToLoadGame();
  Panel().AcceptLoadOrSave();
  Finish();
  EXPECT_EQ(GMS::money, 22);
  EXPECT_NEAR(GMS::totalTimePlayed, 5000, 1);
  EXPECT_NEAR(engine::Preferences::GetFloat("TotalPlayedTime"), 5000, 1);
  EXPECT_EQ(cloud.games.size(), 1u);
}

TEST_F(Conflict, TheGameOfThisDevice) {
  Panel().WantsToSaveGame();
  Panel().AcceptLoadOrSave();
  Finish();
  EXPECT_EQ(GMS::money, 11);
  ASSERT_EQ(cloud.games.size(), 1u);
  EXPECT_EQ(Money(cloud.games[0].second), 11);
}

TEST_F(Conflict, ADamagedGameIsRefusedAndAskedForAgain) {
  cloud.games[0].second.resize(90000);
  Panel().WantsToLoadGame();
  Panel().AcceptLoadOrSave();
  Seconds(0.2f);
  EXPECT_TRUE(Says().starts_with("The game could not be loaded"));
  Finish();
  EXPECT_EQ(GMS::money, 11);
  Saved::inst->SaveGameInBackground();
  Seconds(0.2f);
  EXPECT_TRUE(GMS::openSavedGamesConflict);
  EXPECT_TRUE(Panels::savedGamesPanel.IsActive());
  EXPECT_EQ(cloud.games[0].second.size(), 90000u);
}

TEST_F(SaveTest, AGameOfAnEarlyVersionIsAskedForOnce) {
  Time(100);
  Put(5000, 22);
  cloud.games[0].first = "Phone~5000.25~3~40~";
  Fetch();
  ASSERT_TRUE(Panels::savedGamesPanel.IsActive());
  SavedGamesPanel::inst->WantsToLoadGame();
  SavedGamesPanel::inst->AcceptLoadOrSave();
  Seconds(0.3f);
  SavedGamesPanel::inst->SuccesOrErrorOperationDoneButton();
  for (int frame = 0; frame < 60; ++frame) {
    Frame();
    ASSERT_FALSE(Panels::savedGamesPanel.IsActive()) << frame;
  }
  EXPECT_EQ(GMS::money, 22);
  EXPECT_TRUE(cloud.games.at(0).first.find("~1.10~") != std::string::npos) << "written anew";
}

TEST_F(Conflict, WithoutANetworkItWaits) {
  GMS::internetConnection = false;
  Panel().WantsToSaveGame();
  EXPECT_TRUE(Panels::connectionPanel.IsActive() && Panels::savedGamesPanel.IsActive());
  Panel().CloseSavedGames();
  EXPECT_FALSE(Panels::savedGamesPanel.IsActive() || GMS::openSavedGamesConflict);
  EXPECT_EQ(Money(cloud.games[0].second), 22);
}
}  // namespace
