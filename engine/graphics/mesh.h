#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/math.h"

// Geometry on the CPU side. Generators fill it, and the renderer uploads it on first use.
namespace engine {
struct Vertex {
  Vec3 position;
  Vec3 normal;
  Vec2 uv{0, 0};
  Color color;      // Multiplies the material's colour.
  float light = 1;  // Baked ambient occlusion; 1 is fully open.
};

// A run of triangles drawn with one material, by the material's name.
struct SubMesh {
  std::string material;
  uint32_t first = 0, count = 0;  // Counted in indices.
};

class Mesh {
 public:
  std::vector<Vertex> vertices;
  std::vector<uint32_t> indices;  // Triangles are clockwise, seen from outside.
  std::vector<SubMesh> parts;

  struct Box {
    Vec3 min{0}, max{0};
  };
  Box Bounds() const;

  uint64_t revision = 1;                   // Raise it after a change, so that the mesh is uploaded again.
  mutable std::shared_ptr<void> uploaded;  // The renderer's GPU handle.
};
}  // namespace engine
