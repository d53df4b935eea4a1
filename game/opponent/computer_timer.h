#pragma once
#include "engine/core/behaviour.h"

namespace game {

// Times the opponent's race.
class ComputerTimer : public engine::Behaviour {
 public:
  inline static engine::Ref<ComputerTimer> inst;
  inline static float playTime = 0;     // s
  inline static float speedFinish = 0;  // km/h, at the line
};

class ComputerTimerReaction : public engine::Behaviour {
 public:
  inline static engine::Ref<ComputerTimerReaction> inst;
  inline static float playTime1 = 0;
  void StartTimer() {}

  void Created() override { inst = this; }
};

}  // namespace game
