#include <sstream>
#include <string>

#include "engine/storage/files.h"
#include "game/models/wheel.h"

namespace game {
namespace {
// A section (z, y) drawn out across the car, its ends drooping by drop(-1..1). It runs from its front edge
// over its top, and all of it can be seen from its first point.
template <class Drop>
void Across(Shape& shape, const std::vector<Vec2>& section, float half, int material, Drop drop) {
  constexpr int kSteps = 12;
  int n = int(section.size());
  auto place = [&](float u, int k) {
    Vec2 p = section[k % n];
    return Vec3(u * half, p.y - drop(u), p.x);
  };
  auto normal = [&](float u, int k) {
    Vec2 along = section[(k + 1) % n] - section[(k + n - 1) % n];
    float slope = (drop(u + 0.01f) - drop(u - 0.01f)) / (0.02f * half);
    return glm::normalize(Vec3(slope * -along.x, -along.x, along.y));
  };
  for (int i = 0; i < kSteps; ++i) {
    float u = -1 + 2.f * i / kSteps, v = -1 + 2.f * (i + 1) / kSteps;
    for (int k = 0; k < n; ++k)
      shape.Smooth({place(u, k), place(v, k), place(v, k + 1), place(u, k + 1)},
                   {normal(u, k), normal(v, k), normal(v, k + 1), normal(u, k + 1)}, material);
  }
  for (float u : {-1.f, 1.f})
    for (int k = 1; k + 1 < n; ++k)
      shape.Flat({place(u, 0), place(u, k), place(u, k + 1)}, {u, 0, 0}, material);
}

// An aerofoil. Its tilt raises the rear edge, so that it presses the car down. The black flap there parts a
// white wing from a white boot.
template <class Drop>
void Foil(Shape& shape, Vec3 at, float chord, float half, float tilt, int material, Drop drop) {
  std::vector<Vec2> section = {{0.5f, 0.012f},   {0.46f, 0.042f},  {0.36f, 0.068f}, {0.16f, 0.083f},
                               {-0.12f, 0.066f}, {-0.38f, 0.028f}, {-0.5f, 0.012f}, {-0.5f, 0.002f},
                               {-0.1f, 0.006f},  {0.2f, -0.008f},  {0.42f, -0.018f}};
  std::vector<Vec2> flap = {{-0.49f, 0}, {-0.49f, 0.06f}, {-0.52f, 0.06f}, {-0.52f, 0}};
  Vec2 along = Vec2(std::cos(tilt), -std::sin(tilt)) * chord, up(-along.y, along.x);
  for (auto* part : {&section, &flap})
    for (Vec2& p : *part) p = Vec2(at.z, at.y) + along * p.x + up * p.y;
  Across(shape, section, half, material, drop);
  Across(shape, flap, half, MaterialNumber("black"), drop);
}

// A pair of upright plates between two heights; the top leans back.
void Plates(Shape& shape, float x, float low, float high, float back, float front, float lean, int material,
            float half = 0.007f) {
  for (float side : {-1.f, 1.f})
    shape.RoundBox({side * x, (low + high) * 0.5f, (back + front) * 0.5f + lean},
                   {half, (high - low) * 0.5f, (front - back) * 0.5f}, material, {0, 0, -lean}, 2, 1);
}
}  // namespace

const Wing& Wing::Of(int spoiler) {
  static const std::vector<Wing> all = [] {
    std::vector<Wing> wings;
    for (auto& row : engine::Files::Rows("Spoilers/spoilers.txt")) {
      Wing w;
      int n;
      std::istringstream(row) >> n >> w.kind >> w.mass >> w.angle >> w.span >> w.height;
      wings.push_back(w);
    }
    return wings;
  }();
  return all.at(spoiler - 1);
}

Spoiler BuildSpoiler(int number) {
  Wing w = Wing::Of(number);
  if (w.height == 0) w.span = 1.3f, w.height = 0.28f;  // The last ten share a row without a height.
  const int paint = MaterialNumber("paint"), carbon = MaterialNumber("carbon"),
            black = MaterialNumber("black"), chrome = MaterialNumber("chrome");
  float tilt = w.angle * 0.5f * engine::kRadians, half = w.span * 0.5f, h = w.height;
  auto level = [](float) { return 0.f; };
  Shape s, stilts;
  auto stilt = [&](float x, float back, float front, float thickness = 0.014f) {
    for (float side : {-1.f, 1.f})
      stilts.Box({side * x, -0.5f, (back + front) * 0.5f}, {thickness * 0.5f, 0.5f, (front - back) * 0.5f},
                 black);
  };
  auto legs = [&](float x, float high, float back, float front, float lean, int material) {
    Plates(s, x, 0, high, back, front, lean, material);
    stilt(x, back + lean, front + lean);
  };
  auto round = [&](float ends) {  // Boots are, too.
    s.Move([&](Corner& c) { c.at.z += ends * std::pow(c.at.x / half, 2.f); });
  };
  if (w.kind == "lip") {
    float rise = 0.048f + 0.0008f * w.angle;  // It grows out of the boot and ends in an upright edge.
    Across(s,
           {{-0.08f, -0.04f},
            {0.06f, -0.04f},
            {0.06f, 0},
            {0, rise * 0.28f},
            {-0.05f, rise * 0.65f},
            {-0.09f, rise},
            {-0.1f, rise},
            {-0.1f, rise - 0.01f}},
           half, paint, [](float u) { return 0.035f * u * u * u * u; });
    round(0.05f);
    stilt(half * 0.95f, -0.05f, -0.03f);
  } else if (w.kind == "feet") {
    Foil(s, {0, h, 0}, 0.24f, half, tilt, paint, [&](float u) { return 0.02f * u * u; });
    legs(half * 0.62f, h - 0.002f, -0.06f, 0.06f, 0.05f, black);
  } else if (w.kind == "plates") {
    Foil(s, {0, h + 0.06f, -0.03f}, 0.27f, half * 1.08f, tilt, carbon, level);
    Plates(s, half * 1.08f, h - 0.03f, h + 0.12f, -0.19f, 0.13f, 0, paint);
    legs(half * 0.45f, h + 0.06f, -0.04f, 0.06f, 0.08f, black);
  } else if (w.kind == "decks") {
    Foil(s, {0, h, 0}, 0.22f, half, tilt, paint, level);
    Foil(s, {0, h * 0.52f, 0.05f}, 0.18f, half * 0.97f, tilt * 0.6f, paint, level);
    legs(half, h + 0.03f, -0.12f, 0.13f, 0.02f, carbon);
  } else if (w.kind == "hoop") {
    Foil(s, {0, h, 0}, 0.23f, half, tilt, paint,
         [&](float u) { return (h + 0.045f) * std::pow(std::abs(u), 7.f); });
    round(0.12f);
    stilt(half - 0.011f, 0, 0.24f, 0.03f);  // Its ends lean, so that they stand in a socket.
  } else if (w.kind == "swan") {            // It hangs from two arms that reach over its top.
    Foil(s, {0, h, -0.06f}, 0.3f, half * 1.05f, tilt, carbon,
         [](float u) { return -0.03f * std::abs(u * u * u); });
    Plates(s, half * 1.05f, h - 0.05f, h + 0.1f, -0.22f, 0.12f, 0, paint);
    for (float x : {-half * 0.4f, half * 0.4f}) {
      s.Tube({x, 0, 0.14f}, {x, h + 0.07f, 0.09f}, 0.011f, chrome, 6);
      s.Tube({x, h + 0.07f, 0.09f}, {x, h + 0.01f, -0.04f}, 0.011f, chrome, 6);
    }
    stilt(half * 0.4f, 0.128f, 0.152f);
  } else {  // The kind "strip" is a wide wing between tall plates.
    Foil(s, {0, h + 0.02f, -0.05f}, 0.34f, half, tilt * 0.7f, paint, level);
    legs(half, h + 0.1f, -0.26f, 0.2f, 0.06f, paint);
    legs(half * 0.35f, h + 0.02f, -0.03f, 0.03f, 0.06f, chrome);
  }
  return {std::move(s), std::move(stilts)};
}
}  // namespace game
