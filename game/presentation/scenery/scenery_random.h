#pragma once
#include <random>

namespace game {
// Random numbers for decoration. They are kept apart from engine::Random, so that a seeded race runs the same
// at every quality level.
struct SceneryRandom {
  static int Range(int minInclusive, int maxExclusive) {
    return minInclusive + int(source() % unsigned(maxExclusive - minInclusive));
  }
  static float Range(float min, float max) { return min + (max - min) * float(Range(0, 1001)) / 1000; }

 private:
  inline static std::minstd_rand source;
};
}  // namespace game
