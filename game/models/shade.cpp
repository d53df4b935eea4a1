#include "game/models/shade.h"

#include <algorithm>
#include <unordered_map>

namespace game {
using engine::Clamp01;
using engine::SmoothStep;

namespace {
// A depth map of the blockers, seen from one direction.
class View {
 public:
  View(Vec3 direction, const std::vector<Vec3>& corners, Vec3 low, Vec3 high, float cell)
      : towards(direction) {
    right = glm::normalize(glm::cross(towards, std::abs(towards.y) < 0.9f ? Vec3(0, 1, 0) : Vec3(1, 0, 0)));
    up = glm::cross(towards, right);
    Vec3 half = (high - low) * 0.5f;
    middle = (low + high) * 0.5f;
    Vec2 reach(glm::dot(glm::abs(right), half), glm::dot(glm::abs(up), half));
    cells = 1 / cell;
    width = int(reach.x * cells * 2) + 3, height = int(reach.y * cells * 2) + 3;
    depth.assign(width * height, -1e9f);
    for (size_t i = 0; i < corners.size(); i += 3)
      Draw(Place(corners[i]), Place(corners[i + 1]), Place(corners[i + 2]));
  }
  bool Sees(Vec3 point) const {
    Vec3 p = Place(point);
    int x = int(p.x), y = int(p.y);
    return x < 0 || y < 0 || x >= width || y >= height || p.z >= depth[y * width + x];
  }

 private:
  Vec3 Place(Vec3 p) const {
    p -= middle;
    return {glm::dot(p, right) * cells + width * 0.5f, glm::dot(p, up) * cells + height * 0.5f,
            glm::dot(p, towards)};
  }
  void Draw(Vec3 a, Vec3 b, Vec3 c) {
    float area = (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
    if (std::abs(area) < 1e-6f) return;
    // The barycentric weights of b and c, and the depth, are linear over the triangle.
    Vec2 ofB = Vec2(c.y - a.y, a.x - c.x) / area, ofC = Vec2(a.y - b.y, b.x - a.x) / area;
    float step = (b.z - a.z) * ofB.x + (c.z - a.z) * ofC.x;
    for (int y = int(std::min({a.y, b.y, c.y}) + 0.5f); y <= int(std::max({a.y, b.y, c.y}) - 0.5f); ++y) {
      float from = std::min({a.x, b.x, c.x}), to = std::max({a.x, b.x, c.x});
      float down = y + 0.5f - a.y, shareB = down * ofB.y, shareC = down * ofC.y;  // at x = a.x
      auto keep = [&](float share, float slope) {  // where share + slope x >= 0
        if (slope > 1e-9f) from = std::max(from, a.x - share / slope);
        if (slope < -1e-9f) to = std::min(to, a.x - share / slope);
      };
      keep(shareB, ofB.x), keep(shareC, ofC.x), keep(1 - shareB - shareC, -ofB.x - ofC.x);
      float z = a.z + (b.z - a.z) * shareB + (c.z - a.z) * shareC;
      float* row = depth.data() + y * width;
      for (int x = int(from + 0.5f), last = int(to - 0.5f); x <= last; ++x)
        row[x] = std::max(row[x], z + (x + 0.5f - a.x) * step);
    }
  }

  Vec3 towards, right, up, middle;
  float cells;
  int width, height;
  std::vector<float> depth;
};

// Three box blurs, `radius` cells across and along.
void Blur(std::vector<float>& cells, int width, int height, int across, int along) {
  std::vector<float> line;
  auto pass = [&](int count, int length, int next, int step, int radius) {
    for (int k = 0; k < count; ++k) {
      float* first = cells.data() + k * next;
      line.assign(length + 1, 0);
      for (int i = 0; i < length; ++i) line[i + 1] = line[i] + first[i * step];
      for (int i = 0; i < length; ++i)
        first[i * step] =
            (line[std::min(length, i + radius + 1)] - line[std::max(0, i - radius)]) / (2 * radius + 1);
    }
  };
  for (int i = 0; i < 3; ++i) {
    pass(height, width, width, 1, across);
    pass(width, height, 1, width, along);
  }
}
}  // namespace

void BakeLight(const std::vector<engine::Mesh*>& meshes, const Shape& blockers, bool onGround, int fineness,
               std::launch how) {
  std::vector<Vec3> corners;
  Vec3 low(1e9f), high(-1e9f);
  for (auto& face : blockers.faces)
    face.EachTriangle([&](const Corner& a, const Corner& b, const Corner& c) {
      for (auto* corner : {&a, &b, &c}) {
        corners.push_back(corner->at);
        low = glm::min(low, corner->at), high = glm::max(high, corner->at);
      }
    });
  std::vector<engine::Vertex*> all;
  std::unordered_map<uint64_t, Vec3> facing;  // The sum of the normals that meet in a place.
  for (auto* mesh : meshes)
    for (auto& v : mesh->vertices) all.push_back(&v), facing[PlaceHash(v.position)] += v.normal;

  // Each vertex looks from a cell away, or its own surface would shadow it. A wall that stands there, like
  // the upper side of a bumper, would darken the skin for a long way, so it looks from a cell away from that,
  // too.
  Vec3 size = high - low;
  float cell = std::max({size.x, size.y, size.z}) / fineness, lift = cell * 1.3f;
  std::vector<Vec3> eyes;
  for (auto* v : all) {
    Vec3 aside = facing[PlaceHash(v->position)];
    aside -= v->normal * glm::dot(v->normal, aside);
    eyes.push_back(v->position + (v->normal + aside / std::max(1.f, glm::length(aside))) * lift);
  }
  const int kDirections = 64;
  struct Sum {
    float seen = 0, possible = 1e-6f;
  };
  auto look = [&](int first, int step) {
    std::vector<Sum> sums(all.size());
    for (int i = first; i < kDirections; i += step) {
      float y = 1 - (2 * i + 1.f) / kDirections, r = std::sqrt(1 - y * y), turn = i * 2.399963f;
      Vec3 towards(r * std::cos(turn), y, r * std::sin(turn));
      View view(towards, corners, low, high, cell);
      for (size_t v = 0; v < all.size(); ++v) {
        float share = glm::dot(all[v]->normal, towards);
        if (share <= 0.02f) continue;
        sums[v].possible += share;
        if (!view.Sees(eyes[v])) continue;
        // The ground close by lies in the model's own shadow.
        sums[v].seen += share * (y < 0 && onGround ? Clamp01(eyes[v].y / -y / 2.5f) * 0.75f : 1);
      }
    }
    return sums;
  };
  const int workers = 8;
  std::vector<std::future<std::vector<Sum>>> work;
  for (int i = 0; i < workers; ++i) work.push_back(std::async(how, look, i, workers));
  std::vector<Sum> total(all.size());
  for (auto& w : work) {
    auto sums = w.get();
    for (size_t v = 0; v < all.size(); ++v)
      total[v].seen += sums[v].seen, total[v].possible += sums[v].possible;
  }
  for (size_t v = 0; v < all.size(); ++v) all[v]->light = std::min(1.f, total[v].seen / total[v].possible);
}

GroundShadow CastOnGround(const Shape& shape, const std::vector<Footprint>& tyres) {
  const int kWidth = GroundShadow::kWidth, kHeight = GroundShadow::kHeight;
  Vec2 low(1e9f), high(-1e9f);
  for (auto& face : shape.faces)
    for (auto& c : face.corners)
      low = glm::min(low, Vec2(c.at.x, c.at.z)), high = glm::max(high, Vec2(c.at.x, c.at.z));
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
    for (auto& c : face.corners)
      from = glm::min(from, Vec2(c.at.x, c.at.z)), to = glm::max(to, Vec2(c.at.x, c.at.z));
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
    float dark =
        1 - (1 - 0.88f * SmoothStep(0.05f, 0.95f, body[i])) * (1 - 0.85f * std::min(1.f, touch[i] * 1.2f));
    shadow.rgba[i * 4] = (unsigned char)(dark * 255);
  }
  return shadow;
}
}  // namespace game
