#pragma once
#include "platform/service.h"

namespace platform {
// Reminders outside the game.
class Notifications : public StartedService<Notifications> {};
}  // namespace platform
