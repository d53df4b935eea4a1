#pragma once
#include "engine/core/behaviour.h"
#include "game/records/car_look.h"

namespace game {

// Puts the paint, decals, wheels and spoiler on the player's car. In the body shop it previews the choices.
class Livery : public engine::Behaviour {
 public:
  static void AddTo(engine::Object& carObject, int car);

  Livery(int car = 0) : car(car) {}

  void Created() override;
  void Frame() override;
  void Disabled() override;

 private:
  int car;
  int wheels = 0, spoiler = 0;  // The numbers of the mounted models.
  SpoilerPosition spoilerPosition;

  void SetUpCarStyle() const;
  void Wear(const CarLook& look);
  void WheelsSelection(const WheelLook& look);
  void InstantiateSpoilers(const CarLook& look);
  void PlayerResize(const CarLook& look, bool isNew);
};

}  // namespace game
