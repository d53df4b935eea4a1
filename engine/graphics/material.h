#pragma once
#include <map>
#include <memory>
#include <string>

#include "engine/core/math.h"

namespace engine {
// A texture comes from a content file, from a generator or from a camera.
class Texture {
 public:
  std::string name;
  int width = 0, height = 0;
  // Loads by path without extension, such as "Decals/Flames3". A missing texture is logged once and replaced
  // by a conspicuous placeholder.
  static std::shared_ptr<Texture> Load(const std::string& path);
  static std::shared_ptr<Texture> LoadIfThere(const std::string& path);  // Returns null for a missing one.
  static std::shared_ptr<Texture> FromPixels(int width, int height, const unsigned char* rgba,
                                             bool mipmaps = true);
  // For a camera to draw into.
  static std::shared_ptr<Texture> Target(int width, int height, bool depth = true);
  // Generated textures: `make` is called for paths that start with `prefix`, and returns null if it doesn't
  // know one.
  static void Provide(std::string prefix, std::shared_ptr<Texture> (*make)(const std::string& path));
  std::shared_ptr<void> uploaded;  // The renderer's GPU handle.
  std::shared_ptr<void> pixels;
  bool mipmaps = true, target = false, repeat = true, depth = false;
  int anisotropy = 1;  // Higher levels keep it sharp when it is seen at a flat angle.
};

// A shader (content/shaders/NAME.glsl) with values for its properties. Materials are shared unless copied.
// Colours are in sRGB, and values above 1 glow.
class Material {
 public:
  std::string name;
  std::string shader = "surface";
  std::map<std::string, float, std::less<>> floats;
  std::map<std::string, Color, std::less<>> colors;
  std::map<std::string, Vec4, std::less<>> vectors;
  std::map<std::string, std::shared_ptr<Texture>, std::less<>> textures;
  enum Blend { kOpaque, kAlpha, kAdditive } blend = kOpaque;
  bool doubleSided = false, depthWrite = true, depthTest = true;
  int queue = 0;             // Within a pass, lower queues are drawn first.
  float mirroredUpTo = 110;  // Planar reflections leave it out beyond this many metres.
  // Returns a material of content/materials.xml, or a conspicuous placeholder.
  static std::shared_ptr<Material> Named(const std::string& name);
  std::shared_ptr<Material> Copy() const { return std::make_shared<Material>(*this); }
  // These transform a texture's coordinates: uv * scale + offset.
  void SetTextureScale(const std::string& texture, Vec2 scale);
  void SetTextureOffset(const std::string& texture, Vec2 offset);
};
}  // namespace engine
