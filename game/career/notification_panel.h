#pragma once

namespace game {
// Welcomes a player who comes back.
struct NotificationPanel {
  inline static int reward = 0;
};
}  // namespace game
