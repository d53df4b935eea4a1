#pragma once
#include "game/presentation/cameras/camera_race.h"
