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
}  // namespace

void CarMechanics::Created() {
  car = std::max(GMS::carSelected, 0);
  auto model = CarModel::Of(InstantiateCars::ModelOf(car));
  const Vec3 middle(0, 0.5f, (model->body.noseZ + model->body.tailZ) * 0.5f);
  auto& main = Object::Create("MainBoundingBox", &object());
  main.localPosition = middle - Vec3(0, 0, model->body.noseZ);
  Build();

  auto& ghost = Object::Create("Ghost", &main);
  ghost.localPosition = -middle;
  auto& renderer = ghost.Add<MeshRenderer>();
  renderer.SetMesh(model->parts.front().mesh);
  renderer.materials.assign(renderer.materials.size(), engine::Material::Named("ghost"));
  renderer.castsShadow = false;
}

// Other wheels can be driven as soon as the player wants it.
void CarMechanics::Frame() {
  if (Drive::Of(car) != drive) Build();
}

void CarMechanics::Build() {
  drive = Drive::Of(car);
  auto model = CarModel::Of(InstantiateCars::ModelOf(car));
  Object& main = *object().Find("MainBoundingBox");
  const Vec3 middle = main.localPosition + Vec3(0, 0, model->body.noseZ);
  size_t count = 0;
  auto next = [&](const std::string& name, Object& parent) -> Object& {
    if (count == objects.size()) objects.push_back(&Object::Create(name, &parent));
    return *objects[count++];
  };
  Shape whole;
  std::vector<engine::Mesh*> meshes;
  std::vector<Vec3> middles;
  for (auto& group : BuildMechanics(model->body, CarLogos::Of(car).wheelNumber, drive)) {
    auto& place = next(group.name, main);
    place.localPosition = group.middle - middle;
    Object* assembly = nullptr;
    for (auto& part : group.parts) {
      whole.Append(part.shape);
      auto& object = next(part.name, place);
      if (object.Get<PistonMovement>()) continue;  // It is the same as before.
      auto mesh = part.shape.ToMesh();
      mesh->parts = {{"xray", 0, uint32_t(mesh->indices.size())}};
      meshes.push_back(mesh.get());
      middles.push_back(part.middle);
      object.localPosition = part.middle - group.middle;
      if (auto renderer = object.Get<MeshRenderer>())
        renderer->mesh = mesh;
      else
        object.Add<MeshRenderer>().SetMesh(mesh);
      if (part.name == "Piston")
        MountPiston(object, *assembly);
      else
        assembly = &object;
    }
  }
  BakeLight(meshes, whole, true, 160);
  for (size_t i = 0; i < meshes.size(); ++i)
    for (auto& vertex : meshes[i]->vertices) vertex.position -= middles[i];
}

}  // namespace game
