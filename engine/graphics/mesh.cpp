#include "engine/graphics/mesh.h"

namespace engine {
Mesh::Box Mesh::Bounds() const {
  if (vertices.empty()) return {};
  Box box{vertices[0].position, vertices[0].position};
  for (auto& v : vertices) {
    box.min = glm::min(box.min, v.position);
    box.max = glm::max(box.max, v.position);
  }
  return box;
}
}  // namespace engine
