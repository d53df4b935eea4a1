#pragma once
#include "engine/core/behaviour.h"

namespace game {

// A challenge against a time or a speed, alone on the strip.
class RaceSolo : public engine::Behaviour {
 public:
  inline static engine::Ref<RaceSolo> inst;
  inline static bool challengeFinish = false;     // the run is over
  inline static bool challengeCompleted = false;  // the target was beaten
  float distance = 0;                             // m
  float timeToBeat = 0;                           // s
  engine::Ref<engine::Object> runner;             // the ghost that keeps that time

  int Order() const override { return 30; }
  void Created() override;
  void Started() override;
  void Frame() override;

 private:
  engine::Sequence Finish();
};

}  // namespace game
