#pragma once
#include <memory>
#include <vector>

#include "engine/core/behaviour.h"
#include "engine/graphics/renderables.h"

namespace game {
// One part of the title's car. Once enabled it flies to its place, glows there and takes its finish.
class ExplodedPartsScript : public engine::Behaviour {
 public:
  engine::Vec3 home{0};
  std::vector<engine::Ref<engine::MeshRenderer>> finished, forming;
  std::shared_ptr<engine::Material> explodedMat;  // The material of the forming renderers.

  void ApplyExplodeOffset(float offset);  // Moves it by that share of the remaining way per second.
  bool IsFinished() const { return time >= 1; }

  void Frame() override;

 private:
  void Arrive();
  bool hasArrived = false;
  float time = 0;  // Seconds since it arrived.
};
}  // namespace game
