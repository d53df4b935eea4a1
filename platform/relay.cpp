#include "platform/relay.h"

#include <charconv>
#include <chrono>
#include <cstdlib>
#include <future>
#include <thread>
#include <utility>

#include "engine/storage/files.h"
#include "platform/relay_wire.h"

namespace platform {
namespace {
std::string RelayAddress() {
  if (const char* address = std::getenv("MV2_RELAY")) return address;
  static const auto line = engine::Files::Read(engine::Files::Content("relay.txt")).value_or("");
  return line.substr(0, line.find_first_of("\r\n"));
}
}  // namespace

std::optional<int> ParsePort(std::string_view text) {
  int port = 0;
  auto* end = text.data() + text.size();
  if (std::from_chars(text.data(), end, port).ptr != end || port < 1 || port > 65535) return {};
  return port;
}

// A name can take seconds to look up. Nobody waits for that, not even when the lookup isn't needed any more.
static std::future<std::optional<ENetAddress>> LookUp(const std::string& name, int port) {
  std::packaged_task<std::optional<ENetAddress>()> task([=]() -> std::optional<ENetAddress> {
    ENetAddress address{0, enet_uint16(port)};
    if (enet_address_set_host(&address, name.c_str()) < 0) return {};
    return address;
  });
  auto address = task.get_future();
  std::thread(std::move(task)).detach();
  return address;
}

struct Relay::Connection {
  std::future<std::optional<ENetAddress>> address;  // valid until the name is looked up
  ENetHost* host = enet_host_create(nullptr, 1, 1, 0, 0);
  ENetPeer* relay = nullptr;
  enet_uint32 lastHeard = enet_time_get(), lastUpdate = lastHeard;
  std::vector<Room> pages;  // The part of the next room list that has arrived.

  ~Connection() {
    if (relay) enet_peer_disconnect_now(relay, 0);
    if (host) enet_host_destroy(host);
  }
};

Relay::Relay() = default;
Relay::~Relay() = default;

const std::vector<std::string>& Relay::Regions() {
  static const std::vector<std::string> regions{"World", "America", "Asia", "Europe"};
  return regions;
}

bool Relay::IsAvailable() { return !RelayAddress().empty(); }

double Relay::Time() const { return enet_time_get() / 1000.0; }

void Relay::Connect() {
  std::lock_guard lock(inUse);
  Disconnect();
  std::string name = RelayAddress();
  std::optional<int> port = kPort;
  if (auto colon = name.rfind(':'); colon != name.npos) {
    port = ParsePort(name.substr(colon + 1));
    name.resize(colon);
  }
  static const bool isReady = enet_initialize() == 0;
  if (!isReady || !port || name.empty()) return;
  connection = std::make_unique<Connection>();
  if (!connection->host) return Disconnect();
  connection->host->maximumPacketSize = wire::kLongestPacket;
  state = kConnecting;
  ENetAddress address{0, enet_uint16(*port)};
  if (enet_address_set_host_ip(&address, name.c_str()) == 0)
    connection->relay = enet_host_connect(connection->host, &address, 1, 0);
  else
    connection->address = LookUp(name, *port);
  if (!keeper.joinable()) keeper = std::jthread([this](std::stop_token end) { KeepLine(end); });
}

// A game that builds a scene or is minimised calls no Update. Its line is kept for a while, so that only a
// crash or a dead line falls silent, and the others needn't wait long to be sure.
void Relay::KeepLine(std::stop_token end) {
  constexpr enet_uint32 kAway = 1000, kLongestAway = 30000;  // ms
  for (; !end.stop_requested(); std::this_thread::sleep_for(std::chrono::milliseconds(100))) {
    std::lock_guard lock(inUse);
    auto away = connection ? ENET_TIME_DIFFERENCE(enet_time_get(), connection->lastUpdate) : 0;
    if (away > kAway && away < kLongestAway) enet_host_service(connection->host, nullptr, 0);
  }
}

// The news has to arrive, or the peer would wait until the relay is sure; and before it, whatever was said
// last.
void Relay::Disconnect() {
  std::lock_guard lock(inUse);
  if (connection && connection->relay && connection->relay->state == ENET_PEER_STATE_CONNECTED) {
    enet_peer_disconnect_later(connection->relay, 0);
    enet_host_flush(connection->host);
    leaving = std::move(connection);
  }
  connection.reset();
  state = kOff;
  isHost = false;
  peer = 0;
  rooms.clear();
}

void Relay::Close() {
  constexpr int kMostWaits = 100;
  Disconnect();
  for (int i = 0; leaving && i < kMostWaits; ++i) {
    Update();
    std::this_thread::sleep_for(std::chrono::milliseconds(10));
  }
  leaving.reset();
}

void Relay::SendPacket(const std::string& packet, bool isReliable) {
  std::lock_guard lock(inUse);
  if (!connection || !connection->relay) return;  // Its name may still be looked up.
  auto* sent = enet_packet_create(packet.data(), packet.size(), isReliable ? ENET_PACKET_FLAG_RELIABLE : 0);
  if (enet_peer_send(connection->relay, 0, sent) < 0) enet_packet_destroy(sent);
}

void Relay::CreateRoom(const std::string& name, const std::string& token) {
  SendPacket(wire::Compose(wire::kCreate, {name, token}));
  state = kEntering;
  isHost = true;
  peer = 0;
}

void Relay::Join(const std::string& name) {
  SendPacket(wire::Compose(wire::kJoin, {name}));
  state = kEntering;
  isHost = false;
}

void Relay::Send(const std::string& message, bool isReliable) {
  if (peer) SendPacket(wire::kMessage + message, isReliable);
}

void Relay::Receive(char kind, std::string_view rest) {
  connection->lastHeard = enet_time_get();
  switch (kind) {
    case wire::kChallenge: {
      std::string regionByte(1, char(region)), lock, signature;
      if (key) lock = key->Lock(), signature = key->Sign(rest);
      return SendPacket(wire::Compose(wire::kHello, {wire::kVersion, regionByte, lock, signature}));
    }
    case wire::kRooms:
    case wire::kLastRooms: {
      constexpr size_t kMostRooms = 4096;
      auto& pages = connection->pages;
      while (!rest.empty() && pages.size() < kMostRooms) {
        auto name = wire::Take(rest, kLongestName), token = wire::Take(rest, kLongestToken);
        if (!name || !token) break;
        pages.push_back({*name, *token});
      }
      if (kind == wire::kRooms) return;
      rooms = std::exchange(pages, {});
      ++listsReceived;
      if (state == kConnecting) state = kOpen;
      return;
    }
    case wire::kInRoom:
      if (state == kEntering) state = kInRoom;
      return;
    case wire::kPeerCame:
      // A host who is already joining another room ignores a guest who enters his own.
      if (state != kInRoom) return;
      peer = ++visitors;
      rooms.clear();
      return connection->pages.clear();
    case wire::kPeerLeft:
      if (std::exchange(peer, 0) && !isHost) state = kOpen;
      return;
    case wire::kRefused:
      return Disconnect();
  }
}

std::vector<std::string> Relay::Update() {
  std::vector<std::string> messages;
  const std::pair before(state, peer);
  std::lock_guard lock(inUse);
  if (connection) connection->lastUpdate = enet_time_get();
  if (connection && connection->address.valid() &&
      connection->address.wait_for(std::chrono::seconds(0)) == std::future_status::ready) {
    auto address = connection->address.get();
    if (address) connection->relay = enet_host_connect(connection->host, &*address, 1, 0);
    if (!connection->relay) Disconnect();
  }
  ENetEvent event;
  while (leaving && enet_host_service(leaving->host, &event, 0) > 0) {
    if (event.type == ENET_EVENT_TYPE_RECEIVE) enet_packet_destroy(event.packet);
    if (event.type == ENET_EVENT_TYPE_DISCONNECT) leaving.reset();
  }
  while (connection && before == std::pair(state, peer) &&
         enet_host_service(connection->host, &event, 0) > 0) {
    if (event.type == ENET_EVENT_TYPE_CONNECT) wire::TolerateHitches(event.peer);
    if (event.type == ENET_EVENT_TYPE_DISCONNECT) Disconnect();
    if (event.type != ENET_EVENT_TYPE_RECEIVE) continue;
    std::string packet(wire::View(*event.packet));
    enet_packet_destroy(event.packet);
    if (packet.empty()) continue;
    if (packet[0] != wire::kMessage)
      Receive(packet[0], std::string_view(packet).substr(1));
    else if (peer)
      messages.push_back(packet.substr(1));
  }
  if (connection && connection->relay && connection->relay->state == ENET_PEER_STATE_CONNECTED) {
    auto& line = *connection->relay;
    wire::RepeatSoon(line);
    silence = float(enet_time_get() - line.lastReceiveTime + line.roundTripTime) / 1000;
    if (wire::IsSilent(line)) Disconnect();
  }
  constexpr enet_uint32 kConnectTimeout = 10000;  // ms
  if (state == kConnecting && enet_time_get() - connection->lastHeard > kConnectTimeout) Disconnect();
  return messages;
}
}  // namespace platform
