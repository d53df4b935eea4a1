#pragma once
#include "engine/core/behaviour.h"
#include "game/car/drivetrain.h"
#include "game/car/potential_run.h"

namespace game {
class CarAcceleration;
class CarNitro;
class CarShift;

// The model of the player's car. It moves the car along the strip, runs the checks of a race, and on every
// other screen works out the figures of the car on show.
class CarControleScript : public engine::Behaviour, public Drivetrain {
 public:
  inline static engine::Ref<CarControleScript> carScript;  // the last one created
  inline static float progression = 0;                     // m along the track
  inline static float rpmDifHigh = 1000;                   // rev limit above the peak of torque
  inline static float speedRecord = 0;                     // km/h, of all cars and drives
  static constexpr float kStartLine = 0.02f;               // A car beyond this many metres has started.

  float transformFinish = 0;  // m
  bool usedAutomaticAcceleration = false;
  bool touchedGround = false, startPotential = false;
  float torqueIncreaseFromNitro = 0, torqueIncreaseFromNitroBonus = 0, capacityIncreaseFromNitro = 0;
  float maxHp2 = 0;  // the highest known in the test drive
  PotentialRun potentialRun;

  // Controls of the race and the test drive; the accelerator itself is the field `accelerate`.
  void AccelerateButton();
  void CompressionBrakeButton();
  void GearUpButton();
  void GearDownButton();
  void ActivateNitroButton();
  void BrakePressButton();
  void BrakeReleasedButton();
  // The car only drives straight ahead, so steering has no effect.
  void SteerLeftButton() {}
  void SteerRightButton() {}
  void SteerLeftRelease() {}
  void SteerRightRelease() {}

  virtual void CalculateSpeed();
  virtual void MaxSpeed();
  void TakeSpeedRecord();                       // The fastest of all cars.
  void ResetPotential();                        // Recomputes every figure after the car has changed.
  void CompletePotential();                     // Finishes a rating that is under way.
  void RefreshMaxHp();                          // Recomputes peak power and top speed.
  virtual void DistanceFromShift(float speed);  // km/h

  int Order() const override { return -80; }
  void Created() override;
  void Started() override;
  void Refreshed() override;
  void PhysicsStep() override;
  void Frame() override;

 protected:
  engine::Ref<CarAcceleration> _carAcceleration;
  engine::Ref<CarShift> _carShift;
  engine::Ref<CarNitro> _carNitro;

  // The online car overrides these.
  virtual void Assemble();  // Adds the three behaviours above and loads the specification.
  virtual float& SpeedRecord() { return speedRecord; }
  virtual float& RpmDifHigh() { return rpmDifHigh; }
  virtual bool IsMeasuringSpeed() const;
  virtual bool MayFinish() const { return true; }
  virtual void ScanPower();
  virtual void ReportToPanels();
  virtual void Move();

 private:
  engine::Ref<engine::Object> centerOfMass;
  bool hasCrossedLine = false;

  void FindAxles();
  void ShowForScene();
  void CaptureSpeed();
  void Drive();
  void CarStart();
  void BestShiftPoint();
  void RaceCheckOnUpdate();
  void FinishPotential();
};

}  // namespace game
