#include "game/presentation/cameras/camera_target_garage.h"

namespace game {
BEHAVIOUR(CameraTargetGarage)
}  // namespace game
