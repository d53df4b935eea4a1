#include "game/race/instantiate_wheels.h"

#include "engine/graphics/renderables.h"
#include "engine/scene/templates.h"
#include "game/online/race/wheel_multiplayer_script.h"
#include "game/presentation/effects/material_property_cache.h"
#include "game/state/gms.h"

namespace game {
namespace {
std::string ShaderOf(const engine::Material& material) {  // without its variant
  return material.shader.substr(0, material.shader.find(':'));
}

void SetWheelShaders(engine::Object& car, const char* variant) {
  auto wheels = car.Find("CarBodyWithWheels/WheelColliders");
  if (!wheels) return;
  for (auto& part : wheels->GetAllInChildren<engine::MeshRenderer>())
    for (auto& material : part->materials)
      if (auto name = ShaderOf(*material); name == "wheel" || name == "tire")
        material->shader = name + variant;
}
}  // namespace

void InstantiateWheels::Mount(engine::Object& car, int wheels, int driveWheelType) {
  int corner = 0;
  for (auto* place : car.Find("CarBodyWithWheels/WheelColliders")->Children()) {
    while (!place->Children().empty()) place->Children().front()->DestroyNow();
    auto wheel = engine::Templates::Create("WheelsHighRes/Wheel" + std::to_string(wheels), place);
    if (!wheel) return;
    bool isOnline = bool(car.Get<CarControleMultiplayerScript>());
    auto& script = isOnline ? wheel->Add<WheelMultiplayerScript>() : wheel->Add<WheelScript>();
    bool isFront = corner < 2, isDriven = driveWheelType == 2 || (driveWheelType == 1) == isFront;
    script.posOfWheel = WheelScript::wheelPos(corner++);
    script.typeOfWheel = isDriven ? WheelScript::Motor : WheelScript::Steer;
    script.WheelSpec(wheels);
  }
}

void InstantiateWheels::WheelsColor(engine::Object& car, engine::Color rim, engine::Color caliper,
                                    float metallic, float smoothness) {
  auto wheels = car.Find("CarBodyWithWheels/WheelColliders");
  for (auto& part : wheels->GetAllInChildren<engine::MeshRenderer>())
    for (size_t i = 0; i < part->materials.size(); ++i) {
      if (ShaderOf(*part->materials[i]) != "wheel") continue;
      auto& material = part->OwnMaterial(i);
      material.colors[MaterialPropertyCache::mainColor] = rim;
      material.colors[MaterialPropertyCache::secondaryColor] = caliper;
      material.floats[MaterialPropertyCache::metallic] = metallic;
      material.floats[MaterialPropertyCache::glossiness] = smoothness;
    }
  SetWheelShaders(car, GMS::race || GMS::drive ? "" : ":NO_BLEND");
}

void InstantiateWheels::ResetWheelAndTireShader(engine::Object& car) { SetWheelShaders(car, ""); }

}  // namespace game
