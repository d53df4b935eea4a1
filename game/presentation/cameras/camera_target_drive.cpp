#include "game/presentation/cameras/camera_target_drive.h"

namespace game {
BEHAVIOUR(CameraTargetDrive)
}  // namespace game
