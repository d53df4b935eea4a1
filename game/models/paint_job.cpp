#include "game/models/paint_job.h"

#include <algorithm>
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

using Ids = MaterialPropertyCache;
constexpr struct {
  Ids::Id texture, color, metallic, glossiness, isPhoto;
} kLayerIds[] = {{Ids::completeDecal, Ids::completeColor, Ids::completeMetallic, Ids::completeGlossiness,
                  "_CompleteIsPhoto"},
                 {Ids::hoodDecal, Ids::hoodColor, Ids::hoodMetallic, Ids::hoodGlossiness, "_HoodIsPhoto"},
                 {Ids::sideDecal, Ids::sideColor, Ids::sideMetallic, Ids::sideGlossiness, "_SideIsPhoto"}};

// The player's latest pictures are cached, because the body shop asks for them in every frame.
struct {
  std::string file;
  std::shared_ptr<Texture> picture;
} latestPictures[std::size(kSlots)];

std::shared_ptr<Texture> Picture(int slot, int number, const std::string& ownPicture) {
  const std::string path = "Decals/" + kSlots[slot] + "/" + kSlots[slot];
  if (number != PaintJob::kOwnPicture) {
    const std::string item = path + std::to_string(number);
    return number > 0 ? Texture::LoadIfThere(item) : nullptr;
  }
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
  auto& own = latestPictures[slot];
  if (own.file == file) return own.picture;
  if (file == Settings::defaultCustomImagePath) return nullptr;
  SetOwnPicture(slot, file, CustomImages::PathToTexture2D(file, slot));
  return own.picture;
}

void PaintJob::SetOwnPicture(int slot, const std::string& file, std::shared_ptr<Texture> picture) {
  latestPictures[slot] = {file, std::move(picture)};
}

void PaintJob::Put(Material& body) const {
  RefreshTextures(body);
  LogoPlacement(body);
  bool pictured = pattern > 0 || pattern == kOwnPicture;
  body.floats[MaterialPropertyCache::toggleMainTexture] = pictured;
  body.colors[MaterialPropertyCache::mainColor] = pictured ? engine::Color() : main;
  body.colors[MaterialPropertyCache::secondaryColor] = pictured ? engine::Color() : second;
  body.floats[MaterialPropertyCache::fresnelPower] = pictured ? 0 : power;
  body.floats[MaterialPropertyCache::metallic] = metallic;
  body.floats[MaterialPropertyCache::glossiness] = smoothness;
  body.floats["_CoatSmoothness"] = coat;

  for (int i = 0; i < kLayers; ++i) {
    const Decal& decal = decals[i];
    body.colors[kLayerIds[i].color] = decal.color;
    body.floats[kLayerIds[i].metallic] = decal.number != 0 ? decal.metallic : 0;
    body.floats[kLayerIds[i].glossiness] = decal.smoothness;
  }
}

void PaintJob::RefreshTextures(Material& body) const {
  body.textures[MaterialPropertyCache::mainTexture] = Picture(0, pattern, ownPicture);
  for (int i = 0; i < kLayers; ++i) {
    const Decal& decal = decals[i];
    body.textures[kLayerIds[i].texture] = Picture(1 + i, decal.number, decal.ownPicture);
    body.floats[kLayerIds[i].isPhoto] = decal.number == kOwnPicture && OwnPicture(1 + i, decal.ownPicture);
  }
}

void PaintJob::LogoPlacement(Material& body) const {
  for (int i = 0; i < kLayers; ++i) {
    body.SetTextureOffset(kLayerIds[i].texture, decals[i].offset);
    body.SetTextureScale(kLayerIds[i].texture, engine::Vec2(decals[i].scale));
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

bool PaintJob::HasStripes(int car) {
  auto details = DesignOf(PlanOf(car)).details;
  return std::ranges::count(details, MaterialNumber("stripe"), &Detail::material) > 0;
}
}  // namespace game
