#include "platform/relay.h"

#include <enet/enet.h>

#include <cstdlib>

#include "engine/core/log.h"
#include "engine/storage/files.h"
#include "platform/relay_wire.h"

namespace platform {
using namespace wire;

namespace {
constexpr enet_uint32 kPatience = 5000;  // ms for the relay to answer
constexpr enet_uint32 kBetweenLatest = 15;

ENetHost* client = nullptr;
ENetPeer* relay = nullptr;
enet_uint32 since = 0;  // when it was called
enet_uint32 lastLatest = 0;
int visitors = 0;

std::string Address() {
  if (const char* address = std::getenv("MV2_RELAY")) return address;
  auto line = engine::Files::Read(engine::Files::Content("relay.txt")).value_or("");
  return line.substr(0, line.find_first_of("\r\n"));
}

void Say(const std::string& packet, bool isReliable = true) {
  if (!relay) return;
  auto* sent = enet_packet_create(packet.data(), packet.size(), isReliable ? ENET_PACKET_FLAG_RELIABLE : 0);
  if (enet_peer_send(relay, isReliable ? kReliable : kLatest, sent) < 0) enet_packet_destroy(sent);
}

std::vector<Relay::Room> ReadRooms(std::string_view packet) {
  std::vector<Relay::Room> rooms;
  while (!packet.empty()) {
    auto players = packet[0];
    packet.remove_prefix(1);
    auto name = Take(packet, Relay::kLongestName), token = Take(packet, Relay::kLongestToken);
    if (!name || !token) break;
    rooms.push_back({*name, *token, players});
  }
  return rooms;
}
}  // namespace

const std::vector<std::string>& Relay::Regions() {
  static const std::vector<std::string> regions{"World", "America", "Asia", "Europe"};
  return regions;
}

bool Relay::IsAvailable() { return !Address().empty(); }

void Relay::Connect() {
  Disconnect();
  problem = kNotReached;
  std::string name = Address();
  int port = kPort;
  if (auto colon = name.rfind(':'); colon != name.npos) {
    port = std::atoi(name.c_str() + colon + 1);
    name.resize(colon);
  }
  static const bool isReady = enet_initialize() == 0;
  ENetAddress address{0, enet_uint16(port)};
  if (!isReady || name.empty() || enet_address_set_host(&address, name.c_str()) < 0) return;
  client = enet_host_create(nullptr, 1, kChannels, 0, 0);
  if (client) relay = enet_host_connect(client, &address, kChannels, 0);
  if (!relay) return Disconnect();
  client->maximumPacketSize = kLongestPacket;
  enet_peer_timeout(relay, 0, kPatience, 2 * kPatience);
  since = enet_time_get();
  problem = kNone;
  state = kConnecting;
}

void Relay::Disconnect() {
  if (relay) enet_peer_disconnect_now(relay, 0);
  if (client) enet_host_destroy(client);
  client = nullptr;
  relay = nullptr;
  state = kOff;
  isHost = false;
  peer = 0;
  rooms.clear();
}

void Relay::CreateRoom(const std::string& name, const std::string& token) {
  std::string packet(1, kCreate);
  Add(packet, name);
  Add(packet, token);
  Say(packet);
  state = kEntering;
  isHost = true;
}

void Relay::Join(const std::string& name) {
  std::string packet(1, kJoin);
  Add(packet, name);
  Say(packet);
  state = kEntering;
  isHost = false;
}

void Relay::Send(const std::string& message, bool isReliable) {
  if (!peer) return;
  if (!isReliable) {  // the next one says the same
    if (enet_time_get() - lastLatest < kBetweenLatest) return;
    lastLatest = enet_time_get();
  }
  Say(kMessage + message, isReliable);
}

std::vector<std::string> Relay::Update() {
  std::vector<std::string> messages;
  auto fail = [this](Problem why) {
    Disconnect();
    problem = why;
  };
  auto read = [&](std::string_view packet) {
    if (packet.empty()) return;
    char kind = packet[0];
    packet.remove_prefix(1);
    if (kind == kRooms) rooms = ReadRooms(packet);
    if (kind == wire::kInRoom) state = kInRoom;
    if (kind == kPeer) {
      peer = packet.empty() || !packet[0] ? 0 : ++visitors;
      if (!peer && !isHost) state = kOpen;  // the room went with its host
    }
    if (kind == kMessage && peer) messages.emplace_back(packet);
    if (kind == kRefused) fail(isHost ? kNoRoom : kNotJoined);
  };
  ENetEvent event;
  while (client && enet_host_service(client, &event, 0) > 0) {
    if (event.type == ENET_EVENT_TYPE_CONNECT) {
      std::string hello(1, kHello);
      Add(hello, kVersion);
      Say(hello + char(region));
      enet_peer_timeout(relay, 0, 2 * kPatience, 4 * kPatience);  // while a scene loads nobody answers
      state = kOpen;
    } else if (event.type == ENET_EVENT_TYPE_DISCONNECT) {
      relay = nullptr;
      fail(kNotReached);
    } else if (event.type == ENET_EVENT_TYPE_RECEIVE) {
      read({reinterpret_cast<char*>(event.packet->data), event.packet->dataLength});
      enet_packet_destroy(event.packet);
    }
  }
  if (state == kConnecting && enet_time_get() - since > kPatience) fail(kNotReached);
  return messages;
}
}  // namespace platform
