#pragma once

namespace game {

// Telemetry of the race for the graphs of the results; a sample without a gear lies between two shifts.
struct RaceDetails {
  static void PlaceRpmDot(int gear, float rpm, float positionZ) {}
  static void PlaceDot(int gear, float speed, float torque, float hp, float positionZ) {}
  static void PlaceEmptyRpmDot(float rpm, float positionZ) {}
  static void PlaceEmptyDot(float speed, float torque, float hp, float positionZ) {}
};

}  // namespace game
