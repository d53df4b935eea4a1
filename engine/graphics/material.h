#pragma once
#include <map>
#include <memory>
#include <string>

#include "engine/core/math.h"

namespace engine {
// What shaders sample: a content file, a generated image or a camera target.
class Texture {
 public:
  std::string name;
  int width = 0, height = 0;
  // By path without extension ("Decals/Flames3", "UI/LoadingBckgImages/Shot2"); a missing one is logged once
  // and a visible stand-in.
  static std::shared_ptr<Texture> Load(const std::string& path);
  static bool Exists(const std::string& path);
  static std::shared_ptr<Texture> FromPixels(int width, int height, const unsigned char* rgba,
                                             bool mipmaps = true);
  static std::shared_ptr<Texture> Target(int width, int height, bool depth = true);  // cameras draw into it
  // Generated textures: `make` is called for paths that start with `prefix`, and returns null if it doesn't
  // know one.
  static void Provide(std::string prefix, std::shared_ptr<Texture> (*make)(const std::string& path));
  std::shared_ptr<void> uploaded;  // the renderer's own
  std::shared_ptr<void> pixels;
  bool mipmaps = true, target = false, repeat = true, depth = false;
  int anisotropy = 1;  // Higher levels keep it sharp when it is seen at a flat angle.
};

// A shader (content/shaders/NAME.glsl) with its properties by name. Shared unless copied. Colours are those
// of a screen; above 1 they glow.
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
  int queue = 0;             // within a pass, lower first
  float mirroredUpTo = 110;  // metres; wet ground and polished floors leave out what is farther away
  // Materials by name: content/materials.xml or generated; a missing one is a visible stand-in.
  static std::shared_ptr<Material> Named(const std::string& name);
  std::shared_ptr<Material> Copy() const { return std::make_shared<Material>(*this); }
  // Where a texture lies: texel = position * scale + offset.
  void SetTextureScale(const std::string& texture, Vec2 scale);
  void SetTextureOffset(const std::string& texture, Vec2 offset);
};
}  // namespace engine
