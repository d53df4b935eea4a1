#pragma once
#include "engine/core/behaviour.h"

namespace game {
class Drivetrain;

// Pitches and shakes the body of a car. On the player's car it also works the throttle.
class CarAcceleration : public engine::Behaviour {
 public:
  Drivetrain* car = nullptr;  // the model on the same object
  float maxTravel = 0.015f;   // the largest pitch

  void AccelerateCar();     // one step with the accelerator held
  void CompressionBrake();  // one step without it
  void Settle();            // Levels the body and stops moving it.

  void Created() override;
  void Frame() override;

 protected:
  void Pitch(float travel, float speed);  // Eases the nose up, or down for a negative travel.
  void Shake(float rpm, float maxRpm);    // Also applies the rotation to the body.

 private:
  static constexpr float speedTravel = 3.6f, maxShake = 0.025f, brakePower = 2000;
  engine::Ref<engine::Object> myCarBody;
  engine::Quat pos{1, 0, 0, 0};  // of the body: x leans, y and z shake
};

}  // namespace game
