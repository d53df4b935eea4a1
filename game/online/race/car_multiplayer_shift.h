#pragma once
#include "game/car/car_shift.h"

namespace game {

// The gear changes of the player's online car.
class CarMultiplayerShift : public CarShift {
 public:
  inline static engine::Ref<CarMultiplayerShift> inst;
  float rpmShift = 0;         // How far the last launch or shift was from the best point, in rpm.
  engine::Color gearUpColor;  // The gear-up cue. Its alpha moves back and forth with every press.

  void GearUpTrue() override;
  void GearDownTrue() override;
  void GearUpPress();

  void Created() override { inst = this; }

 private:
  static constexpr float flashSpeed = 0.05f;
  bool full = false;  // The cue is fading.
};

}  // namespace game
