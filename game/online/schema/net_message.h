#pragma once
#include "game/online/schema/car_customization.h"
#include "game/online/schema/events.h"
#include "game/online/schema/packet.h"
#include "game/online/schema/states.h"

namespace game {

// Creates an entity on the other device. A car has a scene and a token, a card has an entity id.
struct NetSpawn {
  int templateId = 0, sceneIndex = 0;
  CarCustomization token;
  int entity = 0;
};

// How the schema is packed. A message begins with a byte for its kind and one for an id.
struct NetMessage {
  enum Kind {
    kEvent = 'E',        // type id, all properties
    kEntityEvent = 'N',  // type id, entity, all properties
    kCommand = 'C',      // type id, entity, all properties of the input
    kUpdate = 'U',       // type id, entity, a count, then the index and value of each property
    kSpawn = 'S',        // template id, then the entity of a card, or the scene index and token of a car
    kControl = 'T',      // the entity that the receiver controls from now on
    kScene = 'L'         // scene index
  };

  static std::string Of(const NetEvent& event);
  static std::string Of(const LobbyCommand& command, int entity);
  static std::string Of(const NetSpawn& spawn);
  static std::string OfControl(int entity) { return Begin(kControl, entity).bytes; }
  static std::string OfScene(int index) { return Begin(kScene, index).bytes; }
  // Returns the marked properties, in as many updates as they need.
  template <class State>
  static std::vector<std::string> Updates(const State& state, ChangeMarks marks, int entity = 0);

  explicit NetMessage(std::string_view bytes);
  int kind = 0, id = 0, entity = 0;

  // Each returns none, or changes nothing, unless the message is of that kind and complete.
  std::optional<NetEvent> AsEvent();
  Pooled<LobbyCommand> AsCommand();
  std::optional<NetSpawn> AsSpawn();
  template <class State>
  void Update(State& state);

 private:
  Packet packet;

  static bool HasEntity(int kind) { return kind == kEntityEvent || kind == kCommand || kind == kUpdate; }
  static Packet Begin(Kind kind, int id, int entity = 0);
};

template <class State>
std::vector<std::string> NetMessage::Updates(const State& state, ChangeMarks marks, int entity) {
  std::vector<std::string> updates;
  while (marks.any()) {
    Packet update = Begin(kUpdate, State::kTypeId, entity);
    const size_t start = update.bit;
    update.PutBits(0, NetMeta::kPacketMaxPropertiesBits);
    uint32_t index = 0, count = 0;
    State::Each([&](const char*, auto property) {
      if (!marks[index++] || count == NetMeta::kPacketMaxProperties) return;
      Packet longer = update;
      longer.PutBits(index - 1, Meta<State>::Instance().PropertyIdBits());
      longer.Put(state.*property);
      if (count > 0 && longer.bit - start > NetMeta::kPacketMaxBits) return;
      update = std::move(longer);
      marks[index - 1] = false;
      ++count;
    });
    update.bytes[start / 8] |= char(count);
    updates.push_back(update.bytes);
  }
  return updates;
}

template <class State>
void NetMessage::Update(State& state) {
  if (kind != kUpdate || id != State::kTypeId) return;
  auto next = Meta<State>::Instance().Create();
  *next = state;
  for (uint32_t count = packet.GetBits(NetMeta::kPacketMaxPropertiesBits); count > 0; --count) {
    uint32_t wanted = packet.GetBits(Meta<State>::Instance().PropertyIdBits()), index = 0;
    State::Each([&](const char*, auto property) {
      if (index++ == wanted) packet.Get((*next).*property);
    });
    if (wanted >= index || !packet.isSane) return;
  }
  next->Tame();
  state = *next;
}

}  // namespace game
