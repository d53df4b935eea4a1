#include "game/models/body.h"

#include <algorithm>
#include <array>
#include <map>
#include <unordered_map>

namespace game {
using engine::Clamp01;
using engine::kPi;
using engine::SmoothStep;

namespace {
constexpr int kColumns = 15;  // The columns of the cage; column 7 is the middle.
const Vec3 kMirror(-1, 1, 1);

float Mix(float a, float b, float t) { return a + (b - a) * t; }
float Column(const Corner& c) { return 7 - std::abs(c.grid.y - 7); }

class BodyBuilder {
 public:
  explicit BodyBuilder(const CarPlan& plan) : plan(plan), design(DesignOf(plan)) {
    Vary();
    GrowSkin();
    CloseFloor();
    CutGlass();
    for (auto& d : design.details) {
      if (d.kind == Detail::kCut) Cut(d);
      if (d.kind == Detail::kEye) Eye(d);
      if (d.kind == Detail::kLine && d.material == kGap) Score(d);
    }
    bare = body.shape;
    body.shape.CloseSeams();
    FindPlaces();
    for (auto& d : design.details) Attach(d);
    if (design.screen[0] != 0) Screen(), SteeringWheel();
    Fit();
    for (int axle : {0, 1}) Arch(axle);
    if (body.headlight.x == 0) body.headlight = MiddleOf({"drl", "lamp", "headlight"}, 1);
    if (body.tailLight.x == 0) body.tailLight = MiddleOf({"tail"}, -1);
    for (auto& face : body.shape.faces) {
      for (auto& c : face.corners) c.grid = Vec2(c.gap, face.material == kStripe);
      if (face.material == kStripe) face.material = kPaint;
    }
  }

  Body body;

 private:
  static inline const int kPaint = MaterialNumber("paint"), kBlack = MaterialNumber("black"),
                          kGloss = MaterialNumber("gloss"), kGlass = MaterialNumber("glass"),
                          kDark = MaterialNumber("dark"), kChrome = MaterialNumber("chrome"),
                          kClear = MaterialNumber("clear"), kGap = MaterialNumber("gap"),
                          kStripe = MaterialNumber("stripe");

  void Vary() {
    if (design.glass[3] > 0)
      for (int row : {8, 9}) design.rows[row].z += plan.pillar;
  }

  // --- the skin

  float Rise(float z) const {  // How far the underside rises beyond the wheels.
    float axle = design.wheelbase * 0.5f, end = z > 0 ? design.rows.front().z : -design.rows.back().z;
    float beyond = Clamp01((std::abs(z) - axle - 0.25f) / (end - axle - 0.25f));
    return beyond * (z > 0 ? design.riseFront : design.riseRear);
  }

  void GrowSkin() {
    Cage cage;
    auto& rows = design.rows;
    int last = int(rows.size()) - 1;
    std::vector<std::array<int, kColumns>> points(rows.size());
    auto add = [&](Vec3 p) {
      cage.points.push_back(p);
      return int(cage.points.size()) - 1;
    };
    for (int i = 0; i <= last; ++i) {
      auto& r = rows[i];
      float sill = design.sill + Rise(r.z), high = r.shoulder - sill, belt = r.width - design.in4;
      auto bowed = [&](float x) { return r.z + r.bow * (1 - x * x / (belt * belt)); };
      Vec3 half[8] = {{r.width - design.in0, sill, r.z},
                      {r.width - design.in1 - r.tuck, sill + design.share1 * high, r.z},
                      {r.width - r.tuck * 0.75f, sill + design.share2 * high, r.z},
                      {r.width - design.in3, r.shoulder, r.z},
                      {belt, r.shoulder + design.beltRise, r.z},
                      {r.railX, r.railY, bowed(r.railX)},
                      {r.railX * 0.55f, Mix(r.railY, r.middleY, 0.78f), bowed(r.railX * 0.55f)},
                      {0, r.middleY, bowed(0)}};
      for (auto& n : design.nudges)
        if (int(n.row) == i) half[int(n.column)] += n.by;
      for (int j = 0; j < kColumns; ++j) points[i][j] = add(j < 8 ? half[j] : half[14 - j] * kMirror);
    }
    auto quad = [&](int a, int b, int c, int d, Zone zone, Vec2 first, Vec2 step) {
      cage.quads.push_back(
          {{a, d, c, b}, {first, first + Vec2(step.x, 0), first + step, first + Vec2(0, step.y)}, zone});
    };
    for (int i = 0; i < last; ++i)
      for (int j = 0; j < 14; ++j)
        quad(points[i][j], points[i][j + 1], points[i + 1][j + 1], points[i + 1][j], Zone::kSkin, {i, j},
             {1, 1});
    for (bool nose : {true, false}) {
      int row = nose ? 0 : last;
      const float* out = nose ? design.nose : design.tail;
      float chin = nose ? design.chin : design.tailChin;
      int level[5][kColumns];
      for (int h = 0; h < 5; ++h)
        for (int j = 4; j <= 10; ++j) {
          if (j == 4 || j == 10 || h == 4) {
            level[h][j] = points[row][j == 4 ? h : j == 10 ? 14 - h : j];
            continue;
          }
          Vec3 top = cage.points[points[row][j]], side = cage.points[points[row][h]],
               belt = cage.points[points[row][4]];
          float q = top.x / belt.x;
          float y = side.y + (h == 3 ? (top.y - belt.y) * 0.6f : 0) + (h == 0 ? chin * (1 - q * q) : 0);
          level[h][j] = add({top.x, y, top.z + (nose ? 1 : -1) * out[h] * (1 - 0.4f * q * q)});
        }
      for (int h = 0; h < 4; ++h)
        for (int j = 4; j < 10; ++j)
          nose ? quad(level[h][j], level[h][j + 1], level[h + 1][j + 1], level[h + 1][j], Zone::kNose, {h, j},
                      {1, 1})
               : quad(level[h][j + 1], level[h][j], level[h + 1][j], level[h + 1][j + 1], Zone::kTail,
                      {h, j + 1}, {1, -1});
    }
    auto crease = [&](int a, int b, int sharpness) {
      if (sharpness > 0) cage.creases.push_back({a, b, sharpness});
    };
    for (int i = 0; i < last; ++i)
      for (int j = 0; j < kColumns; ++j) {
        int column = std::min(j, 14 - j);
        bool cabin = i >= 3 && i < 8;
        crease(points[i][j], points[i + 1][j],
               column == 3   ? design.shoulderCrease
               : column == 4 ? design.beltCrease
               : column == 5 ? (cabin ? design.roofCrease : design.railCrease)
                             : 0);
      }
    for (int j = 4; j < 10; ++j) {
      crease(points[0][j], points[0][j + 1], design.noseCrease);
      crease(points[last][j], points[last][j + 1], design.tailCrease);
      for (int i = 1; j >= 5 && j < 9 && i < last; ++i)
        crease(points[i][j], points[i][j + 1], rows[i].crease);
    }
    cage = cage.Subdivided().Subdivided();

    Vec3 low(1e9f), high(-1e9f);
    for (Vec3 p : cage.points) low = glm::min(low, p), high = glm::max(high, p);
    for (Vec3& p : cage.points) {
      p.x *= design.width * 0.5f / high.x;
      p.y = design.sill + (p.y - low.y) * (design.height - design.sill) / (high.y - low.y);
    }
    body.noseZ = high.z, body.tailZ = low.z;
    float axle = design.wheelbase * 0.5f, arch = 0.5f;
    cage.ToShape(body.shape, kPaint, 6, [&](Vec3 p) {
      return std::abs(p.x) > design.width * 0.5f - 0.45f && std::abs(std::abs(p.z) - axle) < arch &&
             p.y < arch * 2;
    });
  }

  void CloseFloor() {
    Shape floor;
    std::map<float, float> rim;  // The height of the sides' lower edge, from tail to nose.
    auto close = [&](bool isSide) {
      for (auto& face : body.shape.faces)
        for (size_t k = 0; k < face.corners.size() && isSide == (face.zone == Zone::kSkin); ++k) {
          auto &a = face.corners[k], &b = face.corners[(k + 1) % face.corners.size()];
          auto open = [&](const Corner& c) { return isSide ? Column(c) < 1e-4f : c.grid.x < 1e-4f; };
          if (!open(a) || !open(b)) continue;
          if (isSide) rim[a.at.z] = a.at.y, rim[b.at.z] = b.at.y;
          // The floor between the sides goes on below an end that recedes. The wall down to it stands behind
          // the deepest cut-out.
          Vec3 back(0, 0.06f, a.at.z > 0 ? -0.1f : 0.1f);
          auto after = rim.lower_bound((a.at.z + b.at.z) * 0.5f + back.z);
          if (!isSide && after != rim.begin() && after != rim.end()) {
            float low = std::max(after->second, std::prev(after)->second);
            Vec3 p = a.at + back, q = b.at + back;
            floor.Flat({p, q, {q.x, low, q.z}, {p.x, low, p.z}}, {0, 0, -back.z}, kDark);
          } else {
            Vec3 up(0, 0.004f, 0), in(0, 0.03f, 0);
            floor.Flat({a.at + up, b.at + up, b.at * Vec3(0, 1, 1) + in, a.at * Vec3(0, 1, 1) + in},
                       {0, -1, 0}, kDark);
          }
        }
    };
    close(true);
    close(false);
    body.shape.Append(floor);
  }

  // --- cut-outs

  static Vec2 Seen(char view, const Corner& c) {
    switch (view) {
      case 'P':
        return {c.grid.x, Column(c)};
      case 'S':
        return {c.at.z, c.at.y};
      case 'T':
        return {c.at.z, std::abs(c.at.x)};
      default:
        return {std::abs(c.at.x), c.at.y};
    }
  }
  bool Faces(char view, const Face& f) const {
    Vec3 n = f.Normal() / float(f.corners.size());
    float axle = design.wheelbase * 0.5f;
    switch (view) {
      case 'P':
        return f.zone == Zone::kSkin;
      case 'F':
        return n.z > (f.corners[0].at.z > axle + 0.2f ? 0.1f : 0.25f) && f.corners[0].at.z > axle - 0.06f;
      case 'R':
        return n.z < (f.corners[0].at.z < -axle - 0.2f ? -0.1f : -0.25f) && f.corners[0].at.z < -axle + 0.1f;
      case 'S':
        return std::abs(n.x) > 0.2f;
      default:
        return n.y > 0.2f;
    }
  }

  void CutBetween(char view, const std::vector<Vec2>& edge, const std::vector<Vec2>& opposite, int material,
                  int on = -1) {
    auto pick = [&](const Face& f) {
      return f.zone != Zone::kAdded && f.material != kDark && (on < 0 || f.material == on) && Faces(view, f);
    };
    auto seen = [&](const Corner& c) { return Seen(view, c); };
    for (size_t i = 0; i + 1 < std::min(edge.size(), opposite.size()); ++i)
      body.shape.CutOutline(pick, seen, {edge[i], edge[i + 1], opposite[i + 1], opposite[i]},
                            [&](Face& f) { f.material = material; });
  }

  void CutGlass() {
    const float* g = design.glass;
    if (g[0] > 0) {
      CutBetween('P', {{3.02f, 5}, {3.02f, 7}}, {{3.34f, 5.1f}, {3.34f, 7}}, kBlack);
      CutBetween('P', {{3.34f, 5.1f}, {3.34f, 7}}, {{4.97f, 5.1f}, {4.97f, 7}}, kGloss);
      CutBetween('P', {{3.4f, 5.17f}, {3.4f, 7}}, {{4.9f, 5.17f}, {4.9f, 7}}, kGlass, kGloss);
      CutBetween('P', {{g[0], 4}, {5, 4}, {6, 4}, {g[1], 4}, {g[1] + 0.02f, 4.3f}},
                 {{g[0] + 0.02f, 4.1f}, {5, 4.9f}, {6, 4.9f}, {g[2], 4.9f}, {g[1] - 0.02f, 4.55f}}, kGlass,
                 kPaint);
    }
    if (g[3] > 0) {
      CutBetween('P', {{g[3], 5.12f}, {g[3], 7}}, {{g[4], 5.12f}, {g[4], 7}}, kGloss);
      CutBetween('P', {{g[3] + 0.07f, 5.2f}, {g[3] + 0.07f, 7}}, {{g[4] - 0.07f, 5.2f}, {g[4] - 0.07f, 7}},
                 kGlass, kGloss);
    }
    Flatten();
  }

  // Panes are bent less than the skin around them. With its normals, lamps would draw a bright ring along the
  // rim.
  void Flatten() {
    enum { kLeft, kRight, kFront, kRear, kPanes };
    Vec3 facing[kPanes] = {};
    auto pane = [](const Face& f) {
      bool isSide = std::all_of(f.corners.begin(), f.corners.end(), [](auto& c) { return Column(c) < 5; });
      return isSide ? f.corners[0].at.x < 0 ? kLeft : kRight : f.corners[0].grid.x < 6 ? kFront : kRear;
    };
    for (auto& f : body.shape.faces)
      if (f.material == kGlass) facing[pane(f)] += glm::normalize(f.Normal()) * f.Area();
    for (auto& f : body.shape.faces)
      for (auto& c : f.corners)
        if (f.material == kGlass)
          c.normal = glm::normalize(
              glm::mix(glm::normalize(facing[pane(f)]), c.normal, pane(f) < kFront ? 0.2f : 0.5f));
  }

  static Vec3 Inward(char view, const Corner& c) {
    return view == 'F'   ? Vec3(0, 0, -1)
           : view == 'R' ? Vec3(0, 0, 1)
           : view == 'T' ? Vec3(0, -1, 0)
                         : -c.normal;
  }

  // Whether one of these lines contains the one from p to q, or a part of it.
  template <class Point>
  static bool LieOn(const std::vector<std::array<Point, 2>>& lines, const Point& p, const Point& q) {
    auto contains = [](const Point& from, const Point& to, const Point& x) {
      Point along = to - from;
      float t = glm::dot(x - from, along) / glm::dot(along, along);
      return t > -0.001f && t < 1.001f && glm::length(x - from - along * t) < 2e-5f;
    };
    return std::ranges::any_of(lines, [&](auto& line) {
      return (contains(line[0], line[1], p) && contains(line[0], line[1], q)) ||
             (line[0] != line[1] && contains(p, q, line[0]) && contains(p, q, line[1]));
    });
  }

  void Cut(const Detail& d) {
    if (d.amount == 0)
      return CutBetween(d.view, d.edge, d.opposite, d.material, d.material == kStripe ? kPaint : -1);
    if (d.frame >= 0) {
      auto round = d.edge;
      round.insert(round.end(), d.opposite.rbegin(), d.opposite.rend());
      if (d.edge.front().x > 0) round.push_back(d.edge.front());
      Shape frame;
      Lay(frame, body.shape, d.view, round, 0.016f, d.frame, 0.004f);
      body.shape.Append(frame);
    }
    const int kMarked = -1;
    CutBetween(d.view, d.edge, d.opposite, kMarked);
    auto outline = d.edge;
    outline.insert(outline.end(), d.opposite.rbegin(), d.opposite.rend());
    std::vector<std::array<Vec2, 2>> edges;
    Vec2 low(1e9f), high(-1e9f);
    for (size_t i = 0; i < outline.size(); ++i) {
      edges.push_back({outline[i], outline[(i + 1) % outline.size()]});
      low = glm::min(low, outline[i]), high = glm::max(high, outline[i]);
    }
    // Where the skin turns away from the view, the cut ends before its outline.
    std::vector<std::array<Vec3, 2>> turns;
    for (auto& f : body.shape.faces) {
      if (f.zone == Zone::kAdded || f.material == kMarked || Faces(d.view, f)) continue;
      for (size_t k = 0; k < f.corners.size(); ++k) {
        auto &a = f.corners[k], &b = f.corners[(k + 1) % f.corners.size()];
        Vec2 p = Seen(d.view, a), q = Seen(d.view, b);
        if (glm::all(glm::lessThan(glm::min(p, q), high)) && glm::all(glm::greaterThan(glm::max(p, q), low)))
          turns.push_back({a.at, b.at});
      }
    }
    Shape walls;
    for (auto& face : body.shape.faces) {
      if (face.material != kMarked) continue;
      face.material = d.material;
      auto old = face.corners;
      for (auto& c : face.corners) c.at += Inward(d.view, c) * d.amount;
      for (size_t k = 0; k < old.size(); ++k) {
        size_t j = (k + 1) % old.size();
        if (std::abs(old[k].at.x) + std::abs(old[j].at.x) < 1e-4f) continue;
        if (!LieOn(edges, Seen(d.view, old[k]), Seen(d.view, old[j])) && !LieOn(turns, old[k].at, old[j].at))
          continue;
        Vec3 middle(0);
        for (auto& c : old) middle += c.at / float(old.size());
        Vec3 in = middle - (old[k].at + old[j].at) * 0.5f, along = old[j].at - old[k].at;
        if (glm::length(along) < 1e-6f) continue;
        auto normal = [&](const Corner& c) {  // The wall bends with the skin, and what it mirrors does, too.
          Vec3 n = glm::cross(along, Inward(d.view, c));
          return glm::dot(n, in) * d.amount < 0 ? -n : n;
        };
        Vec3 atK = normal(old[k]), atJ = normal(old[j]);
        walls.Smooth({old[k].at, old[j].at, face.corners[j].at, face.corners[k].at}, {atK, atJ, atJ, atK},
                     d.amount > 0 ? kBlack : d.material);
      }
    }
    body.shape.Append(walls);
  }

  // The gap of a door or lid. The paint's shader draws it in a wider strip of the skin, so that it stays an
  // even line where it is narrower than a pixel.
  void Score(const Detail& d) {
    const float kReach = 0.012f;
    auto seen = [&](const Corner& c) { return Seen(d.view, c); };
    auto pick = [&](const Face& f) {
      return f.zone != Zone::kAdded && f.material == kPaint && f.corners[0].gap == 0 && Faces(d.view, f);
    };
    auto side = [&](size_t i) {
      Vec2 along = glm::normalize(d.edge[i + 1] - d.edge[i]);
      return Vec2(-along.y, along.x) * kReach;
    };
    size_t last = d.edge.size() - 1;
    auto corner = [&](size_t i) {  // Two strips meet in a mitre.
      Vec2 a = side(i > 0 ? i - 1 : 0), b = side(std::min(i, last - 1));
      return (a + b) / (1 + glm::dot(a, b) / (kReach * kReach));
    };
    for (size_t i = 0; i < last; ++i) {
      Vec2 from = d.edge[i], to = d.edge[i + 1], a = corner(i), b = corner(i + 1);
      body.shape.CutOutline(pick, seen, {from - a, to - b, to + b, from + a}, [&](Face& f) {
        for (auto& c : f.corners) c.gap = 2 + glm::dot(seen(c) - from, side(i)) / (kReach * kReach);
      });
    }
  }

  // A round lamp flush with the skin: a ring and a lens whose normals bulge.
  void Eye(const Detail& d) {
    Vec2 middle(d.at);
    auto round = [&](float radius) {
      std::vector<Vec2> outline;
      for (int k = 0; k < 16; ++k)
        outline.push_back(middle + radius * Vec2(std::cos(k * kPi / 8), std::sin(k * kPi / 8)));
      return outline;
    };
    auto pick = [&](const Face& f) {
      return f.zone != Zone::kAdded && f.material != kDark && Faces(d.view, f);
    };
    auto seen = [&](const Corner& c) { return Seen(d.view, c); };
    auto bulge = [&](Face& f, int material, float rim, float height) {
      f.material = material;
      for (auto& c : f.corners) {
        Vec2 out = (seen(c) - middle) / rim;
        Vec3 towards(c.at.x < 0 ? -out.x : out.x, out.y, 0);
        c.normal = glm::normalize(c.normal + Vec3(0, 0, d.view == 'F' ? 0.5f : -0.5f) + towards * height);
      }
    };
    float r = d.amount;
    body.shape.CutOutline(pick, seen, round(r), [&](Face& f) { bulge(f, d.frame, r, 1.2f); });
    body.shape.CutOutline(pick, seen, round(r * 0.84f), [&](Face& f) { bulge(f, d.material, r, -0.9f); });
    body.shape.CutOutline(pick, seen, round(r * 0.56f),
                          [&](Face& f) { bulge(f, d.material, r * 0.56f, 1.1f); });
  }

  // --- trim and added parts

  // A ribbon along a line as it is seen from `view`.
  void Lay(Shape& out, const Shape& on, char view, const std::vector<Vec2>& line, float width, int material,
           float lift) {
    for (auto& face : on.faces) {
      if (face.zone == Zone::kAdded || face.material == kDark || !Faces(view, face)) continue;
      Vec2 low(1e9f), high(-1e9f);
      for (auto& c : face.corners) low = glm::min(low, Seen(view, c)), high = glm::max(high, Seen(view, c));
      for (size_t i = 0; i + 1 < line.size(); ++i) {
        Vec2 a = line[i], b = line[i + 1];
        if (std::max(a.x, b.x) < low.x || std::min(a.x, b.x) > high.x || std::max(a.y, b.y) < low.y ||
            std::min(a.y, b.y) > high.y)
          continue;
        face.EachTriangle([&](const Corner& p, const Corner& q, const Corner& r) {
          LayOn(out, p, q, r, view, a, b, width, material, lift);
        });
      }
    }
  }

  static bool Shares(Vec2 p, Vec2 q, Vec2 r, Vec2 at, Vec3& shares) {
    Vec2 e = q - p, f = r - p, d = at - p;
    float area = e.x * f.y - e.y * f.x;
    if (std::abs(area) < 1e-9f) return false;
    float u = (d.x * f.y - d.y * f.x) / area, v = (e.x * d.y - e.y * d.x) / area;
    shares = {1 - u - v, u, v};
    return true;
  }

  void LayOn(Shape& out, const Corner& p, const Corner& q, const Corner& r, char view, Vec2 a, Vec2 b,
             float width, int material, float lift) {
    Vec2 sp = Seen(view, p), sq = Seen(view, q), sr = Seen(view, r);
    Vec3 from, to;
    if (!Shares(sp, sq, sr, a, from) || !Shares(sp, sq, sr, b, to)) return;
    float start = 0, end = 1;
    for (int k = 0; k < 3; ++k) {
      if (from[k] < 0 && to[k] < 0) return;
      if (from[k] < 0) start = std::max(start, from[k] / (from[k] - to[k]));
      if (to[k] < 0) end = std::min(end, from[k] / (from[k] - to[k]));
    }
    if (end - start < 1e-5f) return;
    auto at = [&](float t) {
      Vec3 s = from + (to - from) * t;
      return Corner{p.at * s.x + q.at * s.y + r.at * s.z,
                    glm::normalize(p.normal * s.x + q.normal * s.y + r.normal * s.z)};
    };
    Corner c = at(start), d = at(end);
    Vec3 along = d.at - c.at;
    float length = glm::length(along);
    if (length < 1e-4f) return;
    Vec3 flat = glm::normalize(glm::cross(q.at - p.at, r.at - p.at));
    Vec3 side = glm::normalize(glm::cross(flat, along)) * (width * 0.5f);
    along *= width * 0.15f / length;
    c.at += c.normal * lift - along, d.at += d.normal * lift + along;
    out.Smooth({c.at - side, c.at + side, d.at + side, d.at - side}, {c.normal, c.normal, d.normal, d.normal},
               material);
  }

  // Finds the outermost point of the skin along x, y or z.
  bool Touch(int axis, float sign, Vec2 at, Corner& hit) const {
    float best = -1e9f;
    int u = axis == 0 ? 2 : 0, v = axis == 1 ? 2 : 1;
    for (auto& face : bare.faces) {
      if (face.zone == Zone::kAdded || face.material == kDark) continue;
      Vec2 low(1e9f), high(-1e9f);
      for (auto& c : face.corners) {
        Vec2 p(c.at[u], c.at[v]);
        low = glm::min(low, p), high = glm::max(high, p);
      }
      if (at.x < low.x || at.x > high.x || at.y < low.y || at.y > high.y) continue;
      face.EachTriangle([&](const Corner& p, const Corner& q, const Corner& r) {
        Vec3 s;
        auto flat = [&](const Corner& c) { return Vec2(c.at[u], c.at[v]); };
        if (!Shares(flat(p), flat(q), flat(r), at, s) || std::min({s.x, s.y, s.z}) < -1e-4f) return;
        Vec3 place = p.at * s.x + q.at * s.y + r.at * s.z;
        if (place[axis] * sign <= best) return;
        best = place[axis] * sign;
        hit = {place, glm::normalize(p.normal * s.x + q.normal * s.y + r.normal * s.z)};
      });
    }
    return best > -1e8f;
  }

  // Builds a part on both sides of the car, or once if it is in the middle.
  template <class Make>
  void Twice(Shape& into, float x, Make make) {
    size_t first = into.faces.size();
    make();
    if (std::abs(x) < 0.001f) return;
    for (size_t i = first, n = into.faces.size(); i < n; ++i) {
      Face twin = into.faces[i];
      for (auto& c : twin.corners) c.at *= kMirror, c.normal *= kMirror;
      into.faces.push_back(std::move(twin));
    }
  }

  void FindPlaces() {
    Corner hit;
    auto top = [&](float z) { return Touch(1, 1, {0, z}, hit) ? hit.at : Vec3(0, design.height, z); };
    body.spoiler = top(body.tailZ + 0.17f);
    if (hit.normal.y < 0.9f) {  // A hatchback's stands above the rear window, where the car is narrower.
      constexpr float kClear = 0.08f;  // of the edge of the roof
      while (hit.normal.y < 0.9f) body.spoiler = top(body.spoiler.z + 0.05f);
      body.spoiler = top(body.spoiler.z + kClear);
      body.spoilerWidth = 0.7f;
    }
    body.hood = top((design.rows[3].z + body.noseZ) * 0.5f);
    body.isRearEngined = design.isRearEngined;
    body.plate = Vec3(0, 0.5f, body.tailZ);
    for (auto& d : design.details) {  // The outermost round lamps are the ones that glow.
      bool isFront = d.view == 'F';
      Vec3& lamp = isFront ? body.headlight : body.tailLight;
      if (d.kind == Detail::kEye && d.material == MaterialNumber(isFront ? "lamp" : "tail") &&
          d.at.x > lamp.x && Touch(2, isFront ? 1 : -1, Vec2(d.at), hit))
        lamp = hit.at;
    }
  }

  void Attach(const Detail& d) {
    Corner hit;
    switch (d.kind) {
      case Detail::kCut:
        break;
      case Detail::kLine:
        if (d.material == kGap) break;
        Lay(body.shape, bare, d.view, d.edge, d.amount, d.material, 0.003f);
        break;
      case Detail::kEye:
        break;
      case Detail::kBox: {
        Vec3 at = d.at;
        if (d.onTop && Touch(1, 1, {at.x, at.z}, hit)) at.y += hit.at.y;
        Shape& into = d.isLip ? body.lip : body.shape;
        Twice(into, at.x, [&] {
          d.crease == 2 ? into.Box(at, d.size, d.material, d.bend)
                        : into.RoundBox(at, d.size, d.material, d.bend, d.crease, 1);
        });
        break;
      }
      case Detail::kMirror:
        if (design.screen[0] != 0)
          hit.at = d.at + Vec3(design.width * 0.5f - 0.14f, -0.035f, -0.04f);  // on the door
        if (design.screen[0] != 0 || Touch(0, 1, {d.at.z, d.at.y}, hit))
          Twice(body.shape, 1, [&] {
            Vec3 at = hit.at;
            body.shape.RoundBox(at + Vec3(0.08f, 0, 0), {0.1f, 0.055f, 0.06f}, d.material,
                                {0.15f, 0.35f, -0.03f}, 1, 2);
            body.shape.RoundBox(at + Vec3(0.01f, -0.045f, 0.01f), {0.06f, 0.016f, 0.028f}, kBlack, {}, 0, 1);
          });
        break;
      case Detail::kPlate: {
        if (!Touch(2, -1, Vec2(0, d.at.y), hit)) break;
        Vec3 out = glm::normalize(hit.normal * Vec3(0, 1, 1)), up(0, -out.z, out.y);
        Shape plate;
        plate.Box(Vec3(0), {0.24f, 0.056f, 0.012f}, d.material);
        plate.Move([&](Corner& c) {
          auto turn = [&](Vec3 v) { return Vec3(v.x, 0, 0) + up * v.y - out * v.z; };
          c.at = hit.at + turn(c.at), c.normal = turn(c.normal);
        });
        body.shape.Append(plate);
        // The letters lie far enough above the plate to be told from it at a distance.
        body.plate = hit.at + out * 0.02f, body.plateNormal = out;
        break;
      }
      case Detail::kTube:
        Twice(body.shape, d.at.x,
              [&] { body.shape.Tube(d.at, d.size, d.amount, d.material, 8, d.isStack ? kDark : -1); });
        if (d.isStack) body.stacks.push_back({d.size, d.size * 2.f - d.at});
        break;
      case Detail::kPipe: {
        Vec3 end(d.at.x, d.at.y, body.tailZ - 0.03f);
        body.pipes.push_back(end);
        Twice(body.shape, end.x,
              [&] { body.shape.Tube(end + Vec3(0, 0, 0.35f), end, d.amount, d.material, 12, kDark); });
        break;
      }
    }
  }

  void Screen() {
    const float* s = design.screen;
    auto at = [&](float u, float v) {
      return Vec3(u * Mix(s[2], s[6], v), Mix(s[1], s[5], v) - u * u * 0.02f * v,
                  Mix(s[0], s[4], v) + Mix(s[3], s[7], v) * (1 - u * u));
    };
    const int kPanes = 10;
    for (int i = 0; i < kPanes; ++i) {
      float u = -1 + 2.f * i / kPanes, v = -1 + 2.f * (i + 1) / kPanes;
      auto normal = [&](float u) {
        Vec3 n = glm::cross(at(u + 0.01f, 0) - at(u - 0.01f, 0), at(u, 1) - at(u, 0));
        return n.z < 0 ? -n : n;
      };
      body.shape.Smooth({at(u, 0), at(v, 0), at(v, 1), at(u, 1)},
                        {normal(u), normal(v), normal(v), normal(u)}, kClear);
      body.shape.Tube(at(u, 1), at(v, 1), 0.012f, kBlack, 6);
      body.shape.Tube(at(u, 0), at(v, 0), 0.01f, kBlack, 6);
    }
    for (float u : {-1.f, 1.f}) body.shape.Tube(at(u, 0), at(u, 1), 0.016f, kBlack, 6);
  }

  void SteeringWheel() {  // Between the driver's hands.
    const Vec3 middle = design.driver + Vec3(0, -0.33f, 0.39f), column(0, -0.1f, 0.24f);
    const Vec3 up = glm::normalize(Vec3(0, 0.24f, 0.1f));
    auto at = [&](float angle) {
      return middle + (Vec3(std::sin(angle), 0, 0) + up * std::cos(angle)) * 0.17f;
    };
    constexpr int kParts = 14;
    for (int i = 0; i < kParts; ++i)
      body.shape.Tube(at(2 * kPi * i / kParts), at(2 * kPi * (i + 1) / kParts), 0.013f, kBlack, 5);
    for (float angle : {-kPi / 2, kPi / 2, kPi}) body.shape.Tube(at(angle), middle, 0.012f, kBlack, 6);
    body.shape.Tube(middle, middle + column, 0.03f, kBlack, 8);
  }

  // --- scaling the design to the car

  void Fit() {
    bool open = design.screen[0] != 0;
    float sx = (plan.width - 0.18f) / design.width;
    float sy = (plan.height + design.sill) / (open ? design.screen[5] : design.height);
    if (plan.tier == 0) sx = sy = 0.97f;
    sx = std::clamp(sx, 0.93f, 1.08f);
    sy = plan.hasOwnSize ? std::clamp(sy, 0.93f * sx, 1.07f * sx) : sx;
    float sz = plan.hasOwnSize ? std::sqrt(sx) * std::pow(plan.mass / 1500, 0.15f) : sx * 1.01f;
    int late = std::max(0, plan.tier - 5);

    float axle = design.wheelbase * 0.5f, belt = design.Belt(),
          cabin = open ? 1 : plan.cabin * (1 - 0.02f * late);
    float front = sz * plan.front, middle = sz * plan.base, rear = sz * plan.rear * (1 + 0.05f * late);
    for (int a : {0, 1}) {
      auto& w = body.axles[a];
      w.radius = plan.wheelInches * 0.0127f * (a ? 1 : plan.wheelRatio);
      w.tyre = plan.tyreWidth * (a ? 1 : plan.tyreRatio);
      w.z = (a ? -axle : axle) * middle;
    }
    auto lengthwise = [&](float z) {
      return z > axle    ? axle * middle + (z - axle) * front
             : z < -axle ? -axle * middle + (z + axle) * rear
                         : z * middle;
    };
    auto upwards = [&](float y) { return (y > belt ? belt + (y - belt) * cabin : y) * sy; };

    // Fenders rise over wheels that are too tall for them.
    float short_[2], half = design.width * 0.5f * sx, sill = design.sill * sy;
    for (int a : {0, 1}) {
      auto& w = body.axles[a];
      float shoulder = 1e9f;
      for (auto& r : design.rows)
        if (std::abs(lengthwise(r.z) - w.z) < 0.25f) shoulder = std::min(shoulder, r.shoulder * sy);
      short_[a] = shoulder < 1e8f ? std::max(0.f, 2 * w.radius + design.gap + 0.075f - shoulder) : 0;
    }
    float tail = lengthwise(design.rows[design.rows.size() - 3].z), end = lengthwise(body.tailZ);
    auto place = [&](Vec3 p) {
      Vec3 q(p.x * sx, upwards(p.y), lengthwise(p.z));
      float high = Clamp01((q.y - sill) / (0.6f - sill));
      for (int a : {0, 1}) {
        float near = std::min(1.f, std::max(0.f, 1 - std::abs(q.z - body.axles[a].z) / 0.7f) * 1.6f);
        q.y += short_[a] * near * high * Mix(0.4f, 1, SmoothStep(0.3f, 0.95f, std::abs(q.x) / half));
      }
      q.y += plan.lift * high * Clamp01((tail - q.z) / (tail - end));
      return q;
    };
    auto move = [&](Corner& c) {
      // The new normal comes from two short steps along the surface.
      Vec3 n = c.normal,
           s = glm::normalize(glm::cross(n, std::abs(n.y) < 0.9f ? Vec3(0, 1, 0) : Vec3(1, 0, 0))) * 0.004f;
      Vec3 t = glm::cross(n, s), at = place(c.at);
      Vec3 turned = glm::cross(place(c.at + s) - at, place(c.at + t) - at);
      c.normal = glm::normalize(glm::dot(turned, n) < 0 ? -turned : turned);
      c.at = at;
    };
    body.shape.Move(move), body.lip.Move(move);
    for (Vec3& p : body.pipes) p = place(p);
    for (auto& stack : body.stacks) stack = {place(stack.end), place(stack.away)};
    if (design.driver.y > 0) body.driver = place(design.driver);
    for (Vec3* p : {&body.spoiler, &body.hood, &body.plate, &body.headlight, &body.tailLight}) *p = place(*p);
    body.noseZ = lengthwise(body.noseZ), body.tailZ = end;
    body.halfWidth = half, body.height = upwards(design.height), body.sill = sill;
    body.cowlZ = lengthwise(design.rows[3].z), body.doorZ = lengthwise(design.door);
    design.flare *= 0.7f + 0.1f * plan.tier;
    float seat = lengthwise(design.rows[6].z) - 0.05f;
    body.cabin[0] = {upwards(belt), body.height - 0.03f, design.rows[6].width * sx - design.in4 - 0.06f,
                     seat};
    body.cabin[1] = {body.cowlZ, lengthwise(design.rows[9].z), design.seats > 2 ? seat - 0.8f : 99, 0.45f};
  }

  // Finds the position of the outermost lamp on the nose or the tail: the place on it that is nearest to its
  // middle, which a ring of light leaves empty.
  Vec3 MiddleOf(std::initializer_list<const char*> materials, float end) const {
    Vec3 sum(0);
    float total = 1e-6f;
    std::vector<Vec3> lit;
    for (auto& f : body.shape.faces) {
      Vec3 at(0);
      for (auto& c : f.corners) at += c.at / float(f.corners.size());
      if (at.x < body.halfWidth * 0.45f || at.z * end < body.axles[0].z * 0.8f) continue;
      for (auto* name : materials)
        if (MaterialName(f.material) == name) sum += at * f.Area(), total += f.Area(), lit.push_back(at);
    }
    Vec3 middle = sum / total;
    auto nearest = std::ranges::min_element(lit, {}, [&](Vec3 at) { return glm::distance(at, middle); });
    return nearest == lit.end() ? middle : *nearest;
  }

  // --- wheel arches, in the car's own size, so that they are round

  void Arch(int number) {
    auto& axle = body.axles[number];
    float hole = axle.radius + design.gap, fade = hole + 0.095f;
    float inside = body.halfWidth - 0.45f;
    auto away = [&](Vec3 p) {
      Vec2 d(p.z - axle.z, p.y - axle.radius);
      return d.y > 0 ? glm::length(d) : std::abs(d.x) - d.y * 0.1f;
    };
    Shape near = body.shape.Take([&](const Face& f) {
      Vec3 p = f.corners[0].at;
      return std::abs(p.x) > inside - 0.2f && std::abs(p.z - axle.z) < fade + 0.45f;
    });
    auto pick = [&](const Face& f) {
      Vec3 p = f.corners[0].at;
      if (std::abs(p.x) < inside || std::abs(p.z - axle.z) > fade + 0.4f || p.y > fade + axle.radius + 0.3f)
        return false;
      if (f.zone == Zone::kAdded) return true;
      return f.zone == Zone::kSkin && std::all_of(f.corners.begin(), f.corners.end(),
                                                  [](const Corner& c) { return Column(c) < 4.01f; });
    };
    // Spokes come first: a circle misses what lies between the ends of a long edge.
    auto isNear = [&](const Face& f) {
      return pick(f) && std::any_of(f.corners.begin(), f.corners.end(),
                                    [&](const Corner& c) { return away(c.at) < fade; });
    };
    for (float angle = -1.5f; angle < 1.6f; angle += 0.25f)
      near.Cut(isNear, [&](const Corner& c) {
        return (c.at.z - axle.z) * std::cos(angle) - (c.at.y - axle.radius) * std::sin(angle);
      });
    for (float r : {fade, Mix(fade, hole, 0.3f), Mix(fade, hole, 0.7f), hole})
      near.Cut(pick, [&](const Corner& c) { return away(c.at) - r; });
    near.Drop([&](const Face& f) {
      if (!pick(f)) return false;
      Vec3 middle(0);
      for (auto& c : f.corners) middle += c.at / float(f.corners.size());
      return away(middle) < hole;
    });
    near.CloseSeams();
    std::unordered_map<uint64_t, float> flared;
    float widest = 0;
    for (auto& f : near.faces) {
      if (!pick(f)) continue;
      for (auto& c : f.corners) {
        float r = away(c.at);
        if (std::abs(c.at.x) < inside || r > fade) continue;
        float q = Clamp01((fade - r) / (fade - hole)), slope = 6 * q * (1 - q) / (fade - hole);
        float sideways = Clamp01(std::abs(c.normal.x) * 2 - 0.6f), out = c.at.x > 0 ? 1 : -1;
        Vec2 d(c.at.z - axle.z, c.at.y - axle.radius);
        Vec3 from = d.y > 0 ? Vec3(0, d.y, d.x) / r : Vec3(0, 0, d.x > 0 ? 1 : -1);
        out *= SmoothStep(0, 1, q) * design.flare * sideways;
        if (f.zone == Zone::kSkin) flared[PlaceHash(c.at)] = out;
        c.at.x += out;
        c.normal = glm::normalize(c.normal + std::abs(c.normal.x) * design.flare * sideways * slope * from);
        if (f.zone == Zone::kSkin && std::abs(d.x) < axle.radius * 0.7f && d.y > axle.radius * 0.2f &&
            r < hole + 1e-4f)
          widest = std::max(widest, c.at.x);
      }
    }
    // The nose and lamps that reach beyond the flank keep to its edge, or there would be a slit.
    for (auto& f : near.faces)
      if (f.zone != Zone::kAdded && !pick(f))
        for (auto& c : f.corners)
          if (auto out = flared.find(PlaceHash(c.at)); out != flared.end()) c.at.x += out->second;
    axle.wheelX = widest - axle.tyre * 0.5f - 0.014f;

    // The wheel well runs inwards from the edge of the arch and is closed by a disc.
    Shape house;
    float low = 1 - (axle.radius - 0.04f) / hole;  // Its roof comes down into the tyre, under any hood.
    float in = widest - axle.tyre - 0.08f;
    constexpr float kCutError = 0.002f;  // Between two spokes an edge is still cut a little beside it.
    for (auto& f : near.faces) {
      if (f.zone != Zone::kSkin || f.material == kDark || !pick(f)) continue;
      for (size_t k = 0; k < f.corners.size(); ++k) {
        Vec3 p = f.corners[k].at, q = f.corners[(k + 1) % f.corners.size()].at;
        if (std::abs(away(p) - hole) > kCutError || std::abs(away(q) - hole) > kCutError) continue;
        float out = p.x > 0 ? 1 : -1;
        auto to = [&](Vec3 v, float x, float shrink) {
          float y = v.y - axle.radius;
          return Vec3(out * x, axle.radius + y * (y > 0 ? 1 - low * shrink : 1),
                      axle.z + (v.z - axle.z) * (1 - 0.04f * shrink));
        };
        auto centre = [&](Vec3 v) { return Vec3(0, axle.radius - v.y, axle.z - v.z); };
        Vec3 lipP = to(p, std::abs(p.x) - 0.022f, 0), lipQ = to(q, std::abs(q.x) - 0.022f, 0);
        Vec3 inP = to(p, in, 1), inQ = to(q, in, 1);
        house.Smooth({p, q, lipQ, lipP}, {centre(p), centre(q), centre(q), centre(p)}, f.material);
        house.Smooth({lipP, lipQ, inQ, inP}, {centre(p), centre(q), centre(q), centre(p)}, kDark);
        house.Flat({inP, inQ, {out * in, axle.radius, axle.z}}, {out, 0, 0}, kDark);
      }
    }
    body.shape.Append(std::move(near));
    body.shape.Append(std::move(house));
  }

  const CarPlan& plan;
  Design design;
  Shape bare;  // The skin with its cut-outs, before any trim is added.
};
}  // namespace

Body BuildBody(const CarPlan& plan) { return std::move(BodyBuilder(plan).body); }
}  // namespace game
