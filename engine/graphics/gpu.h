#pragma once
#include <vector>

#include "engine/graphics/material.h"
#include "engine/graphics/mesh.h"

// What the renderer keeps on the GPU. Handles made in a window that is closed since are empty.
namespace engine::gpu {
extern int context;  // counts the openings of the renderer; 0 while there is none

struct MeshHandle {
  int context = 0;
  uint64_t revision = 0;
  unsigned vertexArray = 0, buffers[2] = {};
  size_t bytes = 0;
  Vec3 middle{0}, halfSize{0};
  struct Part {
    int index;  // in the mesh's own order
    uint32_t first, count;
  };
  std::vector<Part> parts;  // those of one kind stand together
  ~MeshHandle();
};
const MeshHandle& Upload(const Mesh& mesh);

// Where cameras draw. Textures have their first row at the top, like those from files.
struct Target {
  int width = 0, height = 0, samples = 0;
  unsigned frame = 0, color = 0, depth = 0;  // textures, or with samples buffers to resolve
  void Make(int width, int height, int samples, bool depth, bool mipmaps = false);
  void Use() const;
  void ResolveTo(const Target& other, bool withDepth) const;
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
void Bind(int unit, const Texture* texture);  // null: white
void Bind(int unit, unsigned texture, unsigned kind = 0);
void Edit(unsigned texture, unsigned kind = 0);  // on a unit of its own, for what changes the texture itself
void ForgetBindings();

extern size_t meshBytes, textureBytes;
}  // namespace engine::gpu
