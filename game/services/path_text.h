#pragma once
#include <filesystem>
#include <string>

#include "engine/storage/files.h"

namespace game {
// A folder as messages show it: highlighted, and with "~" for the home folder.
inline std::string PathText(std::string path) {
  path = std::filesystem::path(path).lexically_normal();
  std::string home = engine::Files::Home();
  if (home.size() > 1 && path.starts_with(home + "/")) path.replace(0, home.size(), "~");
  return "<color=accent>" + path + "</color>";
}
}  // namespace game
