#include "platform/relay_server.h"

#include <algorithm>
#include <cstdio>
#include <map>
#include <tuple>
#include <utility>

#include "platform/relay.h"
#include "platform/relay_wire.h"

namespace platform {
namespace {
constexpr enet_uint32 kTick = 100;  // ms
constexpr int kTicksToGreet = 100;
constexpr size_t kSpareSlots = 256;  // More than ENet admits in one call, so a newcomer finds a slot.
// The rate limit: each packet costs credit, which refills with every tick.
constexpr int kCreditPerTick = 30, kMostCredit = 900, kRoomCost = 30;
// In bytes: the limits of a client's outgoing and incoming queues, and ENet's overhead for each packet.
constexpr size_t kMostQueued = 32 << 10, kMostWaiting = 8 << 10, kPacketOverhead = 200;

struct Client {
  ENetPeer* line = nullptr;
  int age = 0;  // ticks
  int credit = kMostCredit;
  std::string challenge;
  // The region and the public key that he has proved, or empty before his hello. Clients see and join only
  // the rooms of their own group.
  std::string group;

  long room = 0;  // The number of the room that he hosts, or 0.
  std::string roomName, token;
  Client* other = nullptr;

  long listed = -1;   // The value of `changes` when his last room list began.
  long nextRoom = 0;  // The room at which his next page begins, or 0 between two lists.
};
}  // namespace

class RelayServer::Rooms {
 public:
  explicit Rooms(const ENetAddress& address) : host(enet_host_create(&address, kSlots, 1, 0, 0)) {
    if (!host) return;
    host->maximumPacketSize = wire::kLongestPacket;
    host->maximumWaitingData = kMostWaiting;
    enet_socket_set_option(host->socket, ENET_SOCKOPT_RCVBUF, 4 << 20);
    for (size_t i = 0; i < kSlots; ++i) clients[i].line = &host->peers[i];
  }
  ~Rooms() { enet_host_destroy(host); }

  ENetHost* const host;

  void Serve(int milliseconds) {
    ENetEvent event;
    for (int found = enet_host_service(host, &event, enet_uint32(milliseconds)); found > 0;
         found = enet_host_check_events(host, &event))
      Handle(event);
    DropExcess();
    if (enet_time_get() - lastTick < kTick) return;
    lastTick = enet_time_get();
    Tick();
  }

 private:
  // Until a request is confirmed, its address may be forged.
  enum Stage { kRequest, kConfirmed, kGreeted, kStages };
  static constexpr size_t kSlots = kStages * kMostClients + kSpareSlots;
  std::vector<Client> clients{kSlots};
  std::vector<size_t> queued =
      std::vector<size_t>(kSlots);  // The bytes in the outgoing queue of each client.
  std::map<long, Client*> hosts;    // Keyed by the number of their room.
  long roomsOpened = 0, changes = 0;
  enet_uint32 lastTick = enet_time_get();

  static bool IsPresent(const Client& client) { return client.line->state != ENET_PEER_STATE_DISCONNECTED; }
  static Stage StageOf(const Client& client) {
    if (client.line->state == ENET_PEER_STATE_ACKNOWLEDGING_CONNECT) return kRequest;
    return client.group.empty() ? kConfirmed : kGreeted;
  }
  size_t& Queued(const Client& client) { return queued[client.line->incomingPeerID]; }

  void Send(Client& client, std::string_view packet, bool isReliable = true) {
    auto* sent = enet_packet_create(packet.data(), packet.size(), isReliable ? ENET_PACKET_FLAG_RELIABLE : 0);
    Queued(client) += packet.size() + kPacketOverhead;
    sent->userData = &Queued(client);
    sent->freeCallback = [](ENetPacket* done) {
      *static_cast<size_t*>(done->userData) -= done->dataLength + kPacketOverhead;
    };
    if (enet_peer_send(client.line, 0, sent) < 0) enet_packet_destroy(sent);
  }
  void Send(Client& client, char kind) { Send(client, {&kind, 1}); }

  void Handle(const ENetEvent& event) {
    auto& client = clients[event.peer->incomingPeerID];
    if (event.type == ENET_EVENT_TYPE_RECEIVE) {
      bool isWelcome =
          Receive(client, wire::View(*event.packet), event.packet->flags & ENET_PACKET_FLAG_RELIABLE);
      enet_packet_destroy(event.packet);
      if (!isWelcome) Drop(client);
      return;
    }
    Forget(client);
    if (event.type != ENET_EVENT_TYPE_CONNECT) return;
    wire::TolerateHitches(client.line);
    client.challenge = RandomBytes(wire::kChallengeSize);
    Send(client, wire::kChallenge + client.challenge);
  }

  void Forget(Client& client) {
    Leave(client);
    client = {client.line};
  }

  void Drop(Client& client) {
    enet_peer_disconnect_now(client.line, 0);
    Forget(client);
  }

  // ---------------------------------------------------------------- packets from clients

  // Returns false if the client breaks the protocol or the rate limit.
  bool Receive(Client& client, std::string_view packet, bool isReliable) {
    if (packet.empty()) return false;
    char kind = packet[0];
    auto rest = packet.substr(1);
    if (client.group.empty()) return kind == wire::kHello && Greet(client, rest);
    if (kind == wire::kMessage) return Pass(client, packet, isReliable);
    auto name = wire::Take(rest, Relay::kLongestName);
    if ((client.credit -= kRoomCost) < 0 || !name) return false;
    if (kind == wire::kJoin) return Join(client, *name), true;
    auto token = wire::Take(rest, Relay::kLongestToken);
    if (kind != wire::kCreate || !token) return false;
    return Create(client, *name, *token), true;
  }

  static bool Greet(Client& client, std::string_view rest) {
    constexpr size_t kLongest = 64;
    auto version = wire::Take(rest, kLongest), region = wire::Take(rest, 1);
    auto lock = wire::Take(rest, kLongest), signature = wire::Take(rest, kLongest);
    if (version != wire::kVersion || !region || region->empty() || !lock || !signature) return false;
    if (!lock->empty() && !RoomKey::Proves(*signature, client.challenge, *lock)) return false;
    client.group = *region + *lock;
    return true;
  }

  // Unreliable messages are dropped first, so that reliable ones still pass when a game catches up after a
  // hitch.
  bool Pass(Client& client, std::string_view packet, bool isReliable) {
    if (packet.size() > Relay::kLongestMessage + 1) return false;
    size_t waiting = client.other ? Queued(*client.other) : 0;
    if (!isReliable && (client.credit < kMostCredit / 2 || waiting > kMostQueued / 2)) return true;
    if (--client.credit < 0 || waiting > kMostQueued) return false;
    if (client.other) Send(*client.other, packet, isReliable);
    return true;
  }

  Client* HostOf(const std::string& name, const std::string& group) {
    for (auto& [room, one] : hosts)
      if (one->roomName == name && one->group == group) return one;
    return nullptr;
  }

  void Create(Client& client, const std::string& name, const std::string& token) {
    Leave(client);
    if (name.empty() || HostOf(name, client.group)) return Send(client, wire::kRefused);
    client.room = ++roomsOpened;
    client.roomName = name;
    client.token = token;
    hosts[client.room] = &client;
    ++changes;
    Send(client, wire::kInRoom);
  }

  void Join(Client& client, const std::string& name) {
    auto* owner = HostOf(name, client.group);
    if (!owner || owner->other || owner == &client) return Send(client, wire::kRefused);
    Leave(client);
    client.other = owner;
    owner->other = &client;
    ++changes;
    Send(client, wire::kInRoom);
    for (auto* one : {owner, &client}) {
      one->nextRoom = 0;
      Send(*one, wire::kPeerCame);
    }
  }

  // A room stays open when its guest leaves, and closes when its host does.
  void Leave(Client& client) {
    if (client.room || client.other) ++changes;
    hosts.erase(std::exchange(client.room, 0));
    if (auto* other = std::exchange(client.other, nullptr)) {
      other->other = nullptr;
      Send(*other, wire::kPeerLeft);
    }
  }

  // ---------------------------------------------------------------- housekeeping

  void Tick() {
    for (auto& client : clients) {
      if (!IsPresent(client)) {
        client.age = 0;
        continue;
      }
      client.credit = std::min(client.credit + kCreditPerTick, kMostCredit);
      if (StageOf(client) != kRequest) wire::RepeatSoon(*client.line);
      bool isLate = ++client.age > kTicksToGreet && client.group.empty();
      if (isLate || wire::IsSilent(*client.line) || Queued(client) > kMostQueued + wire::kLongestPacket)
        Drop(client);
      else if (!client.group.empty() && !client.other && Queued(client) == 0)
        SendPage(client);
    }
  }

  // The list goes out a page at a time, and only as fast as the client acknowledges it.
  void SendPage(Client& client) {
    if (!client.nextRoom && std::exchange(client.listed, changes) == changes) return;
    std::string page(1, wire::kLastRooms);
    for (auto next = hosts.lower_bound(std::exchange(client.nextRoom, 0)); next != hosts.end(); ++next) {
      auto& owner = *next->second;
      if (owner.other || owner.group != client.group) continue;
      if (page.size() + owner.roomName.size() + owner.token.size() + 4 > wire::kLongestPacket) {
        page[0] = wire::kRooms;
        client.nextRoom = owner.room;
        break;
      }
      wire::Add(page, owner.roomName);
      wire::Add(page, owner.token);
    }
    Send(client, page);
  }

  // Each stage has as many places as the relay has clients, so that nobody who comes has to take the place of
  // one who is further. When they are full, those of the address that has the most go: first those without a
  // peer, of these first those without a room, and the oldest of each first.
  void DropExcess() {
    std::vector<Client*> stages[kStages];
    for (auto& client : clients)
      if (IsPresent(client)) stages[StageOf(client)].push_back(&client);
    for (auto& all : stages) {
      if (all.size() <= kMostClients) continue;
      std::map<enet_uint32, int> connections;
      for (auto* client : all)
        if (StageOf(*client) != kRequest) ++connections[client->line->address.host];
      std::ranges::sort(all, std::greater(), [&](const Client* client) {
        return std::tuple(connections[client->line->address.host], !client->other, !client->room,
                          client->age);
      });
      for (size_t i = 0; i < all.size() - kMostClients; ++i) Drop(*all[i]);
    }
  }
};

RelayServer::RelayServer(int port, const char* address) {
  ENetAddress local{ENET_HOST_ANY, enet_uint16(port)};
  if (enet_initialize() == 0 && enet_address_set_host_ip(&local, address) == 0)
    rooms = std::make_unique<Rooms>(local);
}

RelayServer::~RelayServer() = default;

int RelayServer::Port() const { return rooms && rooms->host ? rooms->host->address.port : 0; }

void RelayServer::Serve(int milliseconds) { rooms->Serve(milliseconds); }

void RunRelay(const std::string& port) {
  auto number = ParsePort(port);
  if (!number)
    return void(std::fprintf(stderr, "%s is no port: give a number from 1 to 65535\n", port.c_str()));
  RelayServer server(*number);
  if (!server.Port()) return void(std::fprintf(stderr, "port %d can't be used\n", *number));
  std::printf("relay on port %d\n", server.Port());
  std::fflush(stdout);
  for (;;) server.Serve(kTick / 2);
}
}  // namespace platform
