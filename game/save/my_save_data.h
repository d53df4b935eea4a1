#pragma once
#include "game/state/stored.h"

namespace game {
// Everything that the game keeps of a player in one record, which the cloud stores. The names and kinds of
// its fields are the format: fields may be added at the end, none may be renamed, removed, moved or get
// another kind. A game that was saved before a field was added gives it its initial value.
struct MySaveData {
  using Value = Stored::Value;
  using Field = Stored;
  static constexpr size_t kInEveryGame = 5484;  // Each saved game has at least the first ones.
  static const std::vector<Field>& Fields() { return Stored::InSavedGame(); }
  static int Find(const std::string& name);  // Returns the field's index, or -1.

  std::vector<Value> values;  // by field; empty where the bytes didn't have it

  MySaveData();  // initial values

  // Returns 0, false or "" if the record has no such value.
  template <class T>
  T Get(const std::string& name) const {
    auto* value = std::get_if<T>(&values.at(Find(name)));
    return value ? *value : T{};
  }
};
}  // namespace game
