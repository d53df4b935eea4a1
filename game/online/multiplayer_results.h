#pragma once
#include "engine/core/behaviour.h"

namespace game {

// What an online race brought.
class MultiplayerResults : public engine::Behaviour {
 public:
  inline static engine::Ref<MultiplayerResults> inst;
  void StartFunction() {}
};

}  // namespace game
