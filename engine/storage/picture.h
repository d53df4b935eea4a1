#pragma once
#include <optional>
#include <string>
#include <vector>

namespace engine {
// 8-bit RGBA, rows from the top.
struct Picture {
  int width = 0, height = 0;
  std::vector<unsigned char> pixels;
  static std::optional<Picture> Decode(const std::string& bytes, int largestSide = 4096);  // PNG or JPEG
  std::string EncodePng() const;
  std::string EncodeJpeg(int quality = 88) const;
};
}  // namespace engine
