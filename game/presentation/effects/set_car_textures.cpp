#include "game/presentation/effects/set_car_textures.h"

#include "engine/graphics/renderables.h"
#include "game/presentation/effects/material_property_cache.h"

namespace game {
namespace {
// Each car has a shadow material of its own, so that hiding one car leaves the other its shadow.
void SetShadow(engine::Object& car, std::shared_ptr<engine::Texture> texture) {
  if (auto plane = car.Find("StayOnGround/ShadowPlane"))
    plane->Get<engine::MeshRenderer>()->OwnMaterial().textures[MaterialPropertyCache::mainTex] = texture;
}
}  // namespace

void SetCarTextures::Enabled() {
  std::string path = "CarTextures/" + carbodyString + "/Shadow";
  SetShadow(object(), engine::Texture::Exists(path) ? engine::Texture::Load(path) : nullptr);
}

void SetCarTextures::Disabled() { SetShadow(object(), nullptr); }

}  // namespace game
