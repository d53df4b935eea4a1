#pragma once
#include <memory>

#include "engine/graphics/material.h"

// The generated textures that the shaders depend on.
namespace engine::Pictures {
std::shared_ptr<Texture> Noise();  // 256 x 256 random values.
std::shared_ptr<Texture> Grain();  // Seamless asphalt: grain, blotches, cracks and hollows in RGBA.
std::shared_ptr<Texture> Flare();  // The glare of a lamp.
}  // namespace engine::Pictures
