#include <algorithm>
#include <charconv>
#include <functional>
#include <future>
#include <sstream>
#include <string>
#include <vector>

#include "engine/core/math.h"
#include "engine/graphics/material.h"
#include "engine/storage/files.h"
#include "game/models/paint_job.h"

// Paint patterns and decals, drawn from the shapes that content/Decals/NAME.txt lists for each number.
//
//   7                       the number; 0 stands in for a picture of the player's own
//   #E8412C line 0,.3 4,.5 .1 .02     a colour (white at first), a shape and its measures
//   cut disc 2,.5 .2                  takes away what is there
//   dots .08 > 1 3                    a pattern; "> a b" lets it grow from x = a to x = b, "^ a b" along y
//
// The height of a decal is 1 and y runs up, x runs from 0 at the tail to 4 at the nose. A hood's is 1 wide
// and 2 high, its nose below.
namespace game {
using engine::Clamp01;
using engine::kPi;
using engine::SmoothStep;
using engine::Texture;
using engine::Vec2;
using engine::Vec3;

namespace {
constexpr int kPixels = 384;  // Along a texture's shorter side.
constexpr float kPixel = 1.f / kPixels;

// A soft edge, two pixels wide: a narrower one would have stairs when it is enlarged.
float Edge(float distance) { return Clamp01(0.5f - 0.5f * distance / kPixel); }

float Random(int x, int y, int seed) {
  uint32_t h = uint32_t(x) * 374761393u + uint32_t(y) * 668265263u + uint32_t(seed) * 2246822519u;
  h = (h ^ (h >> 13)) * 1274126177u;
  return float((h ^ (h >> 16)) & 0xFFFFFF) / float(0xFFFFFF);
}

float Noise(Vec2 p, int seed) {
  int x = int(std::floor(p.x)), y = int(std::floor(p.y));
  Vec2 f = p - Vec2(x, y);
  f = f * f * (3.f - 2.f * f);
  auto along = [&](int row) { return glm::mix(Random(x, y + row, seed), Random(x + 1, y + row, seed), f.x); };
  return glm::mix(along(0), along(1), f.y);
}
float Clouds(Vec2 p, int seed) {
  return 0.55f * Noise(p, seed) + 0.3f * Noise(p * 2.1f, seed + 1) + 0.15f * Noise(p * 4.3f, seed + 2);
}

// Returns the distance to a line that narrows from one width to another; `along` receives the share of its
// length.
float ToLine(Vec2 p, const std::vector<Vec2>& line, float from, float to, float* along = nullptr) {
  float total = 0, passed = 0, nearest = 1e9f;
  for (size_t i = 0; i + 1 < line.size(); ++i) total += glm::length(line[i + 1] - line[i]);
  for (size_t i = 0; i + 1 < line.size(); ++i) {
    Vec2 d = line[i + 1] - line[i];
    float length = std::max(1e-6f, glm::length(d)), t = Clamp01(glm::dot(p - line[i], d) / (length * length));
    float share = (passed + t * length) / total;
    float distance = glm::length(p - line[i] - d * t) - (from + (to - from) * share) * 0.5f;
    if (distance < nearest) {
      nearest = distance;
      if (along) *along = share;
    }
    passed += length;
  }
  return nearest;
}

float ToPolygon(Vec2 p, const std::vector<Vec2>& points) {
  float nearest = 1e9f;
  bool inside = false;
  for (size_t i = 0, j = points.size() - 1; i < points.size(); j = i++) {
    Vec2 a = points[i], d = points[j] - a, w = p - a;
    Vec2 away = w - d * Clamp01(glm::dot(w, d) / glm::dot(d, d));
    nearest = std::min(nearest, glm::dot(away, away));
    if ((a.y > p.y) != (points[j].y > p.y) && p.x < d.x * w.y / d.y + a.x) inside = !inside;
  }
  return inside ? -std::sqrt(nearest) : std::sqrt(nearest);
}

std::vector<Vec2> Curved(const std::vector<Vec2>& points, bool closed) {
  std::vector<Vec2> curve;
  int n = int(points.size()), spans = closed ? n : n - 1;
  auto at = [&](int i) { return points[closed ? (i + n) % n : std::clamp(i, 0, n - 1)]; };
  for (int i = 0; i < spans; ++i)
    for (int k = 0; k < 6; ++k) {
      Vec2 a = at(i - 1), b = at(i), c = at(i + 1), d = at(i + 2);
      float t = k / 6.f;
      curve.push_back(b + 0.5f * t *
                              (c - a + t * (2.f * a - 5.f * b + 4.f * c - d + t * (3.f * (b - c) + d - a))));
    }
  if (!closed) curve.push_back(points.back());
  return curve;
}

// Racing digits as strokes in a box 0.6 wide and 1 high.
const std::vector<Vec2>& Digit(char digit) {
  static const std::vector<Vec2> kStrokes[10] = {
      {{0.1f, 0},
       {0.5f, 0},
       {0.6f, 0.1f},
       {0.6f, 0.9f},
       {0.5f, 1},
       {0.1f, 1},
       {0, 0.9f},
       {0, 0.1f},
       {0.1f, 0}},
      {{0.12f, 0.82f}, {0.34f, 1}, {0.34f, 0}},
      {{0, 0.85f}, {0.1f, 1}, {0.5f, 1}, {0.6f, 0.88f}, {0.6f, 0.62f}, {0, 0.12f}, {0, 0}, {0.6f, 0}},
      {{0, 1},
       {0.6f, 1},
       {0.28f, 0.58f},
       {0.5f, 0.58f},
       {0.6f, 0.46f},
       {0.6f, 0.12f},
       {0.5f, 0},
       {0.1f, 0},
       {0, 0.12f}},
      {{0.46f, 0}, {0.46f, 1}, {0, 0.3f}, {0.62f, 0.3f}},
      {{0.58f, 1},
       {0.04f, 1},
       {0.02f, 0.56f},
       {0.48f, 0.6f},
       {0.6f, 0.48f},
       {0.6f, 0.12f},
       {0.48f, 0},
       {0, 0}},
      {{0.55f, 1},
       {0.14f, 1},
       {0, 0.84f},
       {0, 0.1f},
       {0.1f, 0},
       {0.5f, 0},
       {0.6f, 0.1f},
       {0.6f, 0.46f},
       {0.5f, 0.56f},
       {0, 0.56f}},
      {{0, 1}, {0.6f, 1}, {0.2f, 0}},
      {{0.1f, 0},
       {0.5f, 0},
       {0.6f, 0.1f},
       {0.6f, 0.44f},
       {0.5f, 0.54f},
       {0.1f, 0.54f},
       {0.02f, 0.64f},
       {0.02f, 0.9f},
       {0.12f, 1},
       {0.48f, 1},
       {0.58f, 0.9f},
       {0.58f, 0.64f},
       {0.5f, 0.54f},
       {0.1f, 0.54f},
       {0, 0.44f},
       {0, 0.1f},
       {0.1f, 0}},
      {{0.05f, 0},
       {0.46f, 0},
       {0.6f, 0.16f},
       {0.6f, 0.9f},
       {0.5f, 1},
       {0.1f, 1},
       {0, 0.9f},
       {0, 0.54f},
       {0.1f, 0.44f},
       {0.6f, 0.44f}}};
  return kStrokes[digit - '0'];
}

struct Shape2D {
  Vec3 color{1};
  bool cut = false;
  // Returns how much of a point the shape covers. `grown` runs from 0 to 1 as "> a b" or "^ a b" says.
  std::function<float(Vec2 p, float grown, bool mirrored)> covers;
  Vec2 growX{0, 0}, growY{0, 0};

  float At(Vec2 p, bool mirrored) const {
    float grown = 1;
    if (growX.x != growX.y) grown *= SmoothStep(growX.x, growX.y, p.x);
    if (growY.x != growY.y) grown *= SmoothStep(growY.x, growY.y, p.y);
    return grown > 0 ? covers(p, grown, mirrored) : 0;
  }
};

Vec2 Turned(Vec2 p, float degrees) {
  float a = degrees * engine::kRadians;
  return {p.x * std::cos(a) + p.y * std::sin(a), p.y * std::cos(a) - p.x * std::sin(a)};
}

std::function<float(Vec2, float, bool)> Covering(const std::string& kind, const std::vector<Vec2>& at,
                                                 const std::vector<float>& n, const std::string& word) {
  auto number = [n](size_t i, float missing) { return i < n.size() ? n[i] : missing; };
  float a = number(0, 0.1f), b = number(1, a), c = number(2, 0);
  int seed = int(number(n.empty() ? 0 : n.size() - 1, 0));
  if (kind == "fill") return [](Vec2, float grown, bool) { return grown; };
  if (kind == "line" || kind == "curve") {
    auto line = kind == "curve" ? Curved(at, false) : at;
    return [=](Vec2 p, float, bool) { return Edge(ToLine(p, line, a, b)); };
  }
  if (kind == "brush")  // a stroke of a coarse brush
    return [=, line = Curved(at, false)](Vec2 p, float, bool) {
      float along = 0, d = ToLine(p, line, a, b, &along);
      float rough = Noise({along * 9, d * 60}, seed) * 0.55f + Noise({along * 40, d * 90}, seed + 1) * 0.2f;
      return Edge(d + 0.05f * Noise({along * 26, 0.5f}, seed + 2)) *
             SmoothStep(0.02f, 0.1f, 1.15f - along * 0.55f - rough);
    };
  if (kind == "poly") return [=](Vec2 p, float, bool) { return Edge(ToPolygon(p, at)); };
  if (kind == "blob")
    return [=, ring = Curved(at, true)](Vec2 p, float, bool) { return Edge(ToPolygon(p, ring)); };
  if (kind == "disc") return [=](Vec2 p, float, bool) { return Edge(glm::length(p - at[0]) - a); };
  if (kind == "ring")
    return [=](Vec2 p, float, bool) { return Edge(std::abs(glm::length(p - at[0]) - a) - b * 0.5f); };
  if (kind == "box")  // middle, half size; corner radius
    return [=](Vec2 p, float, bool) {
      Vec2 q = glm::abs(p - at[0]) - at[1] + (n.empty() ? 0 : a);
      return Edge(glm::length(glm::max(q, 0.f)) + std::min(std::max(q.x, q.y), 0.f) - (n.empty() ? 0 : a));
    };
  if (kind == "star") {  // radius, points, inner radius
    std::vector<Vec2> points;
    for (int i = 0, count = int(b) * 2; i < count; ++i)
      points.push_back(at[0] + (i % 2 ? (c ? c : a * 0.42f) : a) *
                                   Vec2(std::sin(i * 2 * kPi / count), std::cos(i * 2 * kPi / count)));
    return [=](Vec2 p, float, bool) { return Edge(ToPolygon(p, points)); };
  }
  if (kind == "number")  // height, weight
    return [=](Vec2 p, float, bool mirrored) {
      Vec2 q = (p - at[0]) / a;
      if (mirrored) q.x = -q.x;
      q.x -= q.y * 0.22f;
      float weight = n.size() > 1 ? b : 0.19f, nearest = 1e9f, x = -0.4f * float(word.size()) + 0.1f;
      for (char digit : word) {
        nearest = std::min(nearest, ToLine(q - Vec2(x, -0.5f), Digit(digit), weight, weight));
        x += 0.8f;
      }
      return Edge(nearest * a);
    };
  if (kind == "tongue")  // of a flame: starts at a place, runs left; length, width, sway
    return [=](Vec2 p, float, bool) {
      float t = (at[0].x - p.x) / a;
      if (t < -0.05f || t > 1) return 0.f;
      float middle = at[0].y + number(2, 0.1f) * std::sin(t * 4.2f) * t;
      float half =
          b * 0.5f * std::pow(std::max(0.f, 1 - t), 0.8f) * (0.75f + 0.5f * std::sin(0.4f + t * 5.5f));
      return Edge(std::abs(p.y - middle) - half);
    };
  // These patterns fill the whole texture.
  if (kind == "stripes")  // period, share, angle
    return [=](Vec2 p, float grown, bool) {
      float t = Turned(p, c).x / a;
      return Edge((std::abs(t - std::floor(t) - 0.5f) - 0.5f * b * grown) * a);
    };
  if (kind == "chequer")
    return [=](Vec2 p, float grown, bool) {
      Vec2 q = Turned(p, n.size() > 1 ? b : 0) / a, cell = glm::floor(q), f = glm::abs(q - cell - 0.5f);
      if (int(cell.x + cell.y) & 1) return 0.f;
      return Edge((std::max(f.x, f.y) - 0.5f * grown) * a);
    };
  if (kind == "dots")
    return [=](Vec2 p, float grown, bool) {
      Vec2 q = Turned(p, 45) / a, f = q - glm::floor(q) - 0.5f;
      return Edge((glm::length(f) - 0.62f * grown) * a);
    };
  if (kind == "hex")  // size, width of the lines; without it filled cells that grow
    return [=](Vec2 p, float grown, bool) {
      Vec2 step(1, 1.7320508f), q = p / a;
      auto from = [&](Vec2 offset) { return q - step * (glm::floor((q - offset) / step) + 0.5f) - offset; };
      Vec2 u = from({0, 0}), v = from(step * 0.5f), w = glm::abs(glm::dot(u, u) < glm::dot(v, v) ? u : v);
      float inside = 0.5f - std::max(w.x, w.x * 0.5f + w.y * 0.8660254f);
      return n.size() > 1 ? Edge((inside - b * 0.5f * grown) * a)
                          : Edge((0.5f - 0.5f * grown - inside + 0.03f) * a);
    };
  if (kind == "scales")  // size, width of the lines
    return [=](Vec2 p, float grown, bool) {
      Vec2 q = p / a;
      float nearest = 1e9f;
      for (int row = int(std::floor(q.y * 2)); row <= int(std::floor(q.y * 2)) + 1; ++row) {
        float x = q.x + (row & 1 ? 0.5f : 0);
        Vec2 d(x - std::floor(x) - 0.5f, q.y - row * 0.5f);
        if (d.y <= 0 || row == int(std::floor(q.y * 2)))
          nearest = std::min(nearest, std::abs(glm::length(d) - 0.5f));
      }
      return Edge((nearest - 0.5f * b * grown) * a);
    };
  if (kind == "zebra")  // period, share, seed
    return [=](Vec2 p, float grown, bool) {
      Vec2 q = p / a;
      float v = std::sin(
          2 * kPi *
          (q.x * 0.5f + 1.6f * Noise(q * Vec2(0.35f, 0.3f), seed) + 0.5f * Noise(q * 0.9f, seed + 1)));
      return Clamp01(0.5f + (v - 1 + 2 * b * grown) * a / kPixel * 0.12f);
    };
  if (kind == "camo")  // size, share, seed
    return [=](Vec2 p, float grown, bool) {
      return Clamp01(0.5f + (Clouds(p / a, seed) - 0.78f + 0.56f * b * grown) * a / kPixel * 0.5f);
    };
  if (kind == "pixels")  // size, share, seed
    return [=](Vec2 p, float grown, bool) {
      Vec2 cell = glm::floor(p / a);
      float v = 0.6f * Noise(cell * 0.35f, seed) + 0.4f * Random(int(cell.x), int(cell.y), seed + 1);
      return v < b * grown ? 1.f : 0.f;
    };
  if (kind == "contours")  // distance of the hills, number of lines, seed
    return [=](Vec2 p, float, bool) {
      auto height = [&](Vec2 at) {
        return (Noise(at / a, seed) * 0.75f + Noise(at / a * 2.3f, seed + 1) * 0.25f) * b;
      };
      float h = height(p),
            slope = glm::length(Vec2(height(p + Vec2(kPixel, 0)) - h, height(p + Vec2(0, kPixel)) - h));
      float away = std::abs(h - std::floor(h) - 0.5f) / std::max(slope, 1e-5f) * kPixel;
      return Edge(away - 0.007f);
    };
  if (kind == "shards")  // size, share, seed: splinters of a broken pane
    return [=](Vec2 p, float grown, bool) {
      Vec2 q = p / a * Vec2(0.45f, 1), cell = glm::floor(q);
      float nearest = 1e9f, second = 1e9f, mine = 0;
      for (int y = -1; y <= 1; ++y)
        for (int x = -1; x <= 1; ++x) {
          int cx = int(cell.x) + x, cy = int(cell.y) + y;
          Vec2 d = q - Vec2(cx + Random(cx, cy, seed), cy + Random(cx, cy, seed + 1));
          float away = std::abs(d.x) + std::abs(d.y) + 0.7f * std::abs(d.x - d.y);
          if (away < nearest)
            second = nearest, nearest = away, mine = Random(cx, cy, seed + 2);
          else
            second = std::min(second, away);
        }
      return mine < b * grown ? Edge((0.05f - (second - nearest)) * a * 0.5f) : 0.f;
    };
  if (kind == "dashes")  // height, share, seed: streaks of speed
    return [=](Vec2 p, float grown, bool) {
      int row = int(std::floor(p.y / a));
      float length = 0.35f + 0.9f * Random(row, 0, seed), x = p.x / length + Random(row, 1, seed) * 9;
      int cell = int(std::floor(x));
      Vec2 half(0.5f * length * (0.3f + 0.6f * Random(row, cell, seed + 1)), a * 0.28f);
      if (Random(row, cell, seed + 2) > b * grown) return 0.f;
      Vec2 q = glm::abs(Vec2((x - cell - 0.5f) * length, p.y - (row + 0.5f) * a)) - half + half.y;
      return Edge(glm::length(glm::max(q, 0.f)) + std::min(std::max(q.x, q.y), 0.f) - half.y);
    };
  if (kind == "drops")  // size, share, seed
    return [=](Vec2 p, float grown, bool) {
      Vec2 cell = glm::floor(p / a);
      float nearest = 1e9f;
      for (int y = -1; y <= 1; ++y)
        for (int x = -1; x <= 1; ++x) {
          int cx = int(cell.x) + x, cy = int(cell.y) + y;
          if (Random(cx, cy, seed) > b * grown) continue;
          Vec2 middle =
              (Vec2(cx, cy) + 0.2f + 0.6f * Vec2(Random(cx, cy, seed + 1), Random(cx, cy, seed + 2))) * a;
          nearest = std::min(nearest, glm::length(p - middle) -
                                          a * (0.08f + 0.5f * std::pow(Random(cx, cy, seed + 3), 3.f)));
        }
      return Edge(nearest);
    };
  if (kind == "marble")  // size, seed: soft veins
    return [=](Vec2 p, float grown, bool) {
      float v = std::abs(
          Clouds(p / a + 1.5f * Vec2(Clouds(p / a * 1.7f, seed + 5), Clouds(p / a * 1.7f, seed + 9)), seed) -
          0.5f);
      return grown * (1 - SmoothStep(0, 0.16f, v));
    };
  if (kind == "clouds")  // size, seed: softly mixed
    return [=](Vec2 p, float grown, bool) { return grown * SmoothStep(0.3f, 0.7f, Clouds(p / a, seed)); };
  return [](Vec2, float, bool) { return 0.f; };
}

Shape2D ReadShape(const std::string& line) {
  Shape2D shape;
  std::istringstream in(line);
  std::string word, kind, digits;
  std::vector<Vec2> at;
  std::vector<float> numbers;
  while (in >> word) {
    if (word[0] == '#') {
      int rgb = std::stoi(word.substr(1), nullptr, 16);
      shape.color = Vec3((rgb >> 16) & 255, (rgb >> 8) & 255, rgb & 255) / 255.f;
    } else if (word == "cut") {
      shape.cut = true;
    } else if (word == ">" || word == "^") {
      Vec2& grow = word == ">" ? shape.growX : shape.growY;
      in >> grow.x >> grow.y;
    } else if (kind.empty()) {
      kind = word;
    } else if (size_t comma = word.find(','); comma != std::string::npos) {
      at.push_back({std::strtof(word.c_str(), nullptr), std::strtof(word.c_str() + comma + 1, nullptr)});
    } else if (kind == "number" && digits.empty()) {
      digits = word;
    } else {
      numbers.push_back(std::strtof(word.c_str(), nullptr));
    }
  }
  shape.covers = Covering(kind, at, numbers, digits);
  return shape;
}

// Reads the shapes that a file lists under one number.
std::vector<Shape2D> ShapesOf(const std::string& file, int number) {
  std::vector<Shape2D> shapes;
  std::istringstream in(engine::Files::Read(engine::Files::Content("Decals/" + file + ".txt")).value_or(""));
  bool mine = false;
  for (std::string line; std::getline(in, line);) {
    if (line.empty() || line.starts_with("//")) continue;
    if (std::all_of(line.begin(), line.end(), [](char c) { return std::isdigit(c); }))
      mine = std::stoi(line) == number;
    else if (mine)
      shapes.push_back(ReadShape(line));
  }
  return shapes;
}

// "Decals/Hood/Hood7" is number 7 of Hood.txt.
std::shared_ptr<Texture> MakeDecal(const std::string& path) {
  size_t slash = path.rfind('/');
  std::string name = path.substr(slash + 1), file = path.substr(7, slash - 7);
  int number = 0;
  if (!name.starts_with(file)) return nullptr;
  auto [end, error] = std::from_chars(name.data() + file.size(), name.data() + name.size(), number);
  if (error != std::errc() || end != name.data() + name.size()) return nullptr;
  auto shapes = ShapesOf(file, number);
  if (shapes.empty()) return nullptr;

  // A hood decal reads from in front of the car. A side decal has two halves: the right side, then the left
  // side, which is its mirror image except for the digits.
  bool hood = file == "Hood", sides = file == "Side";
  int width = kPixels * (hood ? 1 : sides ? 8 : 4), height = kPixels * (hood ? 2 : 1);
  using Pixel = glm::u8vec4;
  std::vector<Pixel> pixels(size_t(width) * height);
  auto at = [&](int x, int y) -> Pixel& { return pixels[size_t(y) * width + x]; };
  auto draw = [&](int x, int y) {
    Vec2 p(x + 0.5f, height - y - 0.5f);
    p *= kPixel;
    bool mirrored = sides && p.x > 4;
    if (hood) p = Vec2(1, 2) - p;
    if (mirrored) p.x = 8 - p.x;
    Vec3 color(1);
    float alpha = 0;
    for (auto& shape : shapes) {
      float c = shape.At(p, mirrored);
      if (c <= 0) continue;
      if (shape.cut) {
        alpha *= 1 - c;
      } else {
        float sum = c + alpha * (1 - c);
        color = (shape.color * c + color * (alpha * (1 - c))) / sum;
        alpha = sum;
      }
    }
    // Premultiplied, or transparent pixels would bleed into its edges.
    at(x, y) = Pixel(glm::vec4(color * alpha, alpha) * 255.f + 0.5f);
  };
  // Only edges need all of their pixels drawn. Elsewhere every other one in every other row will do.
  auto fill = [&](int x, int y) {
    int right = std::min(x + 2, width - 2), below = std::min(y + 2, height - 2);
    glm::ivec4 a = at(x, y), b = at(right, y), c = at(x, below), d = at(right, below);
    auto range = glm::max(glm::max(a, b), glm::max(c, d)) - glm::min(glm::min(a, b), glm::min(c, d));
    if (glm::any(glm::greaterThan(range, glm::ivec4(8)))) {
      draw(x + 1, y), draw(x, y + 1), draw(x + 1, y + 1);
    } else {
      at(x + 1, y) = (a + b) / 2, at(x, y + 1) = (a + c) / 2, at(x + 1, y + 1) = (a + b + c + d) / 4;
    }
  };
  auto everySecond = [&](auto& step) {
    std::vector<std::future<void>> work;
    for (int first = 0; first < 16; first += 2)
      work.push_back(std::async(std::launch::async, [&, first] {
        for (int y = first; y < height; y += 16)
          for (int x = 0; x < width; x += 2) step(x, y);
      }));
    for (auto& w : work) w.get();
  };
  everySecond(draw);
  everySecond(fill);
  auto texture = Texture::FromPixels(width, height, &pixels[0].x);
  // A decal that reaches one edge of its picture would show as a thin line at the opposite one.
  texture->repeat = !hood && !sides && file != "Complete";
  return texture;
}

const bool decalsProvided = [] {
  for (const char* prefix :
       {"Decals/CarPaint/", "Decals/Complete/", "Decals/Hood/", "Decals/Side/", "Decals/Ticker/"})
    Texture::Provide(prefix, MakeDecal);
  return true;
}();
}  // namespace

std::vector<engine::Color> PaintJob::ColorsOf(const std::string& kind, int number) {
  std::vector<engine::Color> colors;
  for (auto& shape : ShapesOf(kind, number))
    if (!shape.cut) colors.push_back({shape.color.r, shape.color.g, shape.color.b});
  return colors;
}
}  // namespace game
