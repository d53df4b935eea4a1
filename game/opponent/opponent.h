#pragma once

namespace game {
// Who races against the player. The row of each event names one of the functions.
struct Opponent {
  int difficulty, stage;   // How well he drives, 1..3, and how far his car is upgraded.
  int model, car = model;  // They differ for the project car, 0, which has the model of its chassis.

  // Has the cars ready that may come up when an event of that tier is chosen.
  static void Expect(int tier);

  static Opponent Last();      // The one before him stays.
  static Opponent Stranger();  // He has any car of the tier. The stake has chosen how he drives.
  static Opponent OfTournament();
  static Opponent OfLadder();
  static Opponent NextOfTier();   // The best drivers of the tier come one after another.
  static Opponent Twin();         // He drives the same car as the player.
  static Opponent InWantedCar();  // of the car attack
  static Opponent Ghost();        // of the player himself
};
}  // namespace game
