#include "game/car/car_controle_script.h"

#include <algorithm>
#include <cmath>
#include <string>
#include <utility>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/ui/widgets.h"
#include "game/bodyshop/body_shop.h"
#include "game/bodyshop/car_style.h"
#include "game/builder/create_car.h"
#include "game/car/car_acceleration.h"
#include "game/car/car_nitro.h"
#include "game/car/car_set_up.h"
#include "game/car/car_shift.h"
#include "game/car/car_timer.h"
#include "game/car/race_time.h"
#include "game/car/torque_curves_list.h"
#include "game/car/wheel_script.h"
#include "game/garage/car_panel.h"
#include "game/garage/garage_stage.h"
#include "game/garage/save_tune_regular_car.h"
#include "game/garage/tune_warning_panel.h"
#include "game/hub/player_home.h"
#include "game/hub/shared/gms_panel.h"
#include "game/race/race.h"
#include "game/race/race_finish.h"
#include "game/race/results/race_details.h"
#include "game/records/car_logos.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(CarControleScript)

using engine::Clock;
using engine::Log;
using engine::Object;

namespace {

void Hide(Object& car, const char* path) {
  if (auto part = car.Find(path)) part->SetActive(false);
}

// Returns true once after a panel has cleared the flag.
bool Take(bool& checked) { return !std::exchange(checked, true); }

}  // namespace

void CarControleScript::Created() { carScript = this; }

void CarControleScript::Assemble() {
  _carAcceleration = object().Add<CarAcceleration>();
  _carShift = object().Add<CarShift>();
  _carNitro = object().Add<CarNitro>();
  CarSetUp::SetupCar(*this);
  Log::Info("nitro x = " + std::to_string(CarNitro::X));
  Log::Info("nitro capacity = " + std::to_string(CarNitro::nitroCapacity));
}

void CarControleScript::Started() {
  canCheckForSpeedRecord = false;
  Assemble();
  _carAcceleration->car = this;
  FindAxles();

  car = GMS::CarToDisplay();
  ApplyUpgrades();
  rpm = idle;
  RpmDifHigh() = engineMaxRpm - maxTorqueRpm;
  maxHpRpm = maxTorqueRpm;
  RestartShiftSearch();
  gear = 1;
  gearUp = true;
  TorqueCurvesList::SelectCurveForCar(*this);
  if (GMS::race) transformFinish = GMS::distance;
  ShowForScene();
}

void CarControleScript::Refreshed() {
  if (auto plate = object().Find("CarBodyWithWheels/CarBody/LicensePlate"))
    if (auto text = plate->Get<engine::Text>()) text->text = GMS::playerName;
}

void CarControleScript::FindAxles() {
  auto front = object().Find("CarBodyWithWheels/FrontAxlePosition");
  auto rear = object().Find("CarBodyWithWheels/RearAxlePosition");
  auto middle = object().Find("CarBodyWithWheels/AxlesPosition");
  centerOfMass = object().Find("CarBodyWithWheels/CarBody/CenterOfMass");
  if (!front || !rear || !middle) return;
  B = glm::distance(middle->Position(), front->Position());
  C = glm::distance(middle->Position(), rear->Position());
  L = B + C;
}

void CarControleScript::ShowForScene() {
  if (GMS::race) return;
  if (GMS::drive) {
    if (auto player = Object::FindByName("Player1")) player->SetParent(&object());
    return;
  }
  Hide(object(), "CarBodyWithWheels/CarBody/Driver");
  if (!GMS::garage && !GMS::createCar) return;
  for (auto part : {"CarBodyWithWheels/CarBody/Flares", "CarBodyWithWheels/CarBody/Exhaust",
                    "CarBodyWithWheels/CarBody/Trails", "CarBodyWithWheels/CarBody/LicensePlate",
                    "StayOnGround/ShadowPlane"})
    Hide(object(), part);
}

void CarControleScript::Frame() {
  if (wheelsOnGround && !touchedGround) touchedGround = startPotential = true;
  driving = GMS::race || GMS::drive;
  // The car stops with the clock, not with the pause flag: the frame in which a pause begins still counts.
  if (driving && Clock::deltaTime == 0) return;
  held = RaceFinish::stopCars;
  manualTransmission = GMS::manualTransmission;
  boosts = {GMS::mechanicTuneAcceleration, GMS::tireGripBonus, GMS::shiftTimeBonus};
  if (_carNitro) nitroAcceleration = _carNitro->nitroAcceleration;
  if (centerOfMass) centerOfMassHeight = centerOfMass->Position().y;

  CaptureSpeed();
  if (driving) Drive();
  bool isMeasured = !maxHpDone && TorqueCurvesList::curveDone;
  if (isMeasured) ScanPower();
  VolumetricEffiency();
  CalculateSpeed();
  if (isMeasured && CarPanel::inst) CarPanel::inst->CreateCarUpgradesDisplay();
  if (maxHpDone && !maxSpeedDone) MaxSpeed();
  Move();
  CheckWheelSpin(canCheckForSpeedRecord);
  if (GMS::race && !held) RaceCheckOnUpdate();  // The results move the car.
}

void CarControleScript::MaxSpeed() {
  Drivetrain::MaxSpeed();
  if (maxSpeedDone) Log::Info("max speed = " + std::to_string(maxSpeed));
}

bool CarControleScript::IsMeasuringSpeed() const { return driving && !Race::finish; }

void CarControleScript::CaptureSpeed() {
  if (GMS::garage || GMS::createCar || GMS::bodyShop || GMS::mainMenu) return;
  if (PlayerHome::inst) {
    if (PlayerHome::inst->isAnimationFinish) {
      carSpeed = 0;
      return;
    }
  } else if (!IsMeasuringSpeed()) {
    return;
  }
  carSpeed = speedMeter.Measure(object().Position().z, RaceDeltaTime());
}

void CarControleScript::Drive() {
  bool isOver = Race::IsOverFor(*this);
  if (isOver) accelerate = braked = false;
  if (gear == 1) {
    CarStart();
    accelerate ? AccelerateButton() : CompressionBrakeButton();
  } else if (!isOver) {
    if (!GMS::HasPedal()) accelerate = true;
    accelerate ? AccelerateButton() : CompressionBrakeButton();
    BestShiftPoint();
  }
}

// A launch is rated against the peak of torque.
void CarControleScript::CarStart() { rpmBestShiftPoint = maxTorqueRpm; }

void CarControleScript::BestShiftPoint() {
  if (gear >= 2) static_cast<ShiftFigures&>(*this) = FiguresAt(rpm, gear);
}

void CarControleScript::TakeSpeedRecord() {
  if (carSpeed <= SpeedRecord()) return;
  SpeedRecord() = carSpeed;
  GMS::carBestSpeedRecord = GMS::CarToDisplay();
}

void CarControleScript::CalculateSpeed() {
  if (GMS::drive && gear >= 3 && speedRpm < engineMaxRpm) {
    // The torque in currentHp is that of the frame before, so revs that rise make it too high.
    float power = Efficiency(speedRpm) * Torque() * boosts.torque * speedRpm / 5252.f;
    maxHp2 = std::max(maxHp2, maxHp + 1);
    if (power >= maxHp2) maxHp2 = power, powerRpm = speedRpm;
  }
  Evaluate(RaceDeltaTime());
  RpmDifHigh() = engineMaxRpm - maxTorqueRpm;
  if (GMS::bodyShop && BodyShop::shown.chassisNumber == CarLogos::Of(GMS::carSelected).chassisNumber) {
    BodyShop::weightOnFrontInstalledRatio = weightOnFrontRatio;
    BodyShop::weightOnRearInstalledRatio = weightOnRearRatio;
  }
  ReportToPanels();
}

void CarControleScript::ReportToPanels() {
  torqueIncreaseFromNitro = CarNitro::nitroPower * Torque() / 100.f;
  torqueIncreaseFromNitroBonus = torqueIncreaseFromNitro * CarNitro::nitroRatio - torqueIncreaseFromNitro;
  capacityIncreaseFromNitro = CarNitro::CapacityChange(CarNitro::nitroCapacity, CarNitro::nitroRatio);

  if (Take(CarPanel::lastTopGearChecked)) {
    CarPanel::lastTopGear = topGear;
    Log::Info("top gear = " + std::to_string(topGear));
  }
  auto& panel = CarPanel::inst;
  if (GMS::createCar && Take(CarPanel::lastMaxSpeedChecked)) {
    CarPanel::lastMaxSpeed = maxSpeedInGear;
    CarPanel::lastFinalDrive = finalDrive;
    CarPanel::lastFrontalArea = frontalArea;
    CarPanel::lastNitroPower = torqueIncreaseFromNitro;
    CarPanel::lastNitroCapacityBonus = capacityIncreaseFromNitro;
    CarPanel::lastNitroPowerBonus = torqueIncreaseFromNitroBonus;
    CarPanel::lastTireDiameter = tireDiameter;
    if (panel) panel->CreateCarUpgradesDisplay();
  }
  if (!GMS::garage) return;

  // In the garage the old values are those from before the tuning.
  auto& tune = SaveTuneRegularCar::inst;
  bool transmission = tune && GarageStage::canTune[CarPart::kTransmission];
  bool nitro = tune && GarageStage::canTune[CarPart::kNitro];
  if (Take(CarPanel::lastMaxSpeedChecked)) {
    CarPanel::lastMaxSpeed = maxSpeedInGear;
    if (transmission)
      for (float& speed : CarPanel::lastMaxSpeed)
        speed *= finalDrive / tune->startTune[CarPart::kTransmission];
    if (panel) panel->UpgradesDisplay();
  }
  if (Take(CarPanel::lastNitroChecked)) {
    float ratio = nitro ? tune->startTune[CarPart::kNitro] : CarNitro::nitroRatio;
    CarPanel::lastNitroPower = torqueIncreaseFromNitro;
    CarPanel::lastNitroPowerBonus = torqueIncreaseFromNitro * ratio - torqueIncreaseFromNitro;
    CarPanel::lastNitroCapacityBonus = CarNitro::CapacityChange(CarNitro::nitroCapacity, ratio);
    if (panel) panel->UpgradesDisplay();
  }
  if (Take(CarPanel::lastFinalDriveChecked)) {
    CarPanel::lastFinalDrive = transmission ? tune->startTune[CarPart::kTransmission] : finalDrive;
    if (panel) panel->UpgradesDisplay();
  }
}

void CarControleScript::Move() {
  if (GMS::loading || GMS::garage || GMS::createCar || GMS::bodyShop || GMS::playerHome) return;
  CheckAcceleration(RaceDeltaTime());
  auto place = object().Position();
  place.z += currentSpeed * RaceDeltaTime();
  object().SetPosition(place);
}

void CarControleScript::RaceCheckOnUpdate() {
  float z = object().Position().z;
  bool moved = z > kStartLine;
  auto& reaction = CarTimerReaction::inst;
  auto& timer = CarTimer::inst;
  auto& to100 = CarTimerTo100::inst;
  if (carStart && !GMS::HasPedal()) usedAutomaticAcceleration = true;

  if (Race::christmasEnded) {
    if (moved) {
      reactionFinishPosZ = z;
      reaction->StopTimerReaction();
    } else {
      posZReaction = z;
      timeReaction = reaction->GetLastTime();
    }
    reaction->StopTimerFalseStart();
  } else if (moved) {
    Race::falseStart = true;
    if (!Race::falseStartOn) {
      Race::inst->RedLightOffStart();
      reaction->StartTimerFalseStart();
    }
  }

  if (Race::christmasStart && moved && !carStart) {
    carStart = true;
    timer->StartTimer();
    to100->StartTimer();
    RaceDetails::PlaceEmptyRpmDot(rpm, z);
  }
  if (!carStart) return;

  if (carSpeed >= 100 && !capture0To100) {
    accelerationSpeedFinish = carSpeed;
    capture0To100 = true;
    to100->StopTimer();
  } else {
    speedTo100 = carSpeed;
    timeTo100 = to100->GetLastTime();
  }
  if (z < transformFinish) {
    posZ = z;
    time = RaceFinish::zoomHasBeenActivated ? CarTimer::playTime : timer->GetLastTime();
    lastCarAcceleration = carAcceleration;
    speed = carSpeed;
  } else if (!std::exchange(hasCrossedLine, true)) {
    canCheckForSpeedRecord = false;
    carFinish = MayFinish();
    finishPosZ = z;
    speedFinish = carSpeed;
    timer->StopTimer();
    Race::isRaceFinish = true;
    RaceDetails::PlaceEmptyRpmDot(rpm, z);
    RaceDetails::PlaceEmptyDot(carSpeed, currentTorqueForGraph, currentHpForGraph, z);
  }

  if (canCheckForSpeedRecord && std::fmod(z, 10.f) <= 1) {
    if (gearUp) RaceDetails::PlaceEmptyRpmDot(rpm, z);
    RaceDetails::PlaceEmptyDot(carSpeed, currentTorqueForGraph, currentHpForGraph, z);
  }
}

void CarControleScript::ScanPower() {
  Log::Info("Check Max Hp");
  MaxHp();
  GMS::carPowerRpm = engine::RoundHalfEven(powerRpm);
  GMS::carHp = engine::RoundHalfEven(maxHp);
  CarStyle::carWeight = int(carMass);
  if ((GMS::createCar || GMS::garage) && Take(CarPanel::lastPowerChecked)) {
    CarPanel::lastPower = maxHp;
    CarPanel::lastPowerRpm = powerRpm;
    Log::Info("LastPower = " + std::to_string(maxHp));
  }
  if (CarPanel::inst) CarPanel::inst->RefreshCarSpecifications();
}

void CarControleScript::RefreshMaxHp() {
  maxHp = myCurrentMaxSpeed = 0;
  maxHpRpm = maxTorqueRpm;
  maxHpDone = maxSpeedDone = false;
}

// The test drive finishes a rating that the hub left open, as its specifications show it.
void CarControleScript::PhysicsStep() {
  if (!startPotential || !TorqueCurvesList::curveDone || !WheelScript::wheelMassDone ||
      GMS::potentialChecked || GMS::logoScene || GMS::race || GMS::loading)
    return;
  if (potentialRun.RunPotentialCalculation(*this)) FinishPotential();
}

// The search for the shift points takes one step a frame. A car that is put away earlier can't wait for it.
void CarControleScript::CompletePotential() {
  constexpr int kMostSteps = 200;
  for (int step = 0; step < kMostSteps && !GMS::potentialChecked; ++step) {
    CheckShiftPoints();
    PhysicsStep();
  }
}

void CarControleScript::FinishPotential() {
  GMS::potentialTime = potentialRun.TimeOverDistance();
  GMS::potentialChecked = true;
  auto& panel = CarPanel::inst;
  if (car != 0) {
    Log::Info("PotentialTime = " + std::to_string(GMS::potentialTime));
    float stage = GMS::carStageForPotential();
    if (GMS::garage && GarageStage::inst) {
      auto& browsed = GarageStage::inst->currentUpgrade;
      stage =
          float(browsed[CarPart::kEngine] + browsed[CarPart::kTransmission] + browsed[CarPart::kChassis]) /
          3.f;
    }
    Log::Info("Car stage = " + std::to_string(stage));
    GMS::potential = PotentialRun::CheckPotential(car, stage);
  } else {
    if (GMS::createCar && potentialRun.noMoreAccelerationDetected && !TuneWarningPanel::dontShowAgain &&
        CreateCar::open[CreateCar::kTransmission] && TuneWarningPanel::inst)
      TuneWarningPanel::inst->WarningMessage(TuneWarningPanel::kNoMoreAcceleration);
    GMS::potential = potentialRun.ProjectRating();
  }
  bool isInstalled = GMS::playerHome || GMS::mainMenu;  // In the workshops, parts are tried.
  bool isOwn = car == std::max(GMS::carSelected, 0) && !GMS::IsCarLent();
  if (isOwn && (Take(CarPanel::lastPotentialChecked) || isInstalled)) {
    CarPanel::lastPotential = GMS::potential;
    if (panel && car != 0 && GMS::garage) panel->UpgradesDisplay();
  }
  if (panel && car == 0 && GMS::createCar) panel->CreateCarUpgradesDisplay();
  if (panel) panel->RefreshCarPotential();
  if (GMSPanel::inst) GMSPanel::inst->RefreshPotential();
}

void CarControleScript::ResetPotential() {
  TorqueCurvesList::curveDone = false;
  CarSetUp::SetupCar(*this);
  ApplyUpgrades();
  RpmDifHigh() = engineMaxRpm - maxTorqueRpm;
  RestartShiftSearch();
  potentialRun = {};
  GMS::potentialChecked = false;
  if (GMSPanel::inst) GMSPanel::inst->RefreshPotential();
  if (CarPanel::inst) CarPanel::inst->RefreshCarPotential();
  TorqueCurvesList::SelectCurveForCar(*this);
  WheelScript::wheelMassDone = false;
  startPotential = true;
}

void CarControleScript::DistanceFromShift(float speed) {
  shiftTimeTroughRace += speed * kMetersPerSecond * shiftTime;
}

void CarControleScript::AccelerateButton() { _carAcceleration->AccelerateCar(); }
void CarControleScript::CompressionBrakeButton() { _carAcceleration->CompressionBrake(); }
void CarControleScript::GearUpButton() { _carShift->GearUpTrue(); }
void CarControleScript::GearDownButton() { _carShift->GearDownTrue(); }
void CarControleScript::ActivateNitroButton() { _carNitro->NitroActivated(); }
void CarControleScript::BrakePressButton() { braked = GMS::drive; }
void CarControleScript::BrakeReleasedButton() { braked = false; }

}  // namespace game
