#pragma once
#include "game/records/car_look.h"

namespace game {

// A car's installed livery, or its factory look until it has one. Car 0 is the project car.
struct CarLogos : CarLook {
  static CarLogos& Of(int car);        // Loads the groups that have not been loaded yet.
  static CarLogos& Unloaded(int car);  // The same record, without loading it.

  int car = 0;
  // Whether each group has been read from the preferences since the game started.
  bool loadColor = false, loadDecals = false, loadChassis = false, loadWheels = false, loadSpoiler = false;

  // A value that was never stored stays as it is.
  void LoadColors();
  void LoadDecals();
  void LoadChassis();  // Only the project car has a choice of bodies.
  void LoadWheels();
  void LoadSpoiler();  // Includes its position.
  void Load();         // Reloads all groups.

  // Savers write only when Splash::IsPlayerPrefs is set.
  void SaveColors() const;
  void SaveDecals() const;
  void SaveChassis() const;
  void SaveWheels() const;
  void SaveSpoiler() const;
  void SaveSpoilerPosition() const;
};

}  // namespace game
