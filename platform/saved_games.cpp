#include "platform/saved_games.h"

#include <algorithm>
#include <chrono>
#include <filesystem>

#include "engine/storage/files.h"
#include "platform/account.h"

namespace platform {
using engine::Files;
namespace {
const std::string kEnding = ".mv2game";
constexpr size_t kLargest = 4 << 20;

std::string File(const std::string& name) { return SavedGames::Folder() + "/" + name + kEnding; }

SavedGames::Coming Answered(const std::string& error = "") {
  auto answer = std::make_shared<SavedGames::Answer>();
  answer->isDone = true;
  answer->error = error;
  return answer;
}
}  // namespace

std::string SavedGames::Folder() { return Account::Folder() + "/" + Account::Name(); }

SavedGames::Coming SavedGames::List() {
  auto answer = Answered();
  auto& names = answer->names;
  names = Files::List(Folder());
  std::erase_if(names, [](auto& name) { return !name.ends_with(kEnding); });
  for (auto& name : names) name.resize(name.size() - kEnding.size());
  std::ranges::stable_sort(names, std::greater(), [](auto& name) {
    std::error_code gone;
    return std::filesystem::last_write_time(File(name), gone);
  });
  return answer;
}

// Opening creates no file, so a write that fails leaves no empty game in the list.
SavedGames::Coming SavedGames::Open(const std::string& name) {
  std::error_code error;
  std::filesystem::create_directories(Folder(), error);
  openGame = error ? "" : name;
  return Answered(error ? error.message() : "");
}

SavedGames::Coming SavedGames::Read(const std::string& name) {
  auto bytes = Files::Read(File(name), kLargest);
  auto answer = Answered(bytes ? "" : "can't be read");
  answer->bytes = bytes.value_or("");
  return answer;
}

SavedGames::Coming SavedGames::Write(const std::string& name, const std::string& bytes) {
  return Answered(Files::Write(File(name), bytes) ? "" : "can't be written");
}

std::time_t SavedGames::SavedAt(const std::string& name) {
  std::error_code gone;
  auto time = std::filesystem::last_write_time(File(name), gone);
  return gone ? 0 : std::chrono::system_clock::to_time_t(std::chrono::file_clock::to_sys(time));
}

SavedGames::Coming SavedGames::Delete(const std::string& name) {
  return Answered(Files::Delete(File(name)) ? "" : "can't be deleted");
}
}  // namespace platform
