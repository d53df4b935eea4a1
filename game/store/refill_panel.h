#pragma once
#include "engine/core/behaviour.h"

namespace game {
class RefillPanel : public engine::Behaviour {
 public:
  inline static engine::Ref<RefillPanel> inst;
  void Cost() {}
};
}  // namespace game
