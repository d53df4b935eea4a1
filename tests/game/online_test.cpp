#include <gmock/gmock.h>

#include <cstdlib>

#include "engine/graphics/particles.h"
#include "engine/graphics/renderables.h"
#include "engine/sound/sound.h"
#include "game/bodyshop/car_style.h"
#include "game/car/car_set_up.h"
#include "game/car/car_timer.h"
#include "game/car/cars_in_play.h"
#include "game/car/wheel_script.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/online/lobby/lobby_scene.h"
#include "game/online/lobby/multiplayer_info_panel.h"
#include "game/online/lobby/my_lobby_extensions.h"
#include "game/online/lobby/my_lobby_manager.h"
#include "game/online/race/car_multiplayer_acceleration.h"
#include "game/online/race/car_multiplayer_nitro.h"
#include "game/online/race/car_multiplayer_shift.h"
#include "game/online/race/car_script.h"
#include "game/online/race/multiplayer_cars.h"
#include "game/online/race/multiplayer_results.h"
#include "game/online/race/multiplayer_wait_script.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/race/hud/start_cluster.h"
#include "game/race/race.h"
#include "game/race/race_finish.h"
#include "game/race/results/race_details.h"
#include "game/race/results/results_tab_menu.h"
#include "game/records/car_logos.h"
#include "game/records/car_upgrades.h"
#include "game/services/standings_panel.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "tests/support/world.h"

using namespace game;
using platform::Relay;

namespace {
using Cards = MyLobbyPlayerList;

// A relay with one other player, who says what the test lets him say.
struct Peer : Relay {
  std::string opened, joined;             // rooms
  std::vector<std::string> coming, sent;  // from him and to him
  bool answers = true;                    // the relay does
  bool isPlaying = true;                  // His car follows the player from scene to scene.
  PlayerCarSetUp car, told;
  std::string scene;
  int known = 0;  // the peer whom the game has seen

  Peer() {
    car.WheelRadius = 0.3f, car.WheelFrontSize = car.WheelRearSize = engine::Vec3(1);
    car.LicensePlateName = "Bruno";
  }
  bool IsAvailable() override { return true; }
  double Time() const override { return engine::Clock::unscaledTime; }
  void Connect() override { state = kOpen; }
  void CreateRoom(const std::string& name, const std::string&) override {
    opened = name;
    state = answers ? kInRoom : kEntering;
    peer = 0;
  }
  void Join(const std::string& name) override {
    joined = name;
    state = answers ? kInRoom : kEntering;
    peer = answers;
    rooms.clear();
  }
  void Send(const std::string& message, bool) override { sent.push_back(message); }
  void Disconnect() override { peer = 0, state = kOff; }

  void Say(const auto& message) { coming.push_back(NetMessage::Of(message)); }
  void Say(const LobbyCommand& command) { coming.push_back(NetMessage::Of(command, 1)); }
  void Say(const auto& state, ChangeMarks marks, int entity) {
    std::ranges::copy(NetMessage::Updates(state, marks, entity), std::back_inserter(coming));
  }
  std::vector<std::string> Update() override {
    if (std::exchange(known, peer) != peer || !peer) return scene = "", std::vector<std::string>();
    if (isPlaying && std::exchange(scene, engine::Scenes::Current()) != scene) {
      Say(NetSpawn{NetObjectTemplates::Car(3), *NetScenes::GetSceneIndex(scene)});
      told = {};
    }
    if (isPlaying) Say(car, TakeChanges(told, car), 0);
    return std::exchange(coming, {});
  }
};

template <class State>
ChangeMarks AllOf() {
  return ChangeMarks().set() >> (ChangeMarks().size() - NetAssets::Properties<State>().size());
}

bool ShowsFlames(const engine::Object& car) {
  return std::ranges::any_of(car.GetAllInChildren<engine::Particles>(), [](auto& effect) {
    return effect->object().tag == "Nitro Particles" && effect->isPlaying();
  });
}

engine::Text& InResults(const char* name) {
  return *engine::FindNear(MultiplayerResults::inst->object(), name)->Get<engine::Text>();
}

struct Online : WorldTest {
  Peer peer;
  Online() {
    Relay::Use(&peer);
    GMS::multiplayerAvailable = GMS::rankedMatch = GMS::raceByTime = true;
  }
  ~Online() override { Relay::Use(nullptr); }

  static bool Until(float seconds, const std::function<bool()>& condition) {
    for (int i = 0; i < int(seconds * 60) && !condition(); ++i) Frame();
    return condition();
  }
  static void Escape() {
    for (bool down : {true, false}) {
      engine::Input::BeginFrame();
      engine::Input::FeedKey("Escape", down);
      engine::World::Step(1 / 60.f);
    }
  }
  static void Press(const char* button) { Find<engine::Button>(button).clicked.Raise(); }
  static void PressNext() { Find<ResultsTabMenu>("ResultsTabMenu").ResultsNext(); }
  static std::string Notice() { return MultiplayerInfoPanel::IsShown() ? Says("infoText") : ""; }
  static Relay::Room Room(const std::string& name) { return {name, MyLobbyExtensions::Tokens().Bytes()}; }

  static void EnterLobby() {
    engine::Scenes::Start("MultiPlayerLobby");
    Frame();
    GMS::multiplayerAvailable = true;
  }
  void Search() {
    EnterLobby();
    ASSERT_TRUE(Until(10, [&] { return peer.state == Relay::kOpen; }));
  }
  void Host() {
    EnterLobby();
    ASSERT_TRUE(Until(20, [&] { return peer.state == Relay::kInRoom; }));
    Frames(2);
  }
  void Meet() {
    Host();
    peer.peer = 1;
    TellCard(false);
    Seconds(0.5f);
  }
  void Visit() {
    Search();
    peer.rooms = {Room("theirs")};
    ASSERT_TRUE(Until(10, Network::HasPeer));
    ShowCards();
    Seconds(0.5f);
  }
  void GiveCards() {
    for (int card : {0, 1}) peer.Say(NetSpawn{.templateId = NetObjectTemplates::PlayerInfo, .entity = card});
    peer.coming.push_back(NetMessage::OfControl(1));
  }
  void ShowCards() {
    GiveCards();
    TellBothCards(false);
  }
  static LobbyCommand Card(bool isReady) {
    LobbyCommand card;
    card.Input.Name = "Bruno", card.Input.Ready = isReady, card.Input.QuarterMile = true;
    return card;
  }
  void TellCard(bool isReady) { peer.Say(Card(isReady)); }
  void TellBothCards(bool areReady) {
    for (int card : {0, 1})
      peer.Say(LobbyPlayerInfoState(Card(areReady).Input), AllOf<LobbyPlayerInfoState>(), card);
  }
  void StartLoading() {
    Meet();
    Find<MyLobbyNetPlayer>("OwnCard").OnReadyClicked();
    TellCard(true);
    Seconds(0.1f);
  }
  void GoToLine() {
    StartLoading();
    ASSERT_TRUE(Until(20, [] { return GMS::race && CameraRace::isAnimationFinish; }));
  }
  void Launch() {
    GoToLine();
    StartCluster::inst->Accelerate();
    peer.car.ReadyToRace = true;
    ASSERT_TRUE(Until(20, [] { return Race::christmasEnded; }));
    Seconds(0.6f);
    StartCluster::inst->GearUp();
    Seconds(1);
  }
  void DriveToFinish() {
    Launch();
    ShiftToTheLine();
  }
  static void ShiftWhenDue() {
    auto& car = *PlayerModel();
    if (car.gearUp && car.speedRpm >= car.rpmBestShiftPoint - 50) StartCluster::inst->GearUp();
  }
  static void ShiftToTheLine() {
    ASSERT_TRUE(Until(60, [] {
      ShiftWhenDue();
      return PlayerModel()->carFinish;
    }));
  }
  void Finish() {
    DriveToFinish();
    peer.car.CarReactionTimer = 0.5f, peer.car.CarTrapSpeed = 100;
    peer.Say(CarReliableEvent{true, false, CarTimer::playTime + 3, GMS::distance});
    ASSERT_TRUE(Until(20, [] { return ResultsScreen::skip; }));
  }
};

// ---------------------------------------------------------------- the schema

TEST(OnlineSchema, TokensAreWrittenAsAgreed) {
  Packet room, car;
  MyRoomProtocolToken{"1.1", "True", "True", "412", "3", "17", "5", "1", "False"}.Write(room);
  EXPECT_EQ(room.bytes.substr(0, 5), std::string("\3\0001.1", 5));
  MyRoomProtocolToken read;
  room.bit = 0;
  read.Read(room);
  EXPECT_EQ(read.carPower, "412");
  EXPECT_EQ(read.testMode, "False");

  auto look = CarLook::Factory(2);
  look.decals[PaintJob::kSide].logoNumber = 7, look.spoilerNumber = 9, look.chassisNumber = 0;
  CarCustomization(look, 2).Write(car);
  EXPECT_EQ(car.bit, 1867u);
  for (auto [firstBit, value] : {std::pair(966u, 7u), {1545u, 9u}, {1835u, std::bit_cast<uint32_t>(2.f)}}) {
    car.bit = firstBit;
    EXPECT_EQ(car.GetBits(32), value);
  }
  CarCustomization same;
  car.bit = 0;
  same.Read(car);
  EXPECT_TRUE(same.Look() == look);
}

TEST(OnlineSchema, EventsComeFromTheirPoolsAndReachTheirTargets) {
  EXPECT_FALSE(Network::Post(LoadLevel{true})) << "no factory is registered yet";
  NetEnvironment::EnvironmentSetup();
  auto event = LoadLevel::Create();
  auto* first = event.get();
  event->Ready = true;
  event.reset();
  event = LoadLevel::Create(NetDelivery::kUnreliable);
  EXPECT_TRUE(event.get() == first && !event->Ready && event->route.delivery == NetDelivery::kUnreliable);

  NetEntity card;
  EXPECT_THROW(LobbyPlayerKick::Create(&card), std::logic_error);
  card.isAttached = true;
  // The host sends; he owns the card, and his guest controls it.
  const NetRoute::Device host{0, true, true, false}, guest{5, false, false, true};
  using To = EntityTargets;
  struct {
    NetRoute route;
    bool reachesHost, reachesGuest;
  } cases[] = {{{}, true, true},
               {GlobalTargets::kOthers, false, true},
               {GlobalTargets::kOnlyHost, true, false},
               {GlobalTargets::kAllClients, false, true},
               {NetConnection{5}, false, true},
               {NetConnection{4}, false, false},
               {&card, true, true},
               {{&card, To::kOnlyController}, false, true},
               {{&card, To::kEveryoneExceptController}, true, false},
               {{&card, To::kEveryoneExceptOwnerAndController}, false, false}};
  for (auto& c : cases)
    EXPECT_EQ(std::pair(c.route.Reaches(host), c.route.Reaches(guest)),
              std::pair(c.reachesHost, c.reachesGuest))
        << c.route.targets;
}

TEST(OnlineSchema, IdentitiesStayAsOtherBuildsKnowThem) {
  std::vector<std::string> names;
  for (int chassis = 0; chassis <= 25; ++chassis) names.push_back("Car" + std::to_string(chassis));
  std::ranges::sort(names);
  for (size_t i = 0; i < names.size(); ++i)
    EXPECT_EQ(NetObjectTemplates::ChassisOf(int(i) + 1), std::stoi(names[i].substr(3)));
  EXPECT_FALSE(NetObjectTemplates::ChassisOf(NetObjectTemplates::PlayerInfo));
  EXPECT_EQ(NetObjectTemplates::ChassisOf(NetObjectTemplates::Car(60)), 60);
  EXPECT_EQ(NetScenes::GetSceneIndex("RaceMultiplayer"), 13);
  EXPECT_EQ(NetScenes::GetSceneName(15), "MultiPlayerLobby");
  EXPECT_EQ(StateSerializerTypeIds::IPlayerCarSetUp, NetTypeOf<PlayerCarSetUp>().key);

  auto car = NetAssets::Properties<PlayerCarSetUp>(), card = NetAssets::Properties<LobbyCommandInput>();
  ASSERT_EQ(car.size(), 71u);
  ASSERT_EQ(card.size(), 16u);
  EXPECT_EQ(NetAssets::Combine(card[3], car[43], car[70]), "Color.CurrentSpeed.WheelRadius");
  auto& command = LobbyCommand_Meta::Instance();
  EXPECT_TRUE(command.countObjects == 4 && command.properties.size() == 16);
  EXPECT_EQ(command.IndexOf("Input.QuarterMile"), 15u);
  EXPECT_EQ(NetMessage::Of(EndTimerCountDown{11}), std::string("E\7\13\0\0\0", 6));
  EXPECT_EQ((CarReliableEvent{true, false, 12.5f, 402}.ToString()),
            "[CarReliableEvent CarFinish=True FalseStart=False CarTimer=12.5 CarProgression=402]");
}

TEST(OnlineSchema, AStateArrivesWholeInUpdatesOfLimitedSize) {
  PlayerCarSetUp owners, copy;
  owners.SideScale = {1, 2}, owners.CarColor = {1, 0, 1, 0.5f}, owners.LicensePlateName = "Émile";
  owners.WheelRadius = 0.3f, owners.NitroOn = true;
  for (auto& update : NetMessage::Updates(owners, AllOf<PlayerCarSetUp>())) {
    EXPECT_LE((update.size() - 3) * 8, 512u);
    NetMessage(update.substr(0, update.size() - 1)).Update(copy);
    NetMessage(update).Update(copy);
  }
  EXPECT_TRUE(TakeChanges(copy, owners).none());
  owners.CarColor.r -= 1e-6f;
  owners.WheelRadius = std::nextafter(0.3f, 1.f);
  EXPECT_EQ(TakeChanges(copy, owners), ChangeMarks().set(70));
}

// ---------------------------------------------------------------- meeting

TEST_F(Online, ARoomSuitsByPotentialOrByItsKey) {
  struct {
    int guest, host;
    bool meet;
  } cases[] = {{75, 75, true},  {75, 695, true},  {75, 696, false}, {75, 74, false},
               {300, 80, true}, {300, 79, false}, {300, 920, true}, {300, 921, false}};
  for (auto& c : cases) {
    GMS::potential = float(c.host);
    auto host = MyRoomProtocolToken::Own();
    GMS::potential = float(c.guest);
    EXPECT_EQ(host.Suits(), c.meet) << c.guest << " and " << c.host;
  }
  GMS::lanMode = true;
  GMS::playerName = "Émile", LobbyScene::playerString = "Bruno", LobbyScene::passwordString = "oil";
  auto host = MyRoomProtocolToken::Own();
  auto key = MyRoomProtocolToken::PrivateKey();
  EXPECT_THAT(MyLobbyExtensions::Tokens().Bytes(), testing::Not(testing::HasSubstr("oil")));
  EXPECT_FALSE(host.Suits()) << "he waits for Bruno, not for another Émile";
  GMS::playerName = "bruno", LobbyScene::playerString = "émile", LobbyScene::passwordString = "OIL";
  EXPECT_TRUE(host.Suits());
  EXPECT_EQ(MyRoomProtocolToken::PrivateKey(), key);
  LobbyScene::passwordString = "gas";
  EXPECT_NE(MyRoomProtocolToken::PrivateKey(), key);
}

TEST_F(Online, ANameStaysWhileAFriendLooksForIt) {
  Host();
  auto& name = Find<engine::InputField>("NameInputField");
  for (bool isPrivate : {true, false}) {
    GMS::lanMode = isPrivate;
    Seconds(0.1f);
    EXPECT_EQ(name.interactable, !isPrivate);
  }
  GMS::lanMode = true;
  Escape();
  EXPECT_TRUE(Until(2, [&] { return name.interactable; })) << "he has left the room";
}

TEST_F(Online, TheFirstRoomThatSuitsIsJoined) {
  Search();
  MyLobbyExtensions::Tokens old;
  old.room.version = "0.1";
  peer.rooms = {{"full", Room("").token, 2},
                {"nonsense", "\xff\xff\xff"},
                {"old", old.Bytes()},
                Room("right"),
                Room("later")};
  ASSERT_TRUE(Until(10, Network::HasPeer));
  EXPECT_EQ(peer.joined, "right");
  EXPECT_FALSE(MultiplayerCars::isHost);
}

TEST_F(Online, TwoWhoWaitAloneStillMeet) {
  Host();
  peer.rooms = {Room(peer.opened), Room("later")};
  Seconds(1);
  EXPECT_EQ(peer.joined, "") << "the later one comes here";
  Find<MyLobbyNetPlayer>("OwnCard").OnReadyClicked();
  peer.rooms = {Room("earlier"), Room(peer.opened)};
  Seconds(1);
  EXPECT_EQ(peer.joined, "earlier");
  ShowCards();
  Seconds(0.5f);
  bool hasToldReady = std::ranges::any_of(peer.sent, [](auto& message) {
    auto told = NetMessage(message).AsCommand();
    return told && told->Input.Ready;
  });
  EXPECT_TRUE(hasToldReady) << "he has pressed GO already";
}

TEST_F(Online, TheSearchWaitsWhileThePlayerLooksAtTheRooms) {
  Search();
  Press("SearchTab");
  peer.rooms = {Room("theirs")};
  Seconds(10);
  EXPECT_EQ(peer.joined + Notice(), "");
  Press("CreateTab");
  EXPECT_TRUE(Until(6, [&] { return peer.joined == "theirs"; }));
}

TEST_F(Online, WhoLooksAtAnEmptyRoomListOpensHisOwnRoom) {
  Search();
  Press("SearchTab");
  EXPECT_TRUE(Until(8, [&] { return peer.state == Relay::kInRoom; }));
}

TEST_F(Online, TheRoomListHasPagesAndJoins) {
  Host();
  Press("SearchTab");
  Frames(2);
  EXPECT_TRUE(IsShown("noMatchText") && !IsShown("NextRoomsButton") && !IsShown("PreviousRoomsButton"));
  MyLobbyExtensions::Tokens last{.host = {"Dora", 7, 1250}};
  peer.rooms = {Room(peer.opened), Room("a"), Room("b"), Room("c"), {"d", last.Bytes()}};
  Frame();
  EXPECT_TRUE(IsShown("RoomEntry2") && IsShown("NextRoomsButton") && !IsShown("noMatchText"));
  Press("NextRoomsButton");
  Frame();
  EXPECT_TRUE(IsShown("PreviousRoomsButton") && !IsShown("NextRoomsButton") && !IsShown("RoomEntry1"));
  EXPECT_EQ(Says("entryCarText"), CarSetUp::CarName(GMS::carSelected));
  EXPECT_EQ(Says("entryRoomText") + Says("entryRankText") + Says("entryDriverText") + Says("entryPointsText"),
            "47Dora1250");
  Press("ChallengeButton");
  EXPECT_EQ(peer.joined, "d");
}

TEST_F(Online, ARelayThatDoesNotAnswerIsGivenUpAfterAMinute) {
  peer.answers = false;
  Search();
  for (auto reason : {MyLobbyManager::kCreationFailed, MyLobbyManager::kConnectionFailed}) {
    ASSERT_TRUE(Until(20, [&] { return peer.state == Relay::kEntering; }));
    EXPECT_FALSE(Until(59, [&] { return peer.state == Relay::kOff; }));
    Seconds(3);
    EXPECT_EQ(MyLobbyManager::disconnectReason, reason);
    EXPECT_TRUE(IsShown("singleButton"));
    peer.rooms = {Room("theirs")};
  }
}

TEST_F(Online, AGuestIsNeverLeftWithoutAWordByASilentHost) {
  peer.isPlaying = false;
  Search();
  for (std::string room : {"quits", "stalls"}) {
    peer.rooms = {Room(room)};
    ASSERT_TRUE(Until(20, Network::HasPeer));
    Seconds(5);
    if (room == "quits") peer.peer = 0, peer.state = Relay::kOpen;
    Seconds(2);
    EXPECT_TRUE(IsShown("WaitingPanel") && IsShown("OwnCard/CardContent")) << room;
  }
  auto giveUp = [] { return Until(60, [] { return Notice() == Tr("FailedToConnectToSessionText"); }); };
  EXPECT_TRUE(giveUp());
  peer.rooms = {Room("stalls"), Room("stalls, too")};
  ASSERT_TRUE(Until(20, [&] { return peer.joined == "stalls, too"; }));
  EXPECT_TRUE(giveUp());
  peer.rooms = {Room("stalls"), Room("stalls, too")};
  EXPECT_TRUE(Until(20, Network::IsServer)) << "he doesn't try those rooms again";
}

TEST_F(Online, AGuestWhoSaysNothingOrWontGoLosesHisPlace) {
  Host();
  auto room = peer.opened;
  peer.isPlaying = false;
  peer.peer = 1;
  EXPECT_FALSE(Until(59, [&] { return !peer.peer; }));
  EXPECT_TRUE(Until(3, [&] { return !peer.peer; }));
  peer.peer = 2;
  TellCard(true);
  Seconds(70);
  ASSERT_TRUE(Cards::Other());
  Press("removeButton");
  TellCard(true);
  Find<MyLobbyNetPlayer>("OwnCard").OnReadyClicked();
  EXPECT_TRUE(Until(6, [&] { return !peer.peer; }));
  EXPECT_FALSE(GMS::loading) << "nobody races whom he has just removed";
  EXPECT_EQ(peer.opened, room) << "whoever was removed knows it by this name";
}

TEST_F(Online, ACardTakesTheCarOnlyWithANewName) {
  GMS::playerName = "";
  Meet();
  EXPECT_NE(Cards::Own().Name, "") << "the challenger would never see a card without a name";
  auto card = Card(false);
  card.Input.CarNumber = 5, card.Input.Points = 40, card.Input.ElapseTime = 12.5f;
  card.Input.ElapseTimeMile = LobbyPlayerInfoState::kNoTimeMile;
  for (int car : {0, 5}) {
    peer.Say(card);
    Frames(2);
    EXPECT_EQ(Says("ChallengerCard/CardContent/carsTitleText"), CarSetUp::CarName(car));
    card.Input.Name = "Carla";
  }
  EXPECT_EQ(Says("ChallengerCard/CardContent/pointsValueText"), "<sprite=points>40");
  EXPECT_EQ(Says("ChallengerCard/CardContent/CarSpec/timeValueText"), "12.500 @ 0");
  EXPECT_EQ(Says("ChallengerCard/CardContent/CarSpec/timeMileValueText"), "--");
}

TEST_F(Online, EscapeCancelsTheCountdownWhichThenBeginsAgain) {
  EnterLobby();
  ASSERT_TRUE(Until(10, [] { return Notice() == Tr("AutoConnectIn") + "2 s"; }));
  Escape();
  Seconds(10);
  EXPECT_TRUE(GMS::lobby && !Network::IsRunning());
  Escape();
  ASSERT_TRUE(Until(2, [] { return Notice() != ""; }));
  EXPECT_EQ(Notice(), Tr("AutoConnectIn") + "4 s");
}

TEST_F(Online, TheBackKeyPressedOnAndOnLeavesTheLobbyThroughANotice) {
  Meet();
  peer.peer = 0;
  for (int i = 0; i < 15 && GMS::isMultiPlayer; ++i) Escape(), Seconds(0.3f);
  EXPECT_FALSE(GMS::isMultiPlayer);
}

TEST_F(Online, TheBackKeyMeantForTheRoomListThatAChallengerHasJustClosedLeavesNothing) {
  Host();
  Press("SearchTab");
  Seconds(2);
  peer.peer = 1;
  TellCard(false);
  ASSERT_TRUE(Until(1, [] { return !IsShown("RoomListPanel"); }));
  Seconds(0.1f);
  Escape();
  EXPECT_TRUE(Network::HasPeer() && GMS::isMultiPlayer);
  Seconds(0.5f);
  Escape();
  EXPECT_FALSE(Network::HasPeer());
}

TEST_F(Online, ThePointsOfferComesOnceAndClosingItRestartsTheCountdown) {
  Host();
  GMS::lastTotalPlayedTime = GMS::timePlayedToShowAnyOffers + 1;
  GMS::openMVWatchAd = true;
  auto isOffered = [] { return InstantiatePanel::mvWatchAdPanel.IsActive(); };
  EXPECT_FALSE(Until(2.5f, isOffered));
  ASSERT_TRUE(Until(1, isOffered));
  peer.Disconnect();
  ASSERT_TRUE(Until(10, [] { return Notice() == Tr("AutoConnectIn") + "2 s"; }));
  Escape();
  EXPECT_TRUE(Until(2, [] { return Notice() == Tr("AutoConnectIn") + "4 s"; }));
  GMS::openMVWatchAd = true;
  EXPECT_FALSE(Until(20, isOffered));
}

TEST_F(Online, EscapeClosesOneThingAtATime) {
  Host();
  InstantiatePanel::InstantiateRefillPanel();
  Seconds(1);
  InstantiatePanel::InstantiateInAppPanel();
  const std::function<bool()> isOpen[] = {[] { return InstantiatePanel::inAppPanel.IsActive(); },
                                          [] { return InstantiatePanel::refillPanel.IsActive(); },
                                          Network::IsRunning, [] { return GMS::isMultiPlayer; }};
  for (size_t closed = 0; closed < std::size(isOpen); ++closed) {
    Seconds(1);
    for (size_t i = 0; i < std::size(isOpen); ++i) EXPECT_EQ(isOpen[i](), i >= closed) << closed << ", " << i;
    Escape();
  }
  EXPECT_FALSE(GMS::isMultiPlayer);
}

TEST_F(Online, AChallengersCarComesAndLeavesTogetherWithHisCard) {
  Host();
  peer.peer = 1;
  Seconds(1);
  auto cars = [] { return engine::World::FindAll<CarScript>().size(); };
  EXPECT_EQ(cars(), 1u);
  TellCard(false);
  Frames(2);
  EXPECT_EQ(cars(), 2u);
  peer.peer = 0;
  engine::World::Step(1 / 60.f, [&] { EXPECT_EQ(cars(), 1u); });
  EXPECT_FALSE(Cards::Other());
}

TEST_F(Online, WithoutARelayNobodyIsLeftWaiting) {
  Relay::Use(nullptr);
  unsetenv("MV2_RELAY");
  engine::Scenes::Start("MultiPlayerLobby");
  Seconds(8);
  EXPECT_TRUE(GMS::openConnection || GMS::openNoMultiplayerAvailable);
  Escape();
  EXPECT_TRUE(Until(10, [] { return engine::Scenes::Current() == "MainMenu"; }));
  EXPECT_FALSE(GMS::isMultiPlayer);
}

TEST_F(Online, LobbyCarsAreAsTheirOwnersBuiltThemAndCostNoTraffic) {
  engine::Preferences::SetInt("CarSelected", GMS::carSelected = 2);
  GMS::carHp = 123, CarStyle::carWeight = 456;
  Meet();
  EXPECT_EQ(PlayerModel()->defaultWheelDiameter, CarUpgrades::Of(2).defaultWheelDiameter);
  EXPECT_EQ(PlayerModel()->carMass, 1573);
  EXPECT_EQ(Cards::Own().Power, 123);
  EXPECT_EQ(Cards::Own().Weight, 456);
  ASSERT_EQ(CarUpgrades::Of(3).defaultDriveWheelType, 1);
  for (auto& wheel : OpponentCar()->GetAllInChildren<WheelScript>())
    EXPECT_EQ(wheel->typeOfWheel == WheelScript::Motor, wheel->posOfWheel >= WheelScript::RL)
        << "converted to rear drive";
  peer.car.LicensePlateName = "Carla";
  Seconds(5);
  EXPECT_EQ(OpponentCar()->Find("CarBodyWithWheels/CarBody/LicensePlate")->Get<engine::Text>()->text,
            "Carla");
  peer.sent.clear();
  Seconds(20);
  EXPECT_LT(peer.sent.size(), 20u);
  EXPECT_TRUE(Cards::Other()) << "silence is no reason to part";

  int built = 0;
  for (int frame = 0; frame < 180; ++frame) {
    auto last = OpponentCar();
    peer.Say(NetSpawn{NetObjectTemplates::Car(3), *NetScenes::GetSceneIndex("MultiPlayerLobby")});
    peer.Say(peer.car, AllOf<PlayerCarSetUp>(), 0);
    Frame();
    built += OpponentCar() != last;
  }
  EXPECT_LE(built, 3) << "a new car in every frame would slow the lobby down";
}

// ---------------------------------------------------------------- racing

TEST_F(Online, ARaceBringsPointsAndBothReturn) {
  Finish();
  EXPECT_TRUE(RaceFinish::winner);
  EXPECT_EQ(GMS::winsOnline, 1);
  int gain =
      MultiplayerResults::mvPointsCombined + MultiplayerResults::multplayerGainsPointsCombinedWithBonus;
  EXPECT_GT(gain, GMS::multiplayerGainPoints);
  EXPECT_EQ(GMS::mvPoints, gain);
  EXPECT_EQ(CarControleScript::speedRecord, 0);
  EXPECT_GT(CarControleMultiplayerScript::speedRecord, 100);
  PressNext();
  peer.car.ReadyToLeaveRace = true;
  EXPECT_TRUE(Until(5, [] { return GMS::lobby; }));
  Seconds(1);
  EXPECT_TRUE(Cards::Other() && !Cards::Other()->Ready && !Cards::Own().Ready && OpponentCar());
  EXPECT_EQ(Cards::Own().Points, gain);
  EXPECT_EQ(engine::Log::Errors(), 0);
}

TEST_F(Online, AHesitatingLineDoesNotEndTheResults) {
  Finish();
  for (float silence : {2, 12}) {
    peer.silence = silence;
    Seconds(6);
    EXPECT_TRUE(GMS::race && Network::HasPeer());
  }
  EXPECT_EQ(engine::Log::Errors(), 0);
}

TEST_F(Online, TheOwnCarMovesByAnEarlierSpeedAndItsWheelsBlur) {
  Launch();
  Seconds(2);
  Frame();
  float speed = PlayerModel()->currentSpeed;
  Frames(2);
  float z = PlayerCar()->Position().z;
  Frame();
  EXPECT_NEAR((PlayerCar()->Position().z - z) * 60, speed, 0.002f);
  auto tyre = PlayerCar()
                  ->GetInChildren<WheelScript>()
                  ->object()
                  .Children()[1]
                  ->GetInChildren<engine::MeshRenderer>();
  EXPECT_GT(tyre->OwnMaterial().floats["_Blend"], 0.1f);
}

TEST_F(Online, TheOwnCarIsSetUpAsOfflineButCountsTheLossesOfItsGears) {
  auto& record = CarUpgrades::Of(GMS::carSelected = 1);
  engine::Preferences::SetInt("CarSelected", 1);
  record.upgrade = {7, 2, 3, 5, 1};
  record.unlock[CarPart::kEngine] = true, record.launchRpmLimiter = 4321;
  record.SaveChanges(), record.SaveTuneChanges(), record.SaveLaunchRpmLimiter();
  Launch();
  auto& car = *MultiplayerCars::playerCarControleScript;
  EXPECT_EQ(car.IndicatedTorque, 14);
  EXPECT_EQ(car.engineStage, 7);
  EXPECT_FLOAT_EQ(car.mechanicalEffiency, 0.85f);
  EXPECT_TRUE(car.launchLimiter && car.launchRpmLimiter == 4321);
  EXPECT_EQ(CarMultiplayerNitro::nitroPower, 19);
  EXPECT_FLOAT_EQ(CarNitro::X, 5.6f);
  EXPECT_EQ(car.maxSpeedInGear[6], 0) << "it has five gears";
  EXPECT_GT(car.wheelMass * car.extraTireGrip, 0);

  Drivetrain offline = car;
  car.CalculateSpeed();
  offline.Evaluate(1 / 60.f);
  EXPECT_GT(offline.requiredEnginePower, 0);
  EXPECT_NEAR(car.requiredEnginePower / offline.requiredEnginePower, 1.15f, 0.001f);
  ASSERT_TRUE(car.maxSpeedDone);
  EXPECT_GE(1.15f * car.PowerToHold(car.maxSpeed / 3.6f), car.maxHp);
  EXPECT_LT(1.15f * car.PowerToHold(car.maxSpeed / 3.6f - 1), car.maxHp);
}

TEST_F(Online, TheOwnCarWearsItsLookAndCarriesItsSpoiler) {
  engine::Preferences::SetInt("CarSelected", GMS::carSelected = 2);
  EnterLobby();
  PlayerCar()->DestroyNow();
  auto& look = CarLogos::Of(2);
  look.spoilerNumber = 22, look.spoilerScaleValue = 0.1f, look.secondaryColorOpacity = 0.2f;
  look.decals[PaintJob::kSide].logoNumber = PaintJob::kOwnPicture;
  CarScript::Spawn(NetSpawn{NetObjectTemplates::Car(2)});
  Frames(3);
  auto& body = PlayerCar()->Find("CarBodyWithWheels/CarBody")->Get<engine::MeshRenderer>()->OwnMaterial();
  EXPECT_NEAR(body.colors["_SecondaryColor"].b, look.Body().second.b, 1e-5f) << "as in the hub";
  EXPECT_NEAR(CarScript::OwnLook().secondaryColor.b, look.Body().second.b, 1e-5f) << "and as it is sent";
  EXPECT_FALSE(body.textures["_SideDecal"]) << "a picture that is gone leaves no placeholder";
  EXPECT_FLOAT_EQ(PlayerModel()->spoilerMass, 8.8f);
}

TEST_F(Online, NitroBurnsFromItsOwnTankAndIsToldToTheChallenger) {
  Launch();
  auto& car = *MultiplayerCars::playerCarControleScript;
  EXPECT_LT(CarMultiplayerShift::inst->gearUpColor.a, 1);
  EXPECT_FALSE(IsShown("AcceleratorPedalButton")) << "the automatic accelerator has taken over";
  CarNitro::nitroPower = 99;
  Press("AutomaticAccelerator");
  StartCluster::inst->Accelerate();
  StartCluster::inst->Nitro();
  Seconds(2.5f);
  EXPECT_TRUE(IsShown("AcceleratorPedalButton"));
  EXPECT_TRUE(CarMultiplayerNitro::nitroOn && car.state.NitroOn && !CarNitro::nitroOn);
  EXPECT_NEAR(car.nitroAcceleration, 15, 0.1f);
  EXPECT_EQ(Says("nitroText"), "50");
  EXPECT_TRUE(ShowsFlames(*PlayerCar()) && !ShowsFlames(*OpponentCar()));
  peer.car.NitroOn = true;
  Seconds(4);
  EXPECT_TRUE(!ShowsFlames(*PlayerCar()) && ShowsFlames(*OpponentCar()));

  auto& body = *PlayerCar()->Get<CarMultiplayerAcceleration>();
  car.tireGrip = 0.6f, body.burn = 1;
  for (int i = 0; i < 30; ++i) body.BurnMove();
  EXPECT_NEAR(body.burn, 0, 0.11f) << "over to -1 in a third of a second, and half-way back";
}

TEST_F(Online, TheFlamesOfAChallengerWhoFellSilentGoOut) {
  GoToLine();
  peer.car.CurrentSpeed = 40, peer.car.NitroOn = true;
  for (bool isHeard : {true, false}) {
    for (int i = 0; i < 4 * 60; ++i) {
      if (isHeard) peer.car.CarProgression = OpponentCar()->Position().z;
      Frame();
    }
    EXPECT_EQ(ShowsFlames(*OpponentCar()), isHeard);
  }
}

TEST_F(Online, NitroGoesOutAtTheLineThoughTheChallengerStillRaces) {
  Launch();
  StartCluster::inst->Nitro();
  Seconds(0.5f);
  EXPECT_TRUE(CarMultiplayerNitro::nitroOn);
  PlayerCar()->localPosition.z = GMS::distance + 1;
  Frames(2);
  EXPECT_TRUE(Race::finish);
  EXPECT_FALSE(CarMultiplayerNitro::nitroOn || MultiplayerCars::playerCarControleScript->state.NitroOn);
}

TEST_F(Online, TheChallengersCarFollowsHisState) {
  peer.car.WheelFrontSize = {0.8f, 0.9f, 0.9f};
  GoToLine();
  auto wheels = OpponentCar()->GetAllInChildren<WheelScript>();
  auto& body = *OpponentCar()->Find("CarBodyWithWheels/CarBody");
  EXPECT_EQ(wheels[0]->object().localScale, peer.car.WheelFrontSize);
  EXPECT_NEAR(wheels[0]->object().Position().y, 0.9f * 0.334f, 0.001f);
  EXPECT_NEAR(wheels[3]->object().Position().y, 0.3f, 0.001f);
  EXPECT_EQ(MultiplayerCars::playerCarControleScript->state.WheelRearSize,
            PlayerCar()->GetAllInChildren<WheelScript>()[3]->object().localScale);

  peer.car.Tps = 1, peer.car.Rpm = 5000, peer.car.MaxRpm = 7000;
  peer.car.WheelRotationPerSeconds = 1, peer.car.DriveWheelRotationPerSeconds = 5;
  auto turned = [&](int wheel) {  // degrees in one frame
    auto& turning = *wheels[wheel]->object().Children()[1];
    auto before = turning.localRotation;
    Frame();
    return glm::degrees(2 * std::acos(std::min(std::abs(glm::dot(before, turning.localRotation)), 1.f)));
  };
  Seconds(1);
  EXPECT_NEAR(turned(2), 0, 0.1f) << "behind the line only its measured motion counts";
  EXPECT_NEAR(body.localRotation.x, 0, 1e-4f) << "revving doesn't lift its nose";
  peer.car.CurrentSpeed = 10, peer.car.WheelSpin = true;
  Seconds(2);
  EXPECT_NEAR(OpponentCar()->Position().z, 20, 0.5f);
  EXPECT_NEAR(body.localRotation.x, -0.015f, 0.001f);
  EXPECT_NEAR(turned(0), 6, 0.1f);
  EXPECT_NEAR(turned(2), 30, 0.1f);
  EXPECT_TRUE(wheels[2]->object().Find("SkidTrail(Clone)") && !wheels[0]->object().Find("SkidTrail(Clone)"));

  auto &his = Find<engine::Slider>("playerProgression"), &own = Find<engine::Slider>("computerProgression");
  EXPECT_GT(his.value, own.value);
  EXPECT_GT(his.object().rectangle->OnCanvas().min.y, own.object().rectangle->OnCanvas().min.y)
      << "a guest drives in the left lane";

  auto loudness = [](const engine::Object& car) {
    Frame();
    float volume = 0;
    for (auto& source : car.GetAllInChildren<engine::SoundSource>())
      if (source->clip->name.starts_with("engine")) volume += source->volume;
    return volume;
  };
  float full = loudness(*OpponentCar());
  EXPECT_GT(full, 0.3f);
  EXPECT_GT(loudness(*PlayerCar()), 1.5f * full) << "one's own engine is the louder one";
  OpponentCar()->localScale = engine::Vec3(0.5f);
  EXPECT_NEAR(loudness(*OpponentCar()), full / 2, 0.01f) << "it shrinks behind the panel of the results";
}

TEST_F(Online, TheChallengersCarMakesUpForWhatItMissedWhileTheLineHesitated) {
  GoToLine();
  peer.car.CurrentSpeed = 10;
  Seconds(1);
  peer.car.CarProgression = 60;
  Seconds(2);
  EXPECT_NEAR(OpponentCar()->Position().z, 80, 4);
  peer.car.CarProgression = 61;
  Seconds(2);
  EXPECT_NEAR(OpponentCar()->Position().z, 100, 4) << "his slow motion doesn't brake it";
}

TEST_F(Online, TheHostCountsEverySecondAndThenStartsWithoutThePlayers) {
  GoToLine();
  Seconds(13);
  std::vector<int> seconds;
  for (auto& message : peer.sent)
    if (auto event = NetMessage(message).AsEvent();
        event && std::holds_alternative<StartTimerCountDown>(*event))
      seconds.push_back(std::get<StartTimerCountDown>(*event).Time);
  EXPECT_THAT(seconds, testing::ElementsAre(11, 10, 9, 8, 7, 6, 5, 4, 3, 2, 1, 0, -1, 0));
  EXPECT_TRUE(Race::christmasStart && MultiplayerCars::playerCarControleScript->state.ReadyToRace);
}

TEST_F(Online, AFalseStartLosesByDistanceButCanWinByTime) {
  GoToLine();
  StartCluster::inst->Accelerate();
  peer.car.ReadyToRace = true;
  ASSERT_TRUE(Until(20, [] { return Race::canShift; }));
  StartCluster::inst->GearUp();
  ShiftToTheLine();
  EXPECT_THAT(Says("launchTimeText"), testing::StartsWith("-01.")) << "it counts, so the revs aren't told";
  EXPECT_TRUE(MultiplayerCars::playerCarControleScript->state.FalseStart);
  peer.car.CarReactionTimer = 0.5f, peer.car.CarTrapSpeed = 100;
  peer.Say(CarReliableEvent{true, false, CarTimer::playTime + 1, GMS::distance - 30});
  ASSERT_TRUE(Until(20, [] { return ResultsScreen::skip; }));
  EXPECT_TRUE(RaceFinish::winnerByTime && !RaceFinish::winnerByDistance &&
              InResults("falseStartImage").activeAndEnabled());
  EXPECT_EQ(InResults("playerName").color, InResults("falseStartImage").color) << "it is about him";
  EXPECT_TRUE(InResults("playerName").icon == "warning" && InResults("computerName").icon.empty());
  EXPECT_THAT(InResults("playerReaction").text, testing::StartsWith("-01."));
  EXPECT_EQ(MultiplayerResults::inst->mvPointsGain, 0);
  EXPECT_EQ(MultiplayerResults::inst->mvPointsGain2, GMS::multiplayerGainPoints);
}

TEST_F(Online, ACarThatCrossesTheLineTooLateHasNotFinished) {
  Launch();
  peer.Say(CarReliableEvent{true, false, 6, GMS::distance});
  ASSERT_TRUE(Until(18, [] { return MultiplayerWaitScript::raceFinishTimeToDisplay == 0; }));
  PlayerCar()->localPosition.z = GMS::distance + 1;
  ASSERT_TRUE(Until(20, [] { return ResultsScreen::skip; }));
  EXPECT_EQ(InResults("playerTime").text, Tr("DNFText"));
  EXPECT_FALSE(RaceFinish::winner || GMS::newCarBest);
  EXPECT_EQ(std::ranges::count_if(RaceDetails::dotList, [](auto& dot) { return dot.positionZValue > 402; }),
            1);
}

TEST_F(Online, WhoseTimeIsUpLiftsOffAndDrivesNoMore) {
  Launch();
  peer.Say(CarReliableEvent{true, false, 6, GMS::distance});
  ASSERT_TRUE(Until(18, [] { return MultiplayerWaitScript::raceFinishTimeToDisplay == 2; }));
  StartCluster::inst->Nitro();
  EXPECT_TRUE(PlayerModel()->accelerate && CarMultiplayerNitro::nitroOn);
  ASSERT_TRUE(Until(4, [] { return Race::finish; }));
  int gear = PlayerModel()->gear;
  StartCluster::inst->GearUp();
  StartCluster::inst->Nitro();
  Frames(2);
  EXPECT_EQ(PlayerModel()->gear, gear);
  EXPECT_FALSE(PlayerModel()->carFinish || PlayerModel()->accelerate || CarMultiplayerNitro::nitroOn);
}

TEST_F(Online, WhoeverNeverStartsKeepsHisCarInViewAndHasNoReaction) {
  GoToLine();
  peer.car.ReadyToRace = true;
  ASSERT_TRUE(Until(30, [] { return Race::christmasEnded; }));
  Seconds(7);
  peer.Say(CarReliableEvent{true, false, 6, GMS::distance});
  ASSERT_TRUE(Until(18, [] { return RaceFinish::inst->bothCarsFinisedOnlyOnce; }));
  Frames(2);
  EXPECT_NE(CameraRace::inst->cameraView, CameraRace::kFinish);
  float record = CarTimerReaction::reactionRecord;
  ASSERT_TRUE(Until(20, [] { return ResultsScreen::skip; }));
  EXPECT_EQ(CarTimerReaction::reactionRecord, record);
}

TEST_F(Online, AResultMustBePossibleAndFindsTheOtherCarOnItsWay) {
  Launch();
  GMS::myZoomTimeScale = 0.5f;  // What counts is the time of the race.
  Seconds(8);
  float passed = Race::sinceGreen, place = PlayerCar()->Position().z;
  peer.car.CarReactionTimer = 0.5f;
  for (float time : {0.001f, 1.5f, passed + 1, passed - 0.5f}) {
    EXPECT_FALSE(RaceFinish::inst->readyToShowWinner);
    peer.Say(CarReliableEvent{true, false, time, GMS::distance});
    Frame();
  }
  EXPECT_TRUE(RaceFinish::inst->readyToShowWinner);
  ASSERT_TRUE(Until(30, [] { return ResultsScreen::skip; }));
  EXPECT_NEAR(std::stof(InResults("playerDistance").text), (place - GMS::distance) * GMS::distance4Conversion,
              2);
  for (auto& message : peer.sent) {
    auto event = NetMessage(message).AsEvent();
    if (auto* result = event ? std::get_if<CarReliableEvent>(&*event) : nullptr) {
      EXPECT_NEAR(result->CarProgression, place, 2);
    }
  }
}

// While a game is away, its race stands still and the other one goes on.
TEST_F(Online, AResultThatIsAheadOfThisDeviceWaitsForIt) {
  Launch();
  peer.car.CarReactionTimer = 0.5f, peer.car.CarTrapSpeed = 200;
  peer.Say(CarReliableEvent{true, false, 8, GMS::distance});
  Seconds(3);
  EXPECT_FALSE(RaceFinish::inst->readyToShowWinner);
  ShiftToTheLine();
  ASSERT_TRUE(Until(20, [] { return ResultsScreen::skip; }));
  EXPECT_THAT(InResults("computerTime").text, testing::StartsWith("08.000"));
  EXPECT_EQ(GMS::losesOnline, 1);
}

// His challenger has given him up.
TEST_F(Online, WhoIsLeftWhileAResultIsAheadOfHimHasNotFinished) {
  Launch();
  peer.car.CarReactionTimer = 0.5f;
  peer.Say(CarReliableEvent{true, false, 40, GMS::distance});
  Seconds(3);
  peer.peer = 0;
  ASSERT_TRUE(Until(20, [] { return ResultsScreen::skip; }));
  EXPECT_EQ(InResults("playerTime").text, Tr("DNFText"));
  EXPECT_EQ(GMS::losesOnline, 1);
}

TEST_F(Online, AResultThatComesLateCounts) {
  DriveToFinish();
  Seconds(8);
  peer.car.CarReactionTimer = CarTimerReaction::playTime1, peer.car.CarTrapSpeed = 200;
  peer.Say(CarReliableEvent{true, false, CarTimer::playTime - 0.2f, GMS::distance});
  ASSERT_TRUE(Until(20, [] { return ResultsScreen::skip; }));
  EXPECT_EQ(GMS::losesOnline, 1);
}

TEST_F(Online, ALeadIsNoLongerThanTheStrip) {
  DriveToFinish();
  peer.car.CarReactionTimer = CarTimerReaction::playTime1 + 11.5f, peer.car.CarTrapSpeed = 200;
  Seconds(11);
  peer.Say(CarReliableEvent{true, false, CarTimer::playTime, 30});
  ASSERT_TRUE(Until(20, [] { return ResultsScreen::skip; }));
  EXPECT_NEAR(std::stof(InResults("playerDistance").text), (GMS::distance - 30) * GMS::distance4Conversion,
              0.1f);
  EXPECT_EQ(InResults("computerTimeTo100").text, "--");
  EXPECT_EQ(InResults("playerTimeTo100").color, engine::Color(ColorsAndSprites::resultsColors[1]))
      << "a time is better than none";
}

// The challenger's figures are given against the player's.
struct Outcome {
  const char* name;
  float time, reaction;
  bool byTime, byDistance;
};
void PrintTo(const Outcome& outcome, std::ostream* out) { *out << outcome.name; }
struct OnlineWinner : Online, testing::WithParamInterface<Outcome> {};

TEST_P(OnlineWinner, IsQuickerOrFirstAtTheLine) {
  auto& outcome = GetParam();
  DriveToFinish();
  peer.car.CarReactionTimer = CarTimerReaction::playTime1 + outcome.reaction;
  peer.car.CarTrapSpeed = 150;
  peer.Say(CarReliableEvent{true, false, CarTimer::playTime + outcome.time, GMS::distance});
  ASSERT_TRUE(Until(20, [] { return ResultsScreen::resultIsOn; }));
  EXPECT_EQ(GMS::winByTimeOnline, outcome.byTime);
  EXPECT_EQ(GMS::winByDistanceOnline, outcome.byDistance);
  EXPECT_EQ(GMS::winsOnline, outcome.byTime || outcome.byDistance);
  EXPECT_EQ(MultiplayerResults::inst->mvPointsGain2 > 0, outcome.byTime);
  EXPECT_EQ(MultiplayerResults::inst->mvPointsGain > 0, outcome.byDistance);
  EXPECT_EQ(GMS::mvPoints, GMS::multiplayerGainPoints + MultiplayerResults::mvPointsCombined);
}

INSTANTIATE_TEST_SUITE_P(All, OnlineWinner,
                         testing::Values(Outcome{"ByTime", 0.2f, -0.5f, true, false},
                                         Outcome{"ByDistance", -0.2f, 0.5f, false, true},
                                         Outcome{"Neither", -0.2f, 0, false, false}),
                         [](auto& info) { return info.param.name; });

TEST_F(Online, ACarThatDoesNotArriveIsWaitedForAMinute) {
  StartLoading();
  peer.isPlaying = false;
  ASSERT_TRUE(Until(5, [] { return GMS::race; }));
  EXPECT_FALSE(Until(59, [] { return GMS::loading; }));
  EXPECT_TRUE(Until(3, [] { return GMS::lobby; }));
  EXPECT_EQ(Notice(), Tr("ChallengerLeftRaceText"));
}

// ---------------------------------------------------------------- peers that go, fall silent or lie

// What each of the two devices knows when the race ends for it, and what it books.
TEST(OnlineVerdict, BothDevicesTellTheSameRace) {
  const KnownRun out, quick{true, false, 12, 12.6f}, first{true, false, 12.3f, 12.5f},
      early{true, true, 12.3f, 11.5f};
  using enum RaceEnd;
  struct Side {
    RaceEnd end;
    KnownRun own, other;
    bool byTime, byDistance, hasPoints;
  };
  const struct {
    const char* what;
    Side here, there;
  } cases[] = {{"both finish",
                {kTimeOver, quick, first, true, false, true},
                {kTimeOver, first, quick, false, true, true}},
               {"one is too late",
                {kTimeOver, first, out, true, true, true},
                {kTimeOver, out, first, false, false, true}},
               {"one leaves on the way",
                {kChallengerLeft, out, out, true, true, true},
                {kPlayerLeft, out, out, false, false, false}},
               {"one leaves after the other's finish",
                {kChallengerLeft, first, out, true, true, true},
                {kPlayerLeft, out, first, false, false, false}},
               {"one leaves behind the line",
                {kTimeOver, quick, first, true, false, true},
                {kPlayerLeft, first, out, false, true, true}},
               {"one leaves behind the line after a false start",
                {kTimeOver, quick, early, true, false, true},
                {kPlayerLeft, early, out, false, false, true}},
               {"a line dies on the way",
                {kTimeOver, first, out, true, true, true},
                {kLineLost, out, out, false, false, false}},
               {"a line dies behind the finish",
                {kTimeOver, quick, first, true, false, true},
                {kLineLost, first, out, false, true, true}},
               {"the relay dies",
                {kLineLost, out, out, false, false, false},
                {kLineLost, out, out, false, false, false}}};
  for (auto& c : cases)
    for (auto& side : {c.here, c.there}) {
      auto verdict = Judge(side.end, side.own, side.other);
      EXPECT_EQ(std::tuple(verdict.byTime, verdict.byDistance, verdict.hasPoints),
                std::tuple(side.byTime, side.byDistance, side.hasPoints))
          << c.what << (&side == &c.here ? "" : ", there");
    }
}

// He hears nobody and nobody hears him, so the other one wins.
TEST_F(Online, WhoeverLosesHisLineWinsNothingByIt) {
  Launch();
  auto cut = engine::Clock::unscaledTime;
  auto isOver = [&] {
    peer.silence = float(engine::Clock::unscaledTime - cut);
    return GMS::lobby;
  };
  while (!PlayerModel()->carFinish) isOver(), ShiftWhenDue(), Frame();
  EXPECT_TRUE(Until(40, isOver));
  EXPECT_EQ(GMS::losesOnline, 1);
  EXPECT_EQ(GMS::winsOnline + GMS::mvPoints, 0);
}

// He was first at the line and then asleep. A slow device sees its challenger further than he was.
TEST_F(Online, CountsAResultThatComesAsHisLineDies) {
  Launch();
  OpponentCar()->localPosition.z = GMS::distance;
  ShiftToTheLine();
  peer.car.CarReactionTimer = CarTimerReaction::playTime1 + 0.5f, peer.car.CarTrapSpeed = 150;
  peer.Say(CarReliableEvent{true, false, CarTimer::playTime - 0.2f, GMS::distance});
  peer.state = Relay::kOff;
  ASSERT_TRUE(Until(5, [] { return GMS::lobby; }));
  EXPECT_EQ(GMS::winByDistanceOnline, 1);
  EXPECT_EQ(GMS::mvPoints, 2 * GMS::multiplayerGainPoints) << "for taking part and for his lead";
}

TEST_F(Online, ARaceAgainstAKnownResultGoesOnWithoutTheChallenger) {
  Launch();
  peer.car.CarReactionTimer = 4, peer.car.CarTrapSpeed = 200;
  Seconds(6.5f - Race::sinceGreen);  // His green came a little earlier.
  peer.Say(CarReliableEvent{true, false, 3, GMS::distance});
  Frames(2);
  peer.peer = 0;
  ShiftToTheLine();
  ASSERT_TRUE(Until(20, [] { return ResultsScreen::skip; }));
  EXPECT_THAT(InResults("computerTime").text, testing::StartsWith("03.000"));
  EXPECT_EQ(GMS::losesOnline, 1);
  PressNext();
  EXPECT_TRUE(Until(5, [] { return GMS::lobby; }));
  EXPECT_TRUE(Until(20, Network::IsServer)) << "the search begins again";
  EXPECT_EQ(engine::Log::Errors(), 0);
}

struct Phase {
  const char* name;
  void (*reach)(Online&);
};
void PrintTo(const Phase& phase, std::ostream* out) { *out << phase.name; }
struct OnlinePeer : Online, testing::WithParamInterface<Phase> {
  static bool ReadsResults() {
    return ResultsScreen::resultIsOn && !MultiplayerCars::playerCarControleScript->readyToLeaveRace;
  }
  // The player may read his results to the end.
  void ExpectLobby(const char* farewell = "ChallengerLeftRoomText") {
    if (ReadsResults()) {
      Seconds(20);
      ASSERT_TRUE(GMS::race && !GMS::loading);
      EXPECT_EQ(Says("waitTextBottom"), Tr(farewell));
      PressNext();
      Seconds(0.5f);
      EXPECT_TRUE(GMS::race && GMS::loading) << "the loading screen is no mere flash";
    }
    ASSERT_TRUE(Until(5, [] { return GMS::lobby && !GMS::loading && !Cards::Other(); }));
    Seconds(1);
    EXPECT_TRUE(PlayerCar() && !OpponentCar());
    EXPECT_FALSE(Cards::Own().Ready);
    EXPECT_EQ(engine::Log::Errors(), 0);
  }
};

TEST_P(OnlinePeer, MayLeave) {
  GetParam().reach(*this);
  bool wasInLobby = GMS::lobby && !GMS::loading, hasBegun = Race::christmasEnded;
  bool hasResults = ResultsScreen::resultIsOn, readsResults = ReadsResults();
  peer.peer = 0;
  ExpectLobby();
  if (!readsResults) {
    Seconds(5);
    EXPECT_EQ(Notice(), Tr(wasInLobby ? "ChallengerLeftRoomText" : "ChallengerLeftRaceText") +
                            (hasBegun && !hasResults ? "\n" + Tr("YouHaveWonText") : ""));
    EXPECT_TRUE(IsShown("singleButton"));
    EXPECT_EQ(peer.state, Relay::kInRoom) << "the host waits for the next one";
  }
  EXPECT_TRUE(Until(20, [&] { return peer.state == Relay::kInRoom; })) << "the next one can come";
  EXPECT_EQ(GMS::winsOnline, hasBegun) << "whoever leaves a race has lost it";
  EXPECT_EQ(GMS::mvPoints > GMS::multiplayerGainPoints, hasBegun);
}

// The other device books the same race the other way round.
TEST_P(OnlinePeer, MayBeLeftByClosingTheWindow) {
  GetParam().reach(*this);
  bool hasBegun = Race::christmasEnded, isOver = PlayerModel() && PlayerModel()->carFinish;
  engine::World::Quit();
  EXPECT_EQ(GMS::losesOnline, hasBegun && !isOver);
  EXPECT_EQ(GMS::winsOnline, isOver);
  EXPECT_EQ(GMS::mvPoints > 0, isOver) << "giving up brings nothing";
}

TEST_P(OnlinePeer, MayBeReplacedBetweenTwoFrames) {
  GetParam().reach(*this);
  peer.peer = 2, peer.isPlaying = false;
  ExpectLobby();
}

TEST_P(OnlinePeer, MayBeLostWithTheRelay) {
  GetParam().reach(*this);
  bool hasBegun = Race::christmasEnded, isOver = PlayerModel() && PlayerModel()->carFinish;
  bool hasResults = ResultsScreen::resultIsOn, readsResults = ReadsResults();
  peer.Disconnect();
  ExpectLobby("Offline");
  EXPECT_EQ(GMS::losesOnline, hasBegun && !isOver);
  EXPECT_EQ(GMS::winsOnline, isOver);
  EXPECT_EQ(Notice(), readsResults ? ""
                      : !hasBegun || hasResults
                          ? Tr("Offline")
                          : Tr("Offline") + "\n" + Tr(isOver ? "YouHaveWonText" : "YouHaveLostText"));
}

TEST_P(OnlinePeer, MayTalkNonsense) {
  GetParam().reach(*this);
  bool isToRace = GMS::race || GMS::loading;
  auto wild = [](std::string bytes) {
    for (size_t i = 3; i < bytes.size(); ++i) bytes[i] = char(engine::Random::Range(0, 256));
    return bytes;
  };
  PlayerCarSetUp fast = peer.car;
  fast.CurrentSpeed = 1e30f, fast.WheelRadius = 1e20f, fast.DriveWheelType = -7;
  auto strange = Card(false);
  strange.Input.Name = std::string(500, '\n') + "\xff\xc3", strange.Input.CarNumber = 1 << 30;
  for (int i = 0; i < 200; ++i) {
    for (auto& message :
         {std::string(), std::string(1, char(i)), std::string(900, char(i)), wild(NetMessage::Of(strange, 1)),
          wild(NetMessage::Updates(fast, AllOf<PlayerCarSetUp>())[0]), NetMessage::OfScene(i % 20)})
      peer.coming.push_back(message);
    if (i % 40 == 0) peer.coming.push_back(wild(NetMessage::Of(NetSpawn{i, 15})));
    peer.Say(fast, AllOf<PlayerCarSetUp>(), 0);
    peer.Say(LobbyPlayerInfoState(Card(true).Input), AllOf<LobbyPlayerInfoState>(), i % 3);
    peer.Say(strange), peer.Say(RaceFinishCountDown{-i}), peer.Say(LoadLevel{true}),
        peer.Say(LobbyPlayerKick{});
    Frame();
  }
  EXPECT_EQ(Cards::Other()->Name, "?");
  EXPECT_EQ(GMS::race, isToRace) << "only the host changes scenes";
  EXPECT_EQ(engine::Log::Errors(), 0);
}

INSTANTIATE_TEST_SUITE_P(Phases, OnlinePeer,
                         testing::Values(Phase{"lobby", [](Online& o) { o.Meet(); }},
                                         Phase{"loading", [](Online& o) { o.StartLoading(); }},
                                         Phase{"line", [](Online& o) { o.GoToLine(); }},
                                         Phase{"race", [](Online& o) { o.Launch(); }},
                                         Phase{"finish", [](Online& o) { o.DriveToFinish(); }},
                                         Phase{"results", [](Online& o) { o.Finish(); }},
                                         Phase{"leaving", [](Online& o) { o.Finish(), o.PressNext(); }}),
                         [](auto& info) { return info.param.name; });

struct OnlineGuest : Online {
  void BeTakenToTheLine() {
    Find<MyLobbyNetPlayer>("OwnCard").OnReadyClicked();
    TellBothCards(true);
    peer.Say(LoadLevel{true});
    TellBothCards(false);
    for (int scene : {99, 2, 14, 10}) peer.coming.push_back(NetMessage::OfScene(scene));
    ASSERT_TRUE(
        Until(20, [] { return engine::Scenes::Current() == "Race3" && CameraRace::isAnimationFinish; }));
  }
};

TEST_F(OnlineGuest, SeesHisOwnCardBeforeADistantHostHasFilledIt) {
  Search();
  peer.rooms = {Room("theirs")};
  ASSERT_TRUE(Until(10, Network::HasPeer));
  GiveCards();
  Frames(2);
  auto& card = Find("OwnCard");
  EXPECT_TRUE(engine::FindNear(card, "CardContent")->activeInHierarchy());
  EXPECT_EQ(engine::FindNear(card, "playerName")->Get<engine::Text>()->text, GMS::playerName);

  GMS::mvPoints = 40;  // from a race
  card.Get<MyLobbyNetPlayer>()->SceneLoaded(NetScenes::MultiPlayerLobby);
  Frames(2);
  EXPECT_TRUE(engine::FindNear(card, "pointsValueText")->Get<engine::Text>()->text.ends_with(">40"));
}

TEST_F(OnlineGuest, IsNeitherDraggedAlongNorHeldByHisHost) {
  Visit();
  TellBothCards(true);
  peer.Say(LoadLevel{true});
  for (int scene : {10, 15}) peer.coming.push_back(NetMessage::OfScene(scene));
  Seconds(3);
  EXPECT_TRUE(GMS::lobby && !GMS::loading) << "he isn't ready";
  BeTakenToTheLine();
  peer.Say(RaceFinishCountDown{0});
  ASSERT_TRUE(Until(30, [] { return Race::christmasEnded; }));
  EXPECT_FALSE(Race::finish) << "it has only begun";
  peer.Say(RaceFinishCountDown{0});
  auto isHeld = [&] {
    peer.Say(RaceFinishCountDown{60}), peer.Say(EndTimerCountDown{60});
    return false;
  };
  ASSERT_TRUE(Until(20, [&] { return isHeld() || GMS::canCheckForResult; }));
  Escape();
  Seconds(1);
  Escape();
  EXPECT_TRUE(Until(30, [&] { return isHeld() || GMS::lobby; }));
  EXPECT_EQ(engine::Log::Errors(), 0);
}

TEST_F(OnlineGuest, IsToldThatHisHostHasLeftAndMayBeReadyForTheNextOne) {
  Visit();
  peer.peer = 0, peer.state = Relay::kOpen;
  Seconds(1);
  EXPECT_EQ(Notice(), Tr("ChallengerLeftRoomText"));
  Press("readyButton");
  ASSERT_TRUE(Until(30, [&] { return Network::IsServer() && peer.state == Relay::kInRoom; }));
  Seconds(1);
  EXPECT_TRUE(Cards::Own().Ready) << "his own room remembers it";
}

TEST_F(OnlineGuest, WinsARaceThatHisHostEnds) {
  Visit();
  BeTakenToTheLine();
  ASSERT_TRUE(Until(30, [] { return Race::christmasEnded; }));
  NetEntity card{1, NetObjectTemplates::PlayerInfo, true};
  peer.Say(*LobbyPlayerKick::Create(&card));
  Seconds(1);
  EXPECT_TRUE(GMS::race && Network::HasPeer()) << "a host removes players from his room, not from a race";
  peer.coming.push_back(NetMessage::OfScene(*NetScenes::GetSceneIndex(NetScenes::MultiPlayerLobby)));
  Frames(2);
  peer.peer = 0;
  ASSERT_TRUE(Until(5, [] { return GMS::lobby; }));
  EXPECT_EQ(GMS::winsOnline, 1);
}

// He was away after his finish, so all that his host has said since comes at once.
TEST_F(OnlineGuest, CountsAResultThatComesWithTheWayBack) {
  Visit();
  BeTakenToTheLine();
  peer.car.CarReactionTimer = 5;
  StartCluster::inst->Accelerate();
  ASSERT_TRUE(Until(30, [] { return Race::christmasEnded; }));
  StartCluster::inst->GearUp();
  ShiftToTheLine();
  peer.Say(CarReliableEvent{true, false, CarTimer::playTime - 1, GMS::distance});
  peer.Say(RaceFinishCountDown{0});
  peer.coming.push_back(NetMessage::OfScene(*NetScenes::GetSceneIndex(NetScenes::MultiPlayerLobby)));
  ASSERT_TRUE(Until(5, [] { return GMS::lobby; }));
  EXPECT_EQ(GMS::winByDistanceOnline, 1);
  EXPECT_EQ(GMS::winByTimeOnline, 0) << "his challenger was quicker";
}

// The host's race has gone on while this one stood still.
TEST_F(OnlineGuest, TellsHowFarHeHasComeWhenHisTimeIsOver) {
  Visit();
  BeTakenToTheLine();
  peer.car.CarReactionTimer = 0.5f;
  StartCluster::inst->Accelerate();
  ASSERT_TRUE(Until(30, [] { return Race::christmasEnded; }));
  StartCluster::inst->GearUp();
  Seconds(4);
  peer.Say(CarReliableEvent{true, false, 8, GMS::distance});
  peer.Say(RaceFinishCountDown{0});
  float place = PlayerCar()->Position().z;
  peer.sent.clear();
  Seconds(1);
  auto result = std::ranges::find_if(peer.sent, [](auto& message) {
    auto event = NetMessage(message).AsEvent();
    return event && std::holds_alternative<CarReliableEvent>(*event);
  });
  ASSERT_NE(result, peer.sent.end());
  EXPECT_GT(place, 20);
  EXPECT_NEAR(std::get<CarReliableEvent>(*NetMessage(*result).AsEvent()).CarProgression, place, 2);
  ASSERT_TRUE(Until(20, [] { return ResultsScreen::skip; }));
  EXPECT_NEAR(std::stof(InResults("computerDistance").text),
              (place - GMS::distance) * GMS::distance4Conversion, 2);
}

TEST_F(OnlineGuest, CountsAlongForASilentHostAndLeavesWithHim) {
  Visit();
  BeTakenToTheLine();
  Seconds(4.5f);
  EXPECT_EQ(Says("waitText"), Tr("RaceStartsInText") + "8 s");
  EXPECT_TRUE(Until(20, [] { return Race::christmasStart; }));
  peer.peer = 0;
  ASSERT_TRUE(Until(5, [] { return GMS::lobby; }));
  Seconds(2);
  EXPECT_EQ(Notice(), Tr("ChallengerLeftRaceText"));
}
}  // namespace
