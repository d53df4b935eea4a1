#pragma once
#include <array>
#include <memory>
#include <vector>

#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"

namespace engine {
class MeshRenderer;
}

namespace game {

// What the builder shows of the car: all that is under its skin, or only the part whose page is open. The
// chassis is the car itself. Stands on the object with the mechanics.
class CreateCarModel : public engine::Behaviour {
 public:
  inline static engine::Ref<CreateCarModel> inst;
  void Show();  // after another page was opened
  void XRay();  // the next look: plain, clear, each part in its own

  void Created() override;
  void Started() override { Run(WaitForCar()); }
  void Frame() override;

 private:
  using Material = std::shared_ptr<engine::Material>;
  struct Mesh {
    engine::Ref<engine::MeshRenderer> renderer;
    std::vector<Material> own;
  };
  struct Group {
    engine::Ref<engine::Object> object;
    int section;
    float time = 1;  // of its growth
  };
  enum { kPlain, kClear, kOwn, kLooks };

  std::vector<Group> groups;
  std::vector<Mesh> mechanicalMesh, bodyMesh;
  engine::Ref<engine::Object> ghost;
  int look = kOwn;

  engine::Sequence WaitForCar();
  void Dress();
};

// The buttons on the parts of the car that open their pages. Each has the name of its part's object in
// `parts`.
class CreateCarButton3D : public engine::Behaviour {
 public:
  engine::Setting<std::vector<std::string>> parts{this, "parts"};
  void Frame() override;
};

}  // namespace game
