#include <algorithm>
#include <cmath>
#include <map>
#include <vector>

#include "engine/graphics/material.h"

// The textures "Screens/...": for the screens and light boards beside a strip, for a car's neon, and for the
// full-screen effects.
namespace game {
namespace {
using engine::Color, engine::SmoothStep, engine::Texture, engine::Vec2;

constexpr Color kUnlit{0.02f, 0.02f, 0.03f}, kLedAmber{1, 0.6f, 0.08f};

Color WavingFlag(Vec2 p, float phase) {
  float wave = std::sin(p.x * 9 - phase * 2 * engine::kPi);
  p.y += wave * 0.06f * p.x;
  if (p.x < 0.08f || p.x > 0.92f || std::abs(p.y - 0.5f) > 0.3f) return kUnlit;
  float light = (int((p.x - 0.08f) / 0.14f) + int((p.y - 0.2f) / 0.15f)) % 2 ? 0.85f + 0.15f * wave : 0.12f;
  return {light, light, light};
}

Color FlagFrames(Vec2 uv) {  // Eight frames, side by side.
  float frame = std::floor(uv.x * 8);
  return WavingFlag({uv.x * 8 - frame, uv.y}, frame / 8);
}

Color Chevron(Vec2 uv) {
  float along = glm::fract(uv.x + std::abs(uv.y - 0.5f) * 0.8f);
  return along < 0.45f && std::abs(uv.y - 0.5f) < 0.4f ? kLedAmber : kUnlit;
}

Color Broadcast(Vec2 uv) {  // The start lights are above and the flag is below.
  if (uv.y >= 0.5f) {
    Color flag = WavingFlag({uv.x, uv.y * 2 - 1}, 0);
    return flag == kUnlit ? Color(0.55f, 0.05f, 0.04f) : flag;
  }
  float lamp = std::floor(uv.x * 4), far = glm::length(Vec2(uv.x * 4 - lamp - 0.5f, (uv.y - 0.25f) * 4.5f));
  // Green is off: a driver beside it waits for the real one.
  return engine::Lerp(lamp < 3 ? kLedAmber : Color(0.01f, 0.09f, 0.03f), Color(0.03f, 0.1f, 0.35f),
                      SmoothStep(0.34f, 0.42f, far));
}

template <int kPercent>
Color Underglow(Vec2 uv) {
  Vec2 p = glm::abs(uv * 2.f - 1.f);
  float light = SmoothStep(1, 0.45f, p.x) * SmoothStep(1, 0.7f, p.y) * kPercent / 100;
  return {0.05f * light, 0.55f * light, light};
}

float FromMiddle(Vec2 uv) { return glm::length(uv * 2.f - 1.f); }
Color Gray(float value) { return {value, value, value}; }

Color DarkEdges(Vec2 uv) { return {0, 0, 0, 0.25f * SmoothStep(0.35f, 1.9f, std::pow(FromMiddle(uv), 2.f))}; }

Color BlueEdges(Vec2 uv) {
  float blue = 0.45f * SmoothStep(0.75f, 1.5f, FromMiddle(uv)),
        alpha = engine::Lerp(DarkEdges(uv).a, 1.f, blue);
  float share = blue / std::max(alpha, 0.001f);
  return {0.05f * share, 0.3f * share, 0.9f * share, alpha};
}

Color RandomLines(Vec2 uv) { return Gray(glm::fract(std::sin(uv.x * 1731 + uv.y * 87) * 4375.85f)); }

Color Drop(Vec2 uv) {  // It is narrower at the top.
  Vec2 p = uv * 2.f - 1.f;
  p.x = std::clamp(p.x * (1.15f - 0.15f * p.y), -1.f, 1.f);
  float highlight = 0.03f + 0.22f * SmoothStep(0.4f, 0, glm::length(p + Vec2(0.3f, 0.4f))) +
                    0.1f * SmoothStep(0.5f, 0.9f, p.y);
  return {p.x / 2 + 0.5f, p.y / 2 + 0.5f, highlight, 0.9f * SmoothStep(1, 0.7f, glm::length(p))};
}

// Drops and mist keep out of the middle, where the cars are.
Color RainMask(Vec2 uv) { return Gray(SmoothStep(0.1f, 0.4f, FromMiddle(uv))); }

Color Condensation(Vec2 uv) {
  float patches = 0.12f * std::sin(uv.x * 17 + 2 * std::sin(uv.y * 11)) * std::sin(uv.y * 13 + uv.x * 5);
  return Gray(SmoothStep(0.7f, 1.35f, FromMiddle(uv) + patches));
}

std::shared_ptr<Texture> MakeScreenTexture(const std::string& path) {
  struct Recipe {
    glm::ivec2 size;
    Color (*paint)(Vec2);
    bool isForLens = false;  // These are neither shrunk nor tiled.
  };
  static const std::map<std::string, Recipe> kPictures = {
      {"Screens/Vignette", {{64, 64}, DarkEdges, true}},
      {"Screens/NitroVignette", {{64, 64}, BlueEdges, true}},
      {"Screens/SpeedLines", {{1024, 8}, RandomLines, true}},
      {"Screens/Drop", {{32, 32}, Drop, true}},
      {"Screens/RainMask", {{16, 16}, RainMask, true}},
      {"Screens/Condensation", {{64, 36}, Condensation, true}},
      {"Screens/Flag", {{512, 64}, FlagFrames}},
      {"Screens/Chevron", {{64, 64}, Chevron}},
      {"Screens/Broadcast", {{128, 144}, Broadcast}},
      {"Screens/Neon0", {{32, 32}, Underglow<45>}},
      {"Screens/Neon1", {{32, 32}, Underglow<90>}},
      {"Screens/Neon2", {{32, 32}, Underglow<65>}},
      {"Screens/Neon3", {{32, 32}, Underglow<100>}}};
  auto found = kPictures.find(path);
  if (found == kPictures.end()) return nullptr;
  auto [size, paint, isForLens] = found->second;
  std::vector<unsigned char> pixels;
  for (int y = 0; y < size.y; ++y)
    for (int x = 0; x < size.x; ++x) {
      Color c = paint((Vec2(x, y) + 0.5f) / Vec2(size));
      for (float part : {c.r, c.g, c.b, c.a}) pixels.push_back((unsigned char)(part * 255));
    }
  auto texture = Texture::FromPixels(size.x, size.y, pixels.data(), !isForLens);
  texture->repeat = !isForLens;
  return texture;
}

[[maybe_unused]] const bool screensProvided = (Texture::Provide("Screens/", MakeScreenTexture), true);
}  // namespace
}  // namespace game
