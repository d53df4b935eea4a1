#pragma once
#include <array>
#include <memory>

#include "engine/core/behaviour.h"
#include "engine/core/math.h"
#include "game/car/part.h"

namespace engine {
class Material;
class MeshRenderer;
}  // namespace engine

namespace game {

// The garage's x-ray view: what is under the skin of the car, in the colours of the stages. The chassis is
// the body of the car itself.
class MechanicalModel : public engine::Behaviour {
 public:
  inline static engine::Ref<MechanicalModel> inst;
  // Material 0 is plain and 1..7 are the installed stages; these follow.
  enum { kBought = 8, kBody, kPreview, kRemoval, kMaterials };

  void ShowHideMechanicalModel();  // Call it after every change of part or stage.
  void XRay();                     // Applies the look GarageStage::xray.
  void ParticleTarget();           // Moves the particle target to the browsed stage's assembly.

  // Returns the material of a stage's assembly, given the part's stages and whether its page is open.
  static int MaterialNumber(int upgradeNumber, int currentStage, int installedStage, int topStage,
                            bool isActive);

  // The builder's x-ray view uses these too.
  static bool IsCarReady();  // The player's car is fully assembled.
  static std::shared_ptr<engine::Material> Look(engine::Color color, engine::Color glow);

  void Created() override;
  void Started() override;
  void Frame() override;
  void Disabled() override { inst = nullptr; }

 private:
  static constexpr int kStages = 7, kLayers = 4;  // The body's layers are the last four chassis stages.
  using Renderer = engine::Ref<engine::MeshRenderer>;
  using Material = std::shared_ptr<engine::Material>;

  std::array<Material, kMaterials> modelMat;
  Material seeThrough, body;
  std::array<std::array<Renderer, kStages + 1>, CarPart::kCount> assemblies;  // by stage
  std::vector<Renderer> mechanicalMesh, carMesh;
  Renderer ghost;                               // The see-through shell around the parts.
  std::array<int, kStages + 1> chassisStage{};  // The material number of each stage.
  std::array<engine::Color, kLayers> layerColor{};
  float glowPower = 0;
  bool glowUp = false, isReady = false;

  engine::Sequence WaitForCar();
  static void Dress(const Renderer& renderer, const Material& material);
  static int MaterialOf(int part, int stage);
  void ShowHideChassis();
  void ModelDisplay();
  void DressChassis();
  void SelectedMaterialGlow();
  void ColorChassis();
};

}  // namespace game
