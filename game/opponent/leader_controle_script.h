#pragma once
#include "engine/core/behaviour.h"
#include "game/car/drivetrain.h"

namespace game {

// A self-driving car with a fixed specification. It accelerates straight ahead from its first frame.
class LeaderControleScript : public engine::Behaviour {
 public:
  inline static engine::Ref<LeaderControleScript> computerScript;

  int gear = 2;  // index: 2 the first forward gear .. 7
  bool gearUp = true, accelerate = false, wheelSpin = false;
  float rpm = 800, speedRpm = 0, spinRpm = 0;  // The engine's speed, the road's, and their difference.
  float TPS = 0, VE = 0, currentTorque = 0;    // currentTorque in lb.ft
  float finalRatio = 0, tireDiameter = 0;      // tireDiameter in inches
  float driveWheelTorque = 0, airResistance = 0, totalResistance = 0, surplusEffort = 0;  // N.m, N
  float carAcceleration = 0, currentSpeed = 0;                                            // m/s2, m/s
  float carSpeed = 0;                                                                     // km/h, measured

  static float EstimatedET();         // s over a quarter mile
  static float EstimatedTrapSpeed();  // km/h

  void Created() override { computerScript = this; }
  void Started() override;
  void PhysicsStep() override;
  void Frame() override;

 private:
  float tire = 0;  // inches, both side walls
  SpeedMeter speedMeter;

  void Evaluate();
  engine::Sequence GearUp();
};

}  // namespace game
