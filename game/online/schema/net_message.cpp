#include "game/online/schema/net_message.h"

namespace game {
namespace {
template <class T>
std::string WithProperties(Packet packet, const T& object) {
  T::Each([&](const char*, auto property) { packet.Put(object.*property); });
  return packet.bytes;
}

template <class T>
bool ReadProperties(Packet& packet, T& object) {
  T::Each([&](const char*, auto property) { packet.Get(object.*property); });
  if constexpr (requires { object.Tame(); }) object.Tame();
  return packet.isSane;
}

template <size_t kIndex = 0>
std::optional<NetEvent> ReadEvent(Packet& packet, int typeId) {
  if constexpr (kIndex < std::variant_size_v<NetEvent>) {
    std::variant_alternative_t<kIndex, NetEvent> event;
    if (event.kTypeId != typeId) return ReadEvent<kIndex + 1>(packet, typeId);
    if (ReadProperties(packet, event)) return event;
  }
  return {};
}
}  // namespace

Packet NetMessage::Begin(Kind kind, int id, int entity) {
  Packet packet;
  packet.PutBits(kind, 8);
  packet.PutBits(uint32_t(id), 8);
  if (HasEntity(kind)) packet.PutBits(uint32_t(entity), 8);
  return packet;
}

std::string NetMessage::Of(const NetEvent& event) {
  return std::visit(
      [](auto& one) {
        auto& target = one.route.entity;
        return WithProperties(Begin(target ? kEntityEvent : kEvent, one.kTypeId, target.value_or(0)), one);
      },
      event);
}

std::string NetMessage::Of(const LobbyCommand& command, int entity) {
  return WithProperties(Begin(kCommand, command.kTypeId, entity), command.Input);
}

std::string NetMessage::Of(const NetSpawn& spawn) {
  Packet packet = Begin(kSpawn, spawn.templateId);
  bool isCard = spawn.templateId == NetObjectTemplates::PlayerInfo;
  packet.PutBits(uint32_t(isCard ? spawn.entity : spawn.sceneIndex), 8);
  if (!isCard) packet.WriteToken(spawn.token);
  return packet.bytes;
}

NetMessage::NetMessage(std::string_view bytes) : packet(bytes) {
  kind = int(packet.GetBits(8));
  id = int(packet.GetBits(8));
  if (HasEntity(kind)) entity = int(packet.GetBits(8));
  if (!packet.isSane) kind = 0;
}

std::optional<NetEvent> NetMessage::AsEvent() {
  if (kind != kEvent && kind != kEntityEvent) return {};
  auto event = ReadEvent(packet, id);
  if (event && kind == kEntityEvent) std::visit([&](auto& one) { one.route.entity = entity; }, *event);
  return event;
}

Pooled<LobbyCommand> NetMessage::AsCommand() {
  if (kind != kCommand || id != LobbyCommand::kTypeId) return {};
  auto command = LobbyCommand::Create();
  if (!command || !ReadProperties(packet, command->Input)) return {};
  return command;
}

std::optional<NetSpawn> NetMessage::AsSpawn() {
  if (kind != kSpawn) return {};
  int number = int(packet.GetBits(8));
  if (id == NetObjectTemplates::PlayerInfo) return NetSpawn{.templateId = id, .entity = number};
  NetSpawn spawn{id, number};
  if (!NetObjectTemplates::ChassisOf(id) || !packet.ReadToken(spawn.token)) return {};
  spawn.token.Tame();
  return spawn;
}

}  // namespace game
