#pragma once
#include "engine/core/behaviour.h"

namespace game {

// The camera that circles a car.
class CameraRotate : public engine::Behaviour {
 public:
  inline static engine::Ref<CameraRotate> inst;
  inline static float shiftZoom = 1;  // how far it moves with the driving
  // The view of a race as last left; the second for a car in lane 0.
  inline static float lastXDeg = -120, lastYDeg = 7, lastTimeDistance = 6;
  inline static float lastXDegLeft = -240, lastYDegLeft = 7, lastTimeDistanceLeft = 6;
  float shiftZoomDif = 0;
  bool hasReachedPosition = true;
};

}  // namespace game
