#pragma once
#include "engine/core/behaviour.h"
#include "engine/graphics/renderables.h"

namespace game {

// Gives a car its contact shadow while it is shown. Ambient occlusion is baked into the vertices of its
// meshes; a texture "CarTextures/NAME/AO" adds to that.
class SetCarTextures : public engine::Behaviour {
 public:
  explicit SetCarTextures(std::string carbodyString) : carbodyString(std::move(carbodyString)) {}
  void Created() override;
  void Enabled() override;
  void Disabled() override { SetShadow(nullptr); }

 private:
  void SetShadow(std::shared_ptr<engine::Texture> texture);
  engine::Ref<engine::MeshRenderer> carBody, shadow;
  const std::string carbodyString;  // The model's name, as in "CarTextures/Car_7/Shadow".
};

}  // namespace game
