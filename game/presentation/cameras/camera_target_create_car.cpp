#include "game/presentation/cameras/camera_target_create_car.h"

namespace game {
BEHAVIOUR(CameraTargetCreateCar)
}  // namespace game
