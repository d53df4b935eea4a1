#pragma once
#include "engine/core/behaviour.h"

namespace game {
// The store.
class InApp : public engine::Behaviour {
 public:
  inline static engine::Ref<InApp> inst;
  void LootTabButton() {}
};
}  // namespace game
