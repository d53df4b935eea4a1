#pragma once

namespace game {
struct AccelerationAttackPanel {
  inline static float accelerationTimeToBeat = 20;  // s
};
}  // namespace game
