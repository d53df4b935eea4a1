#pragma once

namespace game {
struct SpeedAttackPanel {
  inline static float distanceForSpeed = 1000;  // m
  inline static float speedToBeat = 200;        // km/h
};
}  // namespace game
