#pragma once
#include <array>
#include <cmath>
#include <cstdint>
#include <span>
#include <vector>

// The building blocks of generated sounds. They run sample by sample at one rate and are deterministic.
namespace engine::synth {
inline constexpr int kRate = 44100;
inline constexpr float kTurn = 6.28318530718f;

class Noise {
 public:
  explicit Noise(uint32_t seed = 1) : state(seed * 2654435761u | 1) {}
  float operator()() {  // -1..1
    state ^= state << 13, state ^= state >> 17, state ^= state << 5;
    return float(int32_t(state)) / 2147483648.f;
  }
  float Range(float from, float to) { return from + (to - from) * ((*this)() * 0.5f + 0.5f); }

 private:
  uint32_t state;
};

// A resonant two-pole filter with low-pass, band-pass and high-pass outputs.
class Filter {
 public:
  void Set(float frequency, float resonance = 0.7f) {
    g = std::tan(kTurn / 2 * std::fmin(std::fmax(frequency, 10.f), 0.46f * kRate) / kRate);
    k = 1 / resonance;
    a = 1 / (1 + g * (g + k));
  }
  float Low(float in) { return Step(in), low; }
  float Band(float in) { return Step(in), band * k; }
  float High(float in) { return Step(in), in - k * band - low; }

 private:
  void Step(float in) {
    float v3 = in - s2;
    band = a * (s1 + g * v3);
    low = s2 + g * band;
    s1 = 2 * band - s1;
    s2 = 2 * low - s2;
  }
  float g = 0.1f, k = 1.4f, a = 0.8f, s1 = 0, s2 = 0, low = 0, band = 0;
};

// A band-limited oscillator, so that high notes don't alias.
enum class Wave { kSine, kTriangle, kSaw, kSquare, kNoise, kCrackle };
class Oscillator {
 public:
  float phase = 0;  // From 0 to 1.
  float Next(Wave wave, float frequency) {
    float step = std::fmin(frequency / kRate, 0.49f), p = phase;
    phase += step;
    if (phase >= 1) phase -= 1;
    switch (wave) {
      case Wave::kSaw:
        return 2 * p - 1 - Edge(p, step);
      case Wave::kSquare:
        return (p < 0.5f ? 1.f : -1.f) + Edge(p, step) - Edge(p < 0.5f ? p + 0.5f : p - 0.5f, step);
      case Wave::kTriangle:
        return 4 * std::fabs(p - 0.5f) - 1;
      default:
        return std::sin(p * kTurn);
    }
  }

 private:
  static float Edge(float p, float step) {
    if (p < step) return p /= step, p + p - p * p - 1;
    if (p > 1 - step) return p = (p - 1) / step, p * p + p + p + 1;
    return 0;
  }
};

// A reverb of eight delay lines that feed each other.
class Room {
 public:
  explicit Room(float seconds = 1.5f, float brightness = 0.5f);
  void Add(float left, float right, float& toLeft, float& toRight);

 private:
  static constexpr int kLines = 8;
  std::array<std::vector<float>, kLines> lines;
  std::array<int, kLines> at{};
  std::array<float, kLines> keep{}, damped{};
  float damping;
};

// One layer of a sound. Each pair of frequencies, in Hz, glides from the first to the second; a second of 0
// means no glide.
struct Layer {
  Wave wave = Wave::kSine;
  float at = 0, length = 0.3f;  // seconds
  float volume = 0.5f, pan = 0;
  float attack = 0.003f;  // seconds
  float fall = 5;         // The exponential decay over its length; 0 means none.
  float from = 440, to = 0;
  float low = 0, lowTo = 0;        // low-pass; 0: none
  float high = 0, highTo = 0;      // high-pass
  float ring = 0.7f;               // resonance of both
  float fm = 0, ratio = 2;         // bell-like overtones
  float shake = 0, shakeRate = 6;  // Tremolo depth and rate.
  float wander = 0;                // Random drift of the pitch.
};

struct Patch {
  float seconds = 1;
  float loudness = 0.2f;  // The level of its loudest moment.
  float room = 0;         // share of reverberation
  float roomSeconds = 1.2f;
  int channels = 2;
  bool isLoop = false;  // its end runs into its beginning
  std::vector<Layer> layers;
};

using Stereo = std::vector<float>;  // left, right, left ...
void Render(const Layer& layer, Stereo& into, uint32_t seed = 1);
Stereo Render(const Patch& patch);
std::vector<float> Finish(const Patch& patch);  // rendered, levelled, in its channels

// Scales the loudest 50 ms to that RMS level and soft-clips the peaks.
void Level(std::span<float> samples, int channels, float loudness);
// Crossfades the samples after `frames` into the beginning, so that a sound without a beat loops seamlessly.
void Close(std::vector<float>& samples, int channels, int frames);
std::vector<float> ToMono(const Stereo& stereo);
}  // namespace engine::synth
