#include "game/garage/mechanical_model.h"

#include <algorithm>

#include "engine/graphics/renderables.h"
#include "game/car/car_controle_script.h"
#include "game/garage/garage_exploded_parts_script.h"
#include "game/garage/garage_stage.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/presentation/effects/material_property_cache.h"
#include "game/race/instantiate_cars.h"
#include "game/race/instantiate_spoiler.h"
#include "game/records/car_logos.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(MechanicalModel)

using engine::Color, engine::MeshRenderer;

namespace {
// Each row has the part's block, then one assembly per stage. The chassis is the car itself.
const char* const kAssemblies[CarPart::kCount][8] = {
    {"EngineBlock", "CrankAssembly", "CamAssembly", "PropellerAssembly", "AirAssembly", "EFIAssembly",
     "WaterAndOilPumpAssembly", "EngineBearings"},
    {"TransmissionBlock", "ClutchDisk", "ClutchDiaphragm", "TransmissionAssembly", "DriveShaftAssembly",
     "PlanetaryAssembly", "AxlesAssembly", "TransmissionBearings"},
    {"", "Interior", "Standard", "Textured", "", "", "", ""},
    {"Mags", "TireTPMS", "TireTempSensor", "TireSideWall", "TireCorners", "TireBand"},
    {"", "NitroBottleL", "NitroBottleR", "NitroPlumbing", "NitroInjectorAssembly", "NitroModule",
     "NitroValvesAssembly", "NitroInsulator"}};
constexpr int kChrome = 3;  // The chrome belongs to this chassis stage.
constexpr float kRim = 3;   // Only the rim glows at this power.
constexpr Color kGrey(0.34f, 0.35f, 0.38f), kDark(0, 0, 0);
const char* const kLayerNames[] = {"Main", "Hood", "Side", "Complete"};  // of the body, stages 4..7

Color Dim(Color color) { return color * Color(0.5f, 0.5f, 0.5f); }
Color StageColor(int stage) { return ColorsAndSprites::stageColors[std::clamp(stage, 0, 7)]; }
}  // namespace

int MechanicalModel::MaterialNumber(int upgradeNumber, int currentStage, int installedStage, int topStage,
                                    bool isActive) {
  int n = upgradeNumber, browsed = isActive ? currentStage : installedStage;
  if (n > GMS::maxCarStage) return 0;
  if (n <= browsed) return n <= installedStage ? n : kPreview;
  if (n <= installedStage) return kRemoval;
  return n <= topStage ? kBought : 0;
}

int MechanicalModel::MaterialOf(int part, int stage) {
  return MaterialNumber(stage, GarageStage::inst->currentUpgrade[part], GarageStage::upgradeInstalled[part],
                        GarageStage::topUpgrade[part], GarageStage::open[part]);
}

// ---------------------------------------------------------------- start

void MechanicalModel::Created() {
  inst = this;
  for (int part = 0; part < CarPart::kCount; ++part)
    for (int stage = 0; part != CarPart::kChassis && stage <= kStages; ++stage)
      if (auto* name = kAssemblies[part][stage]; name && *name)
        if (auto object = engine::FindNear(this->object(), name))
          assemblies[part][stage] = object->Get<MeshRenderer>();
  for (auto& renderer : object().GetAllInChildren<MeshRenderer>())
    if (renderer->object().name != "Ghost")
      mechanicalMesh.push_back(renderer);
    else
      ghost = renderer;

  for (int i = 0; i < kMaterials; ++i)
    modelMat[i] = i >= 1 && i <= kStages ? Look(StageColor(i), Dim(StageColor(i))) : Look(kGrey, kDark);
  modelMat[kBought] = Look({0.62f, 0.64f, 0.68f}, kDark);
  modelMat[kRemoval] = Look({0.4f, 0.14f, 0.13f}, {0.75f, 0.2f, 0.17f});
  seeThrough = engine::Material::Named("seethrough");
}

void MechanicalModel::Started() { Run(WaitForCar()); }

std::shared_ptr<engine::Material> MechanicalModel::Look(Color color, Color glow) {
  auto made = engine::Material::Named("xray")->Copy();
  made->colors[MaterialPropertyCache::color] = color;
  made->colors[MaterialPropertyCache::glowColor] = glow;
  made->floats[MaterialPropertyCache::rimPower] = kRim;
  return made;
}

bool MechanicalModel::IsCarReady() {
  auto& car = CarControleScript::carScript;
  bool hasSpoiler = CarLogos::Of(std::max(GMS::carSelected, 0)).spoilerNumber > 0;
  return car && (hasSpoiler ? bool(InstantiateSpoiler::playerSpoiler) : car->touchedGround);
}

engine::Sequence MechanicalModel::WaitForCar() {
  co_await engine::Until(IsCarReady);
  auto& car = *InstantiateCars::inst->playerCar;
  auto part = [&](const std::string& name) {
    auto found = car.Find("CarBodyWithWheels/CarBody" + name);
    return found ? found->Get<MeshRenderer>() : nullptr;
  };
  auto& stages = assemblies[CarPart::kChassis];
  for (int stage = 1; stage <= kStages; ++stage) {
    std::string name = kAssemblies[CarPart::kChassis][stage];
    stages[stage] = part(name.empty() ? "" : "/" + name);
  }
  stages[0] = part("/Chrome");
  carMesh = car.GetAllInChildren<MeshRenderer>();
  body = modelMat[kBody];
  body->vectors["_Body2"] = stages[kStages]->materials[0]->vectors["_Body2"];
  isReady = true;
  ShowHideMechanicalModel();
}

// ---------------------------------------------------------------- looks

void MechanicalModel::Dress(const Renderer& renderer, const std::shared_ptr<engine::Material>& material) {
  if (renderer) std::ranges::fill(renderer->materials, material);
}

void MechanicalModel::XRay() {
  if (GarageStage::xray == 2) return ModelDisplay();
  for (auto* meshes : {&mechanicalMesh, &carMesh})
    for (auto& renderer : *meshes) Dress(renderer, GarageStage::xray == 1 ? seeThrough : modelMat[0]);
}

void MechanicalModel::ShowHideMechanicalModel() {
  GarageStage::xray = 0;  // The stages are shown again, and the next press changes the look.
  if (!isReady) return;
  using Exploded = GarageExplodedPartsScript;
  object().Get<Exploded>()->Show(GarageStage::showAll ? Exploded::kAll : GarageStage::ShownPart());
  ShowHideChassis();
  ModelDisplay();
}

void MechanicalModel::ShowHideChassis() {
  bool isChassis = GarageStage::open[CarPart::kChassis];
  for (auto& renderer : carMesh)
    if (renderer) renderer->enabled = isChassis;
  ghost->enabled = !isChassis;
}

void MechanicalModel::ModelDisplay() {
  for (auto& renderer : mechanicalMesh) Dress(renderer, modelMat[0]);
  for (int part = 0; part < CarPart::kCount; ++part) {
    if (GarageStage::open[part]) {
      Color next = StageColor(GarageStage::inst->currentUpgrade[part]);
      modelMat[kPreview]->colors[MaterialPropertyCache::color] = next;
      modelMat[kPreview]->colors[MaterialPropertyCache::glowColor] = Dim(next);
    }
    if (part == CarPart::kChassis) continue;
    for (int stage = 1; stage <= kStages; ++stage)
      Dress(assemblies[part][stage], modelMat[MaterialOf(part, stage)]);
  }
  // The tread also represents tyre stages 6 and 7.
  int tires = GarageStage::inst->currentUpgrade[CarPart::kTires];
  Dress(assemblies[CarPart::kTires][5],
        modelMat[MaterialOf(CarPart::kTires, std::clamp(tires, 5, std::max(GMS::maxCarStage, 5)))]);
  if (GarageStage::open[CarPart::kChassis]) DressChassis();
}

void MechanicalModel::DressChassis() {
  for (auto& renderer : carMesh) Dress(renderer, modelMat[0]);
  auto& stages = assemblies[CarPart::kChassis];
  for (int stage = 1; stage <= kStages; ++stage) chassisStage[stage] = MaterialOf(CarPart::kChassis, stage);
  for (int stage = 1; stage <= 3; ++stage) Dress(stages[stage], modelMat[chassisStage[stage]]);
  Dress(stages[0], modelMat[chassisStage[kChrome]]);
  if (chassisStage[4]) Dress(stages[4], body);
  if (auto lip = stages[4]->object().Find("Lip")) Dress(lip->Get<MeshRenderer>(), stages[4]->materials[0]);
  if (auto& spoiler = InstantiateSpoiler::playerSpoiler; spoiler)
    for (auto& renderer : spoiler->GetAllInChildren<MeshRenderer>()) Dress(renderer, stages[4]->materials[0]);
  for (int layer = 0; layer < kLayers; ++layer) {
    int material = chassisStage[4 + layer];
    if (layer) body->floats["_" + std::string(kLayerNames[layer]) + "Toggle"] = material != 0;
    layerColor[layer] = material == 4 + layer ? StageColor(material) : kGrey;
  }
  body->colors[MaterialPropertyCache::glowColor] =
      modelMat[chassisStage[4]]->colors[MaterialPropertyCache::glowColor];
  if (chassisStage[4] == kBought) layerColor[0] = modelMat[kBought]->colors[MaterialPropertyCache::color];
  ColorChassis();
}

// ---------------------------------------------------------------- what is about to change

void MechanicalModel::Frame() {
  SelectedMaterialGlow();
  if (isReady && GarageStage::open[CarPart::kChassis]) ColorChassis();
}

void MechanicalModel::SelectedMaterialGlow() {
  float speed = GarageStage::inst ? GarageStage::inst->glowSpeed : 0;
  if (glowPower < 0) glowUp = true;
  if (glowPower > kRim) glowUp = false;
  glowPower += glowUp ? speed : -speed;
  for (int i : {kPreview, kRemoval}) modelMat[i]->floats[MaterialPropertyCache::rimPower] = glowPower;
}

// When it is about to change, the body itself pulses at its rim, and its other layers fade to and fro between
// their old and their new colour.
void MechanicalModel::ColorChassis() {
  Color next = StageColor(GarageStage::inst->currentUpgrade[CarPart::kChassis]);
  float speed = engine::Clamp01(GarageStage::inst->glowSpeed);
  for (int layer = 0; layer < kLayers; ++layer) {
    int material = chassisStage[4 + layer];
    bool isChanging = material == kPreview || material == kRemoval;
    Color rest = material == kPreview ? next : kGrey;
    if (layer == 0) {
      body->floats[MaterialPropertyCache::rimPower] = isChanging ? glowPower : kRim;
      if (isChanging) layerColor[layer] = rest;
    } else if (isChanging) {
      Color target = glowUp ? rest : modelMat[material]->colors[MaterialPropertyCache::glowColor];
      layerColor[layer] = engine::Lerp(layerColor[layer], target, speed);
    }
    body->colors["_" + std::string(kLayerNames[layer]) + "Color"] = layerColor[layer];
  }
}

void MechanicalModel::ParticleTarget() {
  int part = GarageStage::ShownPart();
  if (part == CarPart::kCount) return;
  int stage = GarageStage::inst->currentUpgrade[part];
  if (part == CarPart::kTires) stage = std::min(stage, 5);
  if (stage < 1 || stage > kStages) return;
  if (auto& assembly = assemblies[part][stage]; assembly && GarageStage::inst->particlesTarget)
    GarageStage::inst->particlesTarget->SetPosition(assembly->object().Position());
}

}  // namespace game
