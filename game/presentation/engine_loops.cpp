#include "game/presentation/engine_loops.h"

#include <algorithm>
#include <cstdlib>

#include "engine/core/random.h"
#include "engine/sound/clip.h"
#include "engine/sound/synth.h"

namespace game {
using namespace engine::synth;
namespace {
// An exhaust pipe: pulses run to its open end, come back turned over and meet the next ones.
class Pipe {
 public:
  Pipe(float metres, float reflection, float bright)
      : line(size_t(2 * metres / 340 * kRate)), keep(reflection) {
    damper.Set(bright);
  }
  float operator()(float in) {
    float back = damper.Low(line[at]);
    line[at] = in - back * keep;
    at = (at + 1) % line.size();
    return in - back * keep;
  }

 private:
  std::vector<float> line;
  size_t at = 0;
  float keep;
  Filter damper;
};

struct Character {
  int kind;             // The number of cylinders, or kHighRevving.
  const char* banks;    // The exhaust pipe that each firing goes to, in turn.
  float pipes[2];       // Their lengths in metres.
  float rough, rasp;    // How much the firings differ, and the noise of the gas.
  float bright, drive;  // The low-pass cutoff in Hz, and the amount of distortion.
};
constexpr Character kCharacters[] = {
    {4, "L", {2.6f, 2.6f}, 0.10f, 1.4f, 4400, 2.4f},         // raspy
    {6, "L", {2.9f, 2.9f}, 0.07f, 0.9f, 5000, 2.0f},         // smooth, howls
    {8, "LRLLRLRR", {3.2f, 3.6f}, 0.16f, 0.9f, 3800, 2.6f},  // rumbles
    {9, "LR", {2.2f, 2.35f}, 0.09f, 1.2f, 6500, 2.4f},       // screams
    {10, "LR", {2.5f, 2.8f}, 0.12f, 1.0f, 5200, 2.3f},      {12, "LR", {2.3f, 2.4f}, 0.05f, 0.8f, 6500, 2.0f},
    {16, "LR", {3.1f, 3.4f}, 0.08f, 0.8f, 4400, 2.1f},
};

int Cylinders(const Character& c) { return c.kind == EngineLoops::kHighRevving ? 8 : c.kind; }

float Rpm(int speed) {
  return speed == EngineLoops::kTwoOctavesUp ? 4 * EngineLoops::kSpeeds[0] : EngineLoops::kSpeeds[speed];
}

std::vector<float> EngineLoop(const Character& c, float rpm, bool isLoaded,
                              int frames = int(EngineLoops::kSeconds * kRate)) {
  int firings = Cylinders(c);
  float cycle = 120 / rpm;  // The time in which every cylinder fires once.
  int cycles = int(std::lround(EngineLoops::kSeconds / cycle));
  cycle = float(frames) / cycles;  // Whole cycles fill the loop.

  // Each firing sends a pulse of gas into its pipe.
  std::vector<float> gas[2]{std::vector<float>(frames), std::vector<float>(frames)}, rush(frames);
  int turns = int(std::char_traits<char>::length(c.banks));
  Noise chance(unsigned(c.kind * 31 + rpm));
  std::vector<float> habit(firings);
  for (auto& h : habit) h = 1 + c.rough * chance();
  float width = cycle / firings * 0.07f + 0.0002f * kRate;
  float uneven = (isLoaded ? 0.05f : 0.16f) * (rpm < 1500 ? 1.6f : 1);
  for (int i = 0; i < cycles * firings; ++i) {
    float strength = habit[i % firings] * (1 + uneven * chance());
    auto& bank = gas[c.banks[i % turns] == 'R'];
    float at = (i + 1 + 0.04f * uneven * chance()) * cycle / firings;
    for (int k = 0; k < int(7 * width); ++k) {
      float t = (k + 1 - (at - std::floor(at))) / width;
      float pulse = strength * (std::exp(-t) - std::exp(-9 * t));
      bank[(int(at) + k) % frames] += pulse;
      rush[(int(at) + k) % frames] += pulse;
    }
  }

  // The loop is rendered twice and the second pass is kept, so that its end joins its beginning.
  std::vector<float> out(frames);
  Pipe left(c.pipes[0], 0.3f, 2500), right(c.pipes[1], 0.3f, 2500);
  Filter muffler, body, hiss, shake;
  float lastLeft = 0, lastRight = 0;
  float load = isLoaded ? 1 : 0.55f, speed = std::sqrt(rpm / 4000);
  muffler.Set(c.bright * load * speed, 0.8f);
  body.Set(160 + 40 * speed, 1.6f);
  hiss.Set(2800 * speed, 0.7f);
  shake.Set(70);
  for (int round = 0; round < 2; ++round) {
    Noise breath(5);
    for (int i = 0; i < frames; ++i) {
      float s = left(gas[0][i] - lastLeft * 0.8f) + 0.85f * right(gas[1][i] - lastRight * 0.8f);
      lastLeft = gas[0][i], lastRight = gas[1][i];
      s = muffler.Low(s * 2.5f) + 0.25f * body.Band(rush[i]);
      s += c.rasp * load * 0.35f * hiss.Band(breath()) * rush[i];
      out[i] = std::tanh(shake.High(s) * c.drive * load) / c.drive;
    }
  }
  float mean = 0;
  for (float s : out) mean += s / frames;
  for (float& s : out) s -= mean;
  Level(out, 1, isLoaded ? 0.2f : 0.13f);
  return out;
}

// The starter turns, the engine catches, revs once and settles. Each compression holds the starter up for a
// moment; the more cylinders, the bigger and lower it is and the more smoothly it turns.
Stereo StartEngine(const Character& c, int frames) {
  constexpr float kCrankingRpm = 250;
  float cylinders = float(Cylinders(c)), held = std::sqrt(4 / cylinders), pitch = std::sqrt(held);
  Patch starter{
      .seconds = 1,
      .layers = {{.wave = Wave::kSaw,
                  .volume = 0.5f,
                  .from = 88 * pitch,
                  .to = 104 * pitch,
                  .low = 1900,
                  .high = 150,
                  .shake = 0.7f * held},
                 {.wave = Wave::kSaw,
                  .volume = 0.12f,
                  .from = 790 * pitch,
                  .to = 930 * pitch,
                  .low = 3000,
                  .shake = 0.5f * held},
                 {.wave = Wave::kNoise, .volume = 0.12f, .low = 2500, .high = 500, .shake = 0.9f * held}}};
  for (auto& layer : starter.layers) {
    layer.length = 0.85f;
    layer.fall = 0.2f;
    layer.shakeRate = cylinders * kCrankingRpm / 120;
  }
  Stereo sound = Render(starter);
  sound.resize(size_t(frames) * 2);
  std::vector<float> loops[2][4];
  for (int i = 0; i < 4; ++i)
    for (int load : {0, 1}) loops[load][i] = EngineLoop(c, EngineLoops::kSpeeds[i], load);
  double at[4]{};
  for (int i = int(0.72f * kRate); i < frames; ++i) {
    float t = float(i) / kRate - 0.72f, rise = std::min(t / 0.35f, 1.f);
    float rpm = 500 + 2700 * rise * rise * std::exp(-std::max(0.f, t - 0.45f) * 3.2f) + 450 * rise;
    float load = t < 0.45f ? 1 : std::exp(-(t - 0.45f) * 8),
          fade = std::min({1.f, t / 0.08f, (frames - i) / (0.8f * kRate)});
    auto mix = EngineLoops::Mix(rpm);
    for (int k = 0; k < 4; ++k) {
      at[k] = std::fmod(at[k] + rpm / EngineLoops::kSpeeds[k], double(loops[0][k].size()));
      float s = mix[k] * (loops[1][k][size_t(at[k])] * load + loops[0][k][size_t(at[k])] * (1 - load)) *
                fade * 1.8f;
      sound[2 * i] += s;
      sound[2 * i + 1] += s;
    }
  }
  Level(sound, 2, 0.19f);
  return sound;
}

const bool provided = [] {
  for (auto& c : kCharacters) {
    engine::Clip::Provide(EngineLoops::Starter(c.kind), 3.4f, 2,
                          [&c](engine::Clip::Writer& to) { to.Add(StartEngine(c, to.frames)); });
    for (int speed = 0; speed <= EngineLoops::kTwoOctavesUp; ++speed)
      for (bool isLoaded : {true, false})
        engine::Clip::Provide(EngineLoops::Name(c.kind, isLoaded, speed), EngineLoops::kSeconds, 1,
                              [&c, speed, isLoaded](engine::Clip::Writer& to) {
                                to.Add(EngineLoop(c, Rpm(speed), isLoaded, to.frames));
                              });
  }
  return true;
}();
}  // namespace

int EngineLoops::Kind(int cylinders, float maxRpm) {
  if (cylinders == 8 && maxRpm >= 8000) return kHighRevving;
  return *std::ranges::min_element(kCylinders, {}, [=](int known) { return std::abs(known - cylinders); });
}

std::array<float, 4> EngineLoops::Mix(float rpm) {
  std::array<float, 4> mix{};
  int below = 0;
  while (below < 2 && rpm > kSpeeds[below + 1]) ++below;
  float share = std::log(std::max(rpm, 1.f) / kSpeeds[below]) / std::log(kSpeeds[below + 1] / kSpeeds[below]);
  share = std::clamp(share, 0.f, 1.f);
  mix[below] = 1 - share;
  mix[below + 1] = share;
  return mix;
}

float EngineLoops::AnyCycle(int speed) {
  int cycles = int(std::lround(Rpm(speed) * kSeconds / 120));
  return kSeconds * float(engine::Random::Range(0, cycles)) / float(cycles);
}

std::string EngineLoops::Starter(int kind) { return "start-engine" + std::to_string(kind); }

std::string EngineLoops::Name(int kind, bool isLoaded, int speed) {
  return "engine" + std::to_string(kind) + (isLoaded ? "-load" : "-coast") + std::to_string(speed);
}
}  // namespace game
