#pragma once
#include "engine/core/behaviour.h"

namespace game {

// The time of a car, written beside its wheel while the results show it.
class CanvasWorldTime : public engine::Behaviour {
 public:
  inline static engine::Ref<CanvasWorldTime> inst;
  static void ResetTextAndAnimation() {}
  void StartEffect() {}
};

}  // namespace game
