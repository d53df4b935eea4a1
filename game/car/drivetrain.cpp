#include "game/car/drivetrain.h"

#include <algorithm>
#include <cmath>

#include "engine/core/clock.h"
#include "engine/core/curve.h"
#include "engine/core/random.h"
#include "game/state/gms.h"

namespace game {
namespace {

using engine::Lerp;

constexpr float kNewtonMeters = 1.3558179f;  // in a lb.ft
constexpr float kPounds = 2.20462f, kKilograms = 0.453592f;
constexpr float kGravity = 9.81f;
constexpr float kRpmPerMph = 336;  // for a wheel of one inch without gears

float Square(float x) { return x * x; }
float Cube(float x) { return x * x * x; }

float RollingCoefficient(float speed, float pressure) {  // m/s
  return 1.f / (pressure * 0.069476f) * (Square(speed * 3.6f / 100.f) * 0.0095f + 0.01f) + 0.005f;
}

}  // namespace

float SpeedMeter::Measure(float z, float frameTime) {
  float speed = started && lastTime > 0 ? (z - lastZ) / lastTime * 3.6f : 0;
  started = true;
  lastZ = z;
  lastTime = frameTime;
  return speed;
}

float Drivetrain::Efficiency(float atRpm) const {
  return veCurve ? veCurve->Evaluate(atRpm / engineMaxRpm) : 0;
}

float Drivetrain::Mph(float atRpm, int gearIndex) const {
  return atRpm * tireDiameter / (gearRatio[gearIndex] * finalDrive * kRpmPerMph);
}

// Changing the drive type changes the efficiency of the drivetrain.
float Drivetrain::mechanicalEffiencyDif(int stock, int fitted) {
  constexpr float kDif[3][3] = {{0, 0.02f, -0.02f}, {-0.02f, 0, -0.04f}, {0.02f, 0.04f, 0}};
  return kDif[std::clamp(stock, 0, 2)][std::clamp(fitted, 0, 2)];
}

void Drivetrain::ApplyUpgrades() {
  carMass = defaultCarMass - defaultCarMass * RigidBodyMass / 100.f;
  maxTorqueRpm = defaultMaxTorqueRpm * (1.f + MaxTorqueRpm / 100.f);
  engineMaxRpm = defaultEngineMaxRpm * (1.f + EngineMaxRpm / 100.f);
  if (car != 0)
    mechanicalEffiency =
        defaultMechanicalEffiency + mechanicalEffiencyDif(defaultDriveWheelType, driveWheelType);
}

void Drivetrain::VolumetricEffiency() { VE = rpm > engineMaxRpm ? 0.2f : std::min(Efficiency(rpm), 1.f); }

void Drivetrain::Evaluate(float dt) {
  if (carStart && !carFinish) {
    totalRpmTroughRace += rpm;
    totalSpeedTroughRace += carSpeed;
    totalTorqueTroughRace += currentTorque;
    totalHpTroughRace += currentHp;
    hpCountTroughRace += 1;
    rpmTroughRace = totalRpmTroughRace / hpCountTroughRace;
    speedTroughRace = totalSpeedTroughRace / hpCountTroughRace;
    torqueTroughRace = totalTorqueTroughRace / hpCountTroughRace;
    hpTroughRace = totalHpTroughRace / hpCountTroughRace;
  }

  ApplyUpgrades();
  carMassEquipped = spoilerMass + carMass + 4.f * wheelMass;
  shiftTime = defaultShiftTime - boosts.shiftTime;

  float pounds = carMassEquipped * kPounds;
  estimatedET = 5.825f * std::pow(pounds / maxHp, 0.33333f);
  estimatedTrapSpeed = 234.f * std::pow(maxHp / pounds, 0.33333f) * 1.60934f;
  powerToWeightRatio = GMS::carHp / pounds;
  frontalArea = carHeight * carWidth * 0.8f;
  totalFrontalArea = frontalArea + spoilerArea;

  finalRatio = gearRatio[gear] * finalDrive;
  tire = tireHeight * tireWidth / 100.f * 2.f * 0.0393701f;
  tireDiameter = magSize + tire;
  rollingRadius = tireDiameter * kInch * 0.5f * 0.85f;
  tireCircumference = tireDiameter * kRoundedPi * kInch;
  for (int n = 1; n <= 6; ++n) maxSpeedInGear[n] = Mph(engineMaxRpm, n + 1) * 1.6f;
  // One step at 60 frames a second, and more at fewer, so that no slow machine waits long for the potential.
  int steps = std::max(int(std::lround(engine::Clock::unscaledDeltaTime * 60)), 1);
  while (steps-- > 0) CheckShiftPoints();

  currentHp = rpm * currentTorque / 5252.f;
  currentHpForGraph = rpm * currentTorqueForGraph / 5252.f;
  maxTorqueForGraph = Torque();
  currentTorqueForGraph = VE * Torque();
  currentTorque = VE * Torque() * (1.f + nitroAcceleration / 100.f) * boosts.torque * TPS;

  float measured = carSpeed * kMetersPerSecond;
  driveWheelRotationPerSeconds = rpm / finalRatio / 60.f;
  wheelRpm = measured / (defaultWheelDiameter * kInch * kRoundedPi) * 60.f;
  wheelRotationPerSeconds = wheelRpm / 60.f;
  kyneticEnergy = carMassEquipped * 0.5f * Square(measured) * 0.001f;

  CheckGrip();

  rollingCoefficient = RollingCoefficient(currentSpeed, tyrePressure);
  rollingResistance = carMassEquipped * kGravity * rollingCoefficient;
  airResistance = Square(currentSpeed) * totalFrontalArea * dragCoefficient * airDensity * 0.5f;
  spoilerDownForce = spoilerArea * 0.5f * spoilerLiftCoefficient * airDensity * Square(currentSpeed);
  carDownForce = Square(currentSpeed) * airDensity * frontalArea * 0.5f * carLiftCoefficient;
  totalResistance = carSpeed > 1 ? airResistance + rollingResistance : 0;
  if (driving) CheckEffort();

  requiredEnginePower = (Cube(measured) * totalFrontalArea * dragCoefficient * airDensity * 0.5f +
                         rollingResistance * measured) /
                        736.f;
  CheckRpm(dt);
  wheelDiameterChecked = true;
}

ShiftFigures Drivetrain::FiguresAt(float atRpm, int g) const {
  ShiftFigures f;
  f.currentRpmBestShiftPoint = atRpm;
  f.rpmAfterShiftPoint = std::clamp(atRpm * gearRatio[g + 1] / gearRatio[g], idle, engineMaxRpm);
  f.gearVE = Efficiency(atRpm);
  f.nextGearVE = Efficiency(f.rpmAfterShiftPoint);
  f.nextGearTorque = f.nextGearVE * Torque();
  f.driveWheelTorquePoint = f.gearVE * Torque() * kNewtonMeters * gearRatio[g];
  f.nextDriveWheelTorquePoint = f.nextGearTorque * kNewtonMeters * gearRatio[g + 1];
  f.torqueLossGain = f.nextDriveWheelTorquePoint - f.driveWheelTorquePoint;
  return f;
}

void Drivetrain::RestartShiftSearch() {
  rpmBestShiftPoint = maxTorqueRpm;
  for (auto& search : shiftSearch) {
    search = {};
    search.rpmBestShiftPoint = search.currentRpmBestShiftPoint = maxTorqueRpm;
  }
}

// Advances each gear's search by one step, from the torque peak up to where the next gear pulls harder.
void Drivetrain::CheckShiftPoints() {
  if (gear >= 2)
    rpmBestShiftPoint = gear <= 6 && topGear >= gear ? shiftSearch[gear - 1].rpmBestShiftPoint : engineMaxRpm;
  for (int n = 1; n < topGear && n <= 5; ++n) {
    ShiftSearch& search = shiftSearch[n];
    if (search.done) continue;
    float candidate = search.currentRpmBestShiftPoint;
    if (candidate < engineMaxRpm && search.torqueLossGain <= 0) {
      static_cast<ShiftFigures&>(search) = FiguresAt(candidate + 100.f, n + 1);
      if (n == 1) search.rpmBestShiftPoint = search.currentRpmBestShiftPoint;
    } else {
      search.rpmBestShiftPoint = std::min(candidate, engineMaxRpm);
      search.done = true;
    }
  }
}

void Drivetrain::CheckGrip() {
  float pounds = carMassEquipped * kPounds;
  wheelThrust =
      currentTorque * mechanicalEffiency * gearRatio[gear] * finalDrive / (rollingRadius * 3.28084f);
  maxWeightShifted = pounds * (centerOfMassHeight / L) * (wheelThrust / pounds) * kKilograms;
  weightShifted = std::clamp(carMassEquipped * (carAcceleration * centerOfMassHeight / L) / kGravity, 0.f,
                             std::max(maxWeightShifted, 0.f));
  weightOnFront = pounds * (C / L) * kKilograms - weightShifted - spoilerMass;
  weightOnRear = spoilerMass + weightShifted + pounds * (B / L) * kKilograms;
  weightOnFrontRatio = weightOnFront * 100.f / carMassEquipped;
  weightOnRearRatio = weightOnRear * 100.f / carMassEquipped;
  weightShiftedRatio = weightShifted * 100.f / carMassEquipped;

  totalTireGrip = (tireGrip + extraTireGrip) * boosts.grip;
  frontTireMaxGrip = totalTireGrip * weightOnFront * kGravity - carDownForce;
  rearTireMaxGrip = totalTireGrip * weightOnRear * kGravity - carDownForce;
  if (driveWheelType == 0) {
    tireMaxGrip = rearTireMaxGrip;
    return;
  }
  if (driveWheelType == 1) {
    tireMaxGrip = frontTireMaxGrip;
    return;
  }
  tireMaxGrip = frontTireMaxGrip + rearTireMaxGrip;

  // All wheels driven: what one axle cannot hold goes to the other while the differential is locked.
  float half = currentTorque * kNewtonMeters * mechanicalEffiency * gearRatio[gear] * finalDrive /
               rollingRadius * 0.5f;
  carTractiveEffortDividedByTwoAxles = half;
  auto axle = [&](float grip, bool& spins, float& excess, float& effort, bool otherSpins, float otherExcess) {
    spins = half + otherExcess > grip;
    excess = spins ? half - grip : 0;
    effort = spins ? grip : otherSpins && lockDifferential ? half + otherExcess : half;
  };
  axle(frontTireMaxGrip, wheelSpinFront, difFront, frontTractiveEffort, wheelSpinRear, difRear);
  axle(rearTireMaxGrip, wheelSpinRear, difRear, rearTractiveEffort, wheelSpinFront, difFront);
  surplusEffortByTwoAxles = frontTractiveEffort + rearTractiveEffort - totalResistance;
}

void Drivetrain::CheckEffort() {
  bool inGear = gear != 1 && gearUp;
  driveWheelTorque = driveWheelTorqueLost = 0;
  if (inGear) {
    float work = currentTorque * kNewtonMeters * gearRatio[gear] * finalDrive;
    driveWheelTorque = work * mechanicalEffiency;
    driveWheelTorqueLost = work - driveWheelTorque;
  }
  carTractiveEffort = driveWheelTorque / rollingRadius;
  surplusEffort = carTractiveEffort - totalResistance;
  totalEffort = surplusEffort;
  if (inGear && driveWheelType == 2)
    totalEffort = surplusEffortByTwoAxles;
  else if (inGear && wheelSpin)
    totalEffort = tireMaxGrip;
  frontSurplusEffort = gear == 1 ? -totalResistance : frontTractiveEffort - totalResistance / 2.f;
  rearSurplusEffort = gear == 1 ? -totalResistance : rearTractiveEffort - totalResistance / 2.f;
}

void Drivetrain::CheckRpm(float dt) {
  bool shifting = !gearUp;
  speedRpm = carSpeed * 0.621371f * gearRatio[gear] * finalDrive * kRpmPerMph / tireDiameter;
  spinRpm = rpm - speedRpm;
  bool canShiftUp = gear >= 2 && gear <= topGear;
  shiftUp = driving && canShiftUp && speedRpm >= rpmBestShiftPoint - 250.f && accelerate && !shifting;

  // Under throttle the engine runs free of the wheels until they have caught up.
  if (gear != 1 && !clutch && !shifting && !(spinRpm > 0 && accelerate)) rpm = Lerp(rpm, speedRpm, dt * 36.f);
  if (!manualTransmission) {
    if (gear == 1 || !shifting) {
      rpmAfterShifttimer = 0;
    } else {
      rpmAfterShifttimer += dt / shiftTime;
      rpm = Lerp(rpm, rpmAfterShift, rpmAfterShifttimer);
    }
  }
  if (gear <= topGear) rpmAfterShiftUp = gearRatio[gear + 1] / gearRatio[gear] * rpm;

  float lowest = engine::Random::Range(idle - 25.f, idle + 25.f), highest = engineMaxRpm;
  if (gear == 1 && launchLimiter)
    highest = launchRpmLimiter = std::clamp(launchRpmLimiter, idle, engineMaxRpm);
  rpm = std::min(std::max(rpm, lowest), highest);
  if (held) rpm = engine::Random::Range(idle - 25.f, idle + 25.f);
}

void Drivetrain::CheckAcceleration(float dt) {
  if (gear == 0) return;
  if (gear == 1) {
    if (currentSpeed > 0) currentSpeed += dt * carAcceleration;
    if (currentSpeed < 0) currentSpeed -= dt * carAcceleration;
    if (carSpeed < 1) currentSpeed = Lerp(currentSpeed, 0.f, dt * 3.6f);
  } else if (speedRpm < engineMaxRpm) {
    currentSpeed += dt * carAcceleration;
  } else if (speedRpm > engineMaxRpm && gearUp) {
    currentSpeed = Lerp(currentSpeed, Mph(engineMaxRpm, gear) * 0.44704f, dt * 36.f);
  }

  if (!braked) {
    if (accelerate)
      carAcceleration = totalEffort / carMassEquipped;
    else if (gear == 1)
      carAcceleration = -totalResistance / carMassEquipped;
    else  // Engine braking is stronger in a lower gear.
      carAcceleration = totalResistance * finalRatio / carMassEquipped * (currentSpeed > 0 ? -1.f : 1.f);
  }
  currentSpeed = std::clamp(currentSpeed, 0.f, 10000.f);
}

void Drivetrain::CheckWheelSpin(bool underWay) {
  if (!gearUp || gear <= 1 || !underWay) {
    wheelSpin = wheelSpinFront = wheelSpinRear = false;
    return;
  }
  wheelSpin = (braked && carSpeed > 1) || (carTractiveEffort > tireMaxGrip && accelerate) ||
              speedRpm > engineMaxRpm + 500.f;
}

void Drivetrain::Accelerate(float dt) {
  TPS = engine::Clamp01(TPS + 0.25f);
  if (gear == 1) rpm = engine::MoveTowards(rpm, engineMaxRpm, dt * 3600.f * engineInertia);
}

void Drivetrain::CompressionBrake(float dt) {
  TPS = engine::Clamp01(TPS - 0.5f);
  if (gear == 1 || !gearUp)
    rpm = Lerp(rpm, engine::Random::Range(idle - 25.f, idle + 25.f), dt * 0.5f * engineInertia);
}

void Drivetrain::ChangeGear(int by) {
  gearUp = false;
  rpmAfterShift = rpm * gearRatio[gear + by] / gearRatio[gear];
  gear += by;
}

void Drivetrain::MaxHp() {
  auto look = [this](float at) {
    maxHpRpm = at;
    float power = Efficiency(at) * Torque() * at / 5252.f;
    maxHp = std::max(maxHp, power);
    if (power >= maxHp) powerRpm = std::min(at, engineMaxRpm);
  };
  for (float at = maxHpRpm; at < engineMaxRpm; at += 50.f) look(at);
  look(engineMaxRpm);
  maxHpDone = true;
  maxHpRpm = 0;
}

float Drivetrain::PowerToHold(float v) const {
  float rolling = carMassEquipped * kGravity * RollingCoefficient(v, tyrePressure);
  return (Cube(v) * totalFrontalArea * dragCoefficient * airDensity * 0.5f + rolling * v) / 736.f;
}

void Drivetrain::MaxSpeed() {
  for (float v = myCurrentMaxSpeed; v < maxHp; v += 1.f) {
    myCurrentMaxSpeed = v;
    if (PowerToHold(v) >= maxHp) {
      maxSpeed = v * 3.6f;
      maxSpeedDone = true;
      return;
    }
  }
}

}  // namespace game
