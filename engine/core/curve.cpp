#include "engine/core/curve.h"

namespace engine {
namespace {
float Slope(Vec2 a, Vec2 b) { return b.x > a.x ? (b.y - a.y) / (b.x - a.x) : 0.f; }
}  // namespace

Curve Curve::Linear(std::vector<Vec2> p) {
  Curve curve;
  for (size_t i = 0; i < p.size(); ++i)
    curve.keys.push_back(
        {p[i].x, p[i].y, i ? Slope(p[i - 1], p[i]) : 0.f, i + 1 < p.size() ? Slope(p[i], p[i + 1]) : 0.f});
  return curve;
}

Curve Curve::Smooth(std::vector<Vec2> p) {
  Curve curve;
  for (size_t i = 0; i < p.size(); ++i) {
    float slope = Slope(p[i ? i - 1 : i], p[std::min(i + 1, p.size() - 1)]);
    curve.keys.push_back({p[i].x, p[i].y, slope, slope});
  }
  return curve;
}

float Curve::Evaluate(float time) const {
  if (keys.empty()) return 0;
  if (time <= keys.front().time) return keys.front().value;
  if (time >= keys.back().time) return keys.back().value;
  auto next =
      std::upper_bound(keys.begin(), keys.end(), time, [](float t, const Key& k) { return t < k.time; });
  const Key &a = next[-1], &b = *next;
  if (std::isinf(a.out) || std::isinf(b.in)) return a.value;  // An infinite tangent makes a step.
  float length = b.time - a.time;
  float t = (time - a.time) / length, t2 = t * t, t3 = t2 * t;
  return (2 * t3 - 3 * t2 + 1) * a.value + (t3 - 2 * t2 + t) * length * a.out + (3 * t2 - 2 * t3) * b.value +
         (t3 - t2) * length * b.in;
}
}  // namespace engine
