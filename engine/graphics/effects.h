#pragma once
#include <functional>

#include "engine/graphics/gpu.h"
#include "engine/graphics/renderer.h"

namespace engine {
// Draws the effects of screen_effects.h. One that is off costs nothing. Those that only add light or darkness
// are blended over the frame in place; the others read the frame and write a copy.
class Effects {
 public:
  explicit Effects(Renderer::Figures& figures) : figures(figures) {}
  static bool NeedCopy();
  static bool NeedDepth();
  // Draws from `scene` to `screen`, which may be the same target unless NeedCopy() is true.
  void Apply(const gpu::Target& scene, const gpu::Target& screen, const Camera& camera, bool smooth);
  // Calls `draw` with the effects on that set in later: the blur, and the lines of the nitro.
  static void Rehearse(const std::function<void()>& draw);
  void Enlarge(const gpu::Target& from, const gpu::Target& to);
  void Forget();

 private:
  void DrawPass(const gpu::Target& to, int readsPerPixel);
  void Resample(const char* shaderName, const gpu::Target& from, const gpu::Target& to, float weight = 1);
  void Shrink(const char* firstShader, const gpu::Target& scene, gpu::Target* steps, int count);
  void MakeGlow(const gpu::Target& scene);
  void Combine(const gpu::Target& scene, const gpu::Target& screen, const Camera& camera, bool smooth);
  void DrawStream(Blur_8Samples& focus, const gpu::Target& scene, const Camera& camera);
  void DrawRain(Rain& rain, const gpu::Target& screen);
  Renderer::Figures& figures;
  gpu::Target glow[4],
      soft[3];  // The first has a quarter of the view's width, each further one half of that.
  gpu::Target stream;
};
}  // namespace engine
