#pragma once
#include <cstdint>
#include <memory>
#include <vector>

#include "engine/graphics/material.h"

// The interface's geometry for one frame. engine/ui fills it and the renderer draws it.
namespace engine {
class Camera;

// One vertex of a quad. content/shaders/interface.glsl reads the attributes in this order, by these names.
struct Vertex2D {
  // aPosition: canvas units, y up, from the lower left of a screen canvas or the pivot of a world canvas
  Vec2 position;
  Vec2 uv{0};          // aUv
  Vec2 local{0};       // aLocal: position within the shape, from its middle
  Vec4 shape{0};       // aShape: half width, half height, corner radius, stroke (0: filled)
  Vec4 look{0};        // aLook: kind, softness, middle and half width of an arc in radians
  uint8_t color[4]{};  // aColor: normalised, not premultiplied
};

// A run of indices drawn in one call.
struct Batch2D {
  uint32_t first = 0, count = 0;
  std::shared_ptr<Texture> texture;     // uPicture (unit 1); null if the batch reads no texture.
  std::shared_ptr<Material> material;   // Null selects the shader "interface".
  Vec4 clip{-1e6f, -1e6f, 1e6f, 1e6f};  // uClip: min and max, in the units of `position`
  Vec4 fade{0};                         // uFade: width of the soft edge at left, bottom, right, top
  Vec4 effect{0};     // uEffect: dissolve 0..1, width of its edge, blur of the texture in units, 0
  Color effectColor;  // uEffectColor: the colour of the dissolving edge
  // Much cheaper shaders will do for a batch of nothing but untextured boxes, or even sharp, upright ones.
  enum Boxes { kMixed, kPlain, kSharp } boxes = kMixed;
};

// A canvas: all of its batches, in drawing order.
struct Layer2D {
  uint32_t firstBatch = 0, batchCount = 0;
  // A world canvas is drawn by each camera that sees `layer`, after the transparent meshes. Any other canvas
  // is drawn over the whole frame, after the full-screen effects.
  bool world = false;
  int layer = 0;  // The layer of its object.
  bool depthTest = false;
  float pixel = 1;  // Its size in canvas units.
  Mat4 toWorld{1};
};

struct Frame2D {
  std::vector<Vertex2D> vertices;
  std::vector<uint32_t> indices;  // triangles, any winding
  std::vector<Batch2D> batches;
  std::vector<Layer2D> layers;  // in drawing order; screen canvases follow those in the world

  // Coverage of glyphs and icons, one byte a pixel, rows from the top: uAtlas (unit 0), linear, no mipmaps,
  // clamped.
  struct Atlas {
    int width = 0, height = 0;
    const uint8_t* pixels = nullptr;
    // The rows that changed since the last frame; all of them after a resize.
    int dirtyTop = 0, dirtyBottom = 0;
  } atlas;
};

// Called once a frame by the renderer, with the size of the screen in pixels, so that text is as sharp as it
// allows. The canvas of 1280 x 720 units fills the screen or, if that has another shape, its middle. The
// shader's result is premultiplied: blend ONE, ONE_MINUS_SRC_ALPHA, no depth writes, no culling, no
// conversion to or from linear colours.
const Frame2D& BuildInterface(Vec2 screen);
}  // namespace engine
