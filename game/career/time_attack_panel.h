#pragma once

namespace game {
struct TimeAttackPanel {
  inline static float timeToBeat = 20;  // s
};
}  // namespace game
