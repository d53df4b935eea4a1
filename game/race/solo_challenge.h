#pragma once
#include <string>

namespace game {
class EventChoice;

// One of the four solo challenges against a target time or speed. Its menu flag selects it.
struct SoloChallenge {
  enum Measure { kTime, kTo100, kSpeed };
  EventChoice& menu;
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
