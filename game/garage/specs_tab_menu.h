#pragma once
#include "engine/core/behaviour.h"

namespace game {

// The button that opens and closes the specifications of the car.
class SpecsTabMenu : public engine::Behaviour {
 public:
  inline static engine::Ref<SpecsTabMenu> inst;
  void MainSpecs();
  void MainSpecsWithoutSound();  // Always opens them.

  void Created() override { inst = this; }
  void Started() override;
};

}  // namespace game
