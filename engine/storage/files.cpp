#include "engine/storage/files.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <sstream>

namespace engine {
namespace fs = std::filesystem;
namespace {
std::string dataFolder;
}

std::string Files::Content(const std::string& path) {
  const char* other = std::getenv("MV2_CONTENT");
  return (fs::path(other ? other : CONTENT_DIR) / path).string();
}
std::string Files::Data(const std::string& path) {
  if (dataFolder.empty()) {
    const char* home = std::getenv("HOME");
    dataFolder = (fs::path(home ? home : "/tmp") / ".local/share/mv2").string();
  }
  return (fs::path(dataFolder) / path).string();
}
void Files::SetData(const std::string& folder) { dataFolder = folder; }

std::optional<std::string> Files::Read(const std::string& file, size_t limit) {
  std::ifstream in(file, std::ios::binary);
  if (!in) return {};
  std::ostringstream all;
  all << in.rdbuf();
  return all.str();
}
bool Files::Write(const std::string& file, const std::string& bytes) {
  std::error_code error;
  fs::create_directories(fs::path(file).parent_path(), error);
  std::ofstream out(file, std::ios::binary);
  out << bytes;
  return bool(out);
}
bool Files::Exists(const std::string& file) {
  std::error_code error;
  return fs::exists(file, error);
}
bool Files::Delete(const std::string& file) {
  std::error_code error;
  return fs::remove(file, error);
}
std::vector<std::string> Files::List(const std::string& folder) {
  std::vector<std::string> names;
  std::error_code error;
  for (auto& entry : fs::directory_iterator(folder, error)) names.push_back(entry.path().filename().string());
  std::sort(names.begin(), names.end());
  return names;
}
}  // namespace engine
