#pragma once
#include <optional>
#include <string>

#include "engine/core/behaviour.h"

namespace game {

// The connection to the other player.
struct NetConnection {
  int id = 0;  // Each peer gets a new one.
  engine::Ref<engine::Behaviour> UserData;
  std::string ToString() const { return "[Connection " + std::to_string(id) + "]"; }
};

// An object that exists on both devices. Its owner writes its state, and its controller sends it commands.
struct NetEntity {
  int id = 0, templateId = 0;
  bool isAttached = false;
  bool isOwner = false, hasControl = false;  // Both are about this device.
};

enum class EntityTargets {
  kEveryone = 1,
  kEveryoneExceptOwner = 3,
  kEveryoneExceptController = 5,
  kOnlyController = 7,
  kOnlyOwner = 9,
  kOnlySelf = 11,
  kEveryoneExceptOwnerAndController = 13,
  kOnlyControllerAndOwner = 15
};
enum class GlobalTargets {
  kEveryone = 2,
  kOthers = 4,
  kOnlyHost = 6,
  kAllClients = 8,
  kOneConnection = 10,
  kOnlySelf = 12
};
enum class NetDelivery { kUnreliable = 0, kReliableOrdered = 2 };

// Who gets an event, and how it travels.
struct NetRoute {
  int targets;  // Entity targets are odd, global ones even.
  NetDelivery delivery;
  std::optional<int> entity, connection;

  NetRoute(GlobalTargets targets, const NetConnection* connection, NetDelivery delivery);
  NetRoute(GlobalTargets targets = GlobalTargets::kEveryone,
           NetDelivery delivery = NetDelivery::kReliableOrdered)
      : NetRoute(targets, nullptr, delivery) {}
  NetRoute(NetDelivery delivery) : NetRoute(GlobalTargets::kEveryone, delivery) {}
  NetRoute(const NetConnection& connection, NetDelivery delivery = NetDelivery::kReliableOrdered)
      : NetRoute(GlobalTargets::kOneConnection, &connection, delivery) {}
  // Throws unless the entity is attached. Entity events are always unreliable.
  NetRoute(const NetEntity* entity, EntityTargets targets = EntityTargets::kEveryone);

  struct Device {
    int connection = 0;  // The sender's is 0.
    bool isHost = false, isOwner = false, isController = false;
  };
  bool Reaches(const Device& device) const;
};

}  // namespace game
