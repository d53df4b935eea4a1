#include "platform/photo_gallery.h"

#include <algorithm>
#include <cstdlib>

#include "engine/storage/files.h"

namespace platform {
std::string PhotoGallery::Folder() {
  const char* home = std::getenv("HOME");
  return std::string(home ? home : ".") + "/Pictures";
}

void PhotoGallery::Pick(std::function<void(const std::string& file)> picked) {
  auto pictures = engine::Files::List(Folder());
  std::erase_if(pictures, [](const std::string& name) {
    return !name.ends_with(".png") && !name.ends_with(".jpg") && !name.ends_with(".jpeg");
  });
  if (pictures.empty()) return picked("");
  auto next = std::ranges::upper_bound(pictures, last);
  last = next == pictures.end() ? pictures.front() : *next;
  picked(Folder() + "/" + last);
}

void PhotoGallery::Save(const std::string& name, const std::string& png,
                        std::function<void(const std::string& error)> saved) {
  std::string file = Folder() + "/" + name + ".png";
  saved(!png.empty() && engine::Files::Write(file, png) ? "" : file + " can't be written");
}
}  // namespace platform
