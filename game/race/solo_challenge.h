#pragma once
#include <string>

namespace game {

// A challenge against a figure, alone on the strip. There are four; the one whose menu flag is set is on.
struct SoloChallenge {
  enum Measure { kTime, kTo100, kSpeed };
  bool& menu;
  Measure measure;
  float& target;  // s; km/h
  int &challenger, &total;
  bool& completed;                 // the last target was beaten
  void (*report)(int challenger);  // to the analytics

  std::string Title() const;
  std::string Text(float result) const;  // in the player's units
  static const SoloChallenge& Chosen();
};

}  // namespace game
