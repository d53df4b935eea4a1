#include "engine/sound/synth.h"

#include <algorithm>

namespace engine::synth {
Room::Room(float seconds, float brightness) : damping(1 - brightness) {
  constexpr int kLengths[] = {1433, 1601, 2053, 1867, 2399, 2251, 2617, 2797};
  for (int i = 0; i < kLines; ++i) {
    lines[i].assign(kLengths[i], 0);
    keep[i] = std::pow(0.001f, float(kLengths[i]) / (seconds * kRate));
  }
}

void Room::Add(float left, float right, float& toLeft, float& toRight) {
  std::array<float, kLines> out;
  float sum = 0;
  for (int i = 0; i < kLines; ++i) {
    damped[i] += (lines[i][at[i]] - damped[i]) * (1 - damping * 0.7f);
    out[i] = damped[i] * keep[i];
    sum += out[i];
  }
  for (int i = 0; i < kLines; ++i) {
    lines[i][at[i]] = (i & 1 ? right : left) + out[i] - sum * (2.f / kLines);
    if (++at[i] == int(lines[i].size())) at[i] = 0;
    (i & 1 ? toRight : toLeft) += out[i] * (i & 2 ? 0.5f : -0.5f);
  }
}

void Render(const Layer& l, Stereo& into, uint32_t seed) {
  int start = int(l.at * kRate), count = int(std::min(l.length * kRate, float(into.size() / 2) - start));
  Oscillator tone, over, shake;
  Noise noise(seed);
  Filter low, high;
  float left = std::sqrt(0.5f - l.pan / 2) * 1.4142f * l.volume,
        right = std::sqrt(0.5f + l.pan / 2) * 1.4142f * l.volume;
  float grain = 0;
  auto glide = [](float from, float to, float t) { return to > 0 ? from * std::pow(to / from, t) : from; };
  float frequency = l.from, drift = 0, driftTo = 0;
  int end = l.fall > 0 ? count / 5 : kRate / 250;  // The length of the final fade.
  for (int i = 0; i < count; ++i) {
    float t = float(i) / count, seconds = float(i) / kRate;
    if (i % 16 == 0) {
      if (i % 4096 == 0) driftTo = noise() * l.wander;
      drift += (driftTo - drift) * 0.01f;
      frequency = glide(l.from, l.to, t) * (1 + drift);
      if (l.low > 0) low.Set(glide(l.low, l.lowTo, t), l.ring);
      if (l.high > 0) high.Set(glide(l.high, l.highTo, t), l.ring);
    }
    float s;
    if (l.wave == Wave::kNoise) {
      s = noise();
    } else if (l.wave == Wave::kCrackle) {  // The frequency is the number of grains per second.
      if (noise() * 0.5f + 0.5f < frequency / kRate) grain = noise.Range(0.3f, 1);
      s = noise() * grain;
      grain *= 0.985f;
    } else {
      float bend = l.fm > 0 ? l.fm * std::exp(-l.fall * t) * over.Next(Wave::kSine, frequency * l.ratio) : 0;
      s = tone.Next(l.wave, frequency * (1 + bend));
    }
    if (l.low > 0) s = low.Low(s);
    if (l.high > 0) s = high.High(s);
    float gain = std::min(seconds / std::max(l.attack, 1e-4f), 1.f) * std::exp(-l.fall * t);
    gain *= std::min(1.f, float(count - i) / end);
    if (l.shake > 0) gain *= 1 - l.shake * (0.5f + 0.5f * shake.Next(Wave::kSine, l.shakeRate));
    into[2 * (start + i)] += s * gain * left;
    into[2 * (start + i) + 1] += s * gain * right;
  }
}

Stereo Render(const Patch& patch) {
  int frames = int(std::lround(patch.seconds * kRate)), extra = patch.isLoop ? kRate / 2 : 0;
  Stereo sound(size_t(frames + extra) * 2);
  for (uint32_t i = 0; i < patch.layers.size(); ++i) Render(patch.layers[i], sound, i + 1);
  if (patch.room > 0) {
    Room room(patch.roomSeconds);
    for (size_t i = 0; i < sound.size(); i += 2) {
      float left = 0, right = 0;
      room.Add(sound[i] * patch.room, sound[i + 1] * patch.room, left, right);
      sound[i] += left;
      sound[i + 1] += right;
    }
  }
  if (patch.isLoop) {
    Close(sound, 2, frames);
  } else {
    for (int i = 0, fade = std::min(frames, kRate / 50); i < fade; ++i)
      for (int c = 0; c < 2; ++c) sound[2 * (frames - 1 - i) + c] *= float(i) / fade;
  }
  return sound;
}

void Level(std::span<float> samples, int channels, float loudness) {
  size_t window = size_t(kRate / 20) * channels;
  Filter ear[2];  // Loudness is measured without the bass, which is barely heard.
  for (auto& e : ear) e.Set(150);
  std::vector<float> power(samples.size());
  double loudest = 0, sum = 0;
  for (size_t i = 0; i < samples.size(); ++i) {
    float heard = ear[i % channels].High(samples[i]);
    sum += power[i] = heard * heard;
    if (i >= window) sum -= power[i - window];
    loudest = std::max(loudest, sum);
  }
  float gain =
      loudness / std::max(1e-6f, float(std::sqrt(loudest / double(std::min(window, samples.size())))));
  for (auto& s : samples) {
    s *= gain;
    float over = std::fabs(s) - 0.6f;  // Soft clipping from 0.6 up to 0.95.
    if (over > 0) s = std::copysign(0.6f + 0.35f * std::tanh(over / 0.35f), s);
  }
}

void Close(std::vector<float>& samples, int channels, int frames) {
  int extra = int(samples.size()) / channels - frames;
  for (int i = 0; i < extra; ++i)
    for (int c = 0; c < channels; ++c) {
      float t = float(i) / extra, &s = samples[size_t(i) * channels + c];
      s = s * std::sqrt(t) + samples[size_t(frames + i) * channels + c] * std::sqrt(1 - t);
    }
  samples.resize(size_t(frames) * channels);
}

std::vector<float> ToMono(const Stereo& stereo) {
  std::vector<float> mono(stereo.size() / 2);
  for (size_t i = 0; i < mono.size(); ++i) mono[i] = 0.5f * (stereo[2 * i] + stereo[2 * i + 1]);
  return mono;
}

std::vector<float> Finish(const Patch& patch) {
  auto sound = Render(patch);
  if (patch.channels == 1) sound = ToMono(sound);
  Level(sound, patch.channels, patch.loudness);
  return sound;
}
}  // namespace engine::synth
