#include "platform/photo_gallery.h"

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "engine/storage/files.h"

namespace platform {
namespace {
std::string Variable(const char* name, const std::string& fallback) {
  const char* value = std::getenv(name);
  return value && *value ? value : fallback;
}
}  // namespace

// Desktops name the folder in the user's language, and keep that name in user-dirs.dirs.
std::string PhotoGallery::Folder() {
  const std::string home = engine::Files::Home(), key = "XDG_PICTURES_DIR=\"";
  std::string folder = home + "/Pictures";
  std::ifstream names(Variable("XDG_CONFIG_HOME", home + "/.config") + "/user-dirs.dirs");
  for (std::string line; std::getline(names, line);)
    if (line.starts_with(key)) folder = line.substr(key.size(), line.rfind('"') - key.size());
  if (folder.starts_with("$HOME")) folder.replace(0, 5, home);
  std::error_code error;
  return std::filesystem::absolute(Variable("XDG_PICTURES_DIR", folder), error);
}

std::vector<std::string> PhotoGallery::PicturesIn(const std::string& folder, std::stop_token stop) {
  namespace fs = std::filesystem;
  std::vector<std::pair<fs::file_time_type::duration, std::string>> found;
  std::error_code error, ignored;
  for (fs::recursive_directory_iterator file(folder, fs::directory_options::skip_permission_denied, error);
       !error && file != fs::recursive_directory_iterator() && !stop.stop_requested();
       file.increment(error)) {
    std::string ending = file->path().extension();
    for (char& c : ending) c = char(std::tolower(static_cast<unsigned char>(c)));
    if (file->path().filename().string().starts_with('.'))
      file.disable_recursion_pending();
    else if ((ending == ".png" || ending == ".jpg" || ending == ".jpeg") && file->is_regular_file(ignored))
      found.emplace_back(file->last_write_time(ignored).time_since_epoch(), file->path());
  }
  std::ranges::sort(found, std::greater());
  std::vector<std::string> pictures;
  for (auto& [time, path] : found) pictures.push_back(std::move(path));
  return pictures;
}

void PhotoGallery::Pick(Picked picked) {
  if (showPicker)
    showPicker(std::move(picked));
  else
    picked("there is no picker", {});
}

void PhotoGallery::Save(const std::string& name, const std::string& png,
                        std::function<void(const std::string& error)> saved) {
  std::string file = Folder() + "/" + name + ".png";
  saved(!png.empty() && engine::Files::Write(file, png) ? "" : file + " can't be written");
}
}  // namespace platform
