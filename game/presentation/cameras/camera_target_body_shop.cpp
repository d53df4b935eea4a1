#include "game/presentation/cameras/camera_target_body_shop.h"

namespace game {
BEHAVIOUR(CameraTargetBodyShop)
}  // namespace game
