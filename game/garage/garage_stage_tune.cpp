// The garage's tuning: one value for each part whose last kit was bought and whose tuning was unlocked.
#include "engine/core/log.h"
#include "game/car/car_controle_script.h"
#include "game/garage/garage_part_panel.h"
#include "game/garage/garage_stage.h"
#include "game/garage/save_tune_regular_car.h"
#include "game/presentation/game_sounds.h"
#include "game/presentation/instantiate_particles.h"
#include "game/records/car_upgrades.h"
#include "game/state/gms.h"

namespace game {

namespace {
// The launch limit goes up to the maximum rpm of the last engine kit.
void FitLaunchSlider(engine::Slider& slider) {
  auto& car = *CarControleScript::carScript;
  slider.minValue = car.idle;
  slider.maxValue = engine::RoundHalfEven(car.defaultEngineMaxRpm *
                                          (1.f + Upgrades::UpgradeEngineMaxRpm(GMS::maxCarStage) / 100.f));
}
}  // namespace

void GarageStage::SetupSliders() {
  currentTune = SaveTuneRegularCar::inst->startTune;
  for (auto& page : pages) {
    if (page->part == CarPart::kEngine) FitLaunchSlider(*page->tuneSlider);
    page->tuneSlider->SetQuietly(currentTune[page->part]);
  }
}

void GarageStage::SliderTouched() {
  if (auto& dialog = *SaveTuneRegularCar::inst; dialog.startChecking) {
    for (auto& page : pages) {
      int part = page->part;
      float value = page->tuneSlider->value;
      if (canTune[part]) currentTune[part] = dialog.IsChange(part, value) ? value : dialog.startTune[part];
    }
    dialog.RefreshPrices();
  }
  RefreshLater();
}

void GarageStage::ChooseWheels(int type) {
  GameSounds::MenuButton();
  pages[CarPart::kTires]->tuneSlider->Set(float(type));
}

// Restores the last paid tune value and the installed kit.
void GarageStage::Reset(int part) {
  GameSounds::MenuButton();
  pages[part]->tuneSlider->SetQuietly(SaveTuneRegularCar::inst->startTune[part]);
  currentUpgrade[part] = Record().upgrade[part];
  ReSetupCar();
}

void GarageStage::Default(int part) {
  GameSounds::MenuButton();
  pages[part]->tuneSlider->Set(DefaultTune(part));
}

float GarageStage::DefaultTune(int part) const {
  if (part == CarPart::kEngine) return engine::RoundHalfEven(CarControleScript::carScript->maxTorqueRpm);
  return SaveTuneRegularCar::inst->defaultTune[part];
}

// ---------------------------------------------------------------- unlocking and installing

void GarageStage::BuyTuneMedal(int part) {
  if (!GMS::Spend(GMS::goldMedal, goldMedalCost, "Tune")) return;
  GameSounds::BuySound();
  boughtAt = time;
  InstantiateParticles::inst->InstantiateBoughtWithMedalParticles(pages[part]->MedalPanel(), true);
  UnlockTune(part);
  ResetScrollRectPosition();
}

// Tuning starts from the car's current value; the launch limit starts at the maximum rpm.
void GarageStage::UnlockTune(int part) {
  auto& car = *CarControleScript::carScript;
  auto& dialog = *SaveTuneRegularCar::inst;
  const PerPart<float> now{engine::RoundHalfEven(car.engineMaxRpm), car.finalDrive, car.dragCoefficient,
                           float(car.driveWheelType), 1};
  Record().unlock[part] = true;
  if (part == CarPart::kEngine) {
    Record().launchRpmLimiter = now[part];
    Record().SaveLaunchRpmLimiter();
    FitLaunchSlider(*pages[part]->tuneSlider);
  }
  currentTune[part] = dialog.startTune[part] = dialog.defaultTune[part] = now[part];
  pages[part]->tuneSlider->SetQuietly(now[part]);
  SaveChanges();
  ReSetupCar();
}

void GarageStage::InstallTune(int part) {
  Record().SetTune(part, currentTune[part]);
  SaveTuneRegularCar::inst->startTune[part] = currentTune[part];
}

void GarageStage::SaveTuneChanges() {
  Record().SaveTuneChanges();
  engine::Log::Info("Changes Saved");
}

}  // namespace game
