#include "game/builder/create_car_model.h"

#include <algorithm>

#include "engine/graphics/camera.h"
#include "engine/graphics/renderables.h"
#include "game/builder/create_car.h"
#include "game/garage/garage_exploded_parts_script.h"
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
constexpr Color kDark(0.34f, 0.35f, 0.38f), kBright(0.62f, 0.64f, 0.68f), kNoGlow(0, 0, 0);

// Frames are dark, and so are the assemblies of stages that the game doesn't have.
bool IsDarkAssembly(const std::string& name) {
  auto isOneOf = [&](std::initializer_list<const char*> names) {
    return std::ranges::count(names, name) > 0;
  };
  if (isOneOf({"WaterAndOilPumpAssembly", "AxlesAssembly", "NitroValvesAssembly"}))
    return GMS::maxCarStage < 6;
  if (isOneOf({"EngineBearings", "TransmissionBearings", "NitroInsulator"})) return GMS::maxCarStage < 7;
  return isOneOf({"EngineBlock", "TransmissionBlock", "Mags"});
}
}  // namespace

void CreateCarModel::Created() {
  inst = this;
  ghost = engine::FindNear(object(), "Ghost");
  for (auto& renderer : object().GetAllInChildren<MeshRenderer>())
    if (&renderer->object() != ghost.Get()) mechanicalMesh.push_back(renderer);
  ModelDisplay();
}

engine::Sequence CreateCarModel::WaitForCar() {
  co_await engine::Until(MechanicalModel::IsCarReady);
  for (auto& renderer : InstantiateCars::inst->playerCar->GetAllInChildren<MeshRenderer>())
    if (renderer->enabled) bodyMesh.push_back(renderer);
  Show();
}

void CreateCarModel::Show() {
  xray = kPlain;
  using Exploded = GarageExplodedPartsScript;
  // By section, then the overview.
  constexpr int kParts[] = {CarPart::kEngine, CarPart::kEngine, CarPart::kTransmission, CarPart::kChassis,
                            CarPart::kTires,  CarPart::kNitro,  Exploded::kAll};
  bool isBody = CreateCar::open[CreateCar::kChassis];
  for (auto& renderer : bodyMesh)
    if (renderer) renderer->enabled = isBody;
  ghost->SetActive(!isBody);
  ModelDisplay();
  object().Get<Exploded>()->Show(kParts[CreateCar::ShownSection()]);
  if (auto camera = CameraTargetCreateCar::inst) camera->CamTarget();
}

void CreateCarModel::XRay() {
  GameSounds::MenuButton();
  xray = (xray + 1) % kLooks;
  Dress(xray);
}

void CreateCarModel::Dress(int look) {
  auto dark = MechanicalModel::Look(kDark, kNoGlow), bright = MechanicalModel::Look(kBright, kNoGlow);
  auto clear = engine::Material::Named("seethrough");
  for (auto* meshes : {&mechanicalMesh, &bodyMesh})
    for (auto& renderer : *meshes) {
      if (!renderer) continue;
      bool isDark = look == kPlain || IsDarkAssembly(renderer->object().name);
      std::ranges::fill(renderer->materials, look == kClear ? clear : isDark ? dark : bright);
    }
}

// ---------------------------------------------------------------- buttons

void CreateCarButton3D::LateFrame() {
  constexpr int kSections[] = {CreateCar::kEngine, CreateCar::kTransmission, CreateCar::kChassis,
                               CreateCar::kWheels, CreateCar::kNitro};
  auto camera = engine::Camera::Main();
  if (!camera) return;
  std::vector<engine::Vec2*> places;
  auto& buttons = object().Children();
  for (size_t i = 0; i < buttons.size(); ++i) {
    auto part = Object::FindByName(parts->at(i));
    bool isShown = part && !GMS::cameraCheck && (!CreateCar::showTabMenu || CreateCar::open[kSections[i]]);
    GMS::SetActiveSafe(*buttons[i], isShown);
    if (!isShown) continue;
    places.push_back(&buttons[i]->rectangle->anchoredPosition);
    *places.back() = engine::Vec2(camera->WorldToScreen(part->Position()));
  }
  KeepApart(places);
}

// From some sides, and from afar, one part stands in front of another.
void CreateCarButton3D::KeepApart(const std::vector<engine::Vec2*>& places) {
  constexpr float kApart = 50;
  constexpr int kPasses = 12;
  for (int pass = 0; pass < kPasses; ++pass)
    for (size_t i = 0; i < places.size(); ++i)
      for (size_t j = i + 1; j < places.size(); ++j) {
        engine::Vec2 gap = *places[j] - *places[i];
        float length = std::max(glm::length(gap), 1.f);
        if (length >= kApart) continue;
        engine::Vec2 push = gap / length * (kApart - length) * 0.5f;
        *places[i] -= push, *places[j] += push;
      }
}

}  // namespace game
