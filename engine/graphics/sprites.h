#pragma once
#include <memory>
#include <vector>

#include "engine/core/math.h"
#include "engine/graphics/material.h"

// Quads that are rebuilt every frame: particles, ribbons and streaks of light.
namespace engine {
// The camera turns the quad, so one set of corners serves every camera:
//   along = 0:  position + camera right * corner.x + camera up * corner.y
//   otherwise:  position + normalize(cross(along, eye - position)) * corner.x + normalize(along) * corner.y
struct SpriteVertex {
  Vec3 position{0};
  Vec3 along{0};
  Vec2 corner{0};
  Vec2 uv{0};
  Color color;
};

// Drawn after everything solid, without writing depth; the renderer sorts by `middle`, far ones first.
struct SpriteBatch {
  std::shared_ptr<Texture> texture;
  bool additive = false;
  bool lit = false;       // It is lit by the scene, as smoke is.
  bool onCanvas = false;  // It is drawn over the interface, in canvas units from the lower left.
  int layer = 0;
  Vec3 middle{0};
  std::vector<SpriteVertex> vertices;  // triangles
};

struct Sprites {
  // Every source of sprites adds to the list; the renderer asks once for each frame.
  inline static std::vector<void (*)(std::vector<SpriteBatch>&)> sources;
  static std::vector<SpriteBatch> Collect() {
    std::vector<SpriteBatch> all;
    for (auto* source : sources) source(all);
    return all;
  }
};
}  // namespace engine
