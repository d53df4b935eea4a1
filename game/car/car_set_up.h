#pragma once
#include <string>

namespace game {
class Drivetrain;
struct UpgradeValues;

// Turns a car number into the specification of a car model.
struct CarSetUp {
  // Sets up the current player car (CarControleScript::carScript) for the screen and event that are active.
  static void SetupCar(const UpgradeValues& upgrades);

  // The display name; "Project" in the player's language for car 0 and unknown numbers.
  static std::string CarName(int car);

  // Returns the nearest multiple of `step`; halves round away from zero.
  static float RoundNum(float num, float step);

  // SetupCar chooses among these. Upgraded includes the player's kits and tuning, and Stock is the factory
  // specification. They return false for a number outside the catalogue.
  static bool Upgraded(int car, const UpgradeValues& upgrades, Drivetrain& model);
  static bool Stock(int car, Drivetrain& model);
  static bool Opponent(int car, const UpgradeValues& upgrades,
                       Drivetrain& model);  // Ignores the player's tune.
  static void Project(Drivetrain& model);
};

}  // namespace game
