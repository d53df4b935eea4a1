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
  static void PassChallenger();  // Gives up the race against him.

  // The row of an event names one of these.
  void Step(bool won);  // Whoever wins meets the next challenger and gets the prize.
  void Race(bool won);
  void Tournament(bool won);
  void Championship(bool won);
  void Daily(bool won);
  void WeekEnd(bool won);
  void NewChallenger(bool won);

 private:
  void Complete();
};

}  // namespace game
