#pragma once
#include <array>

#include "game/garage/upgrades.h"

namespace engine {
class Curve;
}

namespace game {
constexpr float kMetersPerSecond = 0.277778f;  // in a km/h
constexpr float kRoundedPi = 3.1416f, kInch = 0.0254f;

// Measures speed from the distance covered in one frame. Call it once per frame.
class SpeedMeter {
 public:
  // Returns the previous frame's speed in km/h. `z` is the position in metres, `frameTime` the new frame's
  // duration.
  float Measure(float z, float frameTime);

 private:
  float lastZ = 0, lastTime = 0;
  bool started = false;
};

// The effect of an upshift at a given engine speed.
struct ShiftFigures {
  float currentRpmBestShiftPoint = 0;  // the engine speed looked at
  float rpmAfterShiftPoint = 0;
  float gearVE = 0, nextGearVE = 0;
  float nextGearTorque = 0;                                        // lb.ft
  float driveWheelTorquePoint = 0, nextDriveWheelTorquePoint = 0;  // N.m before the final drive
  float torqueLossGain = 0;                                        // of the next gear over this one
};

// Samples around the lines that the timers interpolate between, and what the results say about the driving.
struct RaceSamples {
  bool carStart = false, carFinish = false, capture0To100 = false;
  float posZ = 0, time = 0, speed = 0, lastCarAcceleration = 0;  // last frame before the finish line
  float finishPosZ = 0, speedFinish = 0;
  float posZReaction = 0, timeReaction = 0, reactionFinishPosZ = 0;  // around the start line
  float speedTo100 = 0, timeTo100 = 0, accelerationSpeedFinish = 0;  // around 100 km/h
  int launchRpm = 0;
  int launchPerformance = 0;  // 0 poor, 1 good, 2 perfect
  int perfectShiftCount = 0;
  bool powerShift = false;  // changed up with the throttle held
  int powerShiftCount = 0;
  float rpmTroughRace = 0, speedTroughRace = 0, torqueTroughRace = 0, hpTroughRace = 0;  // averages
  float totalRpmTroughRace = 0, totalSpeedTroughRace = 0, totalTorqueTroughRace = 0, totalHpTroughRace = 0;
  float hpCountTroughRace = 0;
  float shiftTimeTroughRace = 0;  // m driven while shifting
};

// The one-dimensional physics of a car: engine, gearbox, tyres and drag. It is independent of any scene, so
// the player's car, the opponent, the online car and headless simulations share it.
//
// Gears by index: 0 reverse, 1 neutral, 2 the first forward gear; the top one has index topGear + 1.
// Torque in lb.ft, power in hp, engine speeds in rpm, masses in kg, forces in N; currentSpeed in m/s and
// every other speed in km/h; bore, stroke and tyre width in mm, rims and tyre diameters in inches.
class Drivetrain : public UpgradeValues, public ShiftFigures, public RaceSamples {
 public:
  // --- specification, before upgrades
  int car = 0;  // 0 the project car, 1..60
  int curveType = 0, engineStage = 0;
  float indicatedTorque = 480;
  float defaultMaxTorqueRpm = 4200, defaultEngineMaxRpm = 6200, idle = 800;
  float bore = 103.2f, stroke = 92;
  int numberCylinders = 6;
  float compressionRatio = 9.6f;
  float theoricalVE = 1, VEStart = 0, VEFinish = 0;
  float startTorque = 0, finishTorque = 0;  // project car: at idle and at the rev limit
  float engineInertia = 1;
  std::array<float, 9> gearRatio{3.15f, 3.15f, 3.15f, 2.25f, 1.85f, 1.3f, 1, 0.8f, 0.1f};
  int topGear = 6;
  float finalDrive = 3.73f;
  float defaultMechanicalEffiency = 0.85f;  // with the stock drive type
  float shiftTime = 1, defaultShiftTime = 0.65f;
  int driveWheelType = 0, defaultDriveWheelType = 0;  // 0 rear, 1 front, 2 all wheels
  float tireWidth = 305, defaultTireWidth = 305, tireHeight = 35, magSize = 20;
  float defaultWheelDiameter = 20, frontRearTireWidthRatio = 1, frontRearWheelDiameterRatio = 1;
  float tireGrip = 1.15f;  // what upgrades add to the fitted tyres' grip
  float carHeight = 1.376f, carWidth = 1.918f, defaultChassisWidth = 1.918f;
  float defaultCarMass = 1987, dragCoefficient = 0, carLiftCoefficient = 0.15f;
  bool launchLimiter = false;
  float launchRpmLimiter = 0;

  // --- fitted parts and geometry
  float wheelMass = 10, extraTireGrip = 0;  // of one wheel; of the fitted tyres
  float spoilerMass = 0, spoilerArea = 0, spoilerLiftArea = 0, spoilerLiftCoefficient = 0;
  float B = 1.3f, C = 1.3f, L = 2.6f;  // m from the balance point to the front and rear axle, their sum
  float centerOfMassHeight = 0.5f;
  float tyrePressure = 32, airDensity = 1.225f;
  bool lockDifferential = true;
  const engine::Curve* veCurve = nullptr;  // efficiency over rpm / engineMaxRpm

  bool wheelsOnGround = false;  // set by the wheels once they carry the car

  // --- driver
  int gear = 1;
  bool gearUp = true;  // false while a shift runs
  bool accelerate = false, braked = false;
  bool canCheckForSpeedRecord = false;  // under way in a gear
  bool driving = false;                 // on a strip: the engine's force reaches the wheels
  bool held = false;                    // stopped after the finish: the engine idles
  bool clutch = false;                  // While it is pressed, the engine turns freely in gear.
  bool manualTransmission = false;      // the engine keeps its speed during a shift
  float TPS = 0.1f;                     // throttle, 0..1
  float nitroAcceleration = 0;          // percent of torque that burning nitro adds now

  struct Boosts {
    float torque = 1, grip = 1;  // factors
    float shiftTime = 0;         // s off
  } boosts;                      // of this race

  // --- engine and wheels now
  float mechanicalEffiency = 0.85f, maxTorqueRpm = 4200, engineMaxRpm = 6200;
  float carMass = 0, carMassEquipped = 0;
  float rpm = 0, VE = 0, currentTorque = 0, currentHp = 0;
  float maxTorqueForGraph = 0, currentTorqueForGraph = 0,
        currentHpForGraph = 0;      // without nitro and throttle
  float speedRpm = 0, spinRpm = 0;  // engine speed that the road implies; the engine's own above it
  float rpmAfterShift = 0, rpmAfterShifttimer = 0, rpmAfterShiftUp = 0;
  float finalRatio = 0, tire = 0, tireDiameter = 0, rollingRadius = 0, tireCircumference = 0;
  float driveWheelRotationPerSeconds = 0, wheelRpm = 0, wheelRotationPerSeconds = 0;
  float wheelThrust = 0, maxWeightShifted = 0, weightShifted = 0, weightOnFront = 0, weightOnRear = 0;
  float weightOnFrontRatio = 0, weightOnRearRatio = 0, weightShiftedRatio = 0;  // percent
  float totalTireGrip = 0, tireMaxGrip = 0;
  float driveWheelTorque = 0, driveWheelTorqueLost = 0;  // N.m
  float carTractiveEffort = 0, surplusEffort = 0, totalEffort = 0;
  bool wheelSpin = false, wheelSpinFront = false, wheelSpinRear = false;
  float frontTireMaxGrip = 0, rearTireMaxGrip = 0, carTractiveEffortDividedByTwoAxles = 0;
  float frontTractiveEffort = 0, rearTractiveEffort = 0, difFront = 0, difRear = 0;
  float surplusEffortByTwoAxles = 0, frontSurplusEffort = 0, rearSurplusEffort = 0;
  float rollingCoefficient = 0, rollingResistance = 0, airResistance = 0, totalResistance = 0;
  float frontalArea = 0, totalFrontalArea = 0, carDownForce = 0, spoilerDownForce = 0;
  bool shiftUp = false;               // time to change up
  bool wheelDiameterChecked = false;  // evaluated at least once

  // --- motion
  float currentSpeed = 0;     // m/s, integrated
  float carAcceleration = 0;  // m/s2
  float carSpeed = 0;         // km/h, measured
  SpeedMeter speedMeter;

  // --- figures for panels
  float estimatedET = 0, estimatedTrapSpeed = 0, powerToWeightRatio = 0, requiredEnginePower = 0;
  float kyneticEnergy = 0;
  std::array<float, 7> maxSpeedInGear{};  // at the rev limit, by forward gear 1..6
  float maxHp = 0, powerRpm = 0, maxHpRpm = 0;
  float maxSpeed = 0, myCurrentMaxSpeed = 0;  // km/h; where the search stands, m/s
  bool maxHpDone = false, maxSpeedDone = false;

  // The best shift out of each forward gear 1..5, found step by step.
  struct ShiftSearch : ShiftFigures {
    float rpmBestShiftPoint = 0;
    bool done = false;
  };
  std::array<ShiftSearch, 6> shiftSearch;
  float rpmBestShiftPoint = 0;  // of the gear in use

  // --- one frame, in this order (dt: scaled frame time)
  void VolumetricEffiency();
  void Evaluate(float dt);           // forces and engine speed
  void CheckAcceleration(float dt);  // currentSpeed; the owner moves the car by it
  void CheckWheelSpin(bool underWay);

  // --- driver's steps, once a frame
  void Accelerate(float dt);
  void CompressionBrake(float dt);
  void ChangeGear(int by);  // the gear changes at once; a timed shift sets gearUp again when it ends

  // --- figures of the car as a whole
  void ApplyUpgrades();  // masses and rev points from the specification
  void RestartShiftSearch();
  void MaxHp();     // the whole power scan
  void MaxSpeed();  // Leaves `maxSpeedDone` clear if it finds no top speed.
  float Torque() const { return indicatedTorque * (1.f + IndicatedTorque / 100.f); }  // rated, with upgrades
  float Efficiency(float atRpm) const;
  float PowerToHold(float speed) const;         // hp against air and rolling resistance, at a speed in m/s
  float Mph(float atRpm, int gearIndex) const;  // road speed of an engine speed
  ShiftFigures FiguresAt(float atRpm, int gearIndex) const;
  static float mechanicalEffiencyDif(int stockDriveWheelType, int fittedDriveWheelType);

 protected:
  void CheckShiftPoints();

 private:
  void CheckGrip();
  void CheckEffort();
  void CheckRpm(float dt);
};

}  // namespace game
