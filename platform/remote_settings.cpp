#include "platform/remote_settings.h"

#include <cmath>
#include <nlohmann/json.hpp>

#include "engine/core/log.h"
#include "engine/storage/files.h"

namespace platform {
using engine::Files;
namespace {
std::string KeptFile() { return Files::Data("settings.json"); }
}  // namespace

void RemoteSettings::Fetch() {
  if (answer) return;  // A fetch is already running.
  if (beforeFetch) beforeFetch();
  if (!hasRead && !Web::Host().empty())
    if (auto kept = Files::Read(KeptFile())) Read(*kept);
  hasRead = true;
  answer = Web::Get().Request(Web::Address(Web::kSettingsPath));
}

void RemoteSettings::Update() {
  if (!answer || !answer->isDone) return;
  auto arrived = std::exchange(answer, nullptr);
  auto before = values;
  bool fromServer = arrived->Succeeded() && Read(arrived->body);
  bool hasChanged = values != before;
  if (hasChanged && !Web::Host().empty()) Files::Write(KeptFile(), arrived->body);
  if (fromServer && updated) updated();
  if (completed) completed(fromServer, hasChanged, arrived->status);
}

bool RemoteSettings::Read(const std::string& text) {
  auto json = nlohmann::json::parse(text, nullptr, false);
  if (!json.is_object()) {
    engine::Log::Warning("Remote settings: no object");
    return false;
  }
  values.clear();
  for (auto& [key, value] : json.items()) {
    if (value.is_boolean()) values[key] = value.get<bool>();
    if (value.is_number()) values[key] = value.get<double>();
    if (value.is_string()) values[key] = value.get<std::string>();
  }
  return true;
}

template <class T>
static const T* Find(const std::map<std::string, RemoteSettings::Value>& values, const std::string& key) {
  auto found = values.find(key);
  return found == values.end() ? nullptr : std::get_if<T>(&found->second);
}
bool RemoteSettings::GetBool(const std::string& key, bool fallback) const {
  auto* value = Find<bool>(values, key);
  return value ? *value : fallback;
}
int RemoteSettings::GetInt(const std::string& key, int fallback) const {
  auto* value = Find<double>(values, key);
  return value && std::abs(*value) < 2e9 ? int(*value) : fallback;
}
float RemoteSettings::GetFloat(const std::string& key, float fallback) const {
  auto* value = Find<double>(values, key);
  return value && std::abs(*value) < 1e30 ? float(*value) : fallback;
}
std::string RemoteSettings::GetString(const std::string& key, const std::string& fallback) const {
  auto* value = Find<std::string>(values, key);
  return value ? *value : fallback;
}
}  // namespace platform
