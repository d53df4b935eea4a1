#include "engine/core/random.h"

#include <random>

namespace engine {
namespace {
std::mt19937_64& Source() {
  static std::mt19937_64 source{std::random_device{}()};
  return source;
}
}  // namespace

void Random::Seed(uint64_t seed) { Source().seed(seed); }

int Random::Range(int min, int max) {
  return max > min ? min + int(Source()() % uint64_t(int64_t(max) - min)) : min;
}

float Random::Range(float min, float max) {
  constexpr uint64_t kSteps = (1 << 24) - 1;
  float t = float(Source()() & kSteps) / float(kSteps);
  return min + (max - min) * t;
}
}  // namespace engine
