#include "game/models/car_on_show.h"

#include "engine/graphics/camera.h"
#include "engine/scene/templates.h"
#include "game/models/car_model.h"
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

  Design design = DesignOf(PlanOf(car));
  auto& paint = made->Find("CarBodyWithWheels/CarBody")->Get<MeshRenderer>()->OwnMaterial();
  bool own = color.value.r < 0;
  Color main = own ? design.paint : *color;
  paint.colors["_MainColor"] = main;
  paint.colors["_SecondaryColor"] = secondColor.value.r >= 0 ? *secondColor
                                    : own                    ? design.secondPaint
                                                             : Lerp(main, {}, -0.35f);
  paint.floats["_FresnelPower"] = 0.7f;
  paint.floats["_Metallic"] = metallic < 0 ? design.metallic : *metallic;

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
    material.colors = paint.colors;
    material.floats = paint.floats;
  }
}
}  // namespace game
