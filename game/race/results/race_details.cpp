#include "game/race/results/race_details.h"

namespace game {
BEHAVIOUR(RaceDetails)

void RaceDetails::PlaceRpmDot(int gear, float rpm, float positionZ) {
  rpmDotList.push_back(
      {.typeOfDot = Dot::withGear, .gear = gear, .rpmValue = rpm, .positionZValue = positionZ});
}

void RaceDetails::PlaceDot(int gear, float speed, float torque, float hp, float positionZ) {
  PlaceEmptyDot(speed, torque, hp, positionZ);
  dotList.back().typeOfDot = Dot::withGear;
  dotList.back().gear = gear;
}

void RaceDetails::PlaceEmptyRpmDot(float rpm, float positionZ) {
  rpmDotList.push_back({.rpmValue = rpm, .positionZValue = positionZ});
}

void RaceDetails::PlaceEmptyDot(float speed, float torque, float hp, float positionZ) {
  dotList.push_back({.speedValue = speed, .torqueValue = torque, .hpValue = hp, .positionZValue = positionZ});
}

void RaceDetails::ClearAllList() {
  rpmDotList.clear();
  dotList.clear();
}

}  // namespace game
