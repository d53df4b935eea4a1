#pragma once
#include <optional>
#include <string>
#include <vector>

namespace engine {
struct Files {
  static std::string Content(const std::string& path = "");   // folder of the game's content
  static std::vector<std::string> ContentFolders();           // The search path for the content.
  static std::string Data(const std::string& path = "");      // folder of this player's data
  static std::string Home();                                  // The folder of whoever plays.
  static std::string UserFolder(const std::string& program);  // The desktop's data folder for a program.
  static void SetData(const std::string& folder);
  static std::optional<std::string> Read(const std::string& file, size_t limit = 64u << 20);
  // The lines of a table in the content, without empty ones and comments (#). Throws if there are none.
  static std::vector<std::string> Rows(const std::string& table);
  static bool Write(const std::string& file, const std::string& bytes);  // The write is atomic.
  static bool Exists(const std::string& file);
  static bool Delete(const std::string& file);
  static std::vector<std::string> List(const std::string& folder);  // names, sorted
};
}  // namespace engine
