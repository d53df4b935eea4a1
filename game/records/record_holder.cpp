#include "game/records/record_holder.h"

#include <algorithm>

#include "game/bodyshop/car_style.h"
#include "game/builder/create_car.h"
#include "game/car/car_controle_script.h"
#include "game/car/car_nitro.h"
#include "game/car/car_set_up.h"
#include "game/car/car_timer.h"
#include "game/car/player_upgrades.h"
#include "game/garage/car_panel.h"
#include "game/garage/garage_stage.h"
#include "game/garage/save_tune_regular_car.h"
#include "game/records/car_upgrades.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(RecordHolder)

void RecordHolder::AddTo(engine::Object& carObject, int car) {
  if (CarUpgrades::Has(car)) carObject.Attach(std::make_unique<RecordHolder>(car));
}

void RecordHolder::Created() {
  Publish(car);
  if (car != 0) SetupLoadedCar(GMS::IsCarLent() ? CarUpgrades::Factory(car) : CarUpgrades::Of(car));
}

void RecordHolder::Publish(int car) {
  CarUpgrades& record = CarUpgrades::Of(car);
  CarTimer::carBest = GMS::quarterMile ? record.record : record.recordMile;
  record.LoadOnce();
  if (car != 0)
    SetUpCarStyle(record);
  else if (GMS::bodyShop)
    PlayerUpgrades::CheckChassisWheelsDiameterAndChassisWidth();
  else
    PlayerUpgrades::CheckCarWheelDiameterAndChassisWidth();
}

void RecordHolder::Started() {
  if (car != 0) return;
  auto& model = *CarControleScript::carScript;
  model.launchLimiter = GMS::stage > 5;
  model.launchRpmLimiter = CreateCar::launchRpmLimiter;
}

void RecordHolder::SetUpCarStyle(const CarUpgrades& record) {
  CarStyle::chassisNumber = GMS::carSelected;
  CarStyle::chassisWidth = record.defaultChassisWidth;
  CarStyle::wheelDiameter = record.defaultWheelDiameter;
  CarStyle::tireWidth = record.defaultTireWidth;
  CarStyle::frontRearTireWidthRatio = record.frontRearTireWidthRatio;
  CarStyle::frontRearWheelDiameterRatio = record.frontRearWheelDiameterRatio;
  CarStyle::driveWheelType = record.driveWheelType;
}

void RecordHolder::SetupUpgrades() {
  static_cast<UpgradeValues&>(*CarControleScript::carScript) = CarUpgrades::Of(car).Values();
}

void RecordHolder::SetupLoadedCar(const CarUpgrades& record) {
  SetupUpgrades();
  auto& model = *CarControleScript::carScript;
  Run(SetupCarUpgrades());
  if (record.unlock[CarPart::kEngine]) {
    model.launchLimiter = true;
    model.launchRpmLimiter = record.launchRpmLimiter;
  }
  CarNitro::nitroRatio = record.nitroRatio;
  CarNitro::X = record.nitroX;
  if (GMS::garage) SetupGarageTuneSliders(record);
}

// Rebuilds the car model from its upgrade values at the end of the frame.
engine::Sequence RecordHolder::SetupCarUpgrades() {
  co_await engine::EndOfFrame();
  CarSetUp::SetupCar(*CarControleScript::carScript);
  if (GMS::garage) SetupGarageTuneSliders(CarUpgrades::Of(car));
}

void RecordHolder::SetupGarageTuneSliders(const CarUpgrades& record) {
  auto& garage = GarageStage::inst;
  auto& dialog = SaveTuneRegularCar::inst;
  if (!garage || !dialog) return;
  dialog->startTune = record.CurrentTune();
  dialog->defaultTune = record.DefaultTune();
  garage->SetupSliders();
  dialog->startChecking = true;
}

void RecordHolder::Frame() {
  CarUpgrades& record = CarUpgrades::Of(car);
  if (GMS::garage && car != 0) FollowGarage(record);
  auto& model = *CarControleScript::carScript;
  bool isFaster = model.canCheckForSpeedRecord && model.carSpeed > record.recordSpeed;
  if (isFaster) {
    record.recordSpeed = model.carSpeed;
    model.TakeSpeedRecord();
  }
  if (std::exchange(wasFaster, isFaster) && !isFaster) GMS::SaveRecords();
}

void RecordHolder::AlreadyBought(const CarUpgrades& record) {
  for (int part = 0; part < CarPart::kCount; ++part)
    if (GarageStage::open[part]) GarageStage::alreadyBought = record.topUpgrade[part] >= GMS::maxCarStage;
}

// The model follows the installed kits and, for unlocked parts, the tune that is being edited.
void RecordHolder::FollowGarage(CarUpgrades& record) {
  SetupUpgrades();
  AlreadyBought(record);
  auto& model = *CarControleScript::carScript;

  auto& garage = GarageStage::inst;
  if (!garage) return;
  auto& tune = garage->currentTune;
  if (record.unlock[CarPart::kEngine]) {
    model.launchLimiter = true;
    model.launchRpmLimiter = tune[CarPart::kEngine];
  }
  if (record.unlock[CarPart::kTransmission]) model.finalDrive = tune[CarPart::kTransmission];
  if (record.unlock[CarPart::kChassis]) model.dragCoefficient = tune[CarPart::kChassis];
  if (record.unlock[CarPart::kTires]) model.driveWheelType = int(tune[CarPart::kTires]);
  if (record.unlock[CarPart::kNitro]) CarNitro::nitroRatio = tune[CarPart::kNitro];
}

}  // namespace game
