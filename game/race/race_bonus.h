#pragma once

namespace game {

// How a race was driven.
struct RaceDrive {
  int stage = 1;
  bool byTime = false, falseStart = false, nitroUsed = false;
  bool isProjectCar = false, usedAutomaticAcceleration = false;
  float time = 0, computerTime = 0;                // s
  float progression = 0, computerProgression = 0;  // m
  float reaction = 0;                              // s
  int launchPerformance = 0, perfectShiftCount = 0;

  static RaceDrive Last();  // the one that has just ended
};

// The bonus that a drive earns on top of the event's money. Its unit is 50 times the tier.
struct RaceBonus {
  float time = 0, distance = 0;
  int duo = 0;  // ahead in both
  int playerCar = 0, manual = 0, shift = 0, launch = 0, nitro = 0;

  static RaceBonus Of(const RaceDrive& drive);
  float Sum() const { return time + (distance + float(launch + nitro + shift + playerCar + manual + duo)); }
};

}  // namespace game
