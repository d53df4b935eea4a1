#include <enet/enet.h>

#include <algorithm>
#include <cstdio>
#include <list>

#include "platform/relay.h"
#include "platform/relay_wire.h"

// Knows rooms and who is in them, and nothing of the game.
namespace platform {
using namespace wire;

namespace {
constexpr size_t kPlayers = 500;
constexpr int kPacketsPerSecond = 300;
constexpr size_t kRoomsShown = 40;

struct Guest;

struct Room {
  std::string name, token;
  char region;
  Guest *host, *guest = nullptr;
};

struct Guest {
  ENetPeer* line;
  bool hasGreeted = false;
  char region = 0;
  Room* room = nullptr;
  int packets = 0;  // in this second

  Guest* Other() const { return !room ? nullptr : room->host == this ? room->guest : room->host; }
  void Say(std::string_view packet, bool isReliable = true) const {
    auto* sent = enet_packet_create(packet.data(), packet.size(), isReliable ? ENET_PACKET_FLAG_RELIABLE : 0);
    if (enet_peer_send(line, isReliable ? kReliable : kLatest, sent) < 0) enet_packet_destroy(sent);
  }
};

class House {
 public:
  void Come(ENetPeer* line) {
    line->data = &guests.emplace_back(Guest{line});
    enet_peer_timeout(line, 0, 10000, 20000);
  }

  void Go(ENetPeer* line) {
    auto* guest = static_cast<Guest*>(line->data);
    if (!guest) return;
    line->data = nullptr;
    Leave(*guest);
    guests.remove_if([&](auto& one) { return &one == guest; });
  }

  // False: it isn't one of ours, or it talks too much.
  bool Hear(Guest& guest, std::string_view packet, bool isReliable) {
    if (packet.empty() || ++guest.packets > kPacketsPerSecond) return false;
    char kind = packet[0];
    auto rest = packet.substr(1);
    if (!guest.hasGreeted) {
      if (kind != kHello || Take(rest, 20) != kVersion || rest.size() != 1) return false;
      guest.hasGreeted = true;
      guest.region = rest[0];
      ShowRooms(guest);
      return true;
    }
    if (kind == kMessage) {
      if (packet.size() > Relay::kLongestMessage + 1) return false;
      if (auto* other = guest.Other()) other->Say(packet, isReliable);
      return true;
    }
    auto name = Take(rest, Relay::kLongestName);
    if (!name) return false;
    if (kind == kJoin) return Join(guest, *name), true;
    auto token = Take(rest, Relay::kLongestToken);
    if (kind != kCreate || !token) return false;
    return Create(guest, *name, *token), true;
  }

  void NextSecond() {
    for (auto& guest : guests) guest.packets = 0;
  }

 private:
  std::list<Guest> guests;
  std::list<Room> rooms;

  auto Find(const Guest& guest, const std::string& name) {
    return std::ranges::find_if(rooms,
                                [&](auto& room) { return room.region == guest.region && room.name == name; });
  }

  void Create(Guest& guest, const std::string& name, const std::string& token) {
    Leave(guest);
    if (name.empty() || Find(guest, name) != rooms.end()) return guest.Say({&kRefused, 1});
    guest.room = &rooms.emplace_back(Room{name, token, guest.region, &guest});
    guest.Say({&kInRoom, 1});
    ShowRooms(guest.region);
  }

  void Join(Guest& guest, const std::string& name) {
    auto room = Find(guest, name);
    if (room == rooms.end() || room->guest || room->host == &guest) return guest.Say({&kRefused, 1});
    Leave(guest);
    guest.room = &*room;
    room->guest = &guest;
    guest.Say({&kInRoom, 1});
    Meet(*room, true);
    ShowRooms(guest.region);
  }

  static void Meet(const Room& room, bool isThere) {
    for (auto* one : {room.host, room.guest})
      if (one) one->Say(std::string{kPeer, char(isThere)});
  }

  // A guest may be followed by another; without its host a room is over.
  void Leave(Guest& guest) {
    auto* room = guest.room;
    if (!room) return;
    guest.room = nullptr;
    bool isOver = room->host == &guest;
    (isOver ? room->host : room->guest) = nullptr;
    Meet(*room, false);
    if (isOver) {
      if (room->guest) room->guest->room = nullptr;
      rooms.remove_if([&](auto& one) { return &one == room; });
    }
    ShowRooms(guest.region);
  }

  // For those who still look for somebody.
  void ShowRooms(char region) {
    for (auto& guest : guests)
      if (guest.hasGreeted && guest.region == region && !guest.Other()) ShowRooms(guest);
  }

  void ShowRooms(const Guest& guest) {
    std::string packet(1, kRooms);
    size_t shown = 0;
    for (auto& room : rooms) {
      if (room.region != guest.region || room.guest) continue;
      packet += char(1);
      Add(packet, room.name);
      Add(packet, room.token);
      if (++shown == kRoomsShown) break;
    }
    guest.Say(packet);
  }
};
}  // namespace

bool RunRelay(int port) {
  if (enet_initialize() != 0) return false;
  ENetAddress address{ENET_HOST_ANY, enet_uint16(port)};
  ENetHost* host = enet_host_create(&address, kPlayers, kChannels, 0, 0);
  if (!host) {
    std::fprintf(stderr, "port %d can't be used\n", port);
    return false;
  }
  host->maximumPacketSize = 4 << 10;
  std::printf("relay on port %d\n", port);
  std::fflush(stdout);
  House house;
  enet_uint32 second = enet_time_get();
  for (;;) {
    ENetEvent event;
    if (enet_host_service(host, &event, 1000) > 0) {
      if (event.type == ENET_EVENT_TYPE_CONNECT) house.Come(event.peer);
      if (event.type == ENET_EVENT_TYPE_DISCONNECT) house.Go(event.peer);
      if (event.type == ENET_EVENT_TYPE_RECEIVE) {
        auto& packet = *event.packet;
        auto* guest = static_cast<Guest*>(event.peer->data);
        bool isReliable = event.channelID == kReliable;
        if (guest &&
            !house.Hear(*guest, {reinterpret_cast<char*>(packet.data), packet.dataLength}, isReliable)) {
          house.Go(event.peer);
          enet_peer_disconnect(event.peer, 0);
        }
        enet_packet_destroy(event.packet);
      }
    }
    if (enet_time_get() - second >= 1000) {
      second = enet_time_get();
      house.NextSecond();
    }
  }
}
}  // namespace platform
