#pragma once
#include <span>
#include <string>
#include <variant>
#include <vector>

#include "engine/core/math.h"

namespace game {
struct IsHeard;

// Everything that the game keeps of a player in one record, which the cloud stores. The names and kinds of
// its fields are the format: fields may be added at the end, none may be renamed, removed, moved or get
// another kind. A game that was saved before a field was added gives it its initial value.
struct MySaveData {
  using Value = std::variant<std::monostate, int, float, bool, std::string, engine::Color, std::vector<bool>,
                             std::vector<float>>;
  struct Field {
    std::string name;
    // The variable that holds it in the running game.
    std::variant<int*, float*, bool*, std::string*, engine::Color*, std::span<bool>, std::span<float>,
                 const IsHeard*>
        place;
    Value initial;
    double least, most;  // What play can produce; for a text, its length. The preferences go by it too.
    float since;         // The first version whose saved games restore it; the others leave it as it is.
    int car;             // It is restored only if the player owns this car. Cars 0 and 1 always are.
    std::string key;     // Its preference. The older fields have theirs in groups; see state/saving.cpp.

    bool Fits(const Value& value) const;
    Value Now() const;
    void Set(const Value& value) const;  // The value must fit.
  };
  static constexpr float kNever = 1e9f;            // As `since`: the field is saved but never restored.
  static constexpr size_t kInEveryGame = 5484;     // Each saved game has at least the first ones.
  static const std::vector<Field>& Fields();       // in the order in which they are written
  static int Find(const std::string& name);        // Returns the field's index, or -1.
  static const Field* FieldAt(const void* place);  // Null if the snapshot doesn't have that variable.
  static constexpr double kLargestCount = 2e9;     // This leaves room to add to it.
  static constexpr double kLargestReal = 1e9, kLongestText = 4096;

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
