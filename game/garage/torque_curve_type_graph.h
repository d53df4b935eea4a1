#pragma once
#include "engine/core/behaviour.h"

namespace game {

// The torque of the car on show over its engine speed, beside the one that it is compared with.
class TorqueCurveTypeGraph : public engine::Behaviour {
 public:
  inline static engine::Ref<TorqueCurveTypeGraph> inst;
  void RefreshTraduction();  // after a change of language or units
};

}  // namespace game
