#pragma once
#include <nlohmann/json.hpp>
#include <string>

#include "engine/storage/files.h"

namespace platform {
// The providers keep their state in small JSON files. A missing or damaged file reads as an empty object.
// Values that are nested deeper than theirs are left out: copying one could exhaust the stack.
inline nlohmann::json ReadJson(const std::string& file) {
  constexpr size_t kLargest = 256 << 10;
  constexpr int kDeepest = 8;
  auto read = nlohmann::json::parse(
      engine::Files::Read(file, kLargest).value_or(""),
      [](int depth, auto, auto&) { return depth < kDeepest; }, false);
  return read.is_object() ? read : nlohmann::json::object();
}

// Bytes that aren't UTF-8 are replaced.
inline std::string JsonText(const nlohmann::json& value) {
  return value.dump(-1, ' ', false, nlohmann::json::error_handler_t::replace);
}

inline bool WriteJson(const std::string& file, const nlohmann::json& value) {
  return engine::Files::Write(file, JsonText(value));
}

// Returns "" if the object has no text under that key.
inline std::string TextAt(const nlohmann::json& object, const std::string& key) {
  auto found = object.find(key);
  return found != object.end() && found->is_string() ? found->get<std::string>() : "";
}
}  // namespace platform
