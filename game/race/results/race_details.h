#pragma once
#include <vector>

#include "engine/core/behaviour.h"

namespace game {

// Telemetry of the race for the graphs of the results. It stays until the next race begins.
class RaceDetails : public engine::Behaviour {
 public:
  struct Dot {
    enum TypeOfDot { empty, withGear } typeOfDot = empty;  // withGear: where the gear was changed up
    int gear = 0;                                          // the one left, by index
    float rpmValue = 0;
    float speedValue = 0, torqueValue = 0, hpValue = 0;  // km/h, lb.ft, hp
    float positionZValue = 0;                            // m from the start line
  };
  inline static std::vector<Dot> rpmDotList, dotList;  // engine speeds; speed, torque and power

  static void PlaceRpmDot(int gear, float rpm, float positionZ);
  static void PlaceDot(int gear, float speed, float torque, float hp, float positionZ);
  static void PlaceEmptyRpmDot(float rpm, float positionZ);
  static void PlaceEmptyDot(float speed, float torque, float hp, float positionZ);
  static void ClearAllList();

  void Started() override { ClearAllList(); }
};

}  // namespace game
