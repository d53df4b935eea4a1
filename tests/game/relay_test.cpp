#include "platform/relay.h"

#include <gmock/gmock.h>
#include <sys/mman.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <csignal>
#include <cstddef>
#include <deque>
#include <list>
#include <random>
#include <span>

#include "engine/core/world.h"
#include "engine/program/tour.h"
#include "engine/scene/scenes.h"
#include "engine/storage/files.h"
#include "game/online/lobby/my_lobby_extensions.h"
#include "game/state/gms.h"
#include "platform/relay_server.h"
#include "platform/relay_wire.h"

// Real sockets on the loopback address, but a simulated clock: however busy the machine is, a frame takes a
// sixtieth of a second for the relay, the games and ENet alike.
namespace {
using platform::Relay, platform::RelayServer, platform::RoomKey;
namespace wire = platform::wire;

struct Frames {
  std::atomic<long> network, games[2];
};
Frames& SharedFrames() {
  static auto* frames =
      new (mmap(nullptr, sizeof(Frames), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0)) Frames{};
  return *frames;
}
}  // namespace

// It takes the place of ENet's own.
extern "C" enet_uint32 enet_time_get() { return enet_uint32(1000 + SharedFrames().network * 1000 / 60); }

namespace {
ENetAddress Loopback(int port, const char* ip = "127.0.0.1") {
  ENetAddress address{0, enet_uint16(port)};
  enet_address_set_host_ip(&address, ip);
  return address;
}
void UseRelayAt(int port) { setenv("MV2_RELAY", ("127.0.0.1:" + std::to_string(port)).c_str(), 1); }

// What ENet holds on behalf of the relay.
struct RelayMemory {
  inline static thread_local bool isCounting = false;
  inline static std::atomic<size_t> now = 0;
  inline static size_t most = 0;

  RelayMemory() {
    constexpr size_t kHeader = alignof(std::max_align_t);
    ENetCallbacks callbacks{[](size_t size) -> void* {
                              auto* block = static_cast<char*>(malloc(size + kHeader));
                              now += *reinterpret_cast<size_t*>(block) = isCounting ? size + kHeader : 0;
                              most = std::max(most, now.load());
                              return block + kHeader;
                            },
                            [](void* memory) {
                              if (!memory) return;
                              auto* block = static_cast<char*>(memory) - kHeader;
                              now -= *reinterpret_cast<size_t*>(block);
                              free(block);
                            }};
    enet_initialize_with_callbacks(ENET_VERSION, &callbacks);
  }
};

// Many connections of a program that is no game. Each comes back when it was dropped.
struct Crowd {
  using Action = void (*)(ENetPeer*);
  ENetAddress relay;
  ENetHost* host;
  Action onChallenge, eachFrame;

  Crowd(int port, size_t size, Action onChallenge, Action eachFrame, const char* from = "127.0.0.1")
      : relay(Loopback(port)), onChallenge(onChallenge), eachFrame(eachFrame) {
    auto own = Loopback(0, from);
    host = enet_host_create(&own, size, 1, 0, 0);
  }
  ~Crowd() { enet_host_destroy(host); }

  static void Say(ENetPeer* peer, const std::string& words) {
    auto* packet = enet_packet_create(words.data(), words.size(), ENET_PACKET_FLAG_RELIABLE);
    if (enet_peer_send(peer, 0, packet) < 0) enet_packet_destroy(packet);
  }
  static void Greet(ENetPeer* peer) {
    Say(peer, wire::Compose(wire::kHello, {wire::kVersion, {"\0", 1}, "", ""}));
  }
  static void OpenRoom(ENetPeer* peer) {
    auto name = std::to_string(peer->incomingPeerID);
    name.resize(Relay::kLongestName, '.');
    Say(peer, wire::Compose(wire::kCreate, {name, std::string(Relay::kLongestToken, 'x')}));
  }

  void Frame() {
    for (int i = 0; i < 100 && enet_host_connect(host, &relay, 1, 0);) ++i;
    for (auto& peer : std::span(host->peers, host->peerCount))
      if (peer.state != ENET_PEER_STATE_CONNECTED)
        peer.data = nullptr;
      else if (peer.data && eachFrame)
        eachFrame(&peer);
    ENetEvent event;
    while (enet_host_service(host, &event, 0) > 0) do {
        if (event.type != ENET_EVENT_TYPE_RECEIVE) continue;
        if (!std::exchange(event.peer->data, this) && onChallenge) onChallenge(event.peer);
        enet_packet_destroy(event.packet);
      } while (enet_host_check_events(host, &event) > 0);
  }
};

struct RelayTest : testing::Test {
  RelayMemory memory;
  RelayServer server{0, "127.0.0.1"};
  std::optional<Crowd> crowd;
  Relay host, guest, third;
  std::vector<std::string> heard;  // by the host
  bool isHostStalled = false;

  RelayTest() { UseRelayAt(server.Port()); }

  bool Until(float seconds, const std::function<bool()>& condition) {
    for (int frame = 0; frame < int(seconds * 60) && !condition(); ++frame) {
      ++SharedFrames().network;
      if (!isHostStalled) std::ranges::copy(host.Update(), std::back_inserter(heard));
      guest.Update();
      third.Update();
      if (crowd) crowd->Frame();
      RelayMemory::isCounting = true;
      for (int i = 0; i < 8; ++i) server.Serve(0);
      RelayMemory::isCounting = false;
    }
    return condition();
  }
  void Wait(float seconds) {
    Until(seconds, [] { return false; });
  }
  static bool Sees(const Relay& player) {
    return std::ranges::count(player.rooms, "ours", &Relay::Room::name);
  }

  void OpenRoom() {
    host.Connect();
    ASSERT_TRUE(Until(10, [&] { return host.state == Relay::kOpen; }));
    host.CreateRoom("ours", "token");
    ASSERT_TRUE(Until(5, [&] { return host.state == Relay::kInRoom; }));
  }
  void Meet() {
    guest.Connect();
    ASSERT_TRUE(Until(10, [&] { return Sees(guest); }));
    guest.Join("ours");
    ASSERT_TRUE(Until(5, [&] { return host.peer && guest.peer; }));
    guest.Send("hello", true);
    EXPECT_TRUE(Until(5, [&] { return heard == std::vector<std::string>{"hello"}; }));
  }
};

TEST(RelayPort, IsANumberFrom1To65535) {
  for (auto* text : {"abc", "70000", "0", "-1", "", "80x"}) EXPECT_FALSE(platform::ParsePort(text)) << text;
  EXPECT_EQ(platform::ParsePort("65535"), 65535);
}

TEST_F(RelayTest, ItsNameIsLookedUpWhileTheGameGoesOn) {
  for (auto [name, state] : {std::pair("localhost", Relay::kOpen), {"nowhere.invalid", Relay::kOff}}) {
    setenv("MV2_RELAY", (name + (":" + std::to_string(server.Port()))).c_str(), 1);
    guest.Connect();
    EXPECT_EQ(guest.state, Relay::kConnecting);
    EXPECT_TRUE(Until(11, [&] { return usleep(1000), guest.state == state; })) << name;
  }
}

TEST_F(RelayTest, APrivateRoomIsOnlyForThoseWhoProveItsKey) {
  host.key = guest.key = RoomKey("AYLABRUNOS3CRET");
  OpenRoom();
  for (auto& key : {std::optional<RoomKey>(), std::optional<RoomKey>("AYLABRUNOSECRET")}) {
    third.key = key;
    third.Connect();
    ASSERT_TRUE(Until(5, [&] { return third.state == Relay::kOpen; }));
    EXPECT_TRUE(third.rooms.empty());
    third.Join("ours");
    EXPECT_TRUE(Until(5, [&] { return third.state == Relay::kOff; }));
  }

  // An eavesdropper knows the lock and the signature of an earlier challenge.
  static std::string replayed;
  replayed =
      wire::Compose(wire::kHello, {wire::kVersion, {"\0", 1}, host.key->Lock(), host.key->Sign("earlier")});
  crowd.emplace(
      server.Port(), 1,
      [](ENetPeer* peer) {
        Crowd::Say(peer, replayed);
        Crowd::Say(peer, wire::Compose(wire::kJoin, {"ours"}));
      },
      nullptr);
  EXPECT_FALSE(Until(2, [&] { return host.peer; }));
  Meet();
}

TEST_F(RelayTest, AGuestWhoFloodsHisHostIsDroppedAndTheRoomStays) {
  OpenRoom();
  Meet();
  isHostStalled = true;
  EXPECT_TRUE(Until(5, [&] {
    guest.Send(std::string(Relay::kLongestMessage, 'x'), true);
    return guest.state == Relay::kOff;
  }));
  isHostStalled = false;
  EXPECT_TRUE(Until(20, [&] { return !host.peer; }));
  heard.clear();
  Meet();
}

// Anybody can send requests under other people's addresses, where nobody confirms them.
TEST_F(RelayTest, ForgedRequestsThrowNobodyOff) {
  OpenRoom();
  Meet();
  auto relay = Loopback(server.Port());
  // The system never picks a port as low as this one. Otherwise it might be `third` who gets the relay's
  // answer to a stranger, and takes it for a refusal.
  const int port = 10000 + getpid() % 20000;
  for (int i = 0; i < 3000; ++i) {
    auto forged =
        Loopback(port, ("127.1." + std::to_string(i / 250) + "." + std::to_string(i % 250 + 1)).c_str());
    auto* stranger = enet_host_create(&forged, 1, 1, 0, 0);
    ASSERT_TRUE(stranger);
    enet_host_connect(stranger, &relay, 1, 0);
    enet_host_flush(stranger);
    enet_host_destroy(stranger);
    if (i % 8 == 0) Wait(1 / 60.f);
    if (i == 1500) third.Connect();
  }
  EXPECT_TRUE(host.peer && guest.peer);
  EXPECT_EQ(third.state, Relay::kOpen);
}

TEST_F(RelayTest, AHostPartsFromHisGuestByOpeningTheRoomAgain) {
  OpenRoom();
  Meet();
  host.CreateRoom("ours", "token");
  heard.clear();
  EXPECT_TRUE(Until(5, [&] { return !guest.peer && !host.peer && host.state == Relay::kInRoom; }));
  Meet();
}

struct Abuse {
  const char* name;
  size_t connections;
  Crowd::Action onChallenge, eachFrame;
  const char* from = "127.0.0.1";
};
void PrintTo(const Abuse& abuse, std::ostream* out) { *out << abuse.name; }
struct RelayAbuse : RelayTest, testing::WithParamInterface<Abuse> {};

TEST_P(RelayAbuse, KeepsNobodyFromMeeting) {
  auto& abuse = GetParam();
  crowd.emplace(server.Port(), abuse.connections, abuse.onChallenge, abuse.eachFrame);
  Wait(3);
  OpenRoom();
  Meet();
  EXPECT_LT(RelayMemory::most, 32u << 20);
}

void OpenJunkRoom(ENetPeer* peer) {
  Crowd::Greet(peer);
  Crowd::OpenRoom(peer);
}
// The relay drops it long before the 60th packet. If that news is lost, it doesn't pile up more.
void OpenRoomsAllTheTime(ENetPeer* peer) {
  if (peer->channels[0].outgoingReliableSequenceNumber > 60) return enet_peer_disconnect_now(peer, 0);
  for (int i = 0; i < 4; ++i) Crowd::OpenRoom(peer);
}
// With 300 connections that makes 200 rooms a second, within the rate limit.
void OpenRoomsSteadily(ENetPeer* peer) {
  if ((SharedFrames().network + peer->incomingPeerID) % 90 == 0) Crowd::OpenRoom(peer);
}
void Babble(ENetPeer* peer) {
  static std::mt19937 random;
  std::string words(1, "HCJM"[random() % 4]);
  for (auto size = random() % 300; size > 0; --size) words += char(random() % 4 ? random() : 0);
  Crowd::Say(peer, words);
}

INSTANTIATE_TEST_SUITE_P(All, RelayAbuse,
                         testing::Values(Abuse{"JunkRooms", 300, OpenJunkRoom},
                                         Abuse{"ManyCreates", 300, Crowd::Greet, OpenRoomsAllTheTime},
                                         Abuse{"NoHello", RelayServer::kMostClients + 100},
                                         Abuse{"Idlers", RelayServer::kMostClients + 10, Crowd::Greet},
                                         Abuse{"Nonsense", 20, nullptr, Babble},
                                         Abuse{"NonsenseAfterHello", 20, Crowd::Greet, Babble}),
                         [](auto& info) { return info.param.name; });

// ---------------------------------------------------------------- two games

// Stands between the games and the relay. It delays every datagram by 150 ms and loses one in twenty.
class BadLine {
 public:
  bool isCut = false;
  explicit BadLine(int relayPort) : relay(Loopback(relayPort)) {}
  ~BadLine() {
    enet_socket_destroy(front);
    for (auto& [port, back] : backs) enet_socket_destroy(back);
  }

  int Port() const {
    ENetAddress address;
    enet_socket_get_address(front, &address);
    return address.port;
  }

  void Frame() {
    ENetAddress from;
    while (auto bytes = Receive(front, from)) {
      if (!backs.contains(from.port)) backs[from.port] = Open();
      Delay(backs[from.port], relay, *bytes);
    }
    for (auto& [port, back] : backs)
      while (auto bytes = Receive(back, from)) Delay(front, Loopback(port), *bytes);
    for (; !onTheWay.empty() && onTheWay.front().due <= enet_time_get(); onTheWay.pop_front()) {
      auto& next = onTheWay.front();
      ENetBuffer buffer{next.bytes.data(), next.bytes.size()};
      enet_socket_send(next.socket, &next.to, &buffer, 1);
    }
  }

 private:
  struct Datagram {
    enet_uint32 due;
    ENetSocket socket;
    ENetAddress to;
    std::string bytes;
  };
  ENetAddress relay;
  ENetSocket front = Open();
  std::map<int, ENetSocket> backs;  // by the port of a game
  std::deque<Datagram> onTheWay;
  std::mt19937 random;

  static ENetSocket Open() {
    ENetSocket socket = enet_socket_create(ENET_SOCKET_TYPE_DATAGRAM);
    auto any = Loopback(0);
    enet_socket_bind(socket, &any);
    enet_socket_set_option(socket, ENET_SOCKOPT_NONBLOCK, 1);
    return socket;
  }
  static std::optional<std::string> Receive(ENetSocket socket, ENetAddress& from) {
    char bytes[ENET_PROTOCOL_MAXIMUM_MTU];
    ENetBuffer buffer{bytes, sizeof bytes};
    int size = enet_socket_receive(socket, &from, &buffer, 1);
    if (size <= 0) return {};
    return std::string(bytes, size_t(size));
  }
  void Delay(ENetSocket socket, ENetAddress to, const std::string& bytes) {
    if (random() % 20 != 0 && !isCut) onTheWay.push_back({enet_time_get() + 150, socket, to, bytes});
  }
};

// A host and a guest in one room, with a bad line between the guest and the relay.
struct BadLineTest : RelayTest {
  BadLine line{server.Port()};

  bool Pass(float seconds, auto condition) {
    return Until(seconds, [&] { return line.Frame(), condition(); });
  }
  void SetUp() override {
    RelayTest::SetUp();
    OpenRoom();
    UseRelayAt(line.Port());
    guest.Connect();
    ASSERT_TRUE(Pass(10, [&] { return Sees(guest); }));
    guest.Join("ours");
    ASSERT_TRUE(Pass(5, [&] { return host.peer && guest.peer; }));
  }
};

TEST_F(BadLineTest, AFarewellThatIsLostIsSaidAgain) {
  line.isCut = true;
  guest.Send("my time", true);
  guest.Disconnect();
  Pass(0.1f, [] { return false; });
  line.isCut = false;
  EXPECT_TRUE(Pass(5, [&] { return !host.peer; }));
  EXPECT_EQ(heard, std::vector<std::string>{"my time"});
}

TEST_F(BadLineTest, ADeadLineIsNoticedSoonButABusyGameIsWaitedFor) {
  isHostStalled = true;
  Pass(25, [] { return usleep(2000), false; });
  isHostStalled = false;
  EXPECT_FALSE(Pass(1, [&] { return !host.peer || !guest.peer; }));
  line.isCut = true;
  EXPECT_FALSE(Pass(10, [&] { return !host.peer || !guest.peer; }));
  EXPECT_TRUE(Pass(6, [&] { return !host.peer && guest.state == Relay::kOff; }));
  EXPECT_EQ(host.state, Relay::kInRoom);
}

TEST_F(BadLineTest, ALineThatIsBackAfterAWhileIsHeardAtOnce) {
  for (float seconds : {5.f, 9.f, 13.f}) {
    heard.clear();
    line.isCut = true;
    guest.Send("in time", true);
    Pass(seconds, [] { return false; });
    line.isCut = false;
    EXPECT_TRUE(Pass(2, [&] { return !heard.empty(); })) << seconds;
    Pass(2, [] { return false; });
  }
  EXPECT_TRUE(host.peer && guest.peer);
}

// Opens a room that suits the players of the tours, and never answers a guest.
void OpenSilentRoom(ENetPeer* peer) {
  using namespace game;
  const RoomHostToken hosts[] = {
      {"Maximilianne", 12408, 10450}, {"Zoé", 3, 880}, {"Kenji", 214, 65}, {"Newcomer", 0, 0}};
  int number = peer->incomingPeerID;
  Packet::RegisterTokenClasses<MyRoomProtocolToken, RoomHostToken>();
  MyLobbyExtensions::Tokens tokens{{GMS::version, "True", "True", std::to_string(180 + 90 * number), "1",
                                    std::to_string(2 + 5 * number), "5", "1", "False"},
                                   hosts[number]};
  Crowd::Greet(peer);
  Crowd::Say(peer, wire::Compose(wire::kCreate, {std::to_string(number), tokens.Bytes()}));
}

struct Meeting {
  const char *name, *tours;
  bool hasBadLine;
  std::vector<Abuse> others;  // Who else is on the relay.
};
void PrintTo(const Meeting& meeting, std::ostream* out) { *out << meeting.name; }
struct OnlineTours : testing::TestWithParam<Meeting> {
  // A game runs only a few frames ahead of the network, which in turn waits for both games.
  static pid_t Play(const std::string& name, std::atomic<long>& frame) {
    frame = SharedFrames().network.load();
    if (pid_t child = fork()) return child;
    prctl(PR_SET_PDEATHSIG, SIGKILL);
    engine::World::AfterFrame([&frame] {
      constexpr int kAhead = 4;
      for (++frame; frame > SharedFrames().network + kAhead;) usleep(200);
    });
    engine::Scenes::hasDevelopmentScenes = name.starts_with("menu");
    engine::Tour tour;
    tour.file = engine::Files::Content("../tests/tours/online/" + name + ".tour");
    const char* shots = std::getenv("MV2_SHOTS");
    tour.shots = std::string(shots ? shots : "shots") + "/" + name;
    tour.picture = shots;
    tour.strict = true;
    _exit(tour.Run());
  }
};

// Each player's tour runs in a game of its own, and they meet through a real relay.
TEST_P(OnlineTours, TwoGamesMeet) {
  RelayMemory memory;
  RelayServer server(0, "127.0.0.1");
  BadLine badLine(server.Port());
  UseRelayAt(GetParam().hasBadLine ? badLine.Port() : server.Port());
  auto& frames = SharedFrames();
  std::map<pid_t, std::atomic<long>*> games;
  for (int i : {0, 1})
    games[Play(GetParam().tours + std::string(i ? "-guest" : "-host"), frames.games[i])] = &frames.games[i];
  std::list<Crowd> crowds;
  for (auto& other : GetParam().others)
    crowds.emplace_back(server.Port(), other.connections, other.onChallenge, other.eachFrame, other.from);
  while (!games.empty()) {
    std::erase_if(games, [](auto& game) {
      int status = 0;
      if (waitpid(game.first, &status, WNOHANG) == 0) return false;
      EXPECT_EQ(status, 0);
      return true;
    });
    if (std::ranges::any_of(games, [&](auto& game) { return *game.second <= frames.network; })) {
      usleep(200);
      continue;
    }
    badLine.Frame();
    for (auto& crowd : crowds) crowd.Frame();
    RelayMemory::isCounting = true;
    for (int i = 0; i < 8; ++i) server.Serve(0);
    RelayMemory::isCounting = false;
    badLine.Frame();
    ++frames.network;
  }
  EXPECT_LT(RelayMemory::most, 32u << 20);
}

// The relay can tell a flood of idle players from honest ones only by its address.
const Meeting kMeetings[] = {
    {"ranked", "ranked", true},
    {"private", "private"},
    {"removed", "removed"},
    {"closed", "closed"},
    {"menu", "menu"},
    {"rooms", "rooms", false, {{"SilentRooms", 4, OpenSilentRoom}}},
    {"abused",
     "crowded",
     false,
     {{"JunkRooms", 200, OpenJunkRoom},
      {"SteadyCreates", 300, Crowd::Greet, OpenRoomsSteadily},
      {"NoHello", 500},
      {"NonsenseAfterHello", 20, Crowd::Greet, Babble}}},
    {"full",
     "crowded",
     false,
     {{"Idlers", RelayServer::kMostClients + 10, Crowd::Greet, nullptr, "127.0.0.2"}}}};
INSTANTIATE_TEST_SUITE_P(All, OnlineTours, testing::ValuesIn(kMeetings),
                         [](auto& info) { return info.param.name; });
}  // namespace
