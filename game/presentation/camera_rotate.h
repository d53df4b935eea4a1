#pragma once
#include "game/presentation/cameras/camera_rotate.h"
