#include "engine/graphics/material.h"

namespace engine {
std::shared_ptr<Texture> Texture::Load(const std::string& path) {
  auto texture = std::make_shared<Texture>();
  texture->name = path;
  return texture;
}

std::shared_ptr<Texture> Texture::FromPixels(int width, int height, const unsigned char*, bool mipmaps) {
  auto texture = std::make_shared<Texture>();
  texture->width = width, texture->height = height;
  texture->mipmaps = mipmaps;
  return texture;
}

std::shared_ptr<Texture> Texture::Target(int width, int height, bool depth) {
  auto texture = std::make_shared<Texture>();
  texture->width = width, texture->height = height;
  texture->target = true;
  texture->depth = depth;
  return texture;
}

void Texture::Provide(std::string, std::shared_ptr<Texture> (*)(const std::string&)) {}

std::shared_ptr<Material> Material::Named(const std::string& name) {
  static std::map<std::string, std::shared_ptr<Material>> known;
  auto& material = known[name];
  if (!material) {
    material = std::make_shared<Material>();
    material->name = name;
  }
  return material;
}
}  // namespace engine
