#include "engine/storage/picture.h"

#include <stb_image.h>
#include <stb_image_write.h>

namespace engine {
std::optional<Picture> Picture::Decode(const std::string& bytes, int largestSide) {
  int width, height, channels;
  auto* data = reinterpret_cast<const unsigned char*>(bytes.data());
  int size = int(std::min<size_t>(bytes.size(), 1u << 30));
  // The size is checked before anything is unpacked: a small file can claim to be a huge picture.
  if (!stbi_info_from_memory(data, size, &width, &height, &channels)) return {};
  if (width < 1 || height < 1 || width > largestSide || height > largestSide) return {};
  auto* pixels = stbi_load_from_memory(data, size, &width, &height, &channels, 4);
  if (!pixels) return {};
  Picture picture{width, height, {pixels, pixels + size_t(width) * height * 4}};
  stbi_image_free(pixels);
  return picture;
}

namespace {
void Add(void* to, void* data, int size) {
  static_cast<std::string*>(to)->append(static_cast<char*>(data), size_t(size));
}
bool IsWhole(const Picture& p) {
  return p.width > 0 && p.height > 0 && p.pixels.size() == size_t(p.width) * p.height * 4;
}
}  // namespace

std::string Picture::EncodePng() const {
  stbi_write_force_png_filter = 1;  // trying all five takes longer and makes larger files
  std::string file;
  if (IsWhole(*this)) stbi_write_png_to_func(Add, &file, width, height, 4, pixels.data(), width * 4);
  return file;
}

std::string Picture::EncodeJpeg(int quality) const {
  std::string file;
  if (IsWhole(*this)) stbi_write_jpg_to_func(Add, &file, width, height, 4, pixels.data(), quality);
  return file;
}
}  // namespace engine
