#pragma once
#include "engine/core/behaviour.h"

namespace game {
using engine::Wired, engine::WiredList;
}  // namespace game
