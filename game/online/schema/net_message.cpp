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

Packet NetMessage::Begin(Kind kind, int id) {
  Packet packet;
  packet.PutBits(kind, 8);
  packet.PutBits(uint32_t(id), 8);
  return packet;
}

std::string NetMessage::Of(const NetEvent& event) {
  return std::visit([](auto& one) { return WithProperties(Begin(kEvent, one.kTypeId), one); }, event);
}

std::string NetMessage::Of(const LobbyCommand& command) {
  return WithProperties(Begin(kCommand, command.kTypeId), command.Input);
}

std::string NetMessage::Of(NetSpawn spawn) {
  Packet packet = Begin(kSpawn, spawn.templateId);
  packet.PutBits(uint32_t(spawn.sceneIndex), 8);
  if (spawn.templateId != NetObjectTemplates::PlayerInfo) packet.Write(spawn.token);
  return packet.bytes;
}

NetMessage::NetMessage(std::string_view bytes) : packet(bytes) {
  kind = int(packet.GetBits(8));
  id = int(packet.GetBits(8));
  if (kind == kUpdate) entity = int(packet.GetBits(8));
  if (!packet.isSane) kind = 0;
}

std::optional<NetEvent> NetMessage::AsEvent() {
  if (kind != kEvent) return {};
  return ReadEvent(packet, id);
}

std::optional<LobbyCommand> NetMessage::AsCommand() {
  LobbyCommand command;
  if (kind != kCommand || id != command.kTypeId || !ReadProperties(packet, command.Input)) return {};
  return command;
}

std::optional<NetSpawn> NetMessage::AsSpawn() {
  if (kind != kSpawn) return {};
  NetSpawn spawn{id, int(packet.GetBits(8))};
  if (id == NetObjectTemplates::PlayerInfo) return spawn;
  if (!NetObjectTemplates::ChassisOf(id) || !packet.Read(spawn.token)) return {};
  spawn.token.Tame();
  return spawn;
}

}  // namespace game
