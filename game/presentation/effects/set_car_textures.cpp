#include "game/presentation/effects/set_car_textures.h"

#include "game/presentation/effects/material_property_cache.h"

namespace game {
using engine::Texture;

void SetCarTextures::Created() {
  carBody = object().Find("CarBodyWithWheels/CarBody")->Get<engine::MeshRenderer>();
  shadow = object().Find("StayOnGround/ShadowPlane")->Get<engine::MeshRenderer>();
}

void SetCarTextures::Enabled() {
  std::string folder = "CarTextures/" + carbodyString;
  if (auto occlusion = Texture::LoadIfThere(folder + "/AO")) {
    carBody->OwnMaterial().textures["_AmbientOcclusionRGSmoothnessB"] = occlusion;
    carBody->OwnMaterial().shader = "paint:OCCLUDED";
  }
  SetShadow(Texture::LoadIfThere(folder + "/Shadow"));
}

// Each car has a shadow material of its own, so that hiding one car leaves the other its shadow.
void SetCarTextures::SetShadow(std::shared_ptr<Texture> texture) {
  if (shadow) shadow->OwnMaterial().textures[MaterialPropertyCache::mainTex] = std::move(texture);
}

}  // namespace game
