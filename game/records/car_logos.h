#pragma once
#include "game/records/car_look.h"

namespace game {

// The livery that a car has: what was installed on it last, or how it was delivered. Car 0 is the project
// car.
struct CarLogos : CarLook {
  static CarLogos& Of(int car);        // read from the preferences on first use
  static CarLogos& Unloaded(int car);  // The same record, without reading it first.

  int car = 0;

  // Savers write only when Splash::IsPlayerPrefs is set.
  void SaveColors() const;
  void SaveDecals() const;
  void SaveChassis() const;
  void SaveWheels() const;
  void SaveSpoiler() const;
  void SaveSpoilerPosition() const;
  void Load();  // Reloads it. Parts that were never stored keep their values.
};

}  // namespace game
