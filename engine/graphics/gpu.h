#pragma once
#include <vector>

#include "engine/graphics/material.h"
#include "engine/graphics/mesh.h"

// The renderer's GPU resources. A handle becomes invalid when its GL context is closed.
namespace engine::gpu {
extern int context;    // The number of the current GL context; 0 while there is none.
extern bool software;  // There is no graphics card.

struct MeshHandle {
  int context = 0;
  uint64_t revision = 0;
  unsigned vertexArray = 0, buffers[2] = {};
  size_t bytes = 0;
  Vec3 middle{0}, halfSize{0};
  struct Part {
    int index;  // The index in Mesh::parts.
    uint32_t first, count;
  };
  std::vector<Part> parts;  // Sorted by shader.
  ~MeshHandle();
};
const MeshHandle& Upload(const Mesh& mesh);

// A render target. Its texture has the first row at the top, like textures from files.
struct Target {
  int width = 0, height = 0, samples = 0;
  unsigned frame = 0, color = 0, depth = 0;  // Textures or, with multisampling, renderbuffers.
  void Make(int width, int height, int samples, bool depth, bool mipmaps = false);
  void Use() const;
  void CopyTo(const Target& other, bool color, bool depth) const;  // It also resolves the samples.
  void Drop();
};

struct TextureHandle {
  int context = 0;
  unsigned texture = 0;
  size_t bytes = 0;
  Target target;
  ~TextureHandle();
};
TextureHandle& Upload(const Texture& texture);
void Bind(int unit, const Texture* texture);  // Null binds a white texture.
void Bind(int unit, unsigned texture, unsigned kind = 0);
void Edit(unsigned texture, unsigned kind = 0);  // Binds a texture to a spare unit, to change it.
void ForgetBindings();

extern size_t meshBytes, textureBytes;
}  // namespace engine::gpu
