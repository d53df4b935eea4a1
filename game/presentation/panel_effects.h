#pragma once
#include "engine/core/behaviour.h"

namespace game {
// One short pulse whenever it is switched on: something has changed.
class OverScaleUIEffect : public engine::Behaviour {
 public:
  void Frame() override;
  void Disabled() override;

 private:
  float time = 0;
};
}  // namespace game
