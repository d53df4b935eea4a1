#include "game/models/shade.h"

#include <algorithm>
#include <future>
#include <thread>

namespace game {
using engine::Clamp01;
using engine::SmoothStep;

namespace {
// Triangles in a tree of boxes, asked only whether a ray meets any of them.
class Blockers {
 public:
  explicit Blockers(const Shape& shape) {
    for (auto& face : shape.faces)
      face.EachTriangle([&](const Corner& a, const Corner& b, const Corner& c) {
        triangles.push_back({a.at, b.at - a.at, c.at - a.at});
      });
    nodes.reserve(triangles.size());
    if (!triangles.empty()) Build(0, int(triangles.size()));
  }

  bool Meet(Vec3 from, Vec3 direction, float length) const {
    if (nodes.empty()) return false;
    Vec3 inverse = 1.f / direction;
    int stack[64], top = 0;
    stack[top++] = 0;
    while (top) {
      const Node& node = nodes[stack[--top]];
      Vec3 a = (node.low - from) * inverse, b = (node.high - from) * inverse;
      Vec3 near = glm::min(a, b), far = glm::max(a, b);
      if (std::max({near.x, near.y, near.z, 0.f}) > std::min({far.x, far.y, far.z, length})) continue;
      if (node.right) {
        stack[top++] = node.right;
        stack[top++] = int(&node - nodes.data()) + 1;
        continue;
      }
      for (int i = node.first; i < node.last; ++i)
        if (Meet(triangles[i], from, direction, length)) return true;
    }
    return false;
  }

 private:
  struct Triangle {
    Vec3 at, u, v;
  };
  struct Node {
    Vec3 low, high;
    int first, last, right;  // 0: a leaf; the left child follows its parent
  };

  static bool Meet(const Triangle& t, Vec3 from, Vec3 direction, float length) {
    Vec3 p = glm::cross(direction, t.v);
    float d = glm::dot(t.u, p);
    if (std::abs(d) < 1e-12f) return false;
    d = 1 / d;
    Vec3 s = from - t.at;
    float u = glm::dot(s, p) * d;
    if (u < 0 || u > 1) return false;
    Vec3 q = glm::cross(s, t.u);
    float v = glm::dot(direction, q) * d;
    if (v < 0 || u + v > 1) return false;
    float far = glm::dot(t.v, q) * d;
    return far > 1e-4f && far < length;
  }

  void Build(int first, int last) {
    size_t me = nodes.size();
    Vec3 low(1e9f), high(-1e9f);
    for (int i = first; i < last; ++i)
      for (Vec3 p : {triangles[i].at, triangles[i].at + triangles[i].u, triangles[i].at + triangles[i].v})
        low = glm::min(low, p), high = glm::max(high, p);
    nodes.push_back({low, high, first, last, 0});
    if (last - first <= 4) return;
    Vec3 size = high - low;
    int axis = size.x > size.y ? (size.x > size.z ? 0 : 2) : (size.y > size.z ? 1 : 2), middle = (first + last) / 2;
    auto at = [axis](const Triangle& t) { return t.at[axis] * 3 + t.u[axis] + t.v[axis]; };
    std::nth_element(triangles.begin() + first, triangles.begin() + middle, triangles.begin() + last,
                     [&](const Triangle& a, const Triangle& b) { return at(a) < at(b); });
    Build(first, middle);
    nodes[me].right = int(nodes.size());
    Build(middle, last);
  }

  std::vector<Triangle> triangles;
  std::vector<Node> nodes;
};

float Seen(const Blockers& blockers, Vec3 at, Vec3 normal, int rays) {
  Vec3 side = glm::normalize(glm::cross(normal, std::abs(normal.y) < 0.9f ? Vec3(0, 1, 0) : Vec3(1, 0, 0)));
  Vec3 other = glm::cross(normal, side), from = at + normal * 0.006f;
  float seen = 0;
  for (int i = 0; i < rays; ++i) {
    float share = (i + 0.5f) / rays, r = std::sqrt(share), turn = i * 2.399963f;
    Vec3 d = side * (r * std::cos(turn)) + other * (r * std::sin(turn)) + normal * std::sqrt(1 - share);
    if (blockers.Meet(from, d, 1.2f)) continue;
    seen += d.y < 0 ? Clamp01(from.y / -d.y / 2.5f) * 0.75f : 1;  // ground near by is in the thing's own shadow
  }
  return seen / rays;
}

// Three box blurs, `radius` cells across and along.
void Blur(std::vector<float>& cells, int width, int height, int across, int along) {
  std::vector<float> line;
  auto pass = [&](int count, int length, int next, int step, int radius) {
    for (int k = 0; k < count; ++k) {
      float* first = cells.data() + k * next;
      line.assign(length + 1, 0);
      for (int i = 0; i < length; ++i) line[i + 1] = line[i] + first[i * step];
      for (int i = 0; i < length; ++i)
        first[i * step] = (line[std::min(length, i + radius + 1)] - line[std::max(0, i - radius)]) / (2 * radius + 1);
    }
  };
  for (int i = 0; i < 3; ++i) {
    pass(height, width, width, 1, across);
    pass(width, height, 1, width, along);
  }
}
}  // namespace

void BakeLight(const std::vector<engine::Mesh*>& meshes, const Shape& shape, int rays) {
  Blockers blockers(shape);
  std::vector<engine::Vertex*> all;
  for (auto* mesh : meshes)
    for (auto& v : mesh->vertices) all.push_back(&v);
  size_t workers = std::clamp(std::thread::hardware_concurrency(), 1u, 8u), share = all.size() / workers + 1;
  std::vector<std::future<void>> work;
  for (size_t first = 0; first < all.size(); first += share)
    work.push_back(std::async(std::launch::async, [&, first] {
      for (size_t i = first; i < std::min(first + share, all.size()); ++i)
        all[i]->light = Seen(blockers, all[i]->position, all[i]->normal, rays);
    }));
  for (auto& w : work) w.get();
}

GroundShadow CastOnGround(const Shape& shape, const std::vector<Footprint>& tyres) {
  const int kWidth = GroundShadow::kWidth, kHeight = GroundShadow::kHeight;
  Vec2 low(1e9f), high(-1e9f);
  for (auto& face : shape.faces)
    for (auto& c : face.corners) low = glm::min(low, Vec2(c.at.x, c.at.z)), high = glm::max(high, Vec2(c.at.x, c.at.z));
  GroundShadow shadow{(low + high) * 0.5f, (high - low) * 0.5f + 0.5f, {}};
  Vec2 cell = shadow.half * 2.f / Vec2(kWidth, kHeight), corner = shadow.middle - shadow.half;

  std::vector<float> body(kWidth * kHeight), touch(kWidth * kHeight);
  auto fill = [&](std::vector<float>& cells, Vec2 from, Vec2 to, auto covers) {
    from = (from - corner) / cell, to = (to - corner) / cell;
    for (int y = std::max(0, int(from.y)); y <= std::min(kHeight - 1, int(to.y)); ++y)
      for (int x = std::max(0, int(from.x)); x <= std::min(kWidth - 1, int(to.x)); ++x)
        if (covers(corner + cell * Vec2(x + 0.5f, y + 0.5f))) cells[y * kWidth + x] = 1;
  };
  for (auto& face : shape.faces) {
    Vec2 from(1e9f), to(-1e9f);
    for (auto& c : face.corners) from = glm::min(from, Vec2(c.at.x, c.at.z)), to = glm::max(to, Vec2(c.at.x, c.at.z));
    fill(body, from, to, [&](Vec2 p) {
      bool left = false, right = false;
      for (size_t i = 0, n = face.corners.size(); i < n; ++i) {
        Vec3 a = face.corners[i].at, b = face.corners[(i + 1) % n].at;
        float turn = (b.x - a.x) * (p.y - a.z) - (b.z - a.z) * (p.x - a.x);
        (turn < 0 ? left : right) |= turn != 0;
      }
      return !left || !right;
    });
  }
  for (auto& t : tyres) fill(touch, t.middle - t.half, t.middle + t.half, [](Vec2) { return true; });
  auto blur = [&](std::vector<float>& cells, float radius) {
    Blur(cells, kWidth, kHeight, std::max(1, int(radius / cell.x)), std::max(1, int(radius / cell.y)));
  };
  blur(body, 0.1f);
  blur(touch, 0.035f);

  shadow.rgba.resize(kWidth * kHeight * 4, 255);
  for (int i = 0; i < kWidth * kHeight; ++i) {
    float dark = 1 - (1 - 0.88f * SmoothStep(0.05f, 0.95f, body[i])) * (1 - 0.85f * std::min(1.f, touch[i] * 1.2f));
    shadow.rgba[i * 4] = (unsigned char)(dark * 255);
  }
  return shadow;
}
}  // namespace game
