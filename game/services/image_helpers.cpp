/*
 * Blends two pictures pixel by pixel, each pixel being four bytes with alpha last.
 */
#include "game/services/image_helpers.h"

#include <cstdint>
#include <stdexcept>

namespace game {
engine::Picture ImageHelpers::AlphaBlend(const engine::Picture& bottom, const engine::Picture& top) {
  if (bottom.width != top.width || bottom.height != top.height)
    throw std::logic_error("AlphaBlend only works with two equal sized images");
  engine::Picture result = bottom;
  for (size_t i = 0; i < top.pixels.size(); i += 4) {
    const auto* over = &top.pixels[i];
    auto* pixel = &result.pixels[i];
    // A clear top pixel changes nothing. Skipping it also keeps alpha above 0 for the division
    // below.
    if (over[3] == 0) continue;
    float topShare = over[3] / 255.f, bottomShare = pixel[3] / 255.f * (1 - topShare);
    float alpha = topShare + bottomShare;
    for (int c = 0; c < 3; ++c)
      pixel[c] = uint8_t((over[c] * topShare + pixel[c] * bottomShare) / alpha + 0.5f);
    pixel[3] = uint8_t(alpha * 255 + 0.5f);
  }
  return result;
}
}  // namespace game
