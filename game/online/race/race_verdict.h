#pragma once

namespace game {

// Why an online race ends.
enum class RaceEnd {
  kTimeOver,  // Whoever has reported no finish by now hasn't finished.
  kChallengerLeft,
  kPlayerLeft,
  kLineLost,  // the player's own
};

// What this device knows of a driver's race.
struct KnownRun {
  bool hasFinished = false, falseStart = false;
  float time = 0;        // s, from his start line to the finish
  float sinceGreen = 0;  // s, from green to the finish
};

// What the race counts for a driver. Either win makes him a winner.
struct RaceVerdict {
  bool byTime = false, byDistance = false;
  bool hasPoints = false;
};

// Each device judges its own player, so both must come to results that fit, however little they know.
RaceVerdict Judge(RaceEnd end, const KnownRun& own, const KnownRun& other);

}  // namespace game
