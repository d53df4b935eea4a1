#pragma once
#include "engine/core/behaviour.h"

namespace game {

// Aims the orbit camera of the hub at the car on show, after the shots in which the car drives in.
class CameraTarget : public engine::Behaviour {
 public:
  inline static engine::Ref<CameraTarget> inst;
  inline static constexpr float camSpeed = 3.6f;  // share of its way that a target moves in a second

  void CamTargetPosition() {}  // another car is on show
  void CameraTargetCar() {}    // back to the view of the whole car

  void Created() override { inst = this; }
};

}  // namespace game
