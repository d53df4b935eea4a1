#pragma once
#include "engine/core/behaviour.h"

namespace game {

// The camera that circles a car.
class CameraRotate : public engine::Behaviour {
 public:
  inline static engine::Ref<CameraRotate> inst;
  inline static float shiftZoom = 1;  // how far it moves with the driving
  float shiftZoomDif = 0;
};

}  // namespace game
