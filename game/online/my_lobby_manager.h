#pragma once
#include "engine/core/behaviour.h"

namespace game {
class MyLobbyManager : public engine::Behaviour {
 public:
  inline static engine::Ref<MyLobbyManager> inst;
  void GoBackButton() {}
};
}  // namespace game
