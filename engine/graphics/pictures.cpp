#include "engine/graphics/pictures.h"

#include <random>
#include <vector>

namespace engine::Pictures {
namespace {
// Smooth random values that repeat after `period`.
struct Field {
  std::vector<float> values;
  Field(unsigned seed) {
    std::mt19937 random(seed);
    for (int i = 0; i < 64 * 64; ++i) values.push_back(float(random() >> 8) / float(1 << 24));
  }
  float At(float x, float y, int period) const {
    x *= float(period), y *= float(period);
    int i = int(x), j = int(y);
    float u = x - float(i), v = y - float(j);
    u = u * u * (3 - 2 * u), v = v * v * (3 - 2 * v);
    auto corner = [&](int a, int b) { return values[((j + b) % period) * 64 + (i + a) % period]; };
    return glm::mix(glm::mix(corner(0, 0), corner(1, 0), u), glm::mix(corner(0, 1), corner(1, 1), u), v);
  }
  float Octaves(float x, float y, int period, int count) const {
    float sum = 0, weight = 0;
    for (float part = 1; count-- && period <= 64; period *= 2, part *= 0.55f) {
      sum += At(x, y, period) * part;
      weight += part;
    }
    return sum / weight;
  }
};

std::shared_ptr<Texture> Make(int side, bool mipmaps, auto&& at) {
  std::vector<unsigned char> pixels(size_t(side) * side * 4);
  for (int y = 0; y < side; ++y)
    for (int x = 0; x < side; ++x) {
      Vec4 c = at((float(x) + 0.5f) / float(side), (float(y) + 0.5f) / float(side));
      for (int i = 0; i < 4; ++i)
        pixels[(size_t(y) * side + x) * 4 + i] = (unsigned char)(Clamp01(c[i]) * 255 + 0.5f);
    }
  return Texture::FromPixels(side, side, pixels.data(), mipmaps);
}
}  // namespace

std::shared_ptr<Texture> Noise() {
  static auto picture = [] {
    std::mt19937 random(7);
    return Make(256, true, [&](float, float) { return Vec4(float(random() >> 24) / 255.f); });
  }();
  return picture;
}

std::shared_ptr<Texture> Grain() {
  static auto picture = [] {
    Field blotches(3), cracks(11), hollows(23);
    std::mt19937 random(5);
    return Make(512, true, [&](float x, float y) {
      float grain = 0.5f + (float(random() >> 8) / float(1 << 24) - 0.5f) * 0.9f;
      float crack = std::abs(cracks.Octaves(x, y, 6, 4) - 0.5f);
      return Vec4(grain, blotches.Octaves(x, y, 4, 5), SmoothStep(0.008f, 0.f, crack),
                  hollows.Octaves(x, y, 5, 4));
    });
  }();
  return picture;
}

std::shared_ptr<Texture> Flare() {
  static auto picture = [] {
    auto texture = Make(64, false, [](float x, float y) {
      float r = glm::length(Vec2(x, y) * 2.f - 1.f), halo = std::max(1 - r, 0.f);
      return Vec4(Vec3(halo * halo * halo * 0.55f + 0.9f * SmoothStep(0.16f, 0.05f, r)), 1);
    });
    texture->repeat = false;
    return texture;
  }();
  return picture;
}
}  // namespace engine::Pictures
