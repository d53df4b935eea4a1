#include <algorithm>
#include <filesystem>

#include "engine/storage/files.h"

// This is the only file that knows the path of the checkout, so all other objects can be shared between
// checkouts.
namespace engine {
namespace fs = std::filesystem;

std::vector<std::string> Files::ContentFolders() {
  if (const char* named = std::getenv("MV2_CONTENT")) return {named};
  std::error_code error;
  auto beside = fs::read_symlink("/proc/self/exe", error).parent_path();
  return {beside / "content", beside.parent_path() / "share/games/mv2", CHECKOUT "/content"};
}

std::string Files::Content(const std::string& path) {
  if (const char* named = std::getenv("MV2_CONTENT")) return (fs::path(named) / path).string();
  // It is never destroyed, since a scene may still be loading in the background when the program ends.
  static const auto& folder = *new fs::path([] {
    auto folders = ContentFolders();
    auto found = std::ranges::find_if(folders, [](auto& one) { return Exists(one + "/scenes"); });
    return found == folders.end() ? folders.back() : *found;
  }());
  return (folder / path).string();
}
}  // namespace engine
