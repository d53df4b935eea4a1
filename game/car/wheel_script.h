#pragma once
#include "engine/core/behaviour.h"

namespace game {
class Drivetrain;

// One of the four wheels of a car: its size, mass and grip, how it turns, and what it leaves on the road.
class WheelScript : public engine::Behaviour {
 public:
  enum wheelType { Steer, SteerAndMotor, Motor, JustAWheel };
  enum wheelPos { FL, FR, RL, RR };

  inline static bool wheelMassDone = false;  // A wheel has computed its mass since the last reset.
  inline static float wheelMassRatio = 1;    // The last wheel's mass relative to the reference tyre.

  wheelType typeOfWheel = Steer;
  wheelPos posOfWheel = FL;
  bool isOwner = true;  // False on the opponent's car.
  int car = 0;

  virtual void WheelSpec(int wheelSelected);  // Call this right after creation.
  virtual void TireSpec(int tire);

  static float BaseWheelWeight(int wheel);  // kg
  static int CorrespondingTire(int wheel);  // type of tyre
  static float BaseTireGrip(int tire);
  static float MassRatio(float tireDiameter, float tireWidth);  // In inches and mm.

  int Order() const override { return -70; }
  void Started() override;
  void Frame() override;
  void LateFrame() override;
  void Disabled() override;

 protected:
  static constexpr float startRadius = 0.334f, startWidth = 0.235f;  // of the wheel models, m
  float wheelRadius = 0, wheelWeight = 24, extraTireGrip = 0.85f;
  float blend = 0;  // How blurred the wheel is, 0..1.
  bool wheelResizeFinish = false;

  bool IsFront() const { return posOfWheel == FL || posOfWheel == FR; }
  bool IsRight() const { return posOfWheel == FR || posOfWheel == RR; }
  float OwnMassRatio(const Drivetrain& model) const;

  // The wheels of an online car override these.
  virtual Drivetrain* Model() const;
  virtual bool CanResize(const Drivetrain& model) const;
  virtual void WheelSize(Drivetrain& model);
  virtual void WheelMass(Drivetrain& model);
  virtual void WheelPosition(Drivetrain& model);
  virtual bool Spins(const Drivetrain& model) const;
  virtual bool IsFast(const Drivetrain& model) const;
  virtual float Roll(const Drivetrain& model);  // Returns the turns per second and sets the blur.
  virtual bool IsAtStart() const;               // From then on, all wheels turn from the same angle.

 private:
  float angle = 0;  // degrees turned
  float shownBlend = 0;
  bool wheelPosFinished = false, resetPositionOnlyOnce = false, sendWheelsAwayOnlyOnce = false;
  bool skidding = false;
  engine::Ref<engine::Object> wheel, burn, skidTrail;  // The turning part and the effects of wheel spin.

  void CreateBurn();
  void PlaceOnRoad(engine::Object& effect);
  void Turn(const Drivetrain& model);
  void BlurWheels(const Drivetrain& model);
  void EmitBurn();
  void EndBurn();
  void Squeal(bool isSpinning);
  void EmitTyreSmoke();
  void StartSkidTrail();
  engine::Sequence EndSkidTrail();
};

}  // namespace game
