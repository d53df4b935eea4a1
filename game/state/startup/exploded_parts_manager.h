#pragma once
#include <memory>
#include <vector>

#include "engine/core/behaviour.h"
#include "engine/core/curve.h"

namespace engine {
class Material;
class MeshRenderer;
}  // namespace engine

namespace game {
// Takes the car of its scene apart and sends the parts back one after the other, faster and faster; each
// glows as it arrives and takes its finish.
class ExplodedPartsManager : public engine::Behaviour {
 public:
  inline static engine::Ref<ExplodedPartsManager> inst;
  engine::Wired<engine::Object> wholeCar{this, "wholeCar"};
  engine::Setting<float> speed{this, "speed", 1.f};        // of the parts: that share of the way a second
  engine::Setting<float> waitTime{this, "waitTime", 1.f};  // between two parts
  bool finishExplodeMechanic = false;                      // the last part is on its way
  bool finishExplode = false;                              // and has arrived

  void Created() override { inst = this; }
  void Started() override;
  void Frame() override;
  void Destroyed() override { inst = nullptr; }

 private:
  struct Part {
    engine::Ref<engine::Object> object;
    engine::Vec3 home{0};
    std::vector<engine::Ref<engine::MeshRenderer>> finished, forming;
    std::shared_ptr<engine::Material> glow;
    enum { kWaiting, kMoving, kForming, kDone } state = kWaiting;
    float time = 0;  // since it has arrived
  };
  void TakeApart();
  void Move(Part& part);
  engine::Sequence SendParts();
  std::vector<Part> parts;
  size_t arrived = 0;
};
}  // namespace game
