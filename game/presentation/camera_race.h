#pragma once

namespace game {

struct CameraRace {
  inline static bool isAnimationFinish = false;  // of the camera before the start
};

}  // namespace game
