#include "game/models/car_on_show.h"

#include "engine/graphics/camera.h"
#include "engine/scene/templates.h"
#include "engine/ui/widgets.h"
#include "game/models/car_model.h"
#include "game/models/wheel.h"

namespace game {
BEHAVIOUR(CarOnShow)

using engine::Color;
using engine::MeshRenderer;
using engine::Templates;
using engine::Texture;

void CarOnShow::Created() {
  auto made = Templates::Create("Cars/Car_" + std::to_string(car), &object());
  if (!made) return;
  const Body& body = CarModel::Of(car)->body;
  made->localPosition.z = (body.noseZ - body.tailZ) * 0.5f;  // its middle stands here

  Design design = DesignOf(PlanOf(car));
  auto& look = made->Find("CarBodyWithWheels/CarBody")->Get<MeshRenderer>()->OwnMaterial();
  bool own = color.value.r < 0;
  Color main = own ? design.paint : *color, dark = main * Color(0.35f, 0.35f, 0.35f);
  look.colors["_MainColor"] = main;
  look.colors["_SecondaryColor"] = secondColor.value.r >= 0 ? *secondColor : own ? design.secondPaint : dark;
  look.floats["_FresnelPower"] = 0.7f;
  look.floats["_Metallic"] = metallic < 0 ? design.metallic : *metallic;
  if (paint > 0) {
    look.floats["_ToggleMainTexture"] = 1;
    look.textures["_MainTexture"] = Texture::Load("Decals/CarPaint/CarPaint" + std::to_string(paint));
    look.colors["_MainColor"] = look.colors["_SecondaryColor"] = {};
  }
  for (auto [layer, number] : {std::pair("Complete", *complete), {"Hood", *hood}, {"Side", *side}}) {
    if (number < 1) continue;
    std::string name = layer;
    look.textures["_" + name + "Decal"] =
        Texture::Load("Decals/" + name + "/" + name + std::to_string(number));
    look.colors["_" + name + "Color"] = *decalColor;
  }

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
