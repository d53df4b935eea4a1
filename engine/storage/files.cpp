#include "engine/storage/files.h"

#include <fcntl.h>
#include <pwd.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstring>
#include <filesystem>
#include <fstream>

#include "engine/core/log.h"
#include "engine/core/strings.h"

namespace engine {
namespace fs = std::filesystem;
namespace {
std::string dataFolder;

// The file is always a new one: in a shared folder, somebody else may have left a link under its name.
bool WriteThrough(const std::string& file, const std::string& bytes) {
  unlink(file.c_str());
  int to = open(file.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_NOFOLLOW | O_CLOEXEC, 0644);
  if (to < 0) return false;
  size_t done = 0;
  while (done < bytes.size()) {
    ssize_t n = write(to, bytes.data() + done, bytes.size() - done);
    if (n < 0 && errno != EINTR) break;
    if (n > 0) done += n;
  }
  bool whole = done == bytes.size() && fsync(to) == 0;
  return close(to) == 0 && whole;
}
}  // namespace

std::string Files::Home() {
  if (const char* home = std::getenv("HOME"); home && *home) return home;
  const passwd* user = getpwuid(getuid());
  return user ? user->pw_dir : "/tmp";
}

std::string Files::UserFolder(const std::string& program) {
  const char* data = std::getenv("XDG_DATA_HOME");
  return (data && *data ? fs::path(data) : fs::path(Home()) / ".local/share") / program;
}

std::string Files::Data(const std::string& path) {
  if (dataFolder.empty()) dataFolder = UserFolder("mv2");
  return (fs::path(dataFolder) / path).string();
}

void Files::SetData(const std::string& folder) { dataFolder = folder; }

std::optional<std::string> Files::Read(const std::string& file, size_t limit) {
  std::error_code error;
  if (!fs::is_regular_file(file, error)) return {};
  std::ifstream in(file, std::ios::binary);
  std::string bytes;
  bytes.resize(std::min<size_t>(fs::file_size(file, error), limit + 1));
  in.read(bytes.data(), std::streamsize(bytes.size()));
  if (error || !in || bytes.size() > limit) {
    Log::ErrorOnce("Files: can't read " + file + (bytes.size() > limit ? ": too large" : ""));
    return {};
  }
  return bytes;
}

std::vector<std::string> Files::Rows(const std::string& table) {
  auto rows = Split(Read(Content(table)).value_or(""), '\n');
  std::erase_if(rows, [](const std::string& row) { return row.empty() || row[0] == '#'; });
  if (rows.empty()) throw std::runtime_error("there is nothing in " + Content(table));
  return rows;
}

// The file is replaced only after the new content has been written completely.
bool Files::Write(const std::string& file, const std::string& bytes) {
  fs::path to(file), part = to.parent_path() / ("." + to.filename().string() + ".part");
  std::error_code error;
  fs::create_directories(to.parent_path(), error);
  if (WriteThrough(part, bytes)) {
    fs::rename(part, to, error);
    if (!error) return true;
  }
  Log::Error("Files: can't write " + file + ": " + (error ? error.message() : std::strerror(errno)));
  fs::remove(part, error);
  return false;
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
  for (auto& entry : fs::directory_iterator(folder, error))
    if (auto name = entry.path().filename().string(); name[0] != '.') names.push_back(name);
  std::sort(names.begin(), names.end());
  return names;
}
}  // namespace engine
