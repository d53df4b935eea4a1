#include "game/models/scenery.h"

#include <algorithm>
#include <utility>

#include "engine/graphics/renderables.h"
#include "game/models/letters.h"
#include "game/presentation/scenery/crowd.h"

namespace game {
using namespace engine;

namespace {
// A crowd comes in short blocks, each of which cheers and rests by itself.
constexpr float kCrowdBlock = 24;
constexpr std::string_view kSitting = "Sitting", kStanding = "Standing";
bool IsCrowd(std::string_view group) { return group == kSitting || group == kStanding; }
}  // namespace

Scenery::Scenery(Object& into, float blockLength, unsigned seed)
    : into(into), blockLength(blockLength), random(seed) {}

void Scenery::Place(Vec3 at, int side, float newTurn) {
  Keep();
  mirrored = side < 0;
  turn = newTurn;
  group.clear();
  place = glm::translate(Mat4(1), Vec3(at.x * float(side), at.y, at.z)) *
          glm::scale(Mat4(1), Vec3(float(side), 1, 1)) * glm::mat4_cast(Euler({0, turn, 0}));
}

void Scenery::Keep() {
  if (piece.empty()) return;
  for (auto& [key, block] : piece)
    for (auto& [name, batch] : block) Join(blocks[key][name], batch);
  taken.push_back(bounds);
  TakeAway();
}

void Scenery::TakeAway() { piece.clear(); }

bool Scenery::StandsFree() const {
  constexpr float kGap = 0.25f;
  return std::ranges::none_of(taken, [&](const Mesh::Box& other) {
    return glm::all(glm::lessThan(bounds.min - kGap, other.max)) &&
           glm::all(glm::lessThan(other.min, bounds.max + kGap));
  });
}

void Scenery::KeepClear(const Scenery& other, float z) {
  for (auto& box : other.taken) taken.push_back({box.min + Vec3(0, 0, z), box.max + Vec3(0, 0, z)});
}

Vec3 Scenery::ToStrip(Vec3 local) const { return Vec3(place * Vec4(local, 1)); }

Object& Scenery::Spawn(const std::string& name, Vec3 local) {
  auto& object = Object::Create(name, &into);
  object.localPosition = ToStrip(local);
  object.SetLocalEuler({0, mirrored ? -turn : turn, 0});
  return object;
}

void Scenery::Paint(const char* name, Color newColor, float newShade) {
  material = name;
  color = newColor;
  shade = newShade;
}

void Scenery::Add(const Vertex* corners, int count) {
  float length = IsCrowd(group) ? kCrowdBlock : blockLength;
  if (piece.empty()) bounds = {corners[0].position, corners[0].position};
  auto& batch = piece[{group, int(std::floor(corners[0].position.z / length))}][material];
  uint32_t first = uint32_t(batch.vertices.size());
  batch.vertices.insert(batch.vertices.end(), corners, corners + count);
  for (int i = 0; i < count; ++i) {
    bounds.min = glm::min(bounds.min, corners[i].position);
    bounds.max = glm::max(bounds.max, corners[i].position);
  }
  for (int i = 2; i < count; ++i) {
    uint32_t b = first + uint32_t(i) - 1, c = first + uint32_t(i);
    batch.indices.insert(batch.indices.end(), {first, mirrored ? c : b, mirrored ? b : c});
  }
}

void Scenery::Quad(Vec3 a, Vec3 b, Vec3 c, Vec3 d, float lightLow, float lightHigh) {
  a = ToStrip(a), b = ToStrip(b), c = ToStrip(c), d = ToStrip(d);
  Vec3 normal = glm::normalize(glm::cross(b - a, c - a)) * (mirrored ? -1.f : 1.f);
  Vertex corners[4] = {{a, normal, {0, 1}, color, lightLow},
                       {b, normal, {0, 0}, color, lightHigh},
                       {c, normal, {1, 0}, color, lightHigh},
                       {d, normal, {1, 1}, color, lightLow}};
  Add(corners, 4);
}

void Scenery::Box(Vec3 from, Vec3 to) {
  Vec3 l = glm::min(from, to), h = glm::max(from, to), size = h - l;
  int along = size.x > std::max(size.y, size.z) ? 0 : size.y > size.z ? 1 : 2;
  float a = size[(along + 1) % 3], b = size[(along + 2) % 3];
  if (a + b < 0.19f && std::max(a, b) < 2.1f * std::min(a, b) && size[along] > 5 * (a + b)) {  // a thin bar
    Vec3 half(0);
    half[along] = size[along] / 2;
    float radius = (a + b) * 0.3536f;
    return Post((l + h) * 0.5f - half, (l + h) * 0.5f + half, radius, radius, 4, true);
  }
  float low = l.y < 0.3f ? shade : Lerp(shade, 1.f, 0.6f);
  const Vec2 around[5] = {{l.x, l.z}, {h.x, l.z}, {h.x, h.z}, {l.x, h.z}, {l.x, l.z}};
  for (int i = 0; i < 4; ++i) {
    Vec2 p = around[i], q = around[i + 1];
    Quad({p.x, l.y, p.y}, {p.x, h.y, p.y}, {q.x, h.y, q.y}, {q.x, l.y, q.y}, low);
  }
  Quad({l.x, h.y, l.z}, {l.x, h.y, h.z}, {h.x, h.y, h.z}, {h.x, h.y, l.z});
  if (l.y > 0.05f) Quad({l.x, l.y, h.z}, {l.x, l.y, l.z}, {h.x, l.y, l.z}, {h.x, l.y, h.z}, 0.5f, 0.5f);
}

void Scenery::Beam(Vec3 from, Vec3 to, float thickness) {
  Post(from, to, thickness * 0.7071f, thickness * 0.7071f, 4);
}

void Scenery::Post(Vec3 from, Vec3 to, float radius, float radiusTo, int sides, bool closed) {
  Vec3 axis = glm::normalize(to - from);
  Vec3 u = glm::normalize(std::abs(axis.y) < 0.9f ? glm::cross(Vec3(0, 1, 0), axis)
                                                  : glm::cross(axis, Vec3(0, 0, 1)));
  Vec3 v = glm::cross(u, axis);
  auto out = [&](int i) {
    float angle = (float(i) + 0.5f) * 2 * kPi / float(sides);
    return u * std::cos(angle) + v * std::sin(angle);
  };
  float low = from.y < 0.3f ? shade : 1, widest = std::max(radius, radiusTo);
  bool isSmooth = sides > 4 || widest < 0.07f;
  bool isThin = isSmooth && widest < 0.25f;  // The shader reads their radius, to keep them visible from afar.
  for (int i = 0; i < sides; ++i) {
    Vec3 p = out(i), q = out(i + 1);
    Vertex corners[4];
    for (int k = 0; k < 4; ++k) {
      bool isEnd = k == 1 || k == 2;
      float r = isEnd ? radiusTo : radius;
      Vec3 outwards = k < 2 ? p : q, normal = isSmooth ? outwards : glm::normalize(p + q);
      corners[k] = {ToStrip((isEnd ? to : from) + outwards * r),
                    glm::mat3(place) * normal,
                    {isThin ? -r : 0, 0},
                    color,
                    isEnd ? 1 : low};
    }
    Add(corners, 4);
    if (!closed) continue;
    for (Vertex& corner : corners) corner.normal = glm::mat3(place) * axis, corner.uv = Vec2(0);
    Vertex end[3] = {{ToStrip(to), corners[1].normal, {0, 0}, color, 1}, corners[2], corners[1]};
    Vertex start[3] = {{ToStrip(from), -corners[1].normal, {0, 0}, color, low}, corners[0], corners[3]};
    start[1].normal = start[2].normal = start[0].normal;
    Add(end, 3);
    Add(start, 3);
  }
}

void Scenery::Blob(Vec3 middle, Vec3 radius, float roughness, int detail) {
  int rings = 3 + 2 * detail, sectors = 5 + 3 * detail;
  std::vector<Vec3> points;
  for (int r = 0; r <= rings; ++r)
    for (int s = 0; s < sectors; ++s) {
      float up = -std::cos(float(r) / float(rings) * kPi), out = std::sqrt(std::max(0.f, 1 - up * up));
      float angle = (float(s) + 0.5f * float(r & 1)) * 2 * kPi / float(sectors);
      float bump = r == 0 || r == rings ? 1 : Random(1 - roughness, 1 + roughness);
      points.push_back(Vec3(out * std::cos(angle), up, out * std::sin(angle)) * bump);
    }
  auto vertex = [&](int r, int s) {
    Vec3 p = points[size_t(r * sectors + s % sectors)];
    Vec3 normal = glm::normalize(glm::mat3(place) * (p / radius));
    return Vertex{ToStrip(middle + p * radius), normal, {0, 0}, color, Lerp(shade, 1.f, p.y * 0.5f + 0.5f)};
  };
  for (int r = 0; r < rings; ++r)
    for (int s = 0; s < sectors; ++s) {
      bool top = r == rings - 1;
      Vertex corners[4] = {vertex(r, s), vertex(r + 1, s), vertex(top ? r : r + 1, s + 1), vertex(r, s + 1)};
      Add(corners, top || r == 0 ? 3 : 4);
    }
}

float Scenery::Width(const std::string& text, float height) {
  return (float(text.size() - 1) * Letters::kAdvance + Letters::kWidth) * height;
}

void Scenery::Write(const std::string& text, Vec3 at, Vec3 right, Vec3 up, float height) {
  if (mirrored) {  // On the mirrored side, the text must still read left to right.
    at += right * Width(text, height);
    right = -right;
  }
  std::string before = std::exchange(material, material == "sign" ? "neonletters" : "letters");
  bool wasMirrored = std::exchange(mirrored, false);
  Vec3 normal = glm::normalize(glm::cross(glm::mat3(place) * up, glm::mat3(place) * right));
  for (char letter : text) {
    constexpr float kMargin = (Letters::kAdvance - Letters::kWidth) / 2, kEnd = Letters::kAdvance - kMargin;
    Vertex corners[4];
    int i = 0;
    for (Vec2 p :
         {Vec2(-kMargin), Vec2(-kMargin, 1 + kMargin), Vec2(kEnd, 1 + kMargin), Vec2(kEnd, -kMargin)})
      corners[i++] = {ToStrip(at + (right * p.x + up * p.y) * height), normal, Letters::Place(letter, p),
                      color};
    if (letter != ' ') Add(corners, 4);
    at += right * (Letters::kAdvance * height);
  }
  mirrored = wasMirrored;
  material = before;
}

void Scenery::Person(Vec3 feet, float height, Color shirt, float light, const char* figure) {
  Vec3 at = ToStrip(feet);
  std::string before = material, groupBefore = group;
  // Every second spectator is part of the scenery, so that no stand is empty where the crowd isn't shown.
  bool isStill = !figure && ++people % 2 == 0;
  material = figure ? figure : isStill ? "onlooker" : "people";
  if (!isStill) group = at.y > 0.5f ? kSitting : kStanding;
  Vec3 facing = glm::normalize(glm::mat3(place) * Vec3(-1, 0, 0));
  shirt.a = height;
  // The shader gives the figure its width. One triangle is enough for somebody who keeps his arms down.
  std::vector<Vec2> outline = {{-0.32f, 0}, {-0.32f, height + 0.05f}, {0.32f, height + 0.05f}, {0.32f, 0}};
  if (isStill) outline = {{-0.11f - 0.28f * height, 0}, {0, height + 0.39f}, {0.11f + 0.28f * height, 0}};
  Vertex corners[4];
  for (size_t i = 0; i < outline.size(); ++i)
    corners[i] = {at + Vec3(0, outline[i].y, 0), facing, outline[i], shirt, light};
  bool wasMirrored = std::exchange(mirrored, false);
  Add(corners, int(outline.size()));
  constexpr Vec3 kShoulders(0.2f, 0, 0.2f);
  bounds.min = glm::min(bounds.min, at - kShoulders), bounds.max = glm::max(bounds.max, at + kShoulders);
  mirrored = wasMirrored;
  material = before;
  group = groupBefore;
}

void Scenery::Glow(Vec3 at, Color glow, float size, float brightness) {
  auto& object = Object::Create("Glow", &into);
  object.localPosition = ToStrip(at);
  auto& flare = object.Add<Flare>();
  flare.color = glow;
  flare.size = size;
  flare.brightness = brightness;
}

void Scenery::Join(Batch& whole, const Batch& part) {
  uint32_t offset = uint32_t(whole.vertices.size());
  whole.vertices.insert(whole.vertices.end(), part.vertices.begin(), part.vertices.end());
  for (uint32_t i : part.indices) whole.indices.push_back(offset + i);
}

void Scenery::Append(const Block& block, Mesh& mesh) {
  for (auto& [name, batch] : block) {
    uint32_t offset = uint32_t(mesh.vertices.size());
    mesh.parts.push_back({name, uint32_t(mesh.indices.size()), uint32_t(batch.indices.size())});
    mesh.vertices.insert(mesh.vertices.end(), batch.vertices.begin(), batch.vertices.end());
    for (uint32_t i : batch.indices) mesh.indices.push_back(offset + i);
  }
}

std::shared_ptr<Mesh> Scenery::TakeMesh() {
  Keep();
  Block all;
  for (auto& [key, block] : std::exchange(blocks, {}))
    for (auto& [name, batch] : block) Join(all[name], batch);
  auto mesh = std::make_shared<Mesh>();
  Append(all, *mesh);
  return mesh;
}

Object& Scenery::Folder(const std::string& name) {
  if (name.empty()) return into;
  auto known = into.Find(name);
  return known ? *known : Object::Create(name, &into);
}

void Scenery::Finish() {
  Keep();
  for (auto& [key, block] : std::exchange(blocks, {})) {
    auto& [kind, number] = key;
    bool isCrowd = IsCrowd(kind);
    auto& folder = Folder(isCrowd ? "Crowd" : kind);
    auto& object = Object::Create((isCrowd ? kind : "Scenery") + std::to_string(number), &folder);
    auto mesh = std::make_shared<Mesh>();
    Append(block, *mesh);
    auto& renderer = object.Add<MeshRenderer>();
    renderer.SetMesh(mesh);
    if (!isCrowd) continue;
    folder.tag = "Crowd";
    renderer.castsShadow = false;
    object.Add<CrowdAnimator>();
    auto& cheer = Object::Create("Cheer", &object);
    if (kind == kSitting)
      cheer.Add<CrowdSittingCheer>();
    else
      cheer.Add<CrowdStandingCheer>();
  }
}
}  // namespace game
