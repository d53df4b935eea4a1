#pragma once
#include <vector>

#include "engine/core/behaviour.h"
#include "game/car/car_nitro.h"
#include "game/car/drivetrain.h"
#include "game/car/potential_run.h"

namespace game {
class CarAcceleration;

// The opponent's car and its driver.
class ComputerControleScript : public engine::Behaviour, public Drivetrain {
 public:
  inline static engine::Ref<ComputerControleScript> computerScript;
  inline static float progression = 0;  // m along the track

  // The driver, made by the event's difficulty and the player's setting.
  float computerReactionTime = 0;        // s from green to the launch
  float launchRpm = 0;                   // held at the lights
  float shiftRpmPercentage = 15;         // How early it shifts up, relative to the rev limit.
  float computerDifficulty = 0;          // share of its speed that the car really makes
  float distanceToActivateNitro = 0;     // The player's lead that triggers it, in m.
  float distanceToDesActivateNitro = 0;  // Its own lead at which it saves nitro, in m.
  bool computerReactionStart = false;    // launched

  float nitroX = 5, nitroCapacity = 5;  // s left, s in a full tank
  float nitroPower = 1;                 // percent of torque
  bool nitroOn = false, stopNitroForTheRace = false;

  bool touchedGround = false;
  float transformFinish = 0;  // m
  PotentialRun potentialRun;

  void ComputerReactionStart();  // Call this at green; it launches after its reaction time.
  void CarFinish();              // stands still after the finish

  int Order() const override { return -80; }
  void Created() override;
  void Started() override;
  void PhysicsStep() override;
  void Frame() override;

 private:
  engine::Ref<engine::Object> centerOfMass;
  NitroFlames flames;
  engine::Ref<CarAcceleration> bodyMotion;
  bool revUp = true;

  void SetupCar();
  void ChooseDriver();
  void FindParts();
  engine::Sequence Launch();
  engine::Sequence GearUp();
  void AccelerateCar();
  void RevAtTheLights();
  void NitroActivationLogic();
  void ActivateOrDeactivateNitro(bool activate);
  void CalculateSpeed();
  void BurnNitro();
  void Move();
  void CheckWheelSpin();
  void RaceCheckOnUpdate();
};

}  // namespace game
