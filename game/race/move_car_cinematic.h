#pragma once
#include "engine/core/behaviour.h"

namespace game {

// Rolls a car up to its mark while the camera's intro plays.
class MoveCarCinematic : public engine::Behaviour {
 public:
  void Started() override;
  void Frame() override;

 private:
  engine::Ref<engine::Object> endPosition;
};

// An online car takes its lane first, once both cars are there: the host's is the right one.
class MoveCarCinematicMultiplayer : public MoveCarCinematic {
 public:
  void Started() override {}
  void Frame() override;

 private:
  bool hasLane = false;

  void StartPositionXForMultiplayer();
};

}  // namespace game
