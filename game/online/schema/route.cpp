#include "game/online/schema/route.h"

#include <stdexcept>

namespace game {

NetRoute::NetRoute(GlobalTargets targets, const NetConnection* connection, NetDelivery delivery)
    : targets(int(targets)), delivery(delivery) {
  if (connection) this->connection = connection->id;
}

NetRoute::NetRoute(const NetEntity* entity, EntityTargets targets)
    : targets(int(targets)), delivery(NetDelivery::kUnreliable) {
  if (!entity) throw std::invalid_argument("entity");
  if (!entity->isAttached)
    throw std::logic_error("You can not raise events on entities which are not attached");
  this->entity = entity->id;
}

bool NetRoute::Reaches(const Device& device) const {
  bool isSender = device.connection == 0;
  switch (targets) {
    case int(EntityTargets::kEveryoneExceptOwner):
      return !device.isOwner;
    case int(EntityTargets::kEveryoneExceptController):
      return !device.isController;
    case int(EntityTargets::kOnlyController):
      return device.isController;
    case int(EntityTargets::kOnlyOwner):
      return device.isOwner;
    case int(EntityTargets::kEveryoneExceptOwnerAndController):
      return !device.isOwner && !device.isController;
    case int(EntityTargets::kOnlyControllerAndOwner):
      return device.isOwner || device.isController;
    case int(EntityTargets::kOnlySelf):
    case int(GlobalTargets::kOnlySelf):
      return isSender;
    case int(GlobalTargets::kOthers):
      return !isSender;
    case int(GlobalTargets::kOnlyHost):
      return device.isHost;
    case int(GlobalTargets::kAllClients):
      return !device.isHost;
    case int(GlobalTargets::kOneConnection):
      return device.connection == connection;
    default:
      return true;
  }
}

}  // namespace game
