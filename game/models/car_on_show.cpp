#include "game/models/car_on_show.h"

#include "engine/graphics/renderables.h"
#include "engine/scene/templates.h"
#include "engine/ui/widgets.h"
#include "game/models/car_model.h"
#include "game/models/wheel.h"
#include "game/race/instantiate_spoiler.h"
#include "game/race/instantiate_wheels.h"
#include "game/records/car_logos.h"

namespace game {
BEHAVIOUR(CarOnShow)

using engine::Color;
using engine::MeshRenderer;
using engine::Templates;

void CarOnShow::Created() {
  auto made = Templates::Create("Cars/Car_" + std::to_string(car), &object());
  if (!made) return;
  const Body& body = CarModel::Of(car)->body;
  made->localPosition.z = (body.noseZ - body.tailZ) * 0.5f;  // This centres the car on the object.

  CarLook look = CarLogos::Of(car);
  PaintJob job = look.Body(), wing = look.Spoiler();
  if (!livery) {
    job = PaintJob::Stock(car);
    if (color.value.r >= 0) job.main = *color, job.second = *color * Color(0.35f, 0.35f, 0.35f);
    if (secondColor.value.r >= 0) job.second = *secondColor;
    if (metallic >= 0) job.metallic = metallic;
    job.pattern = paint;
    wing = job;
    const int kDecals[] = {complete, hood, side};
    for (int i = 0; i < PaintJob::kLayers; ++i)
      job.decals[i].number = kDecals[i], job.decals[i].color = *decalColor;
    look.wheelNumber = wheels, look.wheelColor = *rim;
    look.canUseWheelsMetallicPaint = true, look.wheelMetallicValue = 1, look.wheelSmoothnessValue = 0.8f;
    look.spoilerNumber = spoiler;
    static_cast<SpoilerPosition&>(look) = {};
  }
  job.Put(made->Find("CarBodyWithWheels/CarBody")->Get<MeshRenderer>()->OwnMaterial());

  made->Find("CarBodyWithWheels/CarBody/LicensePlate")->Get<engine::Text>()->text = plate;
  made->Find("CarBodyWithWheels/CarBody/Driver")->SetActive(false);

  int corner = 0;
  for (auto* place : made->Find("CarBodyWithWheels/WheelColliders")->Children()) {
    auto wheel = Templates::Create("WheelsHighRes/Wheel" + std::to_string(look.wheelNumber), place);
    if (!wheel) return;
    auto& axle = body.axles[corner / 2];
    float size = axle.radius / Wheel::kRadius;
    wheel->localScale = {axle.tyre / Wheel::kWidth, size, size};
    if (corner++ % 2) wheel->SetLocalEuler({0, 0, 180});
  }
  InstantiateWheels::WheelsColor(*made, look.wheelColor, look.caliperColor,
                                 look.canUseWheelsMetallicPaint ? look.wheelMetallicValue : 0,
                                 look.wheelSmoothnessValue);
  if (auto mounted = InstantiateSpoiler::Mount(*made, look.spoilerNumber)) {
    InstantiateSpoiler::Fit(*made, *mounted, PlanOf(car).width, look);
    wing.Put(mounted->Get<MeshRenderer>()->OwnMaterial());
  }
}
}  // namespace game
