#pragma once
#include <cstdint>

namespace engine {
// The engine's random source. Unseeded in play; tours and tests seed it to repeat a run.
struct Random {
  static void Seed(uint64_t seed);
  static int Range(int minInclusive, int maxExclusive);  // min when the range is empty
  static float Range(float minInclusive, float maxInclusive);
  static float Value() { return Range(0.f, 1.f); }
};
}  // namespace engine
