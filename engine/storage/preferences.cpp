#include "engine/storage/preferences.h"

#include <map>
#include <variant>

namespace engine {
namespace {
std::map<std::string, std::variant<int, float, std::string>> values;
template <class T>
T Read(const std::string& key, const T& fallback) {
  auto found = values.find(key);
  auto* value = found == values.end() ? nullptr : std::get_if<T>(&found->second);
  return value ? *value : fallback;
}
}  // namespace

bool Preferences::Open(const std::string& folder) { return true; }
void Preferences::Close() { values.clear(); }
bool Preferences::HasKey(const std::string& key) { return values.contains(key); }
void Preferences::DeleteKey(const std::string& key) { values.erase(key); }
void Preferences::DeleteAll() { values.clear(); }
int Preferences::GetInt(const std::string& key, int fallback) { return Read<int>(key, fallback); }
float Preferences::GetFloat(const std::string& key, float fallback) { return Read<float>(key, fallback); }
std::string Preferences::GetString(const std::string& key, const std::string& fallback) {
  return Read<std::string>(key, fallback);
}
void Preferences::SetInt(const std::string& key, int value) { values[key] = value; }
void Preferences::SetFloat(const std::string& key, float value) { values[key] = value; }
void Preferences::SetString(const std::string& key, const std::string& value) { values[key] = value; }
void Preferences::Commit() {}
}  // namespace engine
