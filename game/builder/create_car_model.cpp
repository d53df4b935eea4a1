#include "game/builder/create_car_model.h"

#include <algorithm>

#include "engine/core/clock.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/renderables.h"
#include "game/builder/create_car.h"
#include "game/garage/mechanical_model.h"
#include "game/presentation/cameras/camera_target_create_car.h"
#include "game/presentation/game_sounds.h"
#include "game/race/instantiate_cars.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(CreateCarModel)
BEHAVIOUR(CreateCarButton3D)

using engine::Color, engine::MeshRenderer, engine::Object;

namespace {
constexpr struct {
  const char* name;
  CreateCar::Section section;
} kGroups[] = {{"EngineModelBoundingBox", CreateCar::kEngine},
               {"TransmissionModel", CreateCar::kTransmission},
               {"TireModel", CreateCar::kWheels},
               {"NitroModelBoundingBox", CreateCar::kNitro}};
constexpr const char* kFrames[] = {"EngineBlock", "TransmissionBlock", "Mags"};
constexpr Color kDark(0.34f, 0.35f, 0.38f), kBright(0.62f, 0.64f, 0.68f), kNoGlow(0, 0, 0);
}  // namespace

void CreateCarModel::Created() {
  inst = this;
  auto frame = MechanicalModel::Look(kDark, kNoGlow), assembly = MechanicalModel::Look(kBright, kNoGlow);
  for (auto* group : engine::FindNear(object(), "MainBoundingBox")->Children()) {
    if (group->name == "Ghost") {
      ghost = group;
      continue;
    }
    auto known = std::ranges::find_if(kGroups, [&](auto& each) { return group->name == each.name; });
    groups.push_back({group, known == std::end(kGroups) ? CreateCar::kSections : known->section});
    for (auto& renderer : group->GetAllInChildren<MeshRenderer>()) {
      bool isFrame = std::ranges::count(kFrames, renderer->object().name) > 0;
      mechanicalMesh.push_back({renderer, {renderer->materials.size(), isFrame ? frame : assembly}});
    }
  }
  Dress();
}

engine::Sequence CreateCarModel::WaitForCar() {
  co_await engine::Until(MechanicalModel::IsCarReady);
  for (auto& renderer : InstantiateCars::inst->playerCar->GetAllInChildren<MeshRenderer>())
    if (renderer->enabled) bodyMesh.push_back({renderer, renderer->materials});
  Show();
}

void CreateCarModel::Show() {
  bool isBody = CreateCar::open[CreateCar::kChassis];
  for (auto& mesh : bodyMesh)
    if (mesh.renderer) mesh.renderer->enabled = isBody;
  ghost->SetActive(!isBody);
  if (!CameraTargetCreateCar::inst) return;
  // It measures the part at its full size.
  for (auto& group : groups)
    for (auto* part : group.object->Children()) part->localScale = engine::Vec3(1);
  CameraTargetCreateCar::inst->CamTarget();
  Frame();
}

void CreateCarModel::XRay() {
  GameSounds::MenuButton();
  look = (look + 1) % kLooks;
  Dress();
}

void CreateCarModel::Dress() {
  auto material =
      look == kClear ? engine::Material::Named("ghost")->Copy() : MechanicalModel::Look(kDark, kNoGlow);
  if (look == kClear) material->depthWrite = false;
  for (auto* meshes : {&mechanicalMesh, &bodyMesh})
    for (auto& mesh : *meshes) {
      if (!mesh.renderer) continue;
      mesh.renderer->materials = mesh.own;
      if (look != kOwn) std::ranges::fill(mesh.renderer->materials, material);
    }
}

void CreateCarModel::Frame() {
  auto& open = CreateCar::open;
  bool isWhole = !CreateCar::showTabMenu || open[CreateCar::kDyno];
  for (auto& group : groups) {
    bool isBelowBody = open[CreateCar::kChassis] && group.section == CreateCar::kWheels;
    bool isWanted = isWhole || isBelowBody || (group.section != CreateCar::kSections && open[group.section]);
    float step = engine::Clock::deltaTime;
    group.time = engine::Clamp01(group.time + (isWanted ? step : -step));
    for (auto* part : group.object->Children())
      part->localScale = engine::Vec3(GMS::scaleCurve.Evaluate(group.time));
  }
}

// ---------------------------------------------------------------- buttons

void CreateCarButton3D::Frame() {
  auto camera = engine::Camera::Main();
  if (!camera) return;
  auto& buttons = object().Children();
  for (size_t i = 0; i < buttons.size(); ++i) {
    auto part = Object::FindByName(parts->at(i));
    bool isShown = part && !GMS::cameraCheck && !CreateCar::showTabMenu;
    GMS::SetActiveSafe(*buttons[i], isShown);
    if (!isShown) continue;
    auto place = camera->WorldToScreen(part->Position());
    buttons[i]->rectangle->anchoredPosition = engine::Vec2(place);
  }
}

}  // namespace game
