#include "game/opponent/leader_controle_script.h"

#include <algorithm>
#include <cmath>

#include "engine/core/clock.h"

namespace game {
BEHAVIOUR(LeaderControleScript)

using engine::Clock;

namespace {
constexpr float kPower = 580, kTorque = 556;  // hp, lb.ft
constexpr float kMaxTorqueRpm = 4200, kMaxPowerRpm = 6000, kEngineMaxRpm = 6200;
constexpr float kVEStart = 0.75f, kVEPeak = 0.85f, kVEFinish = 0.73f, kMechanicalEffiency = 0.85f;
constexpr float kGears[] = {2.9f, 2.66f, 2.66f, 1.78f, 1.3f, 1, 0.8f, 0.63f}, kFinalDrive = 3.73f;
constexpr int kTopGear = 6;
constexpr float kShiftTime = 0.65f;                             // s
constexpr float kRim = 20, kTireWidth = 305, kTireHeight = 35;  // inches, mm, percent
constexpr float kMass = 1987, kHeight = 1.376f, kWidth = 1.918f, kDrag = 0.3f;
constexpr float kRollingResistance = kMass * 9.81f * 0.0175f;
}  // namespace

float LeaderControleScript::EstimatedET() { return std::pow(kMass * 2.20462f / kPower, 0.33333f) * 6.269f; }
float LeaderControleScript::EstimatedTrapSpeed() {
  return std::pow(kPower / (kMass * 2.20462f), 0.33333f) * 230.f * 1.60934f;
}

void LeaderControleScript::Started() {
  auto place = engine::Object::FindByName("LeaderStartPoint");
  auto wheel = engine::Object::FindByName("ComputerWheelFL");
  if (place && wheel) place->SetPosition(wheel->Position());
}

void LeaderControleScript::PhysicsStep() {
  constexpr float kStep = Clock::fixedDeltaTime;
  auto ahead = object().Forward();
  carSpeed = speedMeter.Measure(glm::dot(object().Position(), ahead), kStep);
  Evaluate();
  currentSpeed += kStep * carAcceleration;
  object().SetPosition(object().Position() + ahead * currentSpeed * kStep);
}

void LeaderControleScript::Evaluate() {
  tireDiameter = tire + kRim;
  tire = kTireHeight * kTireWidth / 100.f * 2.f * 0.0393701f;
  float speed = carSpeed * 0.27777f;
  airResistance = speed * speed * kHeight * kWidth * kDrag * 1.29f * 0.5f;
  currentTorque = TPS * kTorque * (VE + 0.15f);
  driveWheelTorque = gearUp ? finalRatio * currentTorque * 1.3558179f * kMechanicalEffiency : 0;
  totalResistance = carAcceleration + kRollingResistance + airResistance;
  surplusEffort = driveWheelTorque / (tireDiameter * 0.0254f * 0.5f) - totalResistance;
  finalRatio = kGears[gear] * kFinalDrive;
  spinRpm = std::abs(rpm - speedRpm);
  speedRpm = kFinalDrive * 336.f * (carSpeed * 0.621371f * kGears[gear]) / tireDiameter;
  rpm = engine::Lerp(rpm, speedRpm, Clock::fixedDeltaTime * 36.f);
}

void LeaderControleScript::Frame() {
  if (rpm < kMaxTorqueRpm)
    VE = engine::Lerp(kVEStart, kVEPeak, rpm / kMaxTorqueRpm);
  else if (rpm <= kEngineMaxRpm)
    VE = engine::Lerp(kVEPeak, kVEFinish, (rpm - kMaxTorqueRpm) / (kEngineMaxRpm - kMaxTorqueRpm));
  else
    VE = 0;
  TPS = std::min(1.f, TPS + 0.05f);
  accelerate = true;
  if (gearUp && gear <= kTopGear && speedRpm > kMaxPowerRpm) Run(GearUp());
  wheelSpin = gearUp && carSpeed > 1 && spinRpm >= kMass + kRollingResistance;
  carAcceleration = surplusEffort / kMass;
}

engine::Sequence LeaderControleScript::GearUp() {
  gearUp = false;
  rpm *= kGears[gear + 1] / kGears[gear];
  ++gear;
  co_await engine::Seconds(kShiftTime);
  gearUp = true;
}

}  // namespace game
