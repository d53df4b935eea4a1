#include "game/opponent/computer_controle_script.h"

#include <algorithm>
#include <string>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/core/random.h"
#include "game/car/car_acceleration.h"
#include "game/car/car_controle_script.h"
#include "game/car/car_nitro.h"
#include "game/car/car_set_up.h"
#include "game/car/race_time.h"
#include "game/car/torque_curves_list.h"
#include "game/opponent/computer_audio.h"
#include "game/opponent/computer_timer.h"
#include "game/race/race.h"
#include "game/race/race_finish.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(ComputerControleScript)

using engine::Clock;
using engine::Lerp;
using engine::Log;

void ComputerControleScript::Created() {
  computerScript = this;
  SetupCar();
}

// Daily and week-end events are raced in stock cars.
void ComputerControleScript::SetupCar() {
  UpgradeValues upgrades;
  if (!GMS::IsCarLent()) {
    std::array<int, CarPart::kCount> stages;
    stages.fill(GMS::computerStage);
    upgrades = Upgrades::Of(stages);
  }
  static_cast<UpgradeValues&>(*this) = upgrades;
  car = curveType = GMS::computerSelected;
  if (car == 0)
    CarSetUp::Project(*this);
  else
    CarSetUp::Opponent(car, upgrades, *this);
  defaultShiftTime = shiftTime;
  nitroPower = CarNitro::defaultPower + upgrades.NitroPower;
  nitroX = nitroCapacity = CarNitro::defaultCapacity + upgrades.NitroCapacity;
  ApplyUpgrades();
}

void ComputerControleScript::Started() {
  FindParts();
  TorqueCurvesList::SelectCurveForCar(*this, false);
  RestartShiftSearch();
  maxHpRpm = maxTorqueRpm;
  MaxHp();
  Log::Info("computer maxHpRpm = " + std::to_string(engineMaxRpm));
  Log::Info("computer max hp supposely done");
  gear = 2;
  TPS = GMS::difficulty == 1 ? 0 : 1;
  rpm = idle;
  driving = clutch = true;
  transformFinish = GMS::distance;
  ChooseDriver();
  GMS::computerPotentialChecked = false;
}

void ComputerControleScript::FindParts() {
  auto front = object().Find("CarBodyWithWheels/FrontAxlePosition");
  auto rear = object().Find("CarBodyWithWheels/RearAxlePosition");
  auto middle = object().Find("CarBodyWithWheels/AxlesPosition");
  centerOfMass = object().Find("CarBodyWithWheels/CarBody/CenterOfMass");
  if (front && rear && middle) {
    B = glm::distance(middle->Position(), front->Position());
    C = glm::distance(middle->Position(), rear->Position());
    L = B + C;
  }
  flames = NitroFlames(object());
  bodyMotion = object().Add<CarAcceleration>();
  bodyMotion->car = this;
  bodyMotion->maxTravel = 0.009f;
  object().Add<ComputerAudio>();
}

void ComputerControleScript::ChooseDriver() {
  constexpr struct {
    float soonest, latest;     // s
    float shiftEarly;          // percent of the rev limit
    float launchBelow;         // rpm under the peak of torque
    float pace;                // share of the car's speed
    float nitroFrom, nitroTo;  // m behind, m ahead
  } kLevels[] = {{0.25f, 0.35f, 7, 750, 0.94f, 8, 2},
                 {0.1f, 0.2f, 5, 250, 0.97f, 4, 8},
                 {0.05f, 0.1f, 3, 150, 0.98f, 4, 20},
                 {0.001f, 0.05f, 2, 50, 0.99f, 0, 0}};
  auto& level = kLevels[std::clamp(GMS::difficulty, 1, 4) - 1];
  float skill = GMS::gameDifficultySetting, slack = 2.f - skill;
  computerReactionTime = engine::Random::Range(level.soonest, level.latest) * slack;
  shiftRpmPercentage = level.shiftEarly * slack;
  launchRpm = std::clamp(maxTorqueRpm - level.launchBelow * slack, idle, engineMaxRpm);
  computerDifficulty = level.pace * skill;
  distanceToActivateNitro = level.nitroFrom;
  distanceToDesActivateNitro = level.nitroTo;
}

void ComputerControleScript::Frame() {
  if (GMS::race && Clock::deltaTime == 0) return;
  if (wheelsOnGround && !touchedGround) {
    touchedGround = true;
    if (GMS::mainMenu) Log::Info("Start Potential computer");
  }
  if (centerOfMass) centerOfMassHeight = centerOfMass->Position().y;
  if (!GMS::mainMenu && !Race::resultsPanelOn)
    carSpeed = speedMeter.Measure(object().Position().z, RaceDeltaTime());
  held = RaceFinish::stopCars;

  if (accelerate)
    AccelerateCar();
  else
    TPS = engine::Clamp01(TPS - 0.5f);
  RevAtTheLights();
  VolumetricEffiency();
  CalculateSpeed();
  if (computerReactionStart) {
    Move();
    CheckWheelSpin();
  }
  if (GMS::race) RaceCheckOnUpdate();
  if (Race::finish) bodyMotion->Settle();
}

void ComputerControleScript::CalculateSpeed() {
  Evaluate(RaceDeltaTime());
  BurnNitro();
}

// ---------------------------------------------------------------- the driver

// Blips the throttle: the revs rise almost to the launch rpm and fall again.
void ComputerControleScript::RevAtTheLights() {
  if (!Race::christmasStart || computerReactionStart || carFinish) return;
  if (rpm <= launchRpm - 900.f) revUp = true;
  if (rpm >= launchRpm - 100.f) revUp = false;
  float time = Clock::deltaTime * engineInertia;
  rpm = revUp ? Lerp(rpm, launchRpm, time) : Lerp(rpm, launchRpm - 1000.f, time * 0.5f);
}

void ComputerControleScript::ComputerReactionStart() {
  accelerate = true;
  Run(Launch());
}

// The opponent starts with at least as much nitro as the player.
engine::Sequence ComputerControleScript::Launch() {
  co_await engine::Seconds(computerReactionTime);
  computerReactionStart = true;
  clutch = false;
  rpm = launchRpm;
  nitroX = std::max(std::min(nitroX, nitroCapacity), CarNitro::X);
}

void ComputerControleScript::AccelerateCar() {
  TPS = engine::Clamp01(TPS + 0.1f);
  if (clutch || !gearUp || carFinish || gear > topGear) return;
  if (rpm > rpmBestShiftPoint - GMS::PercentageToValue(shiftRpmPercentage, engineMaxRpm)) Run(GearUp());
}

engine::Sequence ComputerControleScript::GearUp() {
  ChangeGear(1);
  co_await WaitInRaceTime(shiftTime);
  gearUp = true;
}

void ComputerControleScript::CarFinish() {
  computerReactionStart = wheelSpin = false;
  carSpeed = currentSpeed = driveWheelRotationPerSeconds = wheelRotationPerSeconds = 0;
  rpm = idle;
  stopNitroForTheRace = true;
  ActivateOrDeactivateNitro(false);
}

// ---------------------------------------------------------------- nitro

void ComputerControleScript::NitroActivationLogic() {
  if (!gearUp || gear < 3 || wheelSpin || Race::finish || !Race::canShift) return;
  float behind = CarControleScript::progression - progression;
  if (!nitroOn && behind > distanceToActivateNitro) ActivateOrDeactivateNitro(true);
  if (nitroOn && behind < -distanceToDesActivateNitro) ActivateOrDeactivateNitro(false);
}

void ComputerControleScript::ActivateOrDeactivateNitro(bool activate) {
  nitroOn = activate;
  flames.ActivateOrDeactivateNitro(activate);
}

void ComputerControleScript::BurnNitro() {
  if (!stopNitroForTheRace) {
    NitroActivationLogic();
    if (nitroX <= 0 || held || carFinish) {
      stopNitroForTheRace = true;
      ActivateOrDeactivateNitro(false);
    }
  }
  float time = RaceDeltaTime();
  if (nitroOn) nitroX = std::clamp(nitroX - CarNitro::nitroDechargeRate * time, 0.f, nitroCapacity);
  nitroAcceleration = Lerp(nitroAcceleration, nitroOn ? nitroPower : 0.f, time * 3.6f);
}

// ---------------------------------------------------------------- motion

void ComputerControleScript::Move() {
  if (GMS::loading || !GMS::race) return;
  float time = RaceDeltaTime();
  carAcceleration = totalEffort / carMassEquipped;
  if (speedRpm < engineMaxRpm)
    currentSpeed += time * carAcceleration;
  else if (speedRpm > engineMaxRpm && gearUp)
    currentSpeed = Lerp(currentSpeed, tireCircumference * ((engineMaxRpm - idle) / finalRatio / 60.f), time);
  auto place = object().Position();
  place.z += currentSpeed * time * computerDifficulty;
  object().SetPosition(place);
}

void ComputerControleScript::CheckWheelSpin() {
  if (carSpeed <= 1 || carFinish || !gearUp) {
    wheelSpin = wheelSpinFront = wheelSpinRear = false;
    return;
  }
  bool slips = driveWheelType != 2 &&
               carTractiveEffort > tireMaxGrip;  // With all-wheel drive each axle has its own flag.
  wheelSpin = (slips && accelerate) || speedRpm > engineMaxRpm + 500.f;
}

// ---------------------------------------------------------------- figures

void ComputerControleScript::PhysicsStep() {
  if (!touchedGround || !GMS::mainMenu || GMS::computerPotentialChecked ||
      !potentialRun.RunPotentialCalculation(*this))
    return;
  GMS::computerPotentialTime = potentialRun.TimeOverDistance();
  GMS::computerPotentialChecked = true;
}

void ComputerControleScript::RaceCheckOnUpdate() {
  constexpr float kMoved = 0.02f;
  float z = object().Position().z;
  auto& reaction = *ComputerTimerReaction::inst;
  auto& timer = *ComputerTimer::inst;
  auto& to100 = *ComputerTimerTo100::inst;
  if (z >= transformFinish) {
    if (carFinish) return;
    carFinish = true;
    accelerate = false;
    finishPosZ = z;
    speedFinish = carSpeed;
    timer.StopTimer();
    Race::isRaceFinish = true;
    return;
  }

  if (Race::christmasEnded) {
    if (z > kMoved && !carStart) {
      carStart = true;
      reactionFinishPosZ = z;
      reaction.StopTimerReaction();
      timer.StartTimer();
      to100.StartTimer();
    } else if (!carStart) {
      posZReaction = z;
      timeReaction = reaction.GetLastTime();
    }
    if (carSpeed >= 100 && !capture0To100) {
      accelerationSpeedFinish = carSpeed;
      capture0To100 = true;
      to100.StopTimer();
    } else if (!capture0To100) {
      speedTo100 = carSpeed;
      timeTo100 = to100.GetLastTime();
    }
  }
  posZ = z;
  time = RaceFinish::zoomHasBeenActivated ? ComputerTimer::playTime : timer.GetLastTime();
  lastCarAcceleration = carAcceleration;
  speed = carSpeed;
}

}  // namespace game
