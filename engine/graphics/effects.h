#pragma once
#include "engine/graphics/gpu.h"

namespace engine {
class Camera;

// Full-screen effects over the 3D view. What is off costs nothing; what only adds light or darkness is laid
// over the frame in place, the others need a copy of it.
class Effects {
 public:
  bool NeedCopy() const;
  // From `scene` to `screen`, which may be the same target unless NeedCopy().
  void Apply(const gpu::Target& scene, const gpu::Target& screen, const Camera* camera, bool smooth);
  void Enlarge(const gpu::Target& from, const gpu::Target& to);
  void Forget();

 private:
  void Soften(const gpu::Target& scene, bool bright);
  void DrawRaindrops(const gpu::Target& scene);
  gpu::Target glow[4], soft[3];
};
}  // namespace engine
