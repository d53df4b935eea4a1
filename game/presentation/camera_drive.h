#pragma once

namespace game {
struct CameraDrive {
  inline static int lastCameraView = 2;
};
}  // namespace game
