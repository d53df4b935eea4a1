#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/math.h"

// Geometry as numbers, without a renderer: generators fill it, the renderer uploads it on first use.
namespace engine {
struct Vertex {
  Vec3 position;
  Vec3 normal;
  Vec2 uv{0, 0};
  Color color;      // multiplies the material's colour
  float light = 1;  // share of the surroundings that the point sees, baked (ambient occlusion)
};

// A run of triangles drawn with one material, by the material's name.
struct SubMesh {
  std::string material;
  uint32_t first = 0, count = 0;  // in indices
};

class Mesh {
 public:
  std::vector<Vertex> vertices;
  std::vector<uint32_t> indices;  // clockwise seen from outside
  std::vector<SubMesh> parts;

  struct Box {
    Vec3 min{0}, max{0};
  };
  Box Bounds() const;

  uint64_t revision = 1;                   // raise after a change so that the renderer uploads again
  mutable std::shared_ptr<void> uploaded;  // the renderer's own
};
}  // namespace engine
