#include "game/presentation/cameras/camera_mask.h"

namespace game {
BEHAVIOUR(CameraMask)
}  // namespace game
