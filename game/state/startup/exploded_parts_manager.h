#pragma once
#include <vector>

#include "engine/core/behaviour.h"
#include "game/state/startup/exploded_parts_script.h"

namespace game {
// Takes the car of its scene apart and sends the parts back one after the other, faster and faster; each
// glows as it arrives and takes its finish.
class ExplodedPartsManager : public engine::Behaviour {
 public:
  inline static engine::Ref<ExplodedPartsManager> inst;
  engine::Wired<engine::Object> wholeCar{this, "wholeCar"};
  engine::Setting<float> speed{this, "speed", 1.f};  // The share of its way that a part covers per second.
  engine::Setting<float> waitTime{this, "waitTime", 1.f};  // Seconds between two parts.
  bool finishExplodeMechanic = false;                      // The last part is on its way.
  bool finishExplode = false;                              // The title may begin.

  void Created() override { inst = this; }
  void Started() override;
  void Frame() override;
  void Destroyed() override { inst = nullptr; }

 private:
  void TakeApart();
  engine::Sequence SendParts();
  std::vector<engine::Ref<ExplodedPartsScript>> parts;
};
}  // namespace game
