#include "game/models/car_on_show.h"

#include "engine/graphics/camera.h"
#include "engine/scene/templates.h"
#include "engine/ui/widgets.h"
#include "game/models/car_model.h"
#include "game/models/paint_job.h"
#include "game/models/wheel.h"

namespace game {
BEHAVIOUR(CarOnShow)

using engine::Color;
using engine::MeshRenderer;
using engine::Templates;

void CarOnShow::Created() {
  auto made = Templates::Create("Cars/Car_" + std::to_string(car), &object());
  if (!made) return;
  const Body& body = CarModel::Of(car)->body;
  made->localPosition.z = (body.noseZ - body.tailZ) * 0.5f;  // its middle stands here

  PaintJob job = PaintJob::Stock(car);
  if (color.value.r >= 0) job.main = *color, job.second = *color * Color(0.35f, 0.35f, 0.35f);
  if (secondColor.value.r >= 0) job.second = *secondColor;
  if (metallic >= 0) job.metallic = metallic;
  job.pattern = paint;
  const int kDecals[] = {complete, hood, side};
  for (int i = 0; i < PaintJob::kLayers; ++i)
    job.decals[i].number = kDecals[i], job.decals[i].color = *decalColor;
  auto& look = made->Find("CarBodyWithWheels/CarBody")->Get<MeshRenderer>()->OwnMaterial();
  job.Put(look);

  made->Find("CarBodyWithWheels/CarBody/LicensePlate")->Get<engine::Text>()->text = plate;
  made->Find("CarBodyWithWheels/CarBody/Driver")->SetActive(false);

  int corner = 0;
  for (auto* place : made->Find("CarBodyWithWheels/WheelColliders")->Children()) {
    auto wheel = Templates::Create("WheelsHighRes/Wheel" + std::to_string(wheels), place);
    if (!wheel) return;
    auto& axle = body.axles[corner / 2];
    float size = axle.radius / Wheel::kRadius;
    wheel->localScale = {axle.tyre / Wheel::kWidth, size, size};
    if (corner++ % 2) wheel->SetLocalEuler({0, 0, 180});
    for (auto& renderer : wheel->GetAllInChildren<MeshRenderer>())
      for (size_t i = 0; i < renderer->materials.size(); ++i)
        if (renderer->materials[i]->name == "wheel") renderer->OwnMaterial(i).colors["_MainColor"] = *rim;
  }
  if (spoiler < 1) return;
  auto place = made->Find("CarBodyWithWheels/CarBody/SpoilerPosition");
  if (auto wing = Templates::Create("Spoilers/Spoiler" + std::to_string(spoiler), place.Get())) {
    place->localScale = Vec3(PlanOf(car).width / 1.6f);
    auto& material = wing->Get<MeshRenderer>()->OwnMaterial();
    material.colors = look.colors;
    material.floats = look.floats;
  }
}
}  // namespace game
