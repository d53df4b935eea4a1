#pragma once
#include "engine/core/behaviour.h"

namespace game {

// The ghost of a solo challenge: the shape of the player's car, which rides with its parent.
class ComputerGhost : public engine::Behaviour {
 public:
  void Frame() override;

  // Copies the meshes of an object and of its active children. The copy has its own materials.
  static engine::Object& CopyShape(const engine::Object& from, engine::Object& into);

 private:
  engine::Setting<std::string> ghostMaterial{this, "ghostMaterial", "ghost"};
  engine::Ref<engine::Object> shape;

  void MakeShape(const engine::Object& player);
  void ChangeMaterial();
};

}  // namespace game
