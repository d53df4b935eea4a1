#include "game/opponent/computer_ghost.h"

#include <cmath>

#include "engine/graphics/renderables.h"
#include "game/car/car_controle_script.h"
#include "game/state/gms.h"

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
  if (!player || !player->touchedGround) return;
  if (!shape) MakeShape(player->object());
  constexpr float kApart = 0.5f;  // The ghost hides within this many metres, where it would flicker.
  float gap = glm::distance(object().Position(), player->object().Position());
  GMS::SetActiveSafe(shape, gap > kApart);
}

void ComputerGhost::MakeShape(const Object& player) {
  object().localPosition = {player.Position().x, player.Position().y, 0};
  shape = CopyShape(*player.Find("CarBodyWithWheels"), object());
  ChangeMaterial();
}

void ComputerGhost::ChangeMaterial() {
  auto ghost = Material::Named(ghostMaterial);
  for (auto& part : shape->GetAllInChildren<MeshRenderer>()) {
    part->castsShadow = false;
    for (auto& material : part->materials) material = ghost;
  }
}

}  // namespace game
