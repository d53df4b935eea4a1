#include "engine/core/clock.h"
#include "engine/graphics/particles.h"
#include "engine/graphics/sprites.h"

namespace engine {
namespace {
std::vector<Trail*> trails;

struct Point {
  Vec3 position;
  float age = 0;
  bool first = false;  // It isn't connected to the point before it.
};

struct Ribbon {
  std::vector<Point> points;  // Oldest first. The last one follows the object while it emits.
  bool emitting = false;
};

Ribbon& Of(const Trail& t) {
  if (!t.state) const_cast<Trail&>(t).state = std::make_shared<Ribbon>();
  return *std::static_pointer_cast<Ribbon>(t.state);
}

void Draw(const Trail& t, std::vector<SpriteBatch>& into) {
  auto& points = Of(t).points;
  if (points.size() < 2 || !t.activeAndEnabled()) return;
  SpriteBatch batch;
  batch.texture =
      Texture::Load(t.texture.find('/') == std::string::npos ? "Sprites/" + t.texture : t.texture);
  batch.additive = t.additive;
  batch.layer = t.object().layer;
  auto corner = [&](size_t i, float side) {
    auto& p = points[i];
    // Neighbouring segments share a direction at their joint, so the ribbon has no gaps in its bends.
    size_t from = p.first ? i : i - 1, to = i + 1 < points.size() && !points[i + 1].first ? i + 1 : i;
    SpriteVertex v;
    v.position = p.position;
    v.along = points[to].position - points[from].position;
    v.corner = {side * t.width * 0.5f, 0};
    if (t.onGround) {
      Vec3 across(v.along.z, 0, -v.along.x);
      float length = glm::length(across);
      if (length > 0) v.position += across / length * v.corner.x;
      v.corner = Vec2(0), v.along = Vec3(0);
    }
    v.uv = {side * 0.5f + 0.5f, p.age / t.seconds};
    v.color = t.color * Lerp(Color(), t.colorEnd, p.age / t.seconds);
    return v;
  };
  for (size_t i = 1; i < points.size(); ++i) {
    if (points[i].first) continue;
    SpriteVertex a = corner(i - 1, -1), b = corner(i - 1, 1), c = corner(i, -1), d = corner(i, 1);
    for (auto& v : {a, c, d, a, d, b}) batch.vertices.push_back(v);
  }
  batch.middle = points.back().position;
  into.push_back(std::move(batch));
}

[[maybe_unused]] const int trailsRegistered = [] {
  Sprites::sources.push_back([](std::vector<SpriteBatch>& into) {
    for (auto* t : trails) Draw(*t, into);
  });
  return 0;
}();
}  // namespace

void Trail::OnAttach() { trails.push_back(this); }
void Trail::OnDetach() { std::erase(trails, this); }
void Trail::Clear() { Of(*this) = {}; }

void Trail::Update(float deltaTime) {
  if (deltaTime <= 0) return;
  auto& ribbon = Of(*this);
  auto& points = ribbon.points;
  for (auto& p : points) p.age += deltaTime;
  size_t old = 0;  // One expired point stays, so that the end fades instead of jumping.
  while (old + 1 < points.size() && points[old + 1].age > seconds) ++old;
  points.erase(points.begin(), points.begin() + old);
  if (points.size() == 1 && points[0].age > seconds) points.clear();
  if (!points.empty() && old > 0) points[0].first = true;

  Vec3 position = object().Position();
  if (emitting && !ribbon.emitting) {
    points.push_back({position, 0, true});
    points.push_back({position, 0, false});
  } else if (emitting) {
    points.back() = {position, 0, points.back().first};
    if (points.size() < 2 || glm::length(position - points[points.size() - 2].position) >= step)
      points.push_back({position, 0, false});
  }
  ribbon.emitting = emitting;
}

void Trail::LateFrame() { Update(Clock::deltaTime); }
}  // namespace engine
