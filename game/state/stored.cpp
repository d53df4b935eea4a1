#include "game/state/stored.h"

#include <algorithm>

#include "engine/core/log.h"
#include "game/save/my_save_data.h"
#include "game/state/owed.h"

namespace game {
using engine::Preferences;

void Store::operator()(const std::string& key, const int& field, std::optional<Range>) const {
  Preferences::SetInt(prefix + key, Owed::Settled(field));
}
void Store::operator()(const std::string& key, const float& field, std::optional<Range>) const {
  Preferences::SetFloat(prefix + key, Owed::Settled(field));
}
void Store::operator()(const std::string& key, bool value) const { Preferences::SetInt(prefix + key, value); }
void Store::operator()(const std::string& key, const std::string& value) const {
  Preferences::SetString(prefix + key, value);
}
void Store::operator()(const std::string& key, engine::Color value) const {
  PrefArrays::SetColor(prefix + key, value);
}
void Store::operator()(const std::string& key, const Owned& value) const {
  PrefArrays::SetBoolArray(prefix + key, std::vector<bool>(value.begin(), value.end()));
}

namespace {
Range RangeOf(const void* place, Range otherwise) {
  auto* field = MySaveData::FieldAt(place);
  return field ? Range{field->least, field->most} : otherwise;
}

template <class T>
void StoreMended(const std::string& key, const T& field) {
  engine::Log::Warning("The stored value of " + key + " was out of range and is mended");
  Store{}(key, field);
}

template <class T>
void TakeNumber(const std::string& key, T& field, T stored, Range range, Restore::Mend mend) {
  double allowed = std::clamp(double(stored), range.least, range.most);
  if (allowed == stored || mend == Restore::kClamp) field = T(allowed);
  if (allowed != stored) StoreMended(key, field);
}
}  // namespace

void Restore::operator()(const std::string& key, int& field, std::optional<Range> range) const {
  std::string name = prefix + key;
  if (!Preferences::HasKey(name)) return;
  TakeNumber(name, field, Preferences::GetInt(name, field),
             range ? *range : RangeOf(&field, {0, MySaveData::kLargestCount}), mend);
}

void Restore::operator()(const std::string& key, float& field, std::optional<Range> range) const {
  std::string name = prefix + key;
  if (!Preferences::HasKey(name)) return;
  TakeNumber(name, field, Preferences::GetFloat(name, field),
             range ? *range : RangeOf(&field, {-MySaveData::kLargestReal, MySaveData::kLargestReal}), mend);
}

void Restore::operator()(const std::string& key, bool& field) const {
  field = Preferences::GetInt(prefix + key, field) == 1;
}

void Restore::operator()(const std::string& key, std::string& field) const {
  std::string name = prefix + key;
  if (!Preferences::HasKey(name)) return;
  std::string stored = Preferences::GetString(name, field);
  if (double(stored.size()) <= RangeOf(&field, {0, MySaveData::kLongestText}).most)
    field = stored;
  else
    StoreMended(name, field);
}

void Restore::operator()(const std::string& key, engine::Color& field) const {
  if (Preferences::HasKey(prefix + key)) field = PrefArrays::GetColor(prefix + key);
}

void Restore::operator()(const std::string& key, Owned& field) const {
  auto stored = PrefArrays::GetBoolArray(prefix + key);
  if (stored.empty()) return;
  stored.resize(field.size());
  std::copy(stored.begin(), stored.end(), field.begin());
}
}  // namespace game
