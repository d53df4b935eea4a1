#pragma once
#include "engine/core/behaviour.h"
#include "game/records/car_look.h"

namespace game {

// Dresses the player's car: paint, decals, wheels and spoiler. In the body shop it wears what is being
// chosen.
class Livery : public engine::Behaviour {
 public:
  static void AddTo(engine::Object& carObject, int car);

  Livery(int car = 0) : car(car) {}

  void Created() override;
  void Frame() override;

 private:
  int car, wheels = 0, spoiler = 0;  // numbers of those that are mounted
  SpoilerPosition spoilerPosition;

  void Wear(const CarLook& look);
  void WearWheels(const WheelLook& look);
  void InstantiateSpoilers(const CarLook& look);
};

}  // namespace game
