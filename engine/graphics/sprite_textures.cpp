#include <functional>
#include <map>

#include "engine/graphics/material.h"

// The small procedural textures of particles and ribbons, such as "Sprites/soft".
namespace engine {
namespace {
constexpr int kSide = 64;

float Noise(Vec2 p, int seed) {
  auto lattice = [&](int x, int y) {
    uint32_t h = uint32_t(x) * 374761393u + uint32_t(y) * 668265263u + uint32_t(seed) * 2246822519u;
    h = (h ^ (h >> 13)) * 1274126177u;
    return float((h ^ (h >> 16)) & 0xffff) / 65535.f;
  };
  int x = int(std::floor(p.x)), y = int(std::floor(p.y));
  float u = SmoothStep(0, 1, p.x - float(x)), v = SmoothStep(0, 1, p.y - float(y));
  return Lerp(Lerp(lattice(x, y), lattice(x + 1, y), u), Lerp(lattice(x, y + 1), lattice(x + 1, y + 1), u),
              v);
}

// Each function takes a position from -1 to 1, y up, and returns an sRGB colour.
using Shape = std::function<Color(Vec2)>;

float Star(Vec2 p, float waist) {  // It has four rays.
  p = glm::abs(p);
  float ray = std::max(1 - std::pow(p.x, 0.5f) - std::pow(p.y, 0.5f) * waist,
                       1 - std::pow(p.y, 0.5f) - std::pow(p.x, 0.5f) * waist);
  return Clamp01(ray);
}

const std::map<std::string, Shape, std::less<>>& Shapes() {
  static const std::map<std::string, Shape, std::less<>> all = {
      {"soft", [](Vec2 p) { return Color(1, 1, 1, std::pow(Clamp01(1 - glm::length(p)), 1.6f)); }},
      {"disc", [](Vec2 p) { return Color(1, 1, 1, SmoothStep(0.98f, 0.88f, glm::length(p))); }},
      {"ring",
       [](Vec2 p) {
         float r = glm::length(p);
         return Color(1, 1, 1, SmoothStep(0.66f, 0.9f, r) * SmoothStep(0.99f, 0.92f, r));
       }},
      {"smoke",
       [](Vec2 p) {
         float puffs = 0.5f * Noise(p * 2.2f + 7.f, 1) + 0.3f * Noise(p * 4.7f + 7.f, 2) +
                       0.2f * Noise(p * 9.f + 9.f, 3);
         float r = glm::length(p) + (puffs - 0.5f) * 0.9f;
         float edge = SmoothStep(1, 0.75f, glm::length(p));
         float shade = 0.78f + 0.22f * Clamp01(0.5f + p.y * 0.5f + (puffs - 0.5f));
         return Color(shade, shade, shade, SmoothStep(0.95f, 0.1f, r) * edge * (0.55f + 0.45f * puffs));
       }},
      {"flame",
       [](Vec2 p) {
         float lick = Noise(p * Vec2(3, 2) + 5.f, 4) - 0.5f;
         float r = glm::length(p * Vec2(1.2f, 1)) + lick * 0.55f, hot = SmoothStep(0.8f, 0.1f, r);
         return Color(1, 0.45f + 0.55f * hot, 0.15f + 0.85f * hot * hot, SmoothStep(0.9f, 0.25f, r));
       }},
      {"spark",
       [](Vec2 p) {
         float core = SmoothStep(1, 0, std::abs(p.x)) * SmoothStep(1, 0.2f, std::abs(p.y));
         return Color(1, 1, 1, core * core);
       }},
      {"star",
       [](Vec2 p) {
         float rays = Star(p, 3.2f), core = std::pow(Clamp01(1 - glm::length(p) * 2.2f), 2.f);
         return Color(1, 1, 1, Clamp01(rays * 1.4f + core));
       }},
      {"medal",
       [](Vec2 p) {  // A five-pointed star.
         float angle = std::atan2(p.x, p.y), sector = 2 * kPi / 5;
         angle = std::abs(std::remainder(angle, sector));
         float edge = 0.42f / (std::cos(angle) * 0.42f / 0.95f + std::sin(angle) * 0.98f);
         return Color(1, 1, 1, SmoothStep(edge + 0.04f, edge - 0.04f, glm::length(p)));
       }},
      {"paper",
       [](Vec2 p) {
         Vec2 q = glm::abs(p);
         return Color(1, 1, 1, SmoothStep(0.98f, 0.9f, std::max(q.x, q.y * 1.5f)));
       }},
      {"coin",
       [](Vec2 p) {
         float r = glm::length(p), rim = SmoothStep(0.74f, 0.8f, r), light = 0.8f + 0.2f * (p.y - p.x);
         light *= 1 - 0.28f * SmoothStep(0.05f, 0, std::abs(r - 0.74f));
         float bar = std::abs(p.x) < 0.12f && std::abs(p.y) < 0.45f ? 0.75f : 1;
         light = Clamp01((light + 0.15f * rim) * bar);
         return Color(light, light, light, SmoothStep(0.98f, 0.9f, r));
       }},
      {"drop",
       [](Vec2 p) {
         return Color(1, 1, 1, SmoothStep(1, 0, std::abs(p.x)) * SmoothStep(1, 0.3f, std::abs(p.y)));
       }},
      {"ribbon", [](Vec2 p) { return Color(1, 1, 1, SmoothStep(1, 0.3f, std::abs(p.x))); }},
      {"skid",
       [](Vec2 p) {  // The tread's edges are darker than its middle.
         float x = std::abs(p.x), grain = 0.7f + 0.3f * Noise(p * Vec2(9, 4) + 12.f, 6);
         return Color(1, 1, 1, SmoothStep(1, 0.85f, x) * (0.65f + 0.35f * SmoothStep(0.3f, 0.8f, x)) * grain);
       }},
  };
  return all;
}

std::shared_ptr<Texture> Make(const std::string& path) {
  auto found = Shapes().find(path.substr(path.rfind('/') + 1));
  if (found == Shapes().end()) return nullptr;
  std::vector<unsigned char> pixels(kSide * kSide * 4);
  for (int y = 0; y < kSide; ++y)
    for (int x = 0; x < kSide; ++x) {
      Color c = found->second({(float(x) + 0.5f) / kSide * 2 - 1, 1 - (float(y) + 0.5f) / kSide * 2});
      float parts[4] = {c.r, c.g, c.b, c.a};
      for (int i = 0; i < 4; ++i)
        pixels[(y * kSide + x) * 4 + i] = (unsigned char)(Clamp01(parts[i]) * 255 + 0.5f);
    }
  auto texture = Texture::FromPixels(kSide, kSide, pixels.data());
  texture->repeat = false;
  return texture;
}

[[maybe_unused]] const int spritesProvided = (Texture::Provide("Sprites/", Make), 0);
}  // namespace
}  // namespace engine
