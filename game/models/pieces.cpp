#include "game/models/pieces.h"

#include <pugixml.hpp>

#include "engine/core/behaviour.h"
#include "engine/core/log.h"
#include "engine/scene/templates.h"
#include "game/models/piece.h"

namespace game {
using namespace engine;

// Most people wear something dark or pale; the others give a crowd its colours.
Color Shirt(Scenery& s) {
  static constexpr Color kShirts[] = {
      {0.035f, 0.036f, 0.042f}, {0.06f, 0.065f, 0.08f}, {0.03f, 0.045f, 0.10f}, {0.30f, 0.29f, 0.27f},
      {0.42f, 0.41f, 0.39f},    {0.17f, 0.18f, 0.19f},  {0.05f, 0.09f, 0.20f},  {0.30f, 0.045f, 0.035f},
      {0.20f, 0.035f, 0.04f},   {0.34f, 0.21f, 0.05f},  {0.07f, 0.13f, 0.08f},  {0.09f, 0.18f, 0.25f},
      {0.22f, 0.15f, 0.10f},    {0.40f, 0.10f, 0.03f}};
  Color c = kShirts[s.Pick(std::size(kShirts))];
  float light = s.Random(0.7f, 1.25f);
  return {c.r * light, c.g * light, c.b * light};
}

namespace {
// Guard wall, 12 m a piece, with a painted panel and sometimes a name on it.
void Wall(const Piece& p) {
  Scenery& s = p.s;
  constexpr float kLength = 11.95f;
  s.Paint("wall", p("color", kConcrete), 0.55f);
  const Vec2 profile[] = {{0, 0}, {0, 0.08f}, {0.14f, 0.26f}, {0.18f, 0.86f}, {0.42f, 0.86f}, {0.46f, 0}};
  for (int i = 0; i < 5; ++i) {
    Vec2 a = profile[i], b = profile[i + 1];
    float low = i < 3 ? Lerp(0.55f, 1.f, a.y) : 1, high = i < 3 ? Lerp(0.55f, 1.f, b.y) : i == 4 ? 0.5f : 1;
    s.Quad({a.x, a.y, kLength}, {b.x, b.y, kLength}, {b.x, b.y, 0}, {a.x, a.y, 0}, low, high);
  }
  for (float z : {0.f, kLength}) {
    Vec3 a(0, 0, z), b(0.18f, 0.86f, z), c(0.42f, 0.86f, z), d(0.46f, 0, z);
    z > 0 ? s.Quad(d, c, b, a, 0.5f) : s.Quad(a, b, c, d, 0.5f);
  }
  Color panel = Value(p.InTurn("panels", "0.62 0.62 0.60")).As<Color>();
  s.Paint("panel", panel);
  auto face = [](float y, float in) { return 0.14f + 0.04f * (y - 0.26f) / 0.6f - in; };
  s.Quad({face(0.32f, 0.006f), 0.32f, kLength - 0.3f}, {face(0.80f, 0.006f), 0.80f, kLength - 0.3f},
         {face(0.80f, 0.006f), 0.80f, 0.3f}, {face(0.32f, 0.006f), 0.32f, 0.3f}, 0.8f);
  std::string text = p.InTurn("texts");
  if (p.isNear && !text.empty()) {
    bool isLight = panel.r + panel.g + panel.b > 1;
    s.Tint(isLight ? Color(0.02f, 0.03f, 0.06f) : Color(0.8f, 0.8f, 0.78f));
    float width = Scenery::Width(text, 0.30f);
    s.Write(text, {face(0.41f, 0.012f), 0.41f, kLength / 2 + width / 2}, -kAlong, kUp, 0.30f);
  }
  if (Color neon = p("neon", kDark); neon != kDark) {
    s.Paint("lightbar", neon);
    s.Box({0.2f, 0.86f, 0}, {0.28f, 0.93f, kLength});
  }
}

// Rows of seats with people, stairs between the blocks, and a roof if it has one.
void Stand(const Piece& p) {
  Scenery& s = p.s;
  float length = p("length", 60), full = p("full", 0.86f), front = 1.75f;
  int rows = int(p("rows", 10));
  constexpr float kDepth = 0.85f, kRise = 0.46f;
  float depth = float(rows) * kDepth, top = front + float(rows) * kRise;
  bool roofed = p("roof", 0.f) > 0;
  Color concrete(0.30f, 0.31f, 0.33f);
  float shadow = roofed ? 0.75f : 1;

  s.Paint("wall", p("front", Color(0.16f, 0.17f, 0.19f)));
  s.Quad({0, 0, length}, {0, front, length}, {0, front, 0}, {0, 0, 0}, 0.5f);
  std::string text = p.InTurn("text");
  if (!text.empty()) {
    s.Tint({0.75f, 0.75f, 0.72f});
    float width = Scenery::Width(text, 0.55f);
    for (float z = length / 8; z < length; z += length / 4)
      s.Write(text, {-0.02f, 1.0f, z + width / 2}, -kAlong, kUp, 0.55f);
  }
  s.Paint("wall", concrete);
  for (int r = 0; r < rows; ++r) {
    float x = float(r) * kDepth, y = front + float(r) * kRise;
    s.Quad({x, y, length}, {x + kDepth, y, length}, {x + kDepth, y, 0}, {x, y, 0}, 0.8f * shadow,
           0.45f * shadow);
    s.Quad({x + kDepth, y, length}, {x + kDepth, y + kRise, length}, {x + kDepth, y + kRise, 0},
           {x + kDepth, y, 0}, 0.45f * shadow, 0.8f * shadow);
  }
  for (float z : {0.f, length}) {
    Vec3 a(0, 0, z), b(0, front, z), c(depth, top, z), d(depth, 0, z);
    z > 0 ? s.Quad(d, c, b, a, 0.5f) : s.Quad(a, b, c, d, 0.5f);
  }
  s.Quad({depth, 0, 0}, {depth, top, 0}, {depth, top, length}, {depth, 0, length}, 0.5f);

  s.Paint("wire", {0.45f, 0.46f, 0.48f});
  s.Box({0.02f, front + 0.9f, 0}, {0.07f, front + 0.95f, length});
  for (float z = 0.05f; z < length; z += 3) s.Box({0.02f, front, z}, {0.06f, front + 0.9f, z + 0.05f});

  const float aisle = 12;
  for (int r = 0; r < rows; ++r)
    for (float z = 0.4f; z < length - 0.3f; z += 0.62f) {
      if (std::fmod(z, aisle) < 1.3f || s.Random(0, 1) > full) continue;
      float height = s.Random(0.92f, 1.12f), forward = s.Random(0.3f, 0.5f);
      if (s.Random(0, 1) < 0.07f) height += 0.42f;  // This one is standing.
      s.Person({float(r) * kDepth + forward, front + float(r) * kRise + 0.02f, z + s.Random(-0.1f, 0.1f)},
               height, Shirt(s), shadow);
    }

  if (!roofed) return;
  float y = top + 3.2f, back = depth + 1, rise = 0.9f;
  s.Paint("building", {0.22f, 0.23f, 0.25f}, 1);
  s.Quad({-0.5f, y + rise, -1}, {-0.5f, y + rise, length + 1}, {back, y, length + 1}, {back, y, -1}, 0.8f,
         0.5f);
  s.Quad({-0.5f, y + rise + 0.3f, length + 1}, {-0.5f, y + rise + 0.3f, -1}, {back, y + 0.3f, -1},
         {back, y + 0.3f, length + 1});
  for (float z : {-1.f, length + 1}) s.Box({-0.5f, y + 0.15f, z - 0.05f}, {back, y + 0.45f, z + 0.05f});
  s.Paint(p("glow", 0.f) > 0 ? "lightbar" : "panel", p("edge", Color(0.62f, 0.63f, 0.65f)));
  s.Box({-0.62f, y + rise - 0.12f, -1}, {-0.5f, y + rise + 0.38f, length + 1});
  s.Paint("steel", kSteel);
  for (float z = 0; z <= length + 0.1f; z += length / 4) {
    s.Box({depth, 0, z - 0.15f}, {depth + 0.3f, y + 0.2f, z + 0.15f});
    s.Beam({-0.4f, y + rise - 0.14f, z}, {depth + 0.2f, y - 0.1f, z}, 0.2f);
    s.Beam({depth * 0.55f, y + rise * 0.45f - 0.2f, z}, {depth + 0.15f, top + 1, z}, 0.12f);
  }
}

// People who stand about, alone or in groups, side by side.
void People(const Piece& p) {
  int count = 1 + p.s.Pick(int(p("group", 3)));
  for (int i = 0; i < count; ++i)
    p.s.Person({p.s.Random(-0.2f, 0.2f), 0, 0.7f * float(i) + p.s.Random(-0.05f, 0.05f)},
               p.s.Random(1.58f, 1.9f), Shirt(p.s));
}

void Mast(const Piece& p) {
  Scenery& s = p.s;
  float height = p("height", 15), glow = p("glow", 1);
  Color light = p("light", Color(1, 0.94f, 0.84f));
  s.Paint("steel", {0.25f, 0.25f, 0.26f});
  s.Post(Vec3(0), {0, height + 0.2f, 0}, 0.16f, 0.09f, 7);
  s.Box({-0.3f, 0, -0.3f}, {0.3f, 0.35f, 0.3f});
  s.Paint("steel", {0.10f, 0.10f, 0.11f});
  s.Box({-1.15f, height, -0.03f}, {1.15f, height + 0.9f, 0.03f});
  s.Paint("floodlight", light);
  for (int i = 0; i < 8; ++i) {  // They stand out so far that their depth differs from the frame's at 300 m.
    float x = -0.84f + 0.56f * float(i % 4), y = height + 0.25f + 0.42f * float(i / 4);
    s.Box({x - 0.21f, y - 0.16f, -0.15f}, {x + 0.21f, y + 0.16f, 0.15f});
  }
  if (glow > 0) s.Glow({0, height + 0.45f, -0.3f}, light, p("halo", 4.2f), glow);
}

// A low arch of light over the lane.
void LightBar(const Piece& p) {
  Scenery& s = p.s;
  Color neon = Value(p.InTurn("colors", "1 0.08 0.6")).As<Color>();
  s.Paint("steel", {0.05f, 0.05f, 0.06f});
  s.Post(Vec3(0), {0, 7, 0}, 0.09f, 0.07f, 6);
  s.Paint("lightbar", neon);
  s.Box({-3.2f, 6.92f, -0.05f}, {0.1f, 7.04f, 0.05f});
  s.Glow({-1.6f, 6.95f, -0.2f}, neon, 2.4f, 0.25f);
}

void Conifer(const Piece& p) {
  Scenery& s = p.s;
  float height = p("height", s.Random(5, 11)), radius = height * s.Random(0.17f, 0.23f);
  s.Paint("foliage", {0.10f, 0.07f, 0.04f});
  s.Post(Vec3(0), {0, height * 0.3f, 0}, 0.16f, 0.12f, 5);
  Color green(s.Random(0.04f, 0.09f), s.Random(0.08f, 0.13f), s.Random(0.025f, 0.05f));
  int tiers = p.isNear ? 4 : 3;
  for (int t = 0; t < tiers; ++t) {
    float low = height * (0.16f + 0.78f * float(t) / float(tiers)) - height * 0.04f;
    float high = std::min(height, low + height * (1.25f / float(tiers)));
    float share = 1 - 0.8f * float(t) / float(tiers);
    float light = 0.75f + 0.35f * float(t) / float(tiers);
    s.Paint("foliage", {green.r * light, green.g * light, green.b * light}, 0.5f);
    s.Post({s.Random(-0.1f, 0.1f), low, s.Random(-0.1f, 0.1f)}, {0, t == tiers - 1 ? height : high, 0},
           radius * share * s.Random(0.9f, 1.15f), radius * share * 0.12f * (t == tiers - 1 ? 0 : 1) + 0.01f,
           7);
  }
}

void LeafyTree(const Piece& p) {
  Scenery& s = p.s;
  float height = p("height", s.Random(5, 9)), crown = height * s.Random(0.24f, 0.31f);
  s.Paint("foliage", {0.09f, 0.065f, 0.04f});
  s.Post(Vec3(0), {0, height * 0.55f, 0}, height * 0.028f, height * 0.018f, 5);
  Color leaves =
      Lerp(p("from", Color(0.045f, 0.085f, 0.022f)), p("to", Color(0.10f, 0.11f, 0.03f)), s.Random(0, 1));
  if (!p.isNear) {
    s.Paint("foliage", leaves, 0.35f);
    s.Blob({0, height * 0.58f, 0}, {crown, crown * 0.85f, crown}, 0.16f, 1);
    return s.Blob({crown * 0.2f, height * 0.78f, 0}, {crown * 0.7f, crown * 0.75f, crown * 0.7f}, 0.16f, 1);
  }
  // Tufts around a trunk, the lower ones wider and darker.
  for (int i = 0; i < 6; ++i) {
    float up = float(i) / 5, angle = float(i) * 2.4f + s.Random(-0.3f, 0.3f);
    float away = crown * (0.55f - 0.5f * up), size = crown * s.Random(0.62f, 0.78f) * (1.1f - 0.2f * up);
    float light = s.Random(0.85f, 1) * (0.75f + 0.35f * up);
    s.Paint("foliage", {leaves.r * light, leaves.g * light, leaves.b * light}, 0.3f);
    s.Blob({away * std::cos(angle), height * (0.46f + 0.46f * up), away * std::sin(angle)},
           {size, size * 0.85f, size}, 0.13f, 1);
  }
}

void Bush(const Piece& p) {
  float size = p("size", p.s.Random(0.4f, 0.9f));
  p.s.Paint("foliage", p("color", Color(0.07f, 0.10f, 0.03f)), 0.4f);
  p.s.Blob({0, size * 0.5f, 0}, {size, size * 0.7f, size}, 0.2f, 0);
}

void Rock(const Piece& p) {
  Scenery& s = p.s;
  float size = p("size", s.Random(0.4f, 2.2f));
  Color c = p("color", Color(0.26f, 0.11f, 0.065f));
  float light = s.Random(0.8f, 1.15f);
  s.Paint("rock", {c.r * light, c.g * light, c.b * light}, 0.4f);
  s.Blob({0, size * 0.25f, 0}, {size * s.Random(1, 1.7f), size * 0.8f, size * s.Random(1, 1.7f)}, 0.22f,
         p.isNear);
}

void Cactus(const Piece& p) {
  Scenery& s = p.s;
  float height = p("height", s.Random(2, 3.6f));
  s.Paint("foliage", {0.06f, 0.10f, 0.04f}, 0.6f);
  s.Post(Vec3(0), {0, height, 0}, 0.2f, 0.15f, 6);
  for (float side : {-1.f, 1.f}) {
    float y = height * s.Random(0.35f, 0.6f), reach = side * 0.55f;
    s.Post({0, y, 0}, {reach, y + 0.15f, 0}, 0.11f, 0.11f, 5);
    s.Post({reach, y + 0.05f, 0}, {reach, y + height * 0.35f, 0}, 0.12f, 0.09f, 5);
  }
}

void Pole(const Piece& p) {  // It includes the wires to the next pole.
  Scenery& s = p.s;
  float step = p("step", 34);
  s.Paint("steel", {0.10f, 0.06f, 0.04f});
  s.Post(Vec3(0), {0, 8.2f, 0}, 0.13f, 0.09f, 6);
  for (float y : {7.3f, 6.5f}) s.Box({-1.1f, y, -0.06f}, {1.1f, y + 0.13f, 0.06f});
  s.Paint("wire", kDark);
  for (float x : {-1.f, 0.f, 1.f}) {
    Vec3 last(x, 7.5f, 0);
    for (int i = 1; i <= 4; ++i) {
      float t = float(i) / 4;
      Vec3 next(x, 7.5f - 3.2f * t * (1 - t), step * t);
      s.Beam(last, next, 0.025f);
      last = next;
    }
  }
}

void Fence(const Piece& p) {
  Scenery& s = p.s;
  Color wood = p("color", Color(0.5f, 0.42f, 0.3f));
  float step = p("step", 8), height = p("height", 1.1f);
  s.Paint("building", wood);
  // Each piece has both its posts, or the last one would end in the air.
  for (float z : {0.f, step}) s.Box({-0.06f, 0, z}, {0.06f, height, z + 0.12f});
  s.Paint("wire", wood);
  for (float share : {0.42f, 0.84f})
    s.Box({-0.03f, height * share, 0.1f}, {0.03f, height * share + 0.1f, step});
}

// Wire fence that keeps the crowd off the strip: posts with a bent top and three wires.
void CatchFence(const Piece& p) {
  Scenery& s = p.s;
  float step = p("step", 6);
  s.Paint("wire", {0.34f, 0.35f, 0.37f});
  for (float z : {0.f, step}) {
    s.Post({0, 0, z}, {0, 2.3f, z}, 0.05f, 0.05f, 5);
    s.Post({0, 2.3f, z}, {-0.45f, 2.8f, z}, 0.05f, 0.04f, 5);
  }
  for (float y : {1.0f, 1.65f, 2.3f}) s.Beam({0, y, 0}, {0, y, step}, 0.03f);
}

void Hangar(const Piece& p) {
  Scenery& s = p.s;
  float width = p("width", 28), length = p("length", 40), height = p("height", 7);
  Color c = p("color", Color(0.46f, 0.47f, 0.46f));
  constexpr int kArc = 8;
  s.Paint("building", c);
  s.Box({0, 0, 0}, {width, height, length});
  std::vector<Vec2> arc;  // The curve of the roof.
  for (int i = 0; i <= kArc; ++i) {
    float t = float(i) / kArc;
    arc.push_back({width * t, height + 4.2f * std::sin(t * kPi) + 0.05f});
  }
  for (int i = 0; i < kArc; ++i) {
    Vec2 a = arc[size_t(i)], b = arc[size_t(i) + 1];
    s.Paint("building", {0.34f, 0.36f, 0.36f}, 1);
    s.Quad({a.x, a.y, 0}, {a.x, a.y, length}, {b.x, b.y, length}, {b.x, b.y, 0});
    s.Paint("building", {c.r * 0.9f, c.g * 0.9f, c.b * 0.9f}, 1);
    s.Quad({a.x, height, 0}, {a.x, a.y, 0}, {b.x, b.y, 0}, {b.x, height, 0});
    s.Quad({b.x, height, length}, {b.x, b.y, length}, {a.x, a.y, length}, {a.x, height, length});
  }
  // Sliding doors towards the strip, and their rails.
  int doors = 5;
  float door = (length - 8) / float(doors);
  for (int i = 0; i < doors; ++i) {
    float z = 4 + door * float(i), in = i & 1 ? -0.08f : -0.16f;
    float light = i & 1 ? 1 : 1.18f;
    s.Paint("panel", {0.20f * light, 0.24f * light, 0.30f * light}, 0.7f);
    if (i == 2) s.Paint("wall", {0.035f, 0.037f, 0.04f}), in = -0.02f;  // One door stands open.
    s.Box({in - 0.05f, 0, z}, {in, 5.9f, z + door - 0.05f});
    if (i == 2) continue;
    s.Paint("windows", {0.10f, 0.12f, 0.14f});
    s.Paint("panel", {0.09f, 0.11f, 0.14f});
    s.Quad({in - 0.06f, 3.9f, z + door - 0.5f}, {in - 0.06f, 4.9f, z + door - 0.5f},
           {in - 0.06f, 4.9f, z + 0.5f}, {in - 0.06f, 3.9f, z + 0.5f});
  }
  s.Paint("steel", kSteel);
  s.Box({-0.2f, 5.9f, 3.5f}, {0, 6.1f, length - 3.5f});
  std::string text = p.InTurn("texts");
  if (text.empty()) return;
  s.Paint("panel", {0.07f, 0.10f, 0.18f});
  float size = 1.1f;
  s.Write(text, {width / 2 - Scenery::Width(text, size) / 2, height - 1.9f, -0.04f}, kOut, kUp, size);
}

void Truck(const Piece& p) {  // A race team's truck, facing +z.
  Scenery& s = p.s;
  Color paint = p("color", Color(0.72f, 0.72f, 0.70f)), cab = p("cab", Color(0.5f, 0.04f, 0.03f));
  s.Paint("panel", paint, 0.8f);
  s.Box({0, 0.95f, 0}, {2.5f, 3.75f, 10});
  s.Paint("panel", cab, 0.8f);
  s.Box({0, 0.75f, 10.5f}, {2.5f, 3.3f, 12.6f});
  s.Box({0.05f, 1.2f, 0.8f}, {-0.01f, 1.7f, 9.4f});
  s.Paint("panel", kDark);
  s.Box({0.12f, 2, 12.45f}, {2.38f, 3, 12.62f});
  s.Box({-0.01f, 2, 11.2f}, {2.51f, 2.95f, 12.2f});
  s.Box({0.25f, 0.55f, 0.4f}, {2.25f, 0.95f, 12.4f});
  for (float z : {1.3f, 2.5f, 8.6f, 11.6f})
    for (float x : {0.05f, 2.15f}) s.Post({x, 0.5f, z}, {x + 0.3f, 0.5f, z}, 0.5f, 0.5f, 12, true);
  std::string text = p.InTurn("texts");
  s.Tint(cab);
  if (!text.empty()) s.Write(text, {-0.02f, 2.25f, 5 + Scenery::Width(text, 0.8f) / 2}, -kAlong, kUp, 0.8f);
}

void ParkedCar(const Piece& p) {  // A simple background car, lengthwise along z.
  Scenery& s = p.s;
  static constexpr Color kPaints[] = {{0.5f, 0.03f, 0.03f},   {0.04f, 0.08f, 0.25f}, {0.5f, 0.5f, 0.5f},
                                      {0.03f, 0.03f, 0.035f}, {0.08f, 0.2f, 0.1f},   {0.6f, 0.4f, 0.05f}};
  s.Group(s.IsOnLeft() ? "leftSideCars" : "rightSideCars");
  Color paint = kPaints[s.Pick(6)];
  float wide = 0.87f, tall = s.Random(0, 1) < 0.3f ? 1.7f : 1.42f;
  s.Paint("panel", paint, 0.6f);
  // z, height of the belt, half width
  const Vec3 hull[] = {{-2.05f, 0.62f, 0.62f},
                       {-1.95f, 0.92f, 0.86f},
                       {0.85f, 0.94f, 0.87f},
                       {1.95f, 0.74f, 0.8f},
                       {2.1f, 0.5f, 0.62f}};
  auto side = [&](float sign, const Vec3& a, const Vec3& b) {
    Vec3 la(sign * a.z, 0.28f, a.x), ha(sign * a.z, a.y, a.x), hb(sign * b.z, b.y, b.x),
        lb(sign * b.z, 0.28f, b.x);
    sign > 0 ? s.Quad(la, ha, hb, lb, 0.6f) : s.Quad(lb, hb, ha, la, 0.6f);
  };
  for (int i = 0; i < 4; ++i) {
    side(1, hull[i], hull[i + 1]), side(-1, hull[i], hull[i + 1]);
    Vec3 a = hull[i], b = hull[i + 1];
    s.Quad({-a.z, a.y, a.x}, {-b.z, b.y, b.x}, {b.z, b.y, b.x}, {a.z, a.y, a.x});
  }
  s.Quad({-0.62f, 0.28f, -2.05f}, {-0.62f, 0.62f, -2.05f}, {0.62f, 0.62f, -2.05f}, {0.62f, 0.28f, -2.05f},
         0.6f);
  s.Quad({0.62f, 0.28f, 2.1f}, {0.62f, 0.5f, 2.1f}, {-0.62f, 0.5f, 2.1f}, {-0.62f, 0.28f, 2.1f}, 0.6f);
  // The cabin: glass all round between painted posts and roof.
  const Color glass(0.055f, 0.07f, 0.085f);
  const float in = wide - 0.2f, out = wide - 0.05f, rear = -1.75f, back = -1.2f, front = 0.15f, cowl = 0.95f;
  s.Paint("steel", glass, 0.8f);
  s.Quad({-out, 0.92f, rear}, {-in, tall, back}, {in, tall, back}, {out, 0.92f, rear});
  s.Quad({out, 0.92f, cowl}, {in, tall, front}, {-in, tall, front}, {-out, 0.92f, cowl});
  s.Quad({out, 0.9f, rear}, {in, tall, back}, {in, tall, front}, {out, 0.9f, cowl});
  s.Quad({-out, 0.9f, cowl}, {-in, tall, front}, {-in, tall, back}, {-out, 0.9f, rear});
  s.Paint("panel", paint, 1);
  s.Box({-in, tall - 0.03f, back - 0.03f}, {in, tall + 0.04f, front + 0.05f});
  for (float side : {-1.f, 1.f}) {
    s.Beam({side * out, 0.9f, rear}, {side * in, tall, back}, 0.1f);
    s.Beam({side * out, 0.9f, -0.5f}, {side * in, tall, -0.5f}, 0.07f);
    s.Beam({side * out, 0.9f, cowl}, {side * in, tall, front}, 0.06f);
  }
  s.Paint("wall", kDark);
  for (float z : {-1.3f, 1.3f})
    for (float x : {-0.88f, 0.7f}) s.Post({x, 0.32f, z}, {x + 0.2f, 0.32f, z}, 0.32f, 0.32f, 10, true);
}

void Cone(const Piece& p) {
  Scenery& s = p.s;
  s.Paint("panel", {0.85f, 0.19f, 0.02f}, 0.7f);
  s.Box({-0.18f, 0, -0.18f}, {0.18f, 0.04f, 0.18f});
  s.Post({0, 0.04f, 0}, {0, 0.58f, 0}, 0.13f, 0.03f, 8);
  s.Tint({0.85f, 0.85f, 0.83f});
  s.Post({0, 0.27f, 0}, {0, 0.40f, 0}, 0.093f, 0.07f, 8);
}

void Tyres(const Piece& p) {
  Scenery& s = p.s;
  for (int column = 0; column < 3; ++column)
    for (int i = 0; i < 4; ++i) {
      s.Paint("wall", i == 2 ? Color(0.5f, 0.04f, 0.03f) : kDark, 0.7f);
      float z = float(column) * 0.66f;
      s.Post({0, 0.22f * float(i), z}, {0, 0.22f * float(i) + 0.2f, z}, 0.33f, 0.33f, 9, true);
    }
}

void Container(const Piece& p) {  // A stack of containers.
  Scenery& s = p.s;
  static constexpr Color kPaints[] = {{0.30f, 0.05f, 0.03f}, {0.04f, 0.13f, 0.25f}, {0.35f, 0.20f, 0.04f},
                                      {0.06f, 0.20f, 0.13f}, {0.30f, 0.31f, 0.32f}, {0.10f, 0.11f, 0.13f}};
  constexpr float kLength = 12.2f, kWidth = 2.44f, kHeight = 2.59f;
  int count = 1 + s.Pick(int(p("stack", 4)));
  float shift = float(s.Pick(2)) * 0.35f;
  for (int i = 0; i < count; ++i) {
    float x = shift, y = float(i) * kHeight, z = s.Random(-0.08f, 0.08f);
    Color paint = kPaints[s.Pick(6)];
    s.Paint("panel", {paint.r * 0.8f, paint.g * 0.8f, paint.b * 0.8f}, 0.6f);
    s.Box({x, y, z}, {x + kWidth, y + kHeight - 0.03f, z + kLength});
    if (!p.isNear) continue;
    // Ribs on the side that is seen from the strip.
    s.Tint({paint.r * 1.15f, paint.g * 1.15f, paint.b * 1.15f});
    for (float rib = 0.25f; rib < kLength - 0.3f; rib += 0.56f) {
      float a = z + rib, b = a + 0.28f, low = y + 0.14f, high = y + kHeight - 0.2f;
      s.Quad({x - 0.035f, low, b - 0.05f}, {x - 0.035f, high, b - 0.05f}, {x - 0.035f, high, a + 0.05f},
             {x - 0.035f, low, a + 0.05f}, 0.8f);
      s.Quad({x - 0.035f, low, a + 0.05f}, {x - 0.035f, high, a + 0.05f}, {x, high, a}, {x, low, a}, 0.8f);
      s.Quad({x, low, b}, {x, high, b}, {x - 0.035f, high, b - 0.05f}, {x - 0.035f, low, b - 0.05f}, 0.8f);
    }
    s.Paint("steel", {0.2f, 0.2f, 0.21f});
    for (float door : {0.55f, 0.95f, 1.5f, 1.9f})
      s.Box({x + door, y + 0.1f, z - 0.05f}, {x + door + 0.04f, y + 2.4f, z});
  }
}

void Crane(const Piece& p) {  // Its arm reaches across the quay.
  Scenery& s = p.s;
  Color paint = p("color", Color(0.42f, 0.16f, 0.04f));
  s.Paint("building", paint, 0.7f);
  for (float x : {-7.f, 7.f})
    for (float z : {0.f, 13.f}) {
      s.Box({x - 0.6f, 0, z - 0.6f}, {x + 0.6f, 34, z + 0.6f});
      s.Box({x - 1, 0, z - 1.6f}, {x + 1, 1.4f, z + 1.6f});
    }
  for (float x : {-7.f, 7.f}) {
    s.Beam({x, 14, 0}, {x, 26, 13}, 0.5f), s.Beam({x, 26, 0}, {x, 14, 13}, 0.5f);
    s.Box({x - 0.4f, 12.6f, 0}, {x + 0.4f, 13.6f, 13});
  }
  for (float z : {0.f, 13.f}) s.Box({-7, 26, z - 0.4f}, {7, 27, z + 0.4f});
  for (float z : {4.2f, 8.8f}) s.Box({-34, 34, z - 0.4f}, {26, 35.6f, z + 0.4f});
  for (float x = -34; x <= 26; x += 6) s.Box({x - 0.2f, 34.2f, 4.2f}, {x + 0.2f, 34.8f, 8.8f});
  s.Box({-8, 30.5f, 0}, {8, 34, 13});
  for (float z : {4.5f, 8.5f}) {
    s.Beam({6, 35, z}, {0, 50, z}, 0.9f), s.Beam({-6, 35, z}, {0, 50, z}, 0.9f);
    s.Beam({0, 50, z}, {-32, 35.6f, z}, 0.22f), s.Beam({0, 50, z}, {-18, 35.6f, z}, 0.22f);
    s.Beam({0, 50, z}, {25, 35.6f, z}, 0.22f);
  }
  s.Paint("panel", {0.55f, 0.55f, 0.52f});
  s.Box({-16, 31.2f, 5}, {-13, 33.8f, 8});
  s.Paint("steel", kDark);
  for (float x : {-15.5f, -13.5f}) s.Beam({x, 31.2f, 6.5f}, {x, 16, 6.5f}, 0.08f);
  s.Box({-17.5f, 15.5f, 5.3f}, {-11.5f, 16, 7.7f});
}

// A house front of lit windows, edged with light.
void Tower(const Piece& p) {
  Scenery& s = p.s;
  static constexpr Color kEdges[] = {{1, 0.04f, 0.50f}, {0.02f, 0.75f, 1}, {0.55f, 0.12f, 1}};
  static constexpr Color kSigns[] = {
      {1, 0.35f, 0.05f}, {0.05f, 1, 0.55f}, {1, 0.06f, 0.35f}, {0.1f, 0.6f, 1}};
  float width = p("width", 15), depth = p("depth", 14), height = p("height", s.Random(16, 64));
  s.Paint("windows", {0.018f, 0.018f, 0.028f}, 1);
  s.Box({0, 3.4f, 0}, {depth, height, width});
  s.Paint("windows", {0.012f, 0.012f, 0.02f}, 1);
  if (s.Pick(3) == 0)
    s.Box({depth * 0.25f, height, width * 0.2f}, {depth * 0.8f, height + s.Random(3, 9), width * 0.8f});

  // Shops on the ground, an awning over them.
  Color edge = kEdges[p.number % 3], sign = kSigns[s.Pick(4)];
  s.Paint("panel", {0.03f, 0.03f, 0.04f});
  s.Box({0.2f, 0, 0.1f}, {depth, 3.3f, width - 0.1f});
  for (float z = 1; z + 3 < width; z += 4.2f) {
    Color light = s.Pick(3) == 0 ? kSigns[s.Pick(4)] : Color(1, 0.72f, 0.42f);
    s.Paint("sign", {light.r * 0.28f, light.g * 0.28f, light.b * 0.28f}, 1);
    s.Quad({0.18f, 0.5f, z + 3.4f}, {0.18f, 2.6f, z + 3.4f}, {0.18f, 2.6f, z}, {0.18f, 0.5f, z}, 0.5f, 1);
  }
  s.Paint("lightbar", edge);
  for (float z : {0.f, width - 0.14f}) s.Box({-0.12f, 3.4f, z}, {0, height, z + 0.14f});
  s.Box({-0.12f, 3.25f, 0}, {0, 3.4f, width});
  if (!p.isNear && s.Pick(2)) return;

  // An upright sign on the wall, letter over letter on both faces.
  std::string text = p.InTurn("texts", "RACE");
  float size = 1.1f, at = width * s.Random(0.35f, 0.7f), high = p("sign", 4.6f) + 1.5f * float(text.size()),
        room = height - 2 - high;
  if (room < 0) return;
  high += s.Random(0, std::min(room, 4.f));
  s.Paint("panel", {sign.r * 0.10f, sign.g * 0.10f, sign.b * 0.10f});
  s.Box({-1.7f, high - 1.5f * float(text.size()) + 0.9f, at}, {-0.3f, high + 1.6f, at + 0.3f});
  s.Paint("sign", sign);
  for (size_t i = 0; i < text.size(); ++i) {
    std::string letter = text.substr(i, 1);
    float low = high - 1.5f * float(i);
    s.Write(letter, {-1.37f, low, at - 0.12f}, kOut, kUp, size);
    s.Write(letter, {-1.37f + Scenery::Width(letter, size), low, at + 0.42f}, -kOut, kUp, size);
  }
  s.Box({-1.75f, high + 1.6f, at}, {-0.25f, high + 1.68f, at + 0.3f});
  s.Box({-1.75f, high - 1.5f * float(text.size()) + 0.82f, at},
        {-0.25f, high - 1.5f * float(text.size()) + 0.9f, at + 0.3f});
  s.Glow({-1, high - 0.7f * float(text.size()), at - 0.3f}, sign, 0.8f * float(text.size()), 0.16f);
}

void Billboard(const Piece& p) {  // It faces the start.
  Scenery& s = p.s;
  float width = p("width", 9), height = p("height", 3.6f), low = p("low", 3);
  s.Paint("steel", kSteel);
  for (float x : {width * 0.2f, width * 0.8f}) s.Post({x, 0, 0.2f}, {x, low + height, 0.2f}, 0.16f, 0.16f, 6);
  s.Paint("panel", p("color", Color(0.05f, 0.09f, 0.25f)), 1);
  s.Box({0, low, -0.1f}, {width, low + height, 0.1f});
  s.Tint(p("ink", Color(0.75f, 0.75f, 0.72f)));
  std::string text = p.InTurn("texts", "QUARTER MILE");
  float size = std::min(height * 0.5f, width * 0.86f / (float(text.size()) - 0.33f));
  const float paint = -0.16f;  // Closer to the board, its depth would fight with the board's at 200 m.
  s.Write(text, {width / 2 - Scenery::Width(text, size) / 2, low + height / 2 - size / 2, paint}, kOut, kUp,
          size);
  for (float y : {low + 0.15f, low + height - 0.25f})
    s.Quad({0.15f, y, paint}, {0.15f, y + 0.1f, paint}, {width - 0.15f, y + 0.1f, paint},
           {width - 0.15f, y, paint});

  // The poster of a billboard service covers the painted face.
  std::string ad = p.InTurn("ad");
  if (ad.empty()) return;
  auto& face = s.Spawn("BillboardFace", {width / 2, low + height / 2, -0.2f});
  face.localScale = {width / 9, height / 3.6f, 1};
  Templates::Create("UI/Billboards/" + ad, &face);
}

void Tent(const Piece& p) {
  Scenery& s = p.s;
  Color cloth = p("color", Color(0.62f, 0.62f, 0.60f));
  float size = p("size", 4), eave = 2.3f, top = 3.5f;
  s.Paint("steel", kSteel);
  for (float x : {0.f, size})
    for (float z : {0.f, size}) s.Post({x, 0, z}, {x, eave, z}, 0.035f, 0.035f, 5);
  s.Paint("panel", cloth, 1);
  Vec3 peak(size / 2, top, size / 2);
  const Vec3 around[5] = {{0, eave, 0}, {size, eave, 0}, {size, eave, size}, {0, eave, size}, {0, eave, 0}};
  for (int i = 0; i < 4; ++i) {
    Vec3 a = around[i], b = around[i + 1], drop(0, -0.3f, 0);
    s.Quad(a, peak, Lerp(b, peak, 0.99f), b, 0.85f, 1);
    s.Quad(a + drop, a, b, b + drop, 0.7f, 0.8f);
    s.Quad(b, peak, Lerp(a, peak, 0.99f), a, 0.4f, 0.5f);
  }
}

void Flag(const Piece& p) {  // An upright flag; its shader makes it wave.
  Scenery& s = p.s;
  constexpr int kFolds = 5;
  constexpr float kLow = 1.7f, kHigh = 4.1f, kWidth = 0.72f;
  s.Paint("steel", {0.35f, 0.35f, 0.36f}, 0.8f);
  s.Post(Vec3(0), {0, kHigh + 0.1f, 0}, 0.03f, 0.02f, 5);
  s.Beam({0, kHigh, 0}, {kWidth, kHigh, 0}, 0.025f);
  s.Paint("cloth", Value(p.InTurn("colors", "0.30 0.03 0.03, 0.04 0.07 0.18, 0.42 0.42 0.40")).As<Color>(),
          1);
  float phase = s.Random(0, 6);
  auto wave = [&](float x, float y) {
    return Vec3(x, y, 0.09f * std::sin(x * 7 + phase + y) * (kHigh - y) / (kHigh - kLow));
  };
  for (int i = 0; i < kFolds; ++i) {
    float l = kWidth * float(i) / kFolds, r = kWidth * float(i + 1) / kFolds;
    Vec3 a = wave(l, kLow), b = wave(l, kHigh), c = wave(r, kHigh), d = wave(r, kLow);
    s.Quad(a, b, c, d, 0.9f);
    s.Quad(d, c, b, a, 0.9f);
  }
}

void Hut(const Piece& p) {  // The glazed race control beside the start.
  Scenery& s = p.s;
  Color paint = p("color", Color(0.55f, 0.55f, 0.53f));
  s.Paint("building", paint);
  s.Box({0, 0, 0}, {3.4f, 2.6f, 4.6f});
  s.Box({-0.25f, 5.3f, -0.25f}, {3.65f, 5.6f, 4.85f});
  s.Paint("windows", {0.03f, 0.035f, 0.04f}, 1);
  s.Paint("panel", {0.05f, 0.06f, 0.075f}, 1);
  s.Box({0.05f, 3.4f, 0.05f}, {3.35f, 5.3f, 4.55f});
  s.Paint("building", paint, 1);
  s.Box({0, 2.6f, 0}, {3.4f, 3.4f, 4.6f});
  for (float x : {0.f, 3.3f})
    for (float z : {0.f, 2.25f, 4.5f}) s.Box({x, 3.4f, z}, {x + 0.1f, 5.3f, z + 0.1f});
  s.Paint("panel", {0.5f, 0.04f, 0.03f}, 1);
  s.Box({-0.02f, 2.6f, -0.02f}, {3.42f, 2.85f, 4.62f});
  s.Tint(kDark);
  s.Write("RACE", {0.55f, 2.93f, -0.03f}, kOut, kUp, 0.36f);
  s.Paint("steel", kSteel);
  s.Post({1.7f, 5.6f, 2.3f}, {1.7f, 8.4f, 2.3f}, 0.04f, 0.02f, 5);
}

void Barn(const Piece& p) {
  Scenery& s = p.s;
  float width = 9, length = 16, eave = 4, ridge = 7.4f;
  s.Paint("building", p("color", Color(0.26f, 0.05f, 0.03f)), 0.6f);
  s.Box({0, 0, 0}, {width, eave, length});
  for (float z : {0.f, length}) {
    Vec3 a(0, eave, z), b(width / 2, ridge, z), c(width / 2 + 0.01f, ridge, z), d(width, eave, z);
    z > 0 ? s.Quad(d, c, b, a) : s.Quad(a, b, c, d);
  }
  s.Paint("building", {0.12f, 0.12f, 0.13f}, 1);
  s.Quad({-0.4f, eave - 0.3f, length + 0.4f}, {width / 2, ridge, length + 0.4f}, {width / 2, ridge, -0.4f},
         {-0.4f, eave - 0.3f, -0.4f});
  s.Quad({width + 0.4f, eave - 0.3f, -0.4f}, {width / 2, ridge, -0.4f}, {width / 2, ridge, length + 0.4f},
         {width + 0.4f, eave - 0.3f, length + 0.4f});
  s.Paint("building", {0.6f, 0.58f, 0.54f}, 1);
  for (float x : {3.f, 5.9f}) s.Box({x, 0, -0.06f}, {x + 0.14f, 3.2f, 0});
  s.Box({3, 3.1f, -0.06f}, {6.04f, 3.25f, 0});
  s.Post({width + 3, 0, 4}, {width + 3, 9.5f, 4}, 1.9f, 1.9f, 12);
  s.Blob({width + 3, 9.5f, 4}, {1.9f, 1, 1.9f}, 0, 1);
}

void WaterTower(const Piece& p) {
  Scenery& s = p.s;
  s.Paint("steel", {0.16f, 0.11f, 0.09f}, 0.6f);
  for (float x : {-1.6f, 1.6f})
    for (float z : {-1.6f, 1.6f}) s.Beam({x * 1.3f, 0, z * 1.3f}, {x, 10, z}, 0.2f);
  for (float z : {-1.8f, 1.8f})
    s.Beam({-1.9f, 2, z}, {1.8f, 8, z}, 0.1f), s.Beam({1.9f, 2, z}, {-1.8f, 8, z}, 0.1f);
  s.Paint("building", {0.34f, 0.20f, 0.14f}, 1);
  s.Post({0, 10, 0}, {0, 14, 0}, 2.5f, 2.5f, 14);
  s.Post({0, 14, 0}, {0, 15.6f, 0}, 2.6f, 0.05f, 14);
}

// One bay of an open transit shed over the road, 31 m long.
void Shed(const Piece& p) {
  Scenery& s = p.s;
  constexpr float kLength = 31, kHalf = 9.6f, kEave = 9.6f, kRidge = 11.6f;
  for (float side : {-1.f, 1.f}) {
    float x = side * kHalf;
    s.Paint("building", {0.16f, 0.18f, 0.20f}, 0.5f);
    s.Beam({x, 0, 0}, {x, kEave, 0}, 0.5f), s.Beam({x, 0, kLength / 2}, {x, kEave, kLength / 2}, 0.5f);
    s.Box({x - 0.1f, 5.2f, 0}, {x + 0.1f, kEave, kLength});
    Vec3 eave(x, kEave, 0), ridge(0, kRidge, 0), along = kAlong * kLength;
    s.Paint("building", {0.24f, 0.26f, 0.28f}, 1);
    s.Quad(eave, ridge, ridge + along, eave + along, 0.6f, 0.6f);
    s.Quad(eave + along, ridge + along, ridge, eave, 0.6f, 0.6f);
    s.Paint("steel", {0.42f, 0.16f, 0.04f}, 1);
    for (float z : {0.f, kLength / 2}) {
      s.Beam({x, kEave - 0.2f, z}, {0, kRidge - 0.2f, z}, 0.35f);
      s.Beam({x, kEave - 0.3f, z}, {0, kEave - 0.3f, z}, 0.2f);
      s.Beam({x / 2, kEave - 0.3f, z}, {0, kRidge - 0.3f, z}, 0.15f);
    }
    s.Paint("lightbar", {0.8f, 0.88f, 1}, 1);
    for (float z : {4.f, 19.5f}) s.Box({side * 3 - 0.12f, 9.1f, z}, {side * 3 + 0.12f, 9.2f, z + 7});
  }
}

// A harbour basin behind the edge of a quay.
void Water(const Piece& p) {
  Scenery& s = p.s;
  float width = p("width", 200), length = p("length", 100);
  s.Paint("water", {0.02f, 0.06f, 0.075f}, 1);
  s.Quad({0, 0.03f, 0}, {0, 0.03f, length}, {width, 0.03f, length}, {width, 0.03f, 0});
  s.Paint("wall", {0.5f, 0.4f, 0.08f});
  s.Box({-0.3f, 0, 0}, {0, 0.2f, length});
  s.Paint("steel", kDark);
  for (float z = 4; z < length; z += 12) s.Post({-0.7f, 0, z}, {-0.7f, 0.7f, z}, 0.2f, 0.28f, 7, true);
}

// One span of the beam that a monorail runs on.
void Viaduct(const Piece& p) {
  Scenery& s = p.s;
  float step = p("step", 36), height = p("height", 8);
  s.Paint("building", {0.10f, 0.10f, 0.13f});
  s.Beam(Vec3(0), {0, height - 0.6f, 0}, 0.5f);
  s.Box({-0.35f, height - 0.7f, 0}, {0.35f, height, step});
}

// Anything plain: <box material="steel" color="0.1 0.1 0.1" from="-1 0 0" to="1 2 0.2"/>
void Box(const Piece& p) {
  p.s.Paint(p.InTurn("material", "wall").c_str(), p("color", kConcrete));
  p.s.Box(p("from", Vec3(0)), p("to", Vec3(1)));
}

// Its faces show only from inside, so that a camera outside can look in.
void Room(const Piece& p) {
  Vec3 l = p("from", Vec3(-5, 0, -5)), h = p("to", Vec3(5));
  const engine::Vec2 around[5] = {{l.x, l.z}, {h.x, l.z}, {h.x, h.z}, {l.x, h.z}, {l.x, l.z}};
  p.s.Paint(p.InTurn("material", "wall").c_str(), p("color", kConcrete));
  for (int i = 0; i < 4; ++i) {
    auto a = around[i + 1], b = around[i];
    p.s.Quad({a.x, l.y, a.y}, {a.x, h.y, a.y}, {b.x, h.y, b.y}, {b.x, l.y, b.y}, 0.45f);
  }
  p.s.Tint(p("ceiling", kConcrete));
  p.s.Quad({h.x, h.y, l.z}, {h.x, h.y, h.z}, {l.x, h.y, h.z}, {l.x, h.y, l.z}, 0.5f, 0.5f);
}

void Sign(const Piece& p) {  // It faces the start and is centred on its position.
  float size = p("size", 1);
  std::string text = p.InTurn("texts");
  p.s.Paint(p.InTurn("material", "sign").c_str(), p("color", Color(1, 0.8f, 0.5f)));
  p.s.Write(text, {-Scenery::Width(text, size) / 2, 0, 0}, kOut, kUp, size);
}

// Pieces that stand anywhere in a field: they go where the others leave room.
bool IsStrewn(const pugi::xml_node& node) { return node.attribute("count"); }

PieceTable AllPieces() {
  PieceTable all = {
      {"wall", Wall},
      {"stand", Stand},
      {"people", People},
      {"mast", Mast},
      {"lightbar", LightBar},
      {"conifer", Conifer},
      {"tree", LeafyTree},
      {"bush", Bush},
      {"rock", Rock},
      {"cactus", Cactus},
      {"pole", Pole},
      {"fence", Fence},
      {"catchfence", CatchFence},
      {"hangar", Hangar},
      {"truck", Truck},
      {"car", ParkedCar},
      {"cone", Cone},
      {"tyres", Tyres},
      {"container", Container},
      {"crane", Crane},
      {"tower", Tower},
      {"billboard", Billboard},
      {"tent", Tent},
      {"flag", Flag},
      {"hut", Hut},
      {"barn", Barn},
      {"watertower", WaterTower},
      {"shed", Shed},
      {"water", Water},
      {"viaduct", Viaduct},
      {"box", Box},
      {"room", Room},
      {"sign", Sign},
  };
  all.insert(MovingPieces().begin(), MovingPieces().end());
  return all;
}
}  // namespace

void BuildPieces(Scenery& scenery, const pugi::xml_node& list) {
  static const PieceTable pieces = AllPieces();
  auto build = [&](const pugi::xml_node& node) {
    auto known = pieces.find(node.name());
    if (known == pieces.end()) return Log::Error(std::string("no such piece of scenery: ") + node.name());
    Piece piece(scenery, node);
    std::string sides = node.attribute("side").as_string("right");
    auto range = Value(node.attribute("z").value()).As<Vec2>();
    float step = node.attribute("step").as_float();
    int count = step > 0 ? int((range.y - range.x) / step) + 1 : node.attribute("count").as_int(1);
    for (int i = 0; i < count; ++i)
      for (int side : {-1, 1}) {
        if (sides == (side > 0 ? "left" : "right") || (sides == "scattered" && scenery.Pick(2))) continue;
        piece.number = i + (side > 0 ? 1 : 0);
        for (int tries = 0; tries < 30; ++tries) {
          float z = (step > 0 ? range.x + step * float(i) : piece("z", 0.f)) + piece("shift", 0.f);
          piece.isNear = z < node.attribute("detail").as_float(130);
          scenery.Place({piece("x", 10.f), piece("y", 0.f), z}, side, piece("turn", 0.f));
          known->second(piece);
          if (!IsStrewn(node) || scenery.StandsFree()) break;
          scenery.TakeAway();
        }
      }
  };
  for (bool strewn : {false, true})
    for (auto node : list.children())
      if (!node.first_child() && IsStrewn(node) == strewn) build(node);  // A group is built separately.
}
}  // namespace game
