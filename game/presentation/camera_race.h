#pragma once

namespace game {

struct CameraRace {
  inline static bool isAnimationFinish = false;  // of the camera before the start
  inline static int lastCameraView = 2;          // 1 orbit, 2 automatic
};

}  // namespace game
