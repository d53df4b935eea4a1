#pragma once

namespace game {
struct SpeedAttackPanel {
  inline static float distanceForSpeed = 1000;  // m
};
}  // namespace game
