#pragma once
#include <functional>
#include <utility>
#include <vector>

#include "engine/core/behaviour.h"
#include "engine/graphics/camera.h"

namespace engine {
// Makes the flat surface of its object a mirror. For every camera that sees the surface, the scene is drawn
// once more through a mirrored camera, into the texture "_ReflectionTex" of the surface's materials.
class PlanarReflections : public Behaviour {
 public:
  Setting<bool> m_DisablePixelLights{this, "m_DisablePixelLights", true};
  Setting<int> m_TextureSize{this, "m_TextureSize", 256};              // The quality preset multiplies it.
  Setting<float> m_ClipPlaneOffset{this, "m_ClipPlaneOffset", 0.07f};  // From the object up to the mirror.
  unsigned m_ReflectLayers = ~0u;
  inline static bool s_InsideRendering = false;

  // `draw` draws the scene into the target of the reflection camera, with these matrices.
  using Draw = std::function<void(const Camera& reflectionCamera, const Mat4& projection, const Mat4& view)>;
  void Render(const Camera& viewer, const Mat4& projection, int sizeFactor, const Draw& draw);

  void Disabled() override;

 private:
  Camera& CreateMirrorObjects(const Camera& viewer, int size);
  static void UpdateCameraModes(const Camera& src, Camera& dest);
  void GiveToMaterials();

  std::vector<std::pair<Ref<Object>, Ref<Camera>>> m_ReflectionCameras;  // One for each viewer.
  std::shared_ptr<Texture> m_ReflectionTexture;
  int m_OldReflectionTextureSize = 0;
  inline static int instances = 0;
  const std::string id = std::to_string(++instances);
};
}  // namespace engine
