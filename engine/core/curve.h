#pragma once
#include <vector>

#include "engine/core/math.h"

namespace engine {
// A keyed curve; tangents are slopes in value per time, flat before the first and after the last key.
class Curve {
 public:
  struct Key {
    float time, value, in = 0, out = 0;
  };
  std::vector<Key> keys;
  Curve() = default;
  Curve(std::vector<Key> keys) : keys(std::move(keys)) {}
  static Curve Linear(std::vector<Vec2> points);
  static Curve Smooth(std::vector<Vec2> points);  // tangents from the neighbours
  float Evaluate(float time) const;
};
}  // namespace engine
