#include "game/models/car_mechanics.h"

#include <algorithm>
#include <cmath>

#include "engine/graphics/renderables.h"
#include "game/car/piston_movement.h"
#include "game/models/car_model.h"
#include "game/models/mechanics.h"
#include "game/race/instantiate_cars.h"
#include "game/records/car_logos.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(CarMechanics)

using engine::MeshRenderer, engine::Object;

namespace {
// Pistons move along their bank, which leans outwards or stands upright, and neighbours against each other.
void MountPiston(Object& piston, Object& crank) {
  piston.SetParent(&crank, true);
  float x = piston.localPosition.x;
  Vec3 stroke(std::abs(x) < 0.05f ? 0 : std::copysign(0.035f, x), 0.05f, 0);
  auto& movement = piston.Add<PistonMovement>();
  movement.lowPosition = piston.localPosition - stroke * 0.4f;
  movement.highPosition = movement.lowPosition + stroke;
  movement.isImpaired = piston.SiblingIndex() % 2 == 1;
}

// One for each part, with its origin in the part's middle.
std::vector<std::shared_ptr<engine::Mesh>> MeshesOf(const std::vector<Mechanism>& groups) {
  std::vector<std::shared_ptr<engine::Mesh>> meshes;
  std::vector<engine::Mesh*> lit;
  std::vector<Vec3> middles;
  Shape whole;
  for (auto& group : groups)
    for (auto& part : group.parts) {
      auto& mesh = meshes.emplace_back(part.shape.ToMesh());
      mesh->parts = {{"xray", 0, uint32_t(mesh->indices.size())}};
      lit.push_back(mesh.get());
      middles.push_back(part.middle);
      whole.Append(part.shape);
    }
  BakeLight(lit, whole, true, 160);
  for (size_t i = 0; i < meshes.size(); ++i)
    for (auto& vertex : meshes[i]->vertices) vertex.position -= middles[i];
  return meshes;
}
}  // namespace

void CarMechanics::Created() {
  car = std::max(GMS::carSelected, 0);
  auto model = CarModel::Of(InstantiateCars::ModelOf(car));
  const Vec3 middle(0, 0.5f, (model->body.noseZ + model->body.tailZ) * 0.5f);
  auto& main = Object::Create("MainBoundingBox", &object());
  main.localPosition = middle - Vec3(0, 0, model->body.noseZ);
  Show();

  auto& ghost = Object::Create("Ghost", &main);
  ghost.localPosition = -middle;
  auto& renderer = ghost.Add<MeshRenderer>();
  renderer.SetMesh(model->parts.front().mesh);
  renderer.materials.assign(renderer.materials.size(), engine::Material::Named("ghost"));
  renderer.castsShadow = false;
}

// Other wheels can be driven as soon as the player wants it.
void CarMechanics::Frame() {
  if (Drive::Of(car) != drive) Show();
}

void CarMechanics::Show() {
  drive = Drive::Of(car);
  auto model = CarModel::Of(InstantiateCars::ModelOf(car));
  auto [known, isNew] = built.try_emplace(drive);
  auto& [groups, meshes] = known->second;
  if (isNew)
    groups = BuildMechanics(model->body, CarLogos::Of(car).wheelNumber, drive), meshes = MeshesOf(groups);

  Object& main = *object().Find("MainBoundingBox");
  const Vec3 middle = main.localPosition + Vec3(0, 0, model->body.noseZ);
  size_t count = 0;
  auto next = [&](const std::string& name, Object& parent) -> Object& {
    if (count == objects.size()) objects.push_back(&Object::Create(name, &parent));
    return *objects[count++];
  };
  auto mesh = meshes.begin();
  for (auto& group : groups) {
    auto& place = next(group.name, main);
    place.localPosition = group.middle - middle;
    Object* assembly = nullptr;
    for (auto& part : group.parts) {
      auto& object = next(part.name, place);
      auto& own = *mesh++;
      if (object.Get<PistonMovement>()) continue;  // It is the same as before.
      object.localPosition = part.middle - group.middle;
      if (auto renderer = object.Get<MeshRenderer>())
        renderer->mesh = own;
      else
        object.Add<MeshRenderer>().SetMesh(own);
      if (part.name == "Piston")
        MountPiston(object, *assembly);
      else
        assembly = &object;
    }
  }
}

}  // namespace game
