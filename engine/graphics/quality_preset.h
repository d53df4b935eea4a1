#pragma once

namespace engine {
// What one of the renderer's quality levels draws. Shader tiers and screen effects are switched separately.
struct QualityPreset {
  float resolution;    // share of the 3D view's width and height
  float drawDistance;  // m
  bool sunShadows;
  int mirrorDivisor;  // planar reflections have that fraction of the view's size; 0: there are none
  int samples;        // of multisampling
};

inline constexpr QualityPreset kQualityPresets[] = {
    {0.6f, 240, false, 0, 0},
    {0.75f, 360, true, 0, 0},
    {1, 520, true, 4, 0},
    {1, 1e6f, true, 2, 4},
};
}  // namespace engine
