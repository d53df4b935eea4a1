#pragma once
#include "engine/core/behaviour.h"

namespace game {

// Gives a car its contact shadow while it is shown. Its ambient occlusion needs no texture: it is baked into
// the vertices of its meshes.
class SetCarTextures : public engine::Behaviour {
 public:
  explicit SetCarTextures(std::string carbodyString) : carbodyString(std::move(carbodyString)) {}
  void Enabled() override;
  void Disabled() override;

 private:
  const std::string carbodyString;  // the model's name, as in "CarTextures/Car_7/Shadow"
};

}  // namespace game
