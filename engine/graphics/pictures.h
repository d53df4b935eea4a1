#pragma once
#include <memory>

#include "engine/graphics/material.h"

// The generated textures that the shaders depend on.
namespace engine::Pictures {
std::shared_ptr<Texture> Noise();  // 256 x 256 random values
std::shared_ptr<Texture> Grain();  // a ground: grain, blotches, cracks, hollows; it repeats without a seam
std::shared_ptr<Texture> Flare();  // a lamp that dazzles
}  // namespace engine::Pictures
