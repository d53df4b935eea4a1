#pragma once
#include <iterator>

namespace engine {
// What one of the renderer's quality levels draws. Shader tiers and screen effects are switched separately.
struct QualityPreset {
  float resolution;    // The share of the 3D view's width and height.
  float drawDistance;  // In metres.
  bool sunShadows;
  int reflectionSize;  // Multiplies the texture size of planar reflections; with 0 there are none.
  int samples;         // For multisampling.
};

inline constexpr QualityPreset kQualityPresets[] = {
    {0.6f, 240, false, 0, 0},
    {0.75f, 360, true, 0, 0},
    {1, 520, true, 1, 0},
    {1, 1e6f, true, 2, 4},
};
inline constexpr int kBestQuality = int(std::size(kQualityPresets)) - 1;
}  // namespace engine
