#pragma once
#include <bit>

#include "game/online/schema/car_customization.h"
#include "game/online/schema/events.h"
#include "game/online/schema/packet.h"
#include "game/online/schema/states.h"

namespace game {

// An entity comes into being on the other device.
struct NetSpawn {
  int templateId = 0, sceneIndex = 0;
  CarCustomization token;  // of a car
};

// How the schema is packed. A message begins with a byte for its kind and one for an id.
struct NetMessage {
  enum Kind {
    kEvent = 'E',    // type id, all properties
    kCommand = 'C',  // type id, all properties of the input
    kUpdate = 'U',   // type id, a byte for the entity, a count, then the index and value of each property
    kSpawn = 'S',    // template id, a byte for the scene index, the token of a car
    kScene = 'L'     // scene index
  };
  static constexpr int kMostProperties = 16, kCountBits = 5, kMostBits = 512;  // of one update

  static std::string Of(const NetEvent& event);
  static std::string Of(const LobbyCommand& command);
  static std::string Of(NetSpawn spawn);
  static std::string OfScene(int index) { return Begin(kScene, index).bytes; }
  // The marked properties, in as many updates as they need.
  template <class State>
  static std::vector<std::string> Updates(const State& state, ChangeMarks marks, int entity = 0);

  explicit NetMessage(std::string_view bytes);
  int kind = 0, id = 0;
  int entity = 0;  // of an update

  // Each returns none, or changes nothing, unless the message is of that kind and whole.
  std::optional<NetEvent> AsEvent();
  std::optional<LobbyCommand> AsCommand();
  std::optional<NetSpawn> AsSpawn();
  template <class State>
  void Update(State& state);

 private:
  Packet packet;

  static Packet Begin(Kind kind, int id);
  template <class State>
  static int IndexBits() {
    static const int bits = int(std::bit_width(NetAssets::Properties<State>().size()));
    return bits;
  }
};

template <class State>
std::vector<std::string> NetMessage::Updates(const State& state, ChangeMarks marks, int entity) {
  std::vector<std::string> updates;
  while (marks.any()) {
    Packet update = Begin(kUpdate, State::kTypeId);
    update.PutBits(uint32_t(entity), 8);
    const size_t start = update.bit;
    update.PutBits(0, kCountBits);
    uint32_t index = 0, count = 0;
    State::Each([&](const char*, auto property) {
      if (!marks[index++] || count == kMostProperties) return;
      Packet longer = update;
      longer.PutBits(index - 1, IndexBits<State>());
      longer.Put(state.*property);
      if (count > 0 && longer.bit - start > kMostBits) return;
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
  State next = state;
  for (uint32_t count = packet.GetBits(kCountBits); count > 0; --count) {
    uint32_t wanted = packet.GetBits(IndexBits<State>()), index = 0;
    State::Each([&](const char*, auto property) {
      if (index++ == wanted) packet.Get(next.*property);
    });
    if (wanted >= index || !packet.isSane) return;
  }
  next.Tame();
  state = next;
}

}  // namespace game
