#pragma once
#include <string>

namespace engine {
// The key-value store. Changes are visible at once and committed together at the end of the frame.
class Preferences {
 public:
  // "" keeps everything in memory. Returns false if changes can't be written; the values are still read.
  static bool Open(const std::string& folder);
  static void Close();   // commits
  static void Detach();  // A fork of the process keeps the values, and leaves the file to its parent.

  // Problems that the player should be told about.
  static bool IsInUse();      // Another process has the folder, so this one never writes.
  static bool WasDamaged();   // The file was set aside, and a new one has what could be rescued.
  static bool CannotWrite();  // The changes wait in memory and are tried again.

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
  static bool Commit();  // One transaction. Returns whether everything is written.
  static bool Flush();   // Commits and waits for the disk, so that even a power cut takes none of it.
};
}  // namespace engine
