#include "game/opponent/computer_ghost.h"

#include "engine/graphics/camera.h"
#include "game/car/car_controle_script.h"

namespace game {
BEHAVIOUR(ComputerGhost)

using engine::Material;
using engine::MeshRenderer;
using engine::Object;

Object& ComputerGhost::CopyShape(const Object& from, Object& into) {
  Object& copy = Object::Create(from.name, &into);
  copy.localPosition = from.localPosition;
  copy.localRotation = from.localRotation;
  copy.localScale = from.localScale;
  if (auto seen = from.Get<MeshRenderer>(); seen && seen->enabled) {
    auto& renderer = copy.Add<MeshRenderer>();
    renderer.SetMesh(seen->mesh);
    for (size_t i = 0; i < seen->materials.size(); ++i) renderer.OwnMaterial(i) = *seen->materials[i];
  }
  for (auto* child : from.Children())
    if (child->activeSelf()) CopyShape(*child, copy);
  return copy;
}

void ComputerGhost::Frame() {
  auto& player = CarControleScript::carScript;
  if (onlyOnce || !player || !player->touchedGround) return;
  onlyOnce = true;
  object().SetPosition(player->object().Position());
  if (auto runner = Object::FindByName("Runner")) object().SetParent(runner.Get(), true);
  auto body = player->object().Find("CarBodyWithWheels");
  if (!body) return;
  auto ghost = Material::Named("ghost");
  for (auto& part : CopyShape(*body, object()).GetAllInChildren<MeshRenderer>()) {
    part->castsShadow = false;
    for (auto& material : part->materials) material = ghost;
  }
}

}  // namespace game
