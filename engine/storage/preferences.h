#pragma once
#include <string>

namespace engine {
// The key-value store. Changes are visible at once and committed together at the end of the frame.
class Preferences {
 public:
  static bool Open(const std::string& folder);  // "" keeps everything in memory
  static void Close();                          // commits

  static bool HasKey(const std::string& key);
  static void DeleteKey(const std::string& key);
  static void DeleteAll();
  // A missing key, or one of another kind, reads as the fallback.
  static int GetInt(const std::string& key, int fallback = 0);
  static float GetFloat(const std::string& key, float fallback = 0);
  static std::string GetString(const std::string& key, const std::string& fallback = "");
  static void SetInt(const std::string& key, int value);
  static void SetFloat(const std::string& key, float value);
  static void SetString(const std::string& key, const std::string& value);
  static void Commit();  // one transaction; nothing to do costs nothing
};
}  // namespace engine
