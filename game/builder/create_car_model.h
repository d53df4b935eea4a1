#pragma once
#include <vector>

#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"

namespace engine {
class MeshRenderer;
}

namespace game {

// The builder's view of the car shows all its mechanical parts, or only the part whose page is open. The
// chassis is the car's body. Attach it to the mechanical model.
class CreateCarModel : public engine::Behaviour {
 public:
  inline static engine::Ref<CreateCarModel> inst;
  void Show();  // Call it when another page is opened.
  void XRay();  // Switches to the next look.

  void Created() override;
  void Started() override { Run(WaitForCar()); }

 private:
  using Meshes = std::vector<engine::Ref<engine::MeshRenderer>>;
  enum { kPlain, kClear, kOwn, kLooks };

  Meshes mechanicalMesh, bodyMesh;
  engine::Ref<engine::Object> ghost;
  int xray = kPlain;  // The look that the button chose last.

  engine::Sequence WaitForCar();
  void ModelDisplay() { Dress(kOwn); }
  void Dress(int look);
};

// The buttons on the parts of the car that open their pages. Each has the name of its part's object in
// `parts`.
class CreateCarButton3D : public engine::Behaviour {
 public:
  engine::Setting<std::vector<std::string>> parts{this, "parts"};
  int Order() const override { return 100001; }  // The camera moves before them.
  void LateFrame() override;

 private:
  static void KeepApart(const std::vector<engine::Vec2*>& places);
};

}  // namespace game
