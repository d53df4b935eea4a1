#pragma once
#include <string>

namespace game {
struct CarUpgrades;

// A run alone on the strip, against a target time or speed.
struct SoloChallenge {
  enum Measure { kTime, kTo100, kSpeed } measure;
  float& target;               // s; km/h
  float CarUpgrades::*record;  // The player's best, which tells how hard it is.

  std::string Title() const;
  std::string Text(float result) const;  // in the player's units
  static bool Is(Measure measure);       // whether the chosen event is one that measures this
};

}  // namespace game
