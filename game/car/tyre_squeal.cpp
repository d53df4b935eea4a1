#include <cmath>
#include <vector>

#include "engine/core/math.h"
#include "engine/sound/clip.h"

namespace game {
namespace {

// Rubber on asphalt: many close tones around three pitches, each a whole number of times in the loop.
void MakeSqueal(engine::Clip::Writer& to) {
  struct Tone {
    float turns, phase, volume;  // turns in the whole loop
  };
  std::vector<Tone> tones;
  unsigned seed = 7;
  auto draw = [&seed] { return float((seed = seed * 1664525u + 1013904223u) >> 8) / float(1 << 24); };
  float seconds = float(to.frames) / float(to.rate);
  for (auto [pitch, volume] : {std::pair{720.f, 1.f}, {1130.f, 0.7f}, {2050.f, 0.3f}})
    for (int i = 0; i < 14; ++i) {
      float spread = (draw() + draw() - 1.f) * 0.07f;
      tones.push_back(
          {std::round(pitch * (1 + spread) * seconds), draw(), volume * (1 - std::abs(spread) * 10)});
    }

  std::vector<float> block(4096);
  for (int at = 0; at < to.frames; at += int(block.size())) {
    block.resize(std::min<size_t>(block.size(), to.frames - at));
    for (size_t i = 0; i < block.size(); ++i) {
      float sum = 0, place = float(at + int(i)) / float(to.frames);
      for (auto& t : tones) {
        float turn = t.turns * place + t.phase;
        sum += t.volume * std::sin(2 * engine::kPi * (turn - std::floor(turn)));
      }
      block[i] = sum * 0.06f;
    }
    if (!to.Add(block)) return;
  }
}

[[maybe_unused]] const int provided = (engine::Clip::Provide("skid", 2, 1, MakeSqueal), 0);

}  // namespace
}  // namespace game
