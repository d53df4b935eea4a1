#include "game/state/stored.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "engine/core/log.h"
#include "engine/storage/preferences.h"
#include "game/state/owed.h"
#include "game/state/pref_arrays.h"
#include "game/state/settings.h"

namespace game {
using engine::Color, engine::Preferences;
namespace {
template <class... Cases>
struct Match : Cases... {
  using Cases::operator()...;
};
template <class... Cases>
Match(Cases...) -> Match<Cases...>;  // Clang 16 needs to be told.

// A value that no play can have produced is clamped, but in these groups it is ignored.
constexpr Stored::Group kIgnoringWildValues[] = {
    Stored::kViews, Stored::kVersion104,  Stored::kPlayerGroup, Stored::kBuild, Stored::kKits,
    Stored::kTune,  Stored::kLaunchLimit, Stored::kCarRecords,  Stored::kNitro};

bool Contains(std::span<const Stored::Group> groups, Stored::Group group) {
  return std::ranges::find(groups, group) != groups.end();
}

// Calls `use` with each field of a group.
void ForEach(Stored::Group group, int car, auto use) {
  static const auto all = [] {
    std::multimap<std::pair<Stored::Group, int>, const Stored*> map;
    for (auto* list : {&Stored::InSavedGame(), &Stored::OnlyHere()})
      for (auto& field : *list)
        if (field.group != Stored::kNowhere) map.insert({{field.group, field.car}, &field});
    return map;
  }();
  auto [field, end] = all.equal_range({group, car});
  for (; field != end; ++field) use(*field->second);
}
}  // namespace

// ---------------------------------------------------------------- in the preferences

void Stored::Save(Group group, int car) {
  ForEach(group, car, [](auto& field) { field.Save(); });
}

bool Stored::Load(Group group, int car) {
  bool isStored = false;
  ForEach(group, car, [&](auto& field) { isStored |= field.Load(); });
  return isStored;
}

void Stored::LoadAllBut(std::span<const Group> groups) {
  for (auto* list : {&InSavedGame(), &OnlyHere()})
    for (auto& field : *list)
      if (field.group != kNowhere && !Contains(groups, field.group)) field.Load();
}

void Stored::Save() const {
  std::visit(Match{[this](int* one) { Preferences::SetInt(key, Owed::Settled(*one)); },
                   [this](float* one) { Preferences::SetFloat(key, Owed::Settled(*one)); },
                   [this](std::string* one) { Preferences::SetString(key, *one); },
                   [this](Color* one) { PrefArrays::SetColor(key, *one); },
                   [this](std::span<bool> all) {
                     PrefArrays::SetBoolArray(key, {all.begin(), all.end()});
                   },
                   [](std::span<float>) {}, [this](auto* flag) { Preferences::SetInt(key, bool(*flag)); }},
             place);
}

bool Stored::Load() const {
  if (!Preferences::HasKey(key)) return false;
  bool isMended = false;
  auto take = [&]<class T>(T& field, T stored) {
    T allowed = std::clamp(stored, T(least), T(most));
    isMended = allowed != stored;
    if (!isMended || !Contains(kIgnoringWildValues, group)) field = allowed;
  };
  std::visit(Match{[&](int* one) { take(*one, Preferences::GetInt(key, *one)); },
                   [&](float* one) { take(*one, Preferences::GetFloat(key, *one)); },
                   [&](bool* one) { *one = Preferences::GetInt(key, *one) == 1; },
                   [&](std::string* one) {
                     auto stored = Preferences::GetString(key, *one);
                     isMended = double(stored.size()) > most;
                     if (!isMended) *one = stored;
                   },
                   [&](Color* one) { *one = PrefArrays::GetColor(key); },
                   [&](std::span<bool> all) {
                     auto stored = PrefArrays::GetBoolArray(key);
                     if (stored.empty()) return;
                     stored.resize(all.size());
                     std::ranges::copy(stored, all.begin());
                   },
                   [](auto) {}},
             place);
  if (isMended) {
    engine::Log::Warning("The stored value of " + key + " was out of range and is mended");
    Save();
  }
  return true;
}

// ---------------------------------------------------------------- in the saved game

bool Stored::Fits(const Value& value) const {
  auto isInRange = [this]<class T>(T number) {
    return number >= T(least) && number <= T(most);
  };  // NaN is out of range.
  return value.index() == initial.index() &&
         std::visit(Match{[&](std::monostate) { return false; }, isInRange,
                          [this](const std::string& text) { return double(text.size()) <= most; },
                          [](Color c) { return std::isfinite(c.r + c.g + c.b + c.a); },
                          [&](const std::vector<bool>& all) {
                            return all.size() == std::get<std::vector<bool>>(initial).size();
                          },
                          [&](const std::vector<float>& all) {
                            return all.size() == std::get<std::vector<float>>(initial).size() &&
                                   std::ranges::all_of(all, isInRange);
                          }},
                    value);
}

Stored::Value Stored::Now() const {
  Value now = std::visit(
      Match{[](std::span<bool> all) -> Value { return std::vector(all.begin(), all.end()); },
            [this](std::span<float> all) -> Value {
              auto list = std::get<std::vector<float>>(initial);
              std::ranges::copy(all, list.begin());
              return list;
            },
            [](const IsHeard* one) -> Value { return bool(*one); },
            [](int* one) -> Value { return Owed::Settled(*one); },
            [](float* one) -> Value { return Owed::Settled(*one); }, [](auto* one) -> Value { return *one; }},
      place);
  if (Fits(now)) return now;
  engine::Log::Warning("The saved game gets the usual value of " + name);
  return initial;
}

void Stored::Set(const Value& value) const {
  std::visit(
      Match{[&](std::span<bool> all) { std::ranges::copy(std::get<std::vector<bool>>(value), all.begin()); },
            [&](std::span<float> all) {
              std::copy_n(std::get<std::vector<float>>(value).begin(), all.size(), all.begin());
            },
            [](const IsHeard*) {},
            [&](auto* one) { *one = std::get<std::remove_pointer_t<decltype(one)>>(value); }},
      place);
}
}  // namespace game
