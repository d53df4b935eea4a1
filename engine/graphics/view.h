#pragma once
#include <vector>

#include "engine/graphics/camera.h"
#include "engine/graphics/draw2d.h"
#include "engine/graphics/gpu.h"
#include "engine/graphics/mood.h"
#include "engine/graphics/quality_preset.h"
#include "engine/graphics/renderables.h"
#include "engine/graphics/renderer.h"
#include "engine/graphics/sprites.h"

namespace engine {
class PlanarReflections;
class Shader;

// One run of triangles, ready to be drawn by any camera.
struct DrawItem {
  const gpu::MeshHandle* mesh;
  uint32_t first, count;
  const Material* material;
  Shader* shader;
  Mat4 toWorld;
  Vec3 middle, halfSize;  // The bounding box in world space.
  int layer;
  float far = 0;
  uint32_t parts = 0;  // The first of its rows in View::partRows.
  uint32_t partCount = 0;
  const ReflectionProbe* probe = nullptr;
  PlanarReflections* mirror = nullptr;
};

// Draws the views of cameras. Collect() gathers the geometry for all of them once a frame.
class View {
 public:
  void Collect(const Frame2D& interface);
  void Draw(const Camera& camera, const gpu::Target& target, const QualityPreset& preset);
  void DrawSilhouettes(const Camera& camera, const gpu::Target& target);
  // Draw() includes the canvases that nearer geometry can hide. The others follow in full size, over the
  // effects.
  void DrawWorldCanvases(const Camera& camera, const gpu::Target& target, bool canBeHidden = false);
  void DrawScreenCanvases(const Mat4& canvas);  // Draws the interface and the sprites over it.
  void Rehearse(const Material& material, const ReflectionProbe* probe = nullptr);
  void NewScene() { shade.Drop(); }  // Other things stand beside the road.
  bool isRehearsal = false;          // Scenes are not drawn, but all that they may come to show is rehearsed.
  void Forget();
  Renderer::Figures figures;

 private:
  struct PartRow {
    int index;
    const Material* material;
  };
  void AddLights(FrameBlock& block, Vec3 eye);
  void AddMesh(const MeshRenderer& renderer);
  void RehearseScene();
  void DrawScene(const Camera& camera, const gpu::Target& target, const Mat4& projection, const Mat4& view,
                 Vec3 eye);
  void DrawItemNow(const DrawItem& item);
  void DrawShadows(unsigned layers, float dark, float reach, float height);
  void DrawShade();
  void DrawGround(const std::vector<DrawItem*>& ground, unsigned layers);
  void DrawReflection(const PlanarReflections& mirror, const Camera& camera, const Mat4& projection,
                      const Mat4& view);
  void DrawCanvas(const Layer2D& layer, const Mat4& matrix);
  bool IsClipped(const Batch2D& batch, float pixel) const;
  void DrawSprites(const std::vector<const SpriteBatch*>& batches, const Mat4* canvas);
  void DrawSky(const Mat4& projection, const Mat4& view);
  void SetFrame(const FrameBlock& frame);
  void SetMaterial(Shader& shader, const Material* material, bool linear);
  void Count(uint32_t indices) { ++figures.drawCalls, figures.triangles += int(indices / 3); }

  std::vector<DrawItem> items;
  std::vector<PartRow> partRows;
  std::vector<SpriteBatch> sprites;
  const Frame2D* interface = nullptr;
  Mood* mood = nullptr;
  FrameBlock frame;
  Mat4 facing{1};
  gpu::Target solid;  // Its depth is that of what smoke drifts around.
  Vec4 clip{0};       // The near and the far plane.
  gpu::Target shade;  // The road from above. Its alpha is the shadows that fall on cars.
  float drawDistance = 0;
  unsigned features = 0;  // The Shader::Feature flags of the current pass.
  bool canvasUploaded = false;
  unsigned frameBuffer = 0, spriteArray = 0, spriteBuffer = 0, canvasArray = 0, canvasBuffers[2] = {},
           atlas = 0;
  int atlasWidth = 0, atlasHeight = 0;
};
}  // namespace engine
