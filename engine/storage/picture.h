#pragma once
#include <optional>
#include <string>
#include <vector>

namespace engine {
// 8-bit RGBA, rows from the top.
struct Picture {
  int width = 0, height = 0;
  std::vector<unsigned char> pixels;
  static constexpr int kLargestSide = 16384;
  // PNG or JPEG, the latter turned upright as its EXIF mark says. A JPEG shrinks while it is decoded, which
  // is much faster, as long as both sides keep `neededSide` pixels.
  static std::optional<Picture> Decode(const std::string& bytes, int neededSide = kLargestSide,
                                       int largestSide = kLargestSide);
  std::string EncodePng() const;
  std::string EncodeJpeg(int quality = 88) const;
};
}  // namespace engine
