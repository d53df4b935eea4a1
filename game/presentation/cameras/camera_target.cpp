#include "game/presentation/cameras/camera_target.h"

namespace game {
BEHAVIOUR(CameraTarget)
}  // namespace game
