#include "game/models/wheel.h"

#include <sstream>

#include "engine/storage/files.h"

namespace game {
using engine::kPi;

namespace {
const float kOuter = -Wheel::kWidth * 0.5f;
// The x of the brake. The hub is bolted to its bell, and the spokes pass in front of its caliper.
constexpr float kDiscAt = 0.008f, kBellAt = kDiscAt - 0.016f, kCaliperAt = kDiscAt - 0.036f;

struct Set {
  std::string style;
  int spokes = 5, finish = 0;
  float rim = 0.264f, lip = 0.01f, dish = 0.02f;
  bool Machined() const { return finish & 1; }
  bool Polished() const { return finish & 2; }
};

Set SetOf(int number) {
  static const std::vector<Set> all = [] {
    std::vector<Set> sets;
    for (auto& row : engine::Files::Rows("WheelsHighRes/wheels.txt")) {
      Set s;
      int n;
      std::istringstream(row) >> n >> s.style >> s.spokes >> s.rim >> s.lip >> s.dish >> s.finish;
      s.rim *= 0.001f, s.lip *= 0.001f, s.dish *= 0.001f;
      sets.push_back(s);
    }
    return sets;
  }();
  return all.at(number - 1);
}

// One arm from the hub to the rim. Angles in turns divided by the number of spokes, at t = 0 (hub) to 1
// (rim).
struct Arm {
  std::string_view style;
  float from, to;           // Radii; 0 means as far as the rim.
  float atHub, atRim;       // The half widths on a wheel with five spokes.
  float turn, swing, curl;  // turn + swing t + curl t^2
  float deep, chamfer;
};
constexpr Arm kArms[] = {
    {"star", 0.03f, 0, 0.036f, 0.024f, 0, 0, 0, 0.036f, 0.008f},
    {"double", 0.04f, 0, 0.013f, 0.01f, 0.016f, 0.15f, 0, 0.03f, 0.005f},
    {"double", 0.04f, 0, 0.013f, 0.01f, -0.016f, -0.15f, 0, 0.03f, 0.005f},
    {"multi", 0.03f, 0, 0.01f, 0.006f, 0, 0, 0, 0.028f, 0.004f},
    {"mesh", 0.048f, 0, 0.0065f, 0.0055f, 0, 1, 0, 0.018f, 0.003f},
    {"mesh", 0.048f, 0, 0.0065f, 0.0055f, 0, -1, 0, 0.018f, 0.003f},
    {"turbine", 0.03f, 0, 0.019f, 0.017f, 0, 0, 0.8f, 0.036f, 0.006f},
    {"deep", 0.03f, 0, 0.032f, 0.03f, 0, 0, 0, 0.05f, 0.012f},
    {"fork", 0.03f, 0.135f, 0.02f, 0.016f, 0, 0, 0, 0.034f, 0.006f},
    {"fork", 0.125f, 0, 0.0125f, 0.011f, 0.03f, 0.23f, 0, 0.028f, 0.005f},
    {"fork", 0.125f, 0, 0.0125f, 0.011f, -0.03f, -0.23f, 0, 0.028f, 0.005f},
    {"disc", 0.03f, 0, 0.009f, 0.01f, 0, 0, 0, 0.016f, 0.004f},
};

class WheelBuilder {
 public:
  explicit WheelBuilder(int number) : set(SetOf(number)) {
    edge = kOuter + 0.008f;
    face = edge + set.lip;
    hub = face + set.dish;
    reach = set.rim - 0.016f;
    Tyre();
    Brake();
    Barrel(wheel.rim, 32);
    for (auto& arm : kArms)
      if (arm.style == set.style)
        for (int k = 0; k < set.spokes; ++k) Spoke(arm, k);
    if (set.style == "disc") {
      Own(wheel.rim, {{{hub + 0.006f, 0.05f}, {face + 0.008f, reach * 0.8f}}, 32, true}, kRim);
      Own(wheel.rim, {{{face + 0.004f, reach * 0.91f}, {face + 0.001f, reach}}, 32, true}, kRim);
    }
    Hub();
    FarRim();
  }
  Wheel wheel;

 private:
  // Tells whether a face takes the colour and gloss of the rim, of the caliper or its own.
  struct Look {
    float whose, gloss;
    Vec3 color;
  };
  static constexpr Look kRim{0, 0, {1, 1, 1}}, kShade{0, 0, {0.25f, 0.25f, 0.25f}}, kCaliper{1, 0, {1, 1, 1}},
      kPolished{2, 0.9f, {0.78f, 0.79f, 0.82f}}, kMachined{2, 0.78f, {0.6f, 0.61f, 0.63f}},
      kSteel{2, 0.6f, {0.5f, 0.49f, 0.48f}}, kDark{2, 0.2f, {0.02f, 0.02f, 0.02f}};

  static void Paint(Shape& shape, size_t first, const Look& look) {
    for (size_t i = first; i < shape.faces.size(); ++i) {
      shape.faces[i].color = look.color;
      for (auto& c : shape.faces[i].corners) c.grid = {look.whose, look.gloss};
    }
  }
  struct Turned {
    std::vector<Vec2> profile;
    int segments;
    bool smooth;
    Vec3 middle{0};
  };
  static void Own(Shape& shape, const Turned& t, const Look& look) {
    size_t first = shape.faces.size();
    shape.Lathe(t.profile, t.segments, MaterialNumber("wheel"), t.smooth, t.middle);
    Paint(shape, first, look);
  }

  void Tyre() {
    float r = set.rim, R = Wheel::kRadius, in = -kOuter;
    int tire = MaterialNumber("tire");
    auto turned = [&](const std::vector<Vec2>& profile, bool smooth) {
      wheel.tyre.Lathe(profile, 40, tire, smooth);
    };
    turned({{kOuter + 0.008f, r - 0.004f}, {kOuter + 0.003f, r + 0.002f}, {kOuter - 0.002f, r + 0.011f}},
           true);
    turned({{kOuter - 0.002f, r + 0.011f},
            {kOuter, r + 0.014f},
            {kOuter - 0.003f, (r + R) * 0.5f},
            {kOuter + 0.004f, R - 0.02f},
            {kOuter + 0.014f, R - 0.007f},
            {kOuter + 0.032f, R}},
           true);
    turned({{kOuter + 0.032f, R},
            {-0.042f, R},
            {-0.042f, R - 0.007f},
            {-0.034f, R - 0.007f},
            {-0.034f, R},
            {0.034f, R},
            {0.034f, R - 0.007f},
            {0.042f, R - 0.007f},
            {0.042f, R},
            {in - 0.032f, R}},
           false);
    turned({{in - 0.032f, R}, {in - 0.004f, R - 0.022f}, {in - 0.006f, r}}, true);
  }

  void Barrel(Shape& shape, int segments) {
    float r = set.rim, in = -kOuter;
    Own(shape,
        {{{face, r - 0.02f},
          {edge + 0.002f, r - 0.013f},
          {edge - 0.004f, r - 0.005f},
          {edge - 0.004f, r + 0.001f}},
         segments,
         true},
        set.Polished() ? kPolished : kRim);
    Own(shape, {{{in - 0.012f, r - 0.034f}, {face, r - 0.02f}}, segments, true}, kShade);
    Own(shape, {{{in - 0.02f, 0}, {in - 0.02f, r - 0.03f}}, 16, false}, kDark);
    // The inner side is closed, because the far wheels are seen from there.
    Own(shape, {{{in - 0.007f, r + 0.004f}, {in - 0.018f, r - 0.03f}}, segments, true}, kShade);
    Own(shape, {{{in - 0.018f, r - 0.03f}, {in - 0.018f, 0}}, segments, false}, kDark);
  }

  void Spoke(const Arm& arm, int number) {
    float to = arm.to > 0 ? arm.to : reach,
          slim = set.spokes <= 8 ? std::pow(5.f / std::max(5, set.spokes), 0.7f) : 1;
    bool bent = arm.swing != 0 || arm.curl != 0;
    int steps = bent ? 6 : 3;
    auto front = [&](float r) {  // The face of the wheel rises from the hub to the rim.
      float t = (r - 0.05f) / (reach - 0.05f);
      return hub + (face + 0.003f - hub) * t * t * (1.6f - 0.6f * t);
    };
    struct Ring {
      Vec3 at[6], normal[6];
    };
    auto ring = [&](float t) {
      float r = arm.from + (to - arm.from) * t, half = (arm.atHub + (arm.atRim - arm.atHub) * t) * slim;
      float c = std::min(arm.chamfer, half * 0.6f);
      float angle = 2 * kPi * (number + arm.turn + arm.swing * t + arm.curl * t * t) / set.spokes;
      Vec3 out(0, std::cos(angle), std::sin(angle)), side(0, -std::sin(angle), std::cos(angle));
      float slope = (front(r + 0.002f) - front(r - 0.002f)) / 0.004f;
      Vec3 top = glm::normalize(Vec3(-1, 0, 0) + out * slope);
      float deep = std::min(arm.deep, kCaliperAt - 0.004f - front(r));
      const float across[6] = {-half, -half, -half + c, half - c, half, half},
                  down[6] = {deep, c, 0, 0, c, deep};
      Ring ring;
      for (int i = 0; i < 6; ++i) {
        ring.at[i] = out * r + side * across[i] + Vec3(front(r) + down[i], 0, 0);
        ring.normal[i] = i == 2 || i == 3 ? top : side * (i < 2 ? -1.f : 1.f);
      }
      return ring;
    };
    Ring a = ring(0);
    for (int k = 1; k <= steps; ++k) {
      Ring b = ring(float(k) / steps);
      for (int i = 0; i < 5; ++i) {
        size_t first = wheel.rim.faces.size();
        wheel.rim.Smooth({a.at[i], a.at[i + 1], b.at[i + 1], b.at[i]},
                         {a.normal[i], a.normal[i + 1], b.normal[i + 1], b.normal[i]},
                         MaterialNumber("wheel"));
        Paint(wheel.rim, first, i == 2 && set.Machined() ? kMachined : kRim);
      }
      a = b;
    }
  }

  void Hub() {
    Own(wheel.rim,
        {{{hub - 0.012f, 0},
          {hub - 0.012f, 0.029f},
          {hub - 0.006f, 0.033f},
          {hub - 0.002f, 0.059f},
          {hub + 0.012f, 0.068f},
          {kBellAt, 0.066f}},
         20,
         false},
        kRim);
    int bolts = set.style == "turbine" || set.style == "fork" ? 1 : 5;
    for (int k = 0; k < bolts; ++k) {
      float angle = 2 * kPi * (k + 0.5f) / bolts, r = bolts > 1 ? 0.045f : 0, size = bolts > 1 ? 1 : 3.2f;
      Own(wheel.rim,
          {{{hub - 0.015f, 0}, {hub - 0.015f, 0.0055f * size}, {hub - 0.003f, 0.0065f * size}},
           6,
           false,
           Vec3(0, r * std::cos(angle), r * std::sin(angle))},
          kPolished);
    }
  }

  // The brake disc and the caliper don't turn with the spokes.
  void Brake() {
    const float x = kDiscAt;
    Own(wheel.brake,
        {{{kBellAt, 0}, {kBellAt, 0.088f}, {x, 0.092f}, {x, 0.168f}, {x + 0.02f, 0.168f}}, 28, false},
        kSteel);
    const float from = -2.15f, to = -1.05f, low = 0.112f, high = 0.19f, front = kCaliperAt, back = x + 0.03f;
    const int kSteps = 6;
    size_t first = wheel.brake.faces.size();
    auto at = [](float x, float r, float angle) { return Vec3(x, r * std::cos(angle), r * std::sin(angle)); };
    int material = MaterialNumber("wheel");
    for (int k = 0; k < kSteps; ++k) {
      float a = from + (to - from) * k / kSteps, b = from + (to - from) * (k + 1) / kSteps;
      Vec3 out = at(0, 1, (a + b) * 0.5f);
      wheel.brake.Flat(
          {at(front, low, a), at(front, low, b), at(front, high - 0.012f, b), at(front, high - 0.012f, a)},
          {-1, 0, 0}, material);
      wheel.brake.Flat({at(front, high - 0.012f, a), at(front, high - 0.012f, b), at(front + 0.014f, high, b),
                        at(front + 0.014f, high, a)},
                       out - Vec3(1, 0, 0), material);
      wheel.brake.Flat(
          {at(front + 0.014f, high, a), at(front + 0.014f, high, b), at(back, high, b), at(back, high, a)},
          out, material);
      wheel.brake.Flat({at(front, low, a), at(front, low, b), at(x, low, b), at(x, low, a)}, -out, material);
    }
    for (float angle : {from, to})
      wheel.brake.Flat(
          {at(front, low, angle), at(front, high, angle), at(back, high, angle), at(back, low, angle)},
          at(0, 1, angle + (angle == from ? -kPi : kPi) * 0.5f), material);
    Paint(wheel.brake, first, kCaliper);
  }

  // The blurred look of a rim that turns fast. The brake shows through its spokes.
  void FarRim() {
    Barrel(wheel.farRim, 24);
    Own(wheel.farRim, {{{hub - 0.008f, 0}, {hub - 0.004f, 0.06f}, {hub + 0.002f, 0.09f}}, 24, true}, kRim);
    wheel.farRim.Lathe({{hub + 0.002f, 0.09f}, {face + 0.012f, reach}}, 24,
                       MaterialNumber(set.style == "disc" ? "wheel" : "spokes"), true);
    wheel.farRim.Lathe({{edge - 0.0045f, set.rim - 0.004f}, {edge - 0.0045f, set.rim + 0.001f}}, 24,
                       MaterialNumber("chrome"), false);
  }

  Set set;
  // The x of the rim's edge and of both ends of the spokes, and the radius at which the spokes end.
  float edge, face, hub, reach;
};
}  // namespace

Wheel BuildWheel(int set) { return std::move(WheelBuilder(set).wheel); }
}  // namespace game
