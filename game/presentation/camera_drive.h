#pragma once
#include "game/presentation/cameras/camera_drive.h"
