#pragma once
#include <bitset>
#include <string>
#include <vector>

#include "engine/core/math.h"
#include "game/online/schema/registry.h"

// A network type lists its properties once, as P(type, Name) in wire order. MV_PROPERTIES makes them its
// fields and gives it Each(visit), which calls visit(name, member pointer) for every one.
#define MV_PROPERTY_FIELD(Type, Name) Type Name{};
#define MV_PROPERTY_VISIT(Type, Name) visit(#Name, &Self::Name);
#define MV_PROPERTIES(Class, LIST)  \
  using Self = Class;               \
  LIST(MV_PROPERTY_FIELD)           \
  template <class Visit>            \
  static void Each(Visit&& visit) { \
    LIST(MV_PROPERTY_VISIT)         \
  }
#define MV_NO_PROPERTIES(P)

namespace game {

// The names of the network types and of their properties.
struct NetAssets {
  template <class T>
  static std::string ToString() {
    return std::string(NetTypeOf<T>().name);
  }
  template <class T>
  static std::vector<std::string> Properties() {
    std::vector<std::string> names;
    T::Each([&](const char* name, auto) { names.push_back(name); });
    return names;
  }
  template <class... Names>
  static std::string Combine(std::string first, const Names&... more) {
    return ((first += "." + std::string(more)), ...);
  }
};

using ChangeMarks = std::bitset<128>;  // One bit for each property, in declaration order.

template <class T>
bool HasChanged(const T& before, const T& now) {
  if constexpr (requires { before.x; })
    return !(glm::dot(now - before, now - before) < 1e-10f);
  else
    return before != now;
}

// Brings `known` up to date and returns which of its properties have changed.
template <class State>
ChangeMarks TakeChanges(State& known, const State& now) {
  ChangeMarks marks;
  size_t index = 0;
  State::Each([&](const char*, auto property) {
    if ((marks[index++] = HasChanged(known.*property, now.*property))) known.*property = now.*property;
  });
  return marks;
}

}  // namespace game
