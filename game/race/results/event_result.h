#pragma once

namespace game {
class Popup;

// What a race means for the event it belongs to.
struct EventResult {
  int money = 0;
  float xp = 0;
  Popup* popup = nullptr;  // follows the results

  // Counts the race in the statistics and moves the event on.
  static EventResult Book(bool won);
  static void CountOutcome(bool won, bool byTime);  // in the statistics
};

}  // namespace game
