#pragma once

namespace game {
struct TimeAttackMilePanel {
  inline static float timeToBeat = 20;  // s
};
}  // namespace game
