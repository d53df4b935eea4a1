#include "game/models/paint_job.h"

#include <array>

#include "game/models/design.h"
#include "game/presentation/effects/material_property_cache.h"
#include "game/state/custom_images.h"
#include "game/state/settings.h"

namespace game {
using engine::Material;
using engine::Texture;

namespace {
const std::string kSlots[] = {"CarPaint", "Complete", "Hood", "Side"};

// The latest own pictures are kept: while a car is being painted they are asked for in every frame.
struct {
  std::string file;
  std::shared_ptr<Texture> picture;
} latestPictures[std::size(kSlots)];

std::shared_ptr<Texture> Picture(int slot, int number, const std::string& ownPicture) {
  const std::string path = "Decals/" + kSlots[slot] + "/" + kSlots[slot];
  if (number != PaintJob::kOwnPicture)
    return number > 0 ? Texture::Load(path + std::to_string(number)) : nullptr;
  if (auto own = PaintJob::OwnPicture(slot, ownPicture)) return own;
  auto& placeholder =
      *std::array{&Settings::nullCarPaintCustomImage, &Settings::nullCompleteCustomImage,
                  &Settings::nullHoodCustomImage, &Settings::nullSideCustomImage}[size_t(slot)];
  if (!placeholder) placeholder = Texture::Load(path + "0");
  return placeholder;
}
}  // namespace

void PaintJob::ForgetOwnPicture(int slot) { latestPictures[slot] = {}; }

std::shared_ptr<Texture> PaintJob::OwnPicture(int slot, const std::string& file) {
  if (file == Settings::defaultCustomImagePath) return nullptr;
  auto& own = latestPictures[slot];
  if (own.file != file) own = {file, CustomImages::PathToTexture2D(file, slot)};
  return own.picture;
}

void PaintJob::Put(Material& body) const {
  auto pictured = Picture(0, pattern, ownPicture);
  body.floats[MaterialPropertyCache::toggleMainTexture] = pictured != nullptr;
  body.textures[MaterialPropertyCache::mainTexture] = pictured;
  body.colors[MaterialPropertyCache::mainColor] = pictured ? engine::Color() : main;
  body.colors[MaterialPropertyCache::secondaryColor] = pictured ? engine::Color() : second;
  body.floats[MaterialPropertyCache::fresnelPower] = pictured ? 0 : power;
  body.floats[MaterialPropertyCache::metallic] = metallic;
  body.floats[MaterialPropertyCache::glossiness] = smoothness;
  body.floats["_CoatSmoothness"] = coat;

  for (int i = 0; i < kLayers; ++i) {
    const Decal& decal = decals[i];
    std::string layer = "_" + kSlots[1 + i], picture = layer + "Decal";
    body.textures[picture] = Picture(1 + i, decal.number, decal.ownPicture);
    body.floats[layer + "IsPhoto"] = decal.number == kOwnPicture && OwnPicture(1 + i, decal.ownPicture);
    body.SetTextureOffset(picture, decal.offset);
    body.SetTextureScale(picture, engine::Vec2(decal.scale));
    body.colors[layer + "Color"] = decal.color;
    body.floats[layer + "Metallic"] = decal.metallic;
    body.floats[layer + "Glossiness"] = decal.smoothness;
  }
}

PaintJob PaintJob::Stock(int car) {
  Design design = DesignOf(PlanOf(car));
  PaintJob job;
  job.main = design.paint;
  job.second = design.secondPaint;
  job.power = 0.7f;
  job.metallic = design.metallic;
  job.smoothness = 0.95f;
  return job;
}
}  // namespace game
