#pragma once
#include "engine/core/behaviour.h"

namespace game {
class Drivetrain;

// One of the four wheels of a car: its size, mass and grip, how it turns, and what it leaves on the road.
class WheelScript : public engine::Behaviour {
 public:
  enum wheelType { Steer, SteerAndMotor, Motor, JustAWheel };
  enum wheelPos { FL, FR, RL, RR };

  inline static bool wheelMassDone = false;  // some wheel has weighed itself since the last reset
  inline static float wheelMassRatio = 1;    // tyre against the reference tyre; of the last wheel weighed

  wheelType typeOfWheel = Steer;
  wheelPos posOfWheel = FL;
  bool isOwner = true;  // the player's car; false: the opponent's
  int car = 0;

  void WheelSpec(int wheelSelected);  // the wheel set, right after creation
  void TireSpec(int tire);

  static float BaseWheelWeight(int wheel);  // kg
  static int CorrespondingTire(int wheel);  // type of tyre
  static float BaseTireGrip(int tire);
  static float MassRatio(float tireDiameter, float tireWidth);  // inches, mm; 1: the reference tyre

  int Order() const override { return -70; }
  void Started() override;
  void Frame() override;
  void Disabled() override;

 private:
  float wheelRadius = 0, wheelWeight = 24, extraTireGrip = 0.85f;
  float angle = 0;                  // degrees turned
  float blend = 0, shownBlend = 0;  // how blurred
  bool resized = false, positioned = false, rotationReset = false, hidden = false, skidding = false;
  engine::Ref<engine::Object> wheel, burn, skidTrail;  // the part that turns; effects while it spins

  bool IsFront() const { return posOfWheel == FL || posOfWheel == FR; }
  bool IsRight() const { return posOfWheel == FR || posOfWheel == RR; }
  Drivetrain* Model() const;
  void CreateBurn();
  void WheelSize(Drivetrain& model);
  void WheelMass(Drivetrain& model);
  void WheelPosition(Drivetrain& model);
  void PlaceOnRoad(engine::Object& effect);
  void Turn(const Drivetrain& model);
  void BlurWheels(const Drivetrain& model);
  bool Spins(const Drivetrain& model) const;
  void EmitBurn();  // smoke and squeal
  void EndBurn();
  void EmitTyreSmoke();  // lays the skid trail
  engine::Sequence EndSkidTrail();
};

}  // namespace game
