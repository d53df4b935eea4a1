#include "engine/graphics/material.h"

#include <pugixml.hpp>
#include <sstream>
#include <vector>

#include "engine/core/log.h"
#include "engine/graphics/shader.h"
#include "engine/storage/files.h"
#include "engine/storage/picture.h"

namespace engine {
namespace {
constexpr int kLargestSide = 2048;

struct Provider {
  std::string prefix;
  std::shared_ptr<Texture> (*make)(const std::string& path);
};
std::vector<Provider>& Providers() {
  static std::vector<Provider> all;
  return all;
}
std::map<std::string, std::weak_ptr<Texture>>& Loaded() {
  static std::map<std::string, std::weak_ptr<Texture>> all;
  return all;
}

void Halve(Picture& picture) {
  Picture half{std::max(1, picture.width / 2), std::max(1, picture.height / 2), {}};
  half.pixels.resize(size_t(half.width) * half.height * 4);
  for (int y = 0; y < half.height; ++y)
    for (int x = 0; x < half.width; ++x)
      for (int c = 0; c < 4; ++c) {
        int sum = 0;
        for (int i = 0; i < 4; ++i) {
          int px = std::min(x * 2 + (i & 1), picture.width - 1),
              py = std::min(y * 2 + (i >> 1), picture.height - 1);
          sum += picture.pixels[(size_t(py) * picture.width + px) * 4 + c];
        }
        half.pixels[(size_t(y) * half.width + x) * 4 + c] = (unsigned char)(sum / 4);
      }
  picture = std::move(half);
}

std::shared_ptr<Texture> Find(const std::string& path) {
  auto& known = Loaded()[path];
  if (auto texture = known.lock()) return texture;
  std::shared_ptr<Texture> texture;
  for (const char* kind : {".png", ".jpg"}) {
    std::string file = Files::Content(path + kind);
    if (!Files::Exists(file)) continue;
    auto bytes = Files::Read(file);
    auto picture = bytes ? Picture::Decode(*bytes) : std::nullopt;
    if (!picture) {
      Log::ErrorOnce("Picture can't be read: " + path + kind);
      continue;
    }
    while (std::max(picture->width, picture->height) > kLargestSide) Halve(*picture);
    texture = Texture::FromPixels(picture->width, picture->height, picture->pixels.data());
    break;
  }
  if (!texture) {
    const Provider* best = nullptr;
    for (auto& provider : Providers())
      if (path.starts_with(provider.prefix) && (!best || provider.prefix.size() > best->prefix.size()))
        best = &provider;
    if (best) texture = best->make(path);
  }
  if (texture) texture->name = path;
  known = texture;
  return texture;
}

// The text is a number, a colour ("#FF8000" or "1 0.5 0"), a vector of four or the path of a texture.
void SetProperty(Material& material, const std::string& name, const std::string& text) {
  if (text.starts_with("#")) {
    material.colors[name] = Color::Hex(unsigned(std::stoul(text.substr(1), nullptr, 16)));
    return;
  }
  std::istringstream in(text);
  std::vector<float> n;
  for (float x; in >> x;) n.push_back(x);
  switch (in.eof() ? n.size() : 0) {
    case 1:
      material.floats[name] = n[0];
      break;
    case 3:
      material.colors[name] = {n[0], n[1], n[2]};
      break;
    case 4:
      material.vectors[name] = {n[0], n[1], n[2], n[3]};
      break;
    default:
      material.textures[name] = Texture::Load(text);
  }
}

std::map<std::string, std::shared_ptr<Material>>& Known() {
  static std::map<std::string, std::shared_ptr<Material>> all;
  if (!all.empty()) return all;
  auto& missing = all["missing"] = std::make_shared<Material>();
  missing->name = missing->shader = "missing";
  pugi::xml_document file;
  auto result = file.load_file(Files::Content("materials.xml").c_str());
  if (!result) Log::Error(std::string("materials.xml: ") + result.description());
  for (auto node : file.child("materials").children("material")) {
    auto material = std::make_shared<Material>();
    material->name = node.attribute("name").value();
    material->shader = node.attribute("shader").as_string("surface");
    std::string blend = node.attribute("blend").value();
    material->blend = blend == "alpha"      ? Material::kAlpha
                      : blend == "additive" ? Material::kAdditive
                                            : Material::kOpaque;
    material->queue = node.attribute("queue").as_int();
    bool isSolid = material->blend == Material::kOpaque;
    material->mirroredUpTo = node.attribute("mirroredUpTo").as_float(isSolid ? material->mirroredUpTo : -1);
    material->doubleSided = node.attribute("doubleSided").as_bool();
    material->depthTest = node.attribute("depthTest").as_bool(true);
    material->depthWrite = node.attribute("depthWrite").as_bool(isSolid);
    for (auto attribute : node.attributes())
      if (attribute.name()[0] == '_') SetProperty(*material, attribute.name(), attribute.value());
    all[material->name] = material;
  }
  return all;
}
}  // namespace

std::shared_ptr<Texture> Texture::Load(const std::string& path) {
  if (auto texture = Find(path)) return texture;
  Log::ErrorOnce("Picture missing: " + path);
  static std::shared_ptr<Texture> standIn;
  if (!standIn) {
    std::vector<unsigned char> pixels(8 * 8 * 4, 255);
    for (int i = 0; i < 64; ++i) {
      bool dark = (i / 8 + i) & 1;
      pixels[i * 4] = pixels[i * 4 + 2] = dark ? 40 : 255;
      pixels[i * 4 + 1] = dark ? 40 : 0;
    }
    standIn = FromPixels(8, 8, pixels.data());
    standIn->name = "missing";
  }
  return standIn;
}

std::shared_ptr<Texture> Texture::LoadIfThere(const std::string& path) { return Find(path); }

std::shared_ptr<Texture> Texture::FromPixels(int width, int height, const unsigned char* rgba, bool mipmaps) {
  auto texture = std::make_shared<Texture>();
  texture->width = width, texture->height = height;
  texture->mipmaps = mipmaps;
  auto pixels = std::make_shared<std::vector<unsigned char>>(rgba, rgba + size_t(width) * height * 4);
  texture->pixels = std::shared_ptr<void>(pixels, pixels->data());
  return texture;
}

std::shared_ptr<Texture> Texture::Target(int width, int height, bool depth) {
  auto texture = std::make_shared<Texture>();
  texture->width = width, texture->height = height;
  texture->target = true;
  texture->depth = depth;
  texture->repeat = false;
  return texture;
}

void Texture::Provide(std::string prefix, std::shared_ptr<Texture> (*make)(const std::string&)) {
  Providers().push_back({std::move(prefix), make});
}

std::shared_ptr<Material> Material::Named(const std::string& name) {
  auto& known = Known();
  auto found = known.find(name);
  if (found != known.end()) return found->second;
  Log::ErrorOnce("Material missing: " + name);
  return known["missing"];
}

void Material::SetTextureScale(const std::string& texture, Vec2 scale) {
  auto& place = vectors.try_emplace(texture + "_ST", Vec4(1, 1, 0, 0)).first->second;
  place.x = scale.x, place.y = scale.y;
}
void Material::SetTextureOffset(const std::string& texture, Vec2 offset) {
  auto& place = vectors.try_emplace(texture + "_ST", Vec4(1, 1, 0, 0)).first->second;
  place.z = offset.x, place.w = offset.y;
}
}  // namespace engine
