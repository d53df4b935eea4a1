#include "game/models/shape.h"

#include <array>
#include <unordered_map>

#include "engine/core/log.h"

namespace game {
using engine::kPi;
using engine::Lerp;

namespace {
constexpr std::array<std::string_view, 24> kMaterials = {
    "paint",  "glass",     "clear",     "black", "gloss", "carbon",  "chrome", "metal",
    "rubber", "mesh",      "gap",       "dark",  "plate", "seat",    "lamp",   "drl",
    "tail",   "headlight", "indicator", "wheel", "tire",  "caliper", "spokes", "stripe"};

Corner Between(const Corner& a, const Corner& b, float t) {
  return {a.at + (b.at - a.at) * t, glm::normalize(a.normal + (b.normal - a.normal) * t),
          a.grid + (b.grid - a.grid) * t, a.gap + (b.gap - a.gap) * t};
}

// Splits a convex face into its parts below and above 0, given a value for each corner. The cut follows a
// curved `side` exactly.
void Split(const Face& face, const std::vector<float>& value, Face& below, Face& above,
           const Shape::Side& side = {}) {
  const float kOn = 1e-6f;
  below = {{}, face.material, face.zone, face.color};
  above = {{}, face.material, face.zone, face.color};
  size_t n = face.corners.size();
  for (size_t i = 0; i < n; ++i) {
    size_t j = (i + 1) % n;
    float a = value[i], b = value[j];
    if (a <= kOn) below.corners.push_back(face.corners[i]);
    if (a >= -kOn) above.corners.push_back(face.corners[i]);
    if ((a < -kOn && b > kOn) || (a > kOn && b < -kOn)) {
      float t = a / (a - b), from = 0, to = 1;
      Corner middle = Between(face.corners[i], face.corners[j], t);
      for (int step = 0; side && step < 6; ++step) {
        float v = side(middle);
        if (std::abs(v) < 1e-5f) break;
        ((v < 0) == (a < 0) ? from : to) = t;
        ((v < 0) == (a < 0) ? a : b) = v;
        t = from + (to - from) * a / (a - b);
        middle = Between(face.corners[i], face.corners[j], t);
      }
      below.corners.push_back(middle);
      above.corners.push_back(middle);
    }
  }
}

// Returns -1 if all corners are below 0, 1 if all are above, and 0 if the face has to be split.
int Where(const std::vector<float>& value) {
  bool below = false, above = false;
  for (float v : value) (v < -1e-6f ? below : above) |= std::abs(v) > 1e-6f;
  return below && above ? 0 : below ? -1 : 1;
}
}  // namespace

uint64_t PlaceHash(Vec3 p) {
  uint64_t h = 0;
  for (float x : {p.x, p.y, p.z})
    h = (h ^ uint64_t(int(x * 1e4f + (x < 0 ? -0.5f : 0.5f)))) * 0x9E3779B97F4A7C15ull, h ^= h >> 29;
  return h;
}

int MaterialNumber(std::string_view name) {
  for (size_t i = 0; i < kMaterials.size(); ++i)
    if (kMaterials[i] == name) return int(i);
  engine::Log::ErrorOnce("no material of a model is called " + std::string(name));
  return 0;
}
std::string_view MaterialName(int number) { return kMaterials[number]; }

Vec3 Face::Normal() const {
  Vec3 sum(0);
  for (auto& c : corners) sum += c.normal;
  return sum;
}

float Face::Area() const {
  Vec3 sum(0);
  for (size_t i = 2; i < corners.size(); ++i)
    sum += glm::cross(corners[i - 1].at - corners[0].at, corners[i].at - corners[0].at);
  return glm::length(sum) * 0.5f;
}

// Triangulate as a fan, from the corner that gives the fewest slivers.
void Face::EachTriangle(const std::function<void(const Corner&, const Corner&, const Corner&)>& use) const {
  size_t n = corners.size(), first = 0;
  auto size = [&](size_t from, size_t i) {
    Vec3 a = corners[from].at;
    return glm::length(glm::cross(corners[(from + i - 1) % n].at - a, corners[(from + i) % n].at - a));
  };
  float best = -1;
  for (size_t from = 0; n > 3 && from < n; ++from) {
    float thinnest = 1e9f;
    for (size_t i = 2; i < n; ++i) thinnest = std::min(thinnest, size(from, i));
    if (thinnest > best) best = thinnest, first = from;
  }
  for (size_t i = 2; i < n; ++i)
    if (size(first, i) > 1e-9f) use(corners[first], corners[(first + i - 1) % n], corners[(first + i) % n]);
}

void Shape::Cut(const Pick& pick, const Side& side, const Change& inside) {
  std::vector<float> value;
  Face below, above;
  for (size_t i = 0, n = faces.size(); i < n; ++i) {
    if (!pick(faces[i])) continue;
    value.clear();
    for (auto& c : faces[i].corners) value.push_back(side(c));
    int where = Where(value);
    if (where > 0) continue;
    if (where == 0) {
      Split(faces[i], value, below, above, side);
      faces[i] = std::move(below);
      faces.push_back(std::move(above));
    }
    if (inside) inside(faces[i]);
  }
}

void Shape::CutOutline(const Pick& pick, const View& view, const std::vector<Vec2>& outline,
                       const Change& inside) {
  size_t edges = outline.size();
  float turn = 0;
  Vec2 low(1e9f), high(-1e9f);
  for (size_t i = 0; i < edges; ++i) {
    Vec2 a = outline[i], b = outline[(i + 1) % edges];
    turn += a.x * b.y - a.y * b.x;
    low = glm::min(low, a);
    high = glm::max(high, a);
  }
  std::vector<float> value;
  std::vector<Face> outside;
  Face below, above;
  for (size_t i = 0, n = faces.size(); i < n; ++i) {
    if (!pick(faces[i])) continue;
    Vec2 from(1e9f), to(-1e9f);
    for (auto& c : faces[i].corners) {
      Vec2 p = view(c);
      from = glm::min(from, p);
      to = glm::max(to, p);
    }
    if (from.x >= high.x || to.x <= low.x || from.y >= high.y || to.y <= low.y) continue;
    Face rest = faces[i];
    outside.clear();
    for (size_t e = 0; e < edges && !rest.corners.empty(); ++e) {
      Vec2 p = outline[e], d = outline[(e + 1) % edges] - p;
      float length = glm::length(d);
      if (length < 1e-6f) continue;
      Vec2 out = Vec2(d.y, -d.x) / (turn > 0 ? length : -length);
      value.clear();
      for (auto& c : rest.corners) value.push_back(glm::dot(view(c) - p, out));
      int where = Where(value);
      if (where > 0) rest.corners.clear();
      if (where != 0) continue;
      Split(rest, value, below, above);
      if (above.corners.size() > 2) outside.push_back(above);
      rest = below;
    }
    if (rest.corners.size() < 3 || rest.Area() < 1e-8f) continue;
    inside(rest);
    faces[i] = std::move(rest);
    for (auto& face : outside) faces.push_back(std::move(face));
  }
}

void Shape::CloseSeams() {
  // An edge with only one face beside it is where the corners differ, or the rim of the shape.
  std::vector<uint64_t> edges;
  edges.reserve(faces.size() * 5);
  for (auto& face : faces) {
    uint64_t before = PlaceHash(face.corners.back().at), first = edges.size();
    for (auto& c : face.corners) {
      uint64_t at = PlaceHash(c.at);
      edges.push_back(before + at);
      before = at;
    }
    std::rotate(edges.begin() + first, edges.begin() + first + 1, edges.end());  // Edge i begins at corner i.
  }
  std::unordered_map<uint64_t, int> sides(edges.size());
  for (uint64_t edge : edges) ++sides[edge];

  struct Open {
    Face* face;
    size_t corner;
  };
  std::vector<Open> open;
  std::vector<Vec3> ends;
  auto edge = edges.begin();
  for (auto& face : faces)
    for (size_t i = 0, n = face.corners.size(); i < n; ++i)
      if (sides[*edge++] == 1) {
        open.push_back({&face, i});
        ends.insert(ends.end(), {face.corners[i].at, face.corners[(i + 1) % n].at});
      }
  auto along = [](Vec3 p) { return p.z; };
  std::ranges::sort(ends, {}, along);
  ends.erase(std::unique(ends.begin(), ends.end()), ends.end());

  const float kOn = 3e-5f, kApart = 2e-4f;
  std::vector<std::pair<float, Vec3>> missing;
  for (auto it = open.rbegin(); it != open.rend(); ++it) {  // An insertion moves only later corners.
    auto& corners = it->face->corners;
    Corner a = corners[it->corner], b = corners[(it->corner + 1) % corners.size()];
    float length = glm::length(b.at - a.at);
    Vec3 way = (b.at - a.at) / length, low = glm::min(a.at, b.at) - kOn, high = glm::max(a.at, b.at) + kOn;
    missing.clear();
    for (auto p = std::ranges::lower_bound(ends, low.z, {}, along); p != ends.end() && p->z <= high.z; ++p) {
      if (p->x < low.x || p->x > high.x || p->y < low.y || p->y > high.y) continue;
      float far = glm::dot(*p - a.at, way);
      if (far > kApart && far < length - kApart && glm::length(a.at + way * far - *p) < kOn)
        missing.push_back({far / length, *p});
    }
    std::ranges::sort(missing, std::greater(), &std::pair<float, Vec3>::first);
    float last = 1;
    for (auto& [share, at] : missing)
      if ((last - share) * length >= kApart)
        corners.insert(corners.begin() + it->corner + 1, Between(a, b, last = share))->at = at;
  }
}

void Shape::Drop(const Pick& pick) { std::erase_if(faces, pick); }

Shape Shape::Take(const Pick& pick) {
  Shape taken;
  auto first = std::partition(faces.begin(), faces.end(), std::not_fn(pick));
  taken.faces.assign(std::make_move_iterator(first), std::make_move_iterator(faces.end()));
  faces.erase(first, faces.end());
  return taken;
}

void Shape::Add(std::vector<Corner> corners, int material) {
  faces.push_back({std::move(corners), material});
}

void Shape::Flat(std::initializer_list<Vec3> places, int material) {
  Vec3 normal(0);
  auto* p = places.begin();
  for (size_t i = 2; i < places.size(); ++i) normal += glm::cross(p[i - 1] - p[0], p[i] - p[0]);
  Flat(places, normal, material);
}

void Shape::Flat(std::initializer_list<Vec3> places, Vec3 outward, int material) {
  Face face{{}, material};
  for (Vec3 p : places) face.corners.push_back({p});
  Vec3 normal(0);
  auto& c = face.corners;
  for (size_t i = 2; i < c.size(); ++i) normal += glm::cross(c[i - 1].at - c[0].at, c[i].at - c[0].at);
  float length = glm::length(normal);
  if (length < 1e-10f) return;
  normal /= glm::dot(normal, outward) < 0 ? -length : length;
  for (auto& corner : c) corner.normal = normal;
  faces.push_back(std::move(face));
}

void Shape::Smooth(const Vec3 (&places)[4], const Vec3 (&normals)[4], int material) {
  Face face{{}, material};
  for (int i = 0; i < 4; ++i) face.corners.push_back({places[i], glm::normalize(normals[i])});
  faces.push_back(std::move(face));
}

namespace {
constexpr int kBoxSides[6][4] = {{0, 2, 3, 1}, {4, 5, 7, 6}, {0, 1, 5, 4},
                                 {2, 6, 7, 3}, {0, 4, 6, 2}, {1, 3, 7, 5}};

Vec3 BoxCorner(int i, Vec3 middle, Vec3 half, Bend bend) {
  Vec3 p(i & 1 ? 1 : -1, i & 2 ? 1 : -1, i & 4 ? 1 : -1);
  float up = p.y * 0.5f + 0.5f;
  p.x *= 1 - bend.narrowX * up;
  p.z *= 1 - bend.narrowZ * up;
  return middle + p * half + Vec3(0, 0, bend.shiftZ * up);
}
}  // namespace

void Shape::Box(Vec3 middle, Vec3 half, int material, Bend bend) {
  Vec3 p[8];
  for (int i = 0; i < 8; ++i) p[i] = BoxCorner(i, middle, half, bend);
  for (auto& s : kBoxSides) {
    Vec3 side = p[s[0]] + p[s[1]] + p[s[2]] + p[s[3]];
    Vec3 all(0);
    for (Vec3 q : p) all += q;
    Flat({p[s[0]], p[s[1]], p[s[2]], p[s[3]]}, side * 2.f - all, material);
  }
}

void Shape::RoundBox(Vec3 middle, Vec3 half, int material, Bend bend, int crease, int levels) {
  Cage cage;
  for (int i = 0; i < 8; ++i) cage.points.push_back(BoxCorner(i, middle, half, bend));
  for (auto& s : kBoxSides) {
    cage.quads.push_back({{s[0], s[1], s[2], s[3]}, {}});
    if (crease)
      for (int i = 0; i < 4; ++i)
        if (s[i] < s[(i + 1) % 4]) cage.creases.push_back({s[i], s[(i + 1) % 4], crease});
  }
  for (int i = 0; i < levels; ++i) cage = cage.Subdivided();
  cage.ToShape(*this, material);
}

void Shape::Tube(Vec3 from, Vec3 to, float radius, int material, int sides, int hollow) {
  Vec3 along = glm::normalize(to - from);
  Vec3 up = glm::normalize(glm::cross(along, std::abs(along.y) < 0.9f ? Vec3(0, 1, 0) : Vec3(1, 0, 0)));
  Vec3 right = glm::cross(along, up);
  for (int k = 0; k < sides; ++k) {
    float a = 2 * kPi * k / sides, b = 2 * kPi * (k + 1) / sides;
    Vec3 n = up * std::cos(a) + right * std::sin(a), m = up * std::cos(b) + right * std::sin(b);
    Smooth({from + n * radius, to + n * radius, to + m * radius, from + m * radius}, {n, n, m, m}, material);
    if (hollow >= 0) {  // An open end with a dark inside; not deep, as skin may begin right behind it.
      Vec3 in = to - along * 0.02f;
      Flat({to + n * radius, to + m * radius, to + m * (radius * 0.86f), to + n * (radius * 0.86f)}, along,
           material);
      Smooth({to + n * (radius * 0.86f), in + n * (radius * 0.8f), in + m * (radius * 0.8f),
              to + m * (radius * 0.86f)},
             {-n, -n, -m, -m}, hollow);
      Flat({in, in + n * (radius * 0.8f), in + m * (radius * 0.8f)}, along, hollow);
    } else {
      Flat({to, to + n * radius, to + m * radius}, along, material);
      Flat({from, from + n * radius, from + m * radius}, -along, material);
    }
  }
}

void Shape::Lathe(const std::vector<Vec2>& profile, int segments, int material, bool smooth, Vec3 middle) {
  int n = int(profile.size());
  auto across = [&](int k) {
    Vec2 d = profile[k + 1] - profile[k];
    return glm::normalize(Vec2(-d.y, d.x));
  };
  auto normal = [&](int i, int edge) {
    if (!smooth) return across(edge);
    return glm::normalize((i > 0 ? across(i - 1) : Vec2(0)) + (i < n - 1 ? across(i) : Vec2(0)));
  };
  for (int i = 0; i + 1 < n; ++i)
    for (int k = 0; k < segments; ++k) {
      auto turn = [&](Vec2 p, int step) {
        float a = 2 * kPi * step / segments;
        return Vec3(p.x, p.y * std::cos(a), p.y * std::sin(a));
      };
      Vec2 a = profile[i], b = profile[i + 1], na = normal(i, i), nb = normal(i + 1, i);
      Smooth({middle + turn(a, k), middle + turn(b, k), middle + turn(b, k + 1), middle + turn(a, k + 1)},
             {turn(na, k), turn(nb, k), turn(nb, k + 1), turn(na, k + 1)}, material);
    }
}

void Shape::Append(Shape other) {
  faces.insert(faces.end(), std::make_move_iterator(other.faces.begin()),
               std::make_move_iterator(other.faces.end()));
}

void Shape::Move(const std::function<void(Corner&)>& move) {
  for (auto& face : faces)
    for (auto& corner : face.corners) move(corner);
}

std::shared_ptr<engine::Mesh> Shape::ToMesh(const std::function<bool(int)>& wanted) const {
  auto mesh = std::make_shared<engine::Mesh>();
  std::vector<std::vector<const Face*>> byMaterial(kMaterials.size());
  for (auto& face : faces)
    if (face.corners.size() > 2 && (!wanted || wanted(face.material)))
      byMaterial[face.material].push_back(&face);

  struct Key {
    int v[9];
    bool operator==(const Key&) const = default;
  };
  struct Hash {
    size_t operator()(const Key& k) const {
      size_t h = 0;
      for (int x : k.v) h = (h ^ size_t(x)) * 0x9E3779B97F4A7C15ull, h ^= h >> 29;
      return h;
    }
  };
  std::unordered_map<Key, uint32_t, Hash> known;
  for (size_t m = 0; m < byMaterial.size(); ++m) {
    if (byMaterial[m].empty()) continue;
    known.clear();
    engine::SubMesh part{std::string(kMaterials[m]), uint32_t(mesh->indices.size())};
    auto vertex = [&](const Corner& c, Vec3 color) {
      Key key{{int(std::lround(c.at.x * 1e4f)), int(std::lround(c.at.y * 1e4f)),
               int(std::lround(c.at.z * 1e4f)), int(std::lround(c.normal.x * 64)),
               int(std::lround(c.normal.y * 64)), int(std::lround(c.normal.z * 64)),
               int(std::lround(c.grid.x * 1e3f)), int(std::lround(c.grid.y * 1e3f)),
               int(std::lround(color.x * 900 + color.y * 90000 + color.z * 9000000))}};
      auto [it, added] = known.try_emplace(key, uint32_t(mesh->vertices.size()));
      if (added) mesh->vertices.push_back({c.at, c.normal, c.grid, {color.x, color.y, color.z}});
      return it->second;
    };
    for (auto* face : byMaterial[m]) {
      face->EachTriangle([&](const Corner& a, const Corner& b, const Corner& c) {
        bool outward = glm::dot(glm::cross(b.at - a.at, c.at - a.at), a.normal + b.normal + c.normal) > 0;
        uint32_t ia = vertex(a, face->color), ib = vertex(b, face->color), ic = vertex(c, face->color);
        if (ia == ib || ib == ic || ia == ic) return;
        mesh->indices.insert(mesh->indices.end(), {ia, outward ? ib : ic, outward ? ic : ib});
      });
    }
    part.count = uint32_t(mesh->indices.size()) - part.first;
    if (part.count) mesh->parts.push_back(std::move(part));
  }
  return mesh;
}

// ---------------------------------------------------------------------------------------------------------------------

Cage Cage::Subdivided() const {
  struct Edge {
    int from, to, left = -1, right = -1, sharpness = 0, point = 0;
  };
  std::vector<Edge> edges;
  std::unordered_map<uint64_t, int> byEnds;
  byEnds.reserve(quads.size() * 2);
  auto key = [](int a, int b) { return uint64_t(std::min(a, b)) << 32 | uint32_t(std::max(a, b)); };
  std::vector<std::array<int, 4>> around(quads.size());
  std::vector<Vec3> middle(quads.size());
  for (size_t q = 0; q < quads.size(); ++q) {
    auto& v = quads[q].points;
    middle[q] = (points[v[0]] + points[v[1]] + points[v[2]] + points[v[3]]) * 0.25f;
    for (int k = 0; k < 4; ++k) {
      auto [it, added] = byEnds.try_emplace(key(v[k], v[(k + 1) & 3]), int(edges.size()));
      if (added)
        edges.push_back({v[k], v[(k + 1) & 3], int(q)});
      else
        edges[it->second].right = int(q);
      around[q][k] = it->second;
    }
  }
  for (auto& crease : creases)
    if (auto it = byEnds.find(key(crease.from, crease.to)); it != byEnds.end())
      edges[it->second].sharpness = crease.sharpness;
  for (auto& e : edges)
    if (e.right < 0) e.sharpness = 99;

  Cage next;
  next.points = points;
  struct Sums {
    Vec3 faces{0}, edges{0}, sharp{0};
    int nFaces = 0, nEdges = 0, nSharp = 0;
  };
  std::vector<Sums> sums(points.size());
  for (size_t q = 0; q < quads.size(); ++q)
    for (int v : quads[q].points) sums[v].faces += middle[q], ++sums[v].nFaces;
  for (auto& e : edges) {
    Vec3 half = (points[e.from] + points[e.to]) * 0.5f;
    for (int v : {e.from, e.to}) {
      sums[v].edges += half, ++sums[v].nEdges;
      if (e.sharpness > 0) sums[v].sharp += half, ++sums[v].nSharp;
    }
  }
  for (size_t v = 0; v < points.size(); ++v) {
    auto& s = sums[v];
    if (s.nSharp > 2 || !s.nFaces) continue;
    if (s.nSharp == 2)
      next.points[v] = (points[v] * 2.f + s.sharp) / 4.f;
    else
      next.points[v] =
          (s.faces / float(s.nFaces) + 2.f * s.edges / float(s.nEdges) + float(s.nFaces - 3) * points[v]) /
          float(s.nFaces);
  }
  for (auto& e : edges) {
    e.point = int(next.points.size());
    Vec3 half = (points[e.from] + points[e.to]) * 0.5f;
    next.points.push_back(e.sharpness > 0 ? half : (half * 2.f + middle[e.left] + middle[e.right]) / 4.f);
    if (e.sharpness > 1 && e.right >= 0) {
      next.creases.push_back({e.from, e.point, e.sharpness - 1});
      next.creases.push_back({e.point, e.to, e.sharpness - 1});
    }
  }
  int firstMiddle = int(next.points.size());
  next.points.insert(next.points.end(), middle.begin(), middle.end());
  next.quads.reserve(quads.size() * 4);
  for (size_t q = 0; q < quads.size(); ++q) {
    auto& old = quads[q];
    Vec2 centre = (old.grid[0] + old.grid[1] + old.grid[2] + old.grid[3]) * 0.25f;
    for (int k = 0; k < 4; ++k) {
      int before = (k + 3) & 3, after = (k + 1) & 3;
      next.quads.push_back(
          {{old.points[k], edges[around[q][k]].point, firstMiddle + int(q), edges[around[q][before]].point},
           {old.grid[k], (old.grid[k] + old.grid[after]) * 0.5f, centre,
            (old.grid[k] + old.grid[before]) * 0.5f},
           old.zone});
    }
  }
  return next;
}

std::vector<Vec3> Cage::Normals() const {
  std::vector<Vec3> normals(points.size(), Vec3(0));
  for (auto& q : quads) {
    auto& v = q.points;
    Vec3 n = glm::cross(points[v[2]] - points[v[0]], points[v[3]] - points[v[1]]);
    for (int i : v) normals[i] += n;
  }
  for (auto& n : normals) n = glm::length(n) > 1e-12f ? glm::normalize(n) : Vec3(0, 1, 0);
  return normals;
}

void Cage::ToShape(Shape& out, int material, float flat, const std::function<bool(Vec3)>& keep) const {
  auto at = points;
  auto normals = Normals();
  auto emit = [&](const Quad& from, const std::array<std::pair<int, Vec2>, 4>& corners) {
    Face face{{}, material, from.zone};
    for (auto& [v, grid] : corners) face.corners.push_back({at[v], normals[v], grid});
    out.faces.push_back(std::move(face));
  };
  if (flat <= 0) {
    for (auto& q : quads)
      emit(q, {{{q.points[0], q.grid[0]},
                {q.points[1], q.grid[1]},
                {q.points[2], q.grid[2]},
                {q.points[3], q.grid[3]}}});
    return;
  }
  float enough = std::cos(flat * engine::kRadians), even = std::cos(flat * 0.15f * engine::kRadians);
  std::vector<char> fine(points.size());
  if (keep)
    for (size_t i = 0; i < points.size(); ++i) fine[i] = keep(points[i]);
  auto straight = [&](int a, int middle, int b) {
    return !fine[a] && !fine[middle] && !fine[b] && glm::dot(normals[a], normals[middle]) > enough &&
           glm::dot(normals[middle], normals[b]) > enough &&
           glm::dot(normals[middle], glm::normalize(normals[a] + normals[b])) > even;
  };
  // Corners v, middles e of the edges and the centre of a quad before its subdivision.
  struct Parent {
    int v[4], e[4], centre;
    bool along, across;
  };
  std::vector<Parent> parents(quads.size() / 4);
  for (size_t i = 0; i < parents.size(); ++i) {
    auto& p = parents[i];
    for (int k = 0; k < 4; ++k) p.v[k] = quads[i * 4 + k].points[0], p.e[k] = quads[i * 4 + k].points[1];
    p.centre = quads[i * 4].points[2];
    p.along = straight(p.v[0], p.e[0], p.v[1]) && straight(p.e[3], p.centre, p.e[1]) &&
              straight(p.v[3], p.e[2], p.v[2]);
    p.across = straight(p.v[0], p.e[3], p.v[3]) && straight(p.e[0], p.centre, p.e[2]) &&
               straight(p.v[1], p.e[1], p.v[2]);
  }
  auto onto = [&](int middle, int a, int b) {  // A midpoint that one side drops must lie on the edge.
    at[middle] = (at[a] + at[b]) * 0.5f;
    normals[middle] = glm::normalize(normals[a] + normals[b]);
  };
  for (auto& p : parents) {
    if (p.along) onto(p.e[0], p.v[0], p.v[1]), onto(p.e[2], p.v[2], p.v[3]);
    if (p.across) onto(p.e[1], p.v[1], p.v[2]), onto(p.e[3], p.v[3], p.v[0]);
  }
  for (size_t i = 0; i < parents.size(); ++i) {
    auto& p = parents[i];
    const Quad* q = &quads[i * 4];
    std::pair<int, Vec2> v[4], e[4];
    for (int k = 0; k < 4; ++k) v[k] = {p.v[k], q[k].grid[0]}, e[k] = {p.e[k], q[k].grid[1]};
    if (p.along && p.across) {
      emit(*q, {v[0], v[1], v[2], v[3]});
    } else if (p.along) {
      emit(*q, {v[0], v[1], e[1], e[3]});
      emit(*q, {e[3], e[1], v[2], v[3]});
    } else if (p.across) {
      emit(*q, {v[0], e[0], e[2], v[3]});
      emit(*q, {e[0], v[1], v[2], e[2]});
    } else {
      std::pair<int, Vec2> centre{p.centre, q[0].grid[2]};
      for (int k = 0; k < 4; ++k) emit(*q, {v[k], e[k], centre, e[(k + 3) & 3]});
    }
  }
}
}  // namespace game
