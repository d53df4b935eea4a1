#include <enet/enet.h>
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <cstdlib>

#include "engine/program/tour.h"
#include "engine/ui/widgets.h"
#include "game/car/car_timer.h"
#include "game/car/cars_in_play.h"
#include "game/online/lobby_scene.h"
#include "game/online/multiplayer_cars.h"
#include "game/online/multiplayer_results.h"
#include "game/online/my_lobby_manager.h"
#include "game/online/my_lobby_net_player.h"
#include "game/online/my_lobby_player_list.h"
#include "game/online/my_room_protocol_token.h"
#include "game/online/packet.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/race/hud/start_cluster.h"
#include "game/race/race.h"
#include "game/race/race_finish.h"
#include "game/race/results/results_tab_menu.h"
#include "game/state/gms.h"
#include "platform/relay.h"
#include "tests/support/world.h"

using namespace game;
using platform::Relay;

namespace {
template <class Message>
std::string Said(Message message) {
  Packet packet({&Message::kType, 1});
  packet.bit = 8;
  return packet.Write(message).bytes;
}

// A relay with one other player, who says what the test lets him say.
struct Peer : Relay {
  std::string opened, joined;       // rooms
  std::vector<std::string> coming;  // from the peer
  int scene = -1;                   // where his car is
  bool isPlaying = true;            // his game goes along with the player's
  PlayerCarSetUp car;

  bool IsAvailable() override { return true; }
  void Connect() override { state = kOpen; }
  void CreateRoom(const std::string& name, const std::string&) override {
    opened = name;
    isHost = true;
    state = kInRoom;
  }
  void Join(const std::string& name) override {
    joined = name;
    isHost = false;
    state = kInRoom;
    peer = 1;
  }
  void Send(const std::string&, bool) override {}
  void Disconnect() override {
    isHost = false;
    peer = 0;
    state = kOff;
  }
  std::vector<std::string> Update() override {
    if (peer && isPlaying) {
      if (std::exchange(scene, MeetingPlace()) != MeetingPlace()) {
        CarArrival arrival;
        arrival.Scene = scene;
        arrival.Chassis = 3;
        coming.push_back(Said(arrival));
      }
      coming.push_back(Said(car));
    }
    return std::exchange(coming, {});
  }
};

struct Online : WorldTest {
  Peer peer;
  Online() {
    Relay::Use(&peer);
    GMS::multiplayerAvailable = GMS::rankedMatch = GMS::raceByTime = true;
  }
  ~Online() override { Relay::Use(nullptr); }

  void EnterLobby() {
    engine::Scenes::Start("MultiPlayerLobby");
    GMS::multiplayerAvailable = true;
    Seconds(14);
  }
  void Meet() {
    EnterLobby();
    peer.peer = 1;
    TellCard(false);
    Seconds(0.5f);
  }
  void TellCard(bool isReady) {
    LobbyPlayerInfoState card;
    card.Name = "Bruno";
    card.Ready = isReady;
    card.Potential = int(GMS::potential);
    peer.coming.push_back(Said(card));
  }
  static bool Until(float seconds, const std::function<bool()>& condition) {
    for (int i = 0; i < int(seconds * 60) && !condition(); ++i) Frame();
    return condition();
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
    StartCluster::inst->GearUp();
    Seconds(1);
  }
  void Finish(float theirTime = 30) {
    Launch();
    peer.car.CarReactionTimer = 0.5f;
    ASSERT_TRUE(Until(60, [] {
      auto& car = *PlayerModel();
      if (car.gearUp && car.speedRpm >= car.rpmBestShiftPoint - 50) StartCluster::inst->GearUp();
      return car.carFinish;
    }));
    peer.coming.push_back(Said(CarReliableEvent{true, false, theirTime, 402}));
    ASSERT_TRUE(Until(20, [] { return ResultsScreen::skip; }));
  }
};

// ---------------------------------------------------------------- what travels

TEST(OnlinePacket, TokensAreWrittenAsAgreed) {
  MyRoomProtocolToken token;
  token = {"1.1", "True", "True", "412", "3", "17", "5", "1", "False"};
  auto bytes = Packet().Write(token).bytes;
  EXPECT_EQ(bytes.substr(0, 5), std::string("\3\0001.1", 5));
  MyRoomProtocolToken read;
  EXPECT_TRUE(Packet(bytes).Read(read));
  EXPECT_EQ(read.carPower, "412");
  EXPECT_EQ(read.testMode, "False");

  CarCustomization style;
  Packet packet;
  style.look.decals[PaintJob::kSide].logoNumber = 7;
  EXPECT_EQ(packet.Write(style).bit, 1867u);
  CarCustomization same;
  EXPECT_TRUE(Packet(packet.bytes).Read(same));
  EXPECT_EQ(same.look.decals[PaintJob::kSide].logoNumber, 7);
}

TEST_F(Online, CarsMeetThatAreAboutAsQuick) {
  struct {
    int guest, host;
    bool meet;
  } cases[] = {{75, 75, true},  {75, 695, true},  {75, 696, false}, {75, 74, false},
               {300, 80, true}, {300, 79, false}, {300, 920, true}, {300, 921, false}};
  for (auto& c : cases) {
    GMS::potential = float(c.host);
    auto host = MyRoomProtocolToken::Own();
    GMS::potential = float(c.guest);
    EXPECT_EQ(host.Suits(MyRoomProtocolToken::Own()), c.meet) << c.guest << " and " << c.host;
  }
  GMS::lanMode = true;
  GMS::playerName = "Ayla", LobbyScene::playerString = "Bruno", LobbyScene::passwordString = "oil";
  auto host = MyRoomProtocolToken::Own();
  GMS::playerName = "bruno", LobbyScene::playerString = "ayla";
  EXPECT_TRUE(host.Suits(MyRoomProtocolToken::Own()));
  LobbyScene::passwordString = "gas";
  EXPECT_FALSE(host.Suits(MyRoomProtocolToken::Own()));
}

// ---------------------------------------------------------------- meeting

TEST_F(Online, TheFirstRoomThatSuitsIsJoined) {
  engine::Scenes::Start("MultiPlayerLobby");
  GMS::multiplayerAvailable = true;
  ASSERT_TRUE(Until(10, [&] { return peer.state == Relay::kOpen; }));
  auto token = MyRoomProtocolToken::Own();
  auto other = token;
  other.version = "0.1";
  peer.rooms = {{"full", Packet().Write(token).bytes, 2},
                {"nonsense", "\xff\xff\xff"},
                {"old", Packet().Write(other).bytes},
                {"right", Packet().Write(token).bytes}};
  ASSERT_TRUE(Until(10, [&] { return peer.state == Relay::kInRoom; }));
  EXPECT_EQ(peer.joined, "right");
  EXPECT_FALSE(MultiplayerCars::isHost);
}

TEST_F(Online, TwoWhoWaitAloneStillMeet) {
  EnterLobby();
  ASSERT_TRUE(peer.state == Relay::kInRoom && peer.isHost);
  auto own = MyRoomProtocolToken::Own();
  auto token = Packet().Write(own).bytes;
  peer.rooms = {{peer.opened, token}, {"later", token}};
  Seconds(1);
  EXPECT_EQ(peer.joined, "") << "the later one comes here";
  peer.rooms = {{"earlier", token}, {peer.opened, token}};
  Seconds(1);
  EXPECT_EQ(peer.joined, "earlier");
}

TEST_F(Online, WithoutARelayNobodyIsLeftWaiting) {
  Relay::Use(nullptr);
  unsetenv("MV2_RELAY");
  engine::Scenes::Start("MultiPlayerLobby");
  Seconds(8);
  EXPECT_TRUE(GMS::openConnection || GMS::openNoMultiplayerAvailable);
  MyLobbyManager::inst->GoBackButton();
  EXPECT_TRUE(Until(10, [] { return engine::Scenes::Current() == "MainMenu"; }));
  EXPECT_FALSE(GMS::isMultiPlayer);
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
  Find<ResultsTabMenu>("ResultsTabMenu").ResultsNext();
  peer.car.ReadyToLeaveRace = true;
  EXPECT_TRUE(Until(5, [] { return GMS::lobby; }));
  Seconds(1);
  EXPECT_TRUE(MyLobbyPlayerList::isOtherThere && MultiplayerCars::inst->computerCar);
  EXPECT_EQ(engine::Log::Errors(), 0);
}

TEST_F(Online, WhoIsLateLoses) {
  Finish(5);
  EXPECT_FALSE(RaceFinish::winner);
  EXPECT_EQ(GMS::mvPoints, GMS::multiplayerGainPoints) << "for taking part";
}

// ---------------------------------------------------------------- peers that go, fall silent or lie

struct Phase {
  const char* name;
  void (*reach)(Online&);
};
void PrintTo(const Phase& phase, std::ostream* out) { *out << phase.name; }
struct OnlinePeer : Online, testing::WithParamInterface<Phase> {
  void ExpectLobby() {
    ASSERT_TRUE(Until(40, [] { return GMS::lobby && !GMS::loading && !MyLobbyPlayerList::isOtherThere; }));
    Seconds(1);
    EXPECT_FALSE(MultiplayerCars::inst->computerCar);
    EXPECT_FALSE(MyLobbyPlayerList::own.Ready);
    EXPECT_EQ(engine::Log::Errors(), 0);
  }
};

TEST_P(OnlinePeer, MayLeave) {
  GetParam().reach(*this);
  peer.peer = 0;
  ExpectLobby();
  EXPECT_EQ(peer.state, Relay::kInRoom) << "the host waits for the next one";
}

TEST_P(OnlinePeer, MayFallSilent) {
  GetParam().reach(*this);
  peer.isPlaying = false;
  ExpectLobby();
}

TEST_P(OnlinePeer, MayTalkNonsense) {
  GetParam().reach(*this);
  bool isToRace = GMS::race || GMS::loading;
  auto wild = [](auto message) {  // all that can be said, with numbers that can't be
    auto bytes = Said(message);
    for (size_t i = 1; i < bytes.size(); ++i) bytes[i] = char(engine::Random::Range(0, 256));
    return bytes;
  };
  PlayerCarSetUp fast;
  fast.CurrentSpeed = 1e30f, fast.WheelRadius = 1e20f, fast.DriveWheelType = -7;
  LobbyPlayerInfoState strange;
  strange.Name = std::string(500, '\n') + "\xff\xc3", strange.CarNumber = 1 << 30;
  for (int i = 0; i < 200; ++i) {
    for (auto& message :
         {std::string(), std::string(1, char(i)), std::string(900, char(i)), wild(LobbyPlayerInfoState{}),
          wild(PlayerCarSetUp{}), wild(CarArrival{}), Said(fast), Said(strange), Said(LoadScene{i - 50}),
          Said(CountDown{i - 50, -i}), Said(LoadLevel{})})
      peer.coming.push_back(message);
    Frame();
  }
  EXPECT_EQ(MyLobbyPlayerList::other.Name, "?");
  EXPECT_EQ(GMS::race, isToRace) << "only the host changes scenes";
  EXPECT_EQ(engine::Log::Errors(), 0);
}

TEST_F(Online, AHostMayNotDragItsGuestAlong) {
  Meet();
  peer.isHost = false;
  for (auto& message : {Said(LoadLevel{}), Said(LoadScene{3}), Said(LoadScene{0}), Said(CountDown{2, 0})})
    peer.coming.push_back(message);
  Seconds(3);
  EXPECT_TRUE(GMS::lobby && !GMS::loading) << "he isn't ready";
  Find<MyLobbyNetPlayer>("OwnCard").OnReadyClicked();
  peer.coming = {Said(LoadLevel{})};
  Frame();
  peer.coming = {Said(LoadScene{99}), Said(LoadScene{-1}), Said(LoadScene{3})};
  EXPECT_TRUE(Until(5, [] { return engine::Scenes::Current() == "Race3"; }));
  EXPECT_EQ(engine::Log::Errors(), 0);
}

INSTANTIATE_TEST_SUITE_P(Phases, OnlinePeer,
                         testing::Values(Phase{"lobby", [](Online& o) { o.Meet(); }},
                                         Phase{"loading", [](Online& o) { o.StartLoading(); }},
                                         Phase{"line", [](Online& o) { o.GoToLine(); }},
                                         Phase{"race", [](Online& o) { o.Launch(); }},
                                         Phase{"results", [](Online& o) { o.Finish(); }}),
                         [](auto& info) { return info.param.name; });

// ---------------------------------------------------------------- two games

// Somebody who has no idea what a relay wants to hear.
int Babble(int port) {
  enet_initialize();
  ENetAddress address{0, enet_uint16(port)};
  enet_address_set_host(&address, "127.0.0.1");
  for (int visit = 0; visit < 20; ++visit) {
    ENetHost* host = enet_host_create(nullptr, 1, 2, 0, 0);
    ENetPeer* relay = enet_host_connect(host, &address, 2, 0);
    ENetEvent event;
    for (int i = 0; i < 40 && enet_host_service(host, &event, 20) >= 0; ++i) {
      std::string words =
          i == 0 && visit % 2 ? std::string("H\5\0mv2-1\0", 9) : std::string(1, "HCJM"[i % 4]);
      if (words.size() == 1)
        for (int size = engine::Random::Range(0, 3000); size > 0; --size)
          words += char(engine::Random::Range(0, 256));
      if (relay->state == ENET_PEER_STATE_CONNECTED)
        enet_peer_send(relay, i % 2,
                       enet_packet_create(words.data(), words.size(), ENET_PACKET_FLAG_RELIABLE));
    }
    enet_host_destroy(host);
  }
  return 0;
}

// Both players' tours, each in a game of its own, through a real relay.
TEST(OnlineTours, TwoGamesRaceEachOther) {
  std::string port = std::to_string(20000 + getpid() % 20000);
  setenv("MV2_RELAY", ("127.0.0.1:" + port).c_str(), 1);
  auto start = [](const std::function<int()>& run) {
    pid_t child = fork();
    if (child == 0) _exit(run());
    return child;
  };
  pid_t relay = start([&] { return platform::RunRelay(std::atoi(port.c_str())); });
  auto play = [](const std::string& who) {
    engine::Tour tour;
    tour.file = engine::Files::Content("../tests/tours/online/" + who + ".tour");
    tour.picture = false;
    tour.strict = true;
    return tour.Run();
  };
  pid_t host = start([&] { return play("host"); }), guest = start([&] { return play("guest"); });
  pid_t babbler = start([&] { return Babble(std::atoi(port.c_str())); });
  for (pid_t player : {host, guest, babbler}) {
    int status = -1;
    waitpid(player, &status, 0);
    EXPECT_EQ(status, 0) << (player == host ? "host" : player == guest ? "guest" : "babbler");
  }
  kill(relay, SIGKILL);
  waitpid(relay, nullptr, 0);
}
}  // namespace
