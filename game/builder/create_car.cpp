#include "game/builder/create_car.h"

#include <algorithm>

#include "game/builder/build_value.h"
#include "game/builder/create_car_model.h"
#include "game/builder/create_car_tab_menu.h"
#include "game/builder/create_car_torque_curve.h"
#include "game/builder/save_tune.h"
#include "game/car/car_controle_script.h"
#include "game/garage/car_panel.h"
#include "game/garage/tune_warning_panel.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/presentation/cameras/camera_target_create_car.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"
#include "game/state/startup/loading_panel.h"
#include "game/tutorial/tutorial_tune_panel.h"

namespace game {
BEHAVIOUR(CreateCar, OpenPage, OpenDynoFullScreen, CloseDynoFullScreen, NextMode, BackMode, XRay,
          StartTestVexa, DisplayNotes, GoSaveTune, Default, Reset)

// ---------------------------------------------------------------- the screen

void CreateCar::Started() {
  Multipliers();
  DeriveValues();
  if (!maxAndLowValuesOnlyOnce) SetMaxAndLowValues();
  SaveTune::inst->TotalCost();  // An unpaid build may be back from its test drive.
}

void CreateCar::Disabled() {
  inst = nullptr;
  open = {};
  showTabMenu = dynoFullScreen = false;
}

void CreateCar::Frame() {
  for (int section = 0; section < kSections; ++section) GMS::SetActiveSafe(pages[section], open[section]);
  bool showsGraph = open[kDyno] && !GMS::openSaveTune && !GMS::cameraCheck && !GMS::openMecanoScenario;
  GMS::SetActiveSafe(torqueCurvePanel, showsGraph && !dynoFullScreen);
  GMS::SetActiveSafe(fullSizeFrame, showsGraph && dynoFullScreen);
  GMS::SetActiveSafe(gridCanvas, !open[kDyno]);
  ShowPanels(showTabMenu, TutorialTunePanel::tutorialIsOn,
             TutorialTunePanel::IsLeading() || GMS::openTuneWarning || GMS::openSaveTune);
  // How large the part of each page shows on the canvas, and then the whole car.
  constexpr engine::Vec2 kSubjects[] = {{520, 360},  {240, 510},  {460, 360}, {900, 380},
                                        {1000, 440}, {1300, 620}, {1300, 560}};
  // The dyno's camera looks down on the car's nose, beside the graph.
  constexpr float kNoseToMiddle = 250, kGraph = 448;
  engine::Vec2 subject = kSubjects[ShownSection()];
  MakeRoom(showTabMenu, subject, open[kDyno] ? kNoseToMiddle : 0, open[kDyno] ? kGraph : 0);
}

int CreateCar::ShownSection() { return int(std::ranges::find(open, true) - open.begin()); }

void CreateCar::OpenPage(int section) {
  GameSounds::MenuButton();
  open = {};
  open[section] = showTabMenu = true;
  if (auto model = CreateCarModel::inst) model->Show();
  if (section == kEngine && !alreadyShowedEngineWarning) {
    alreadyShowedEngineWarning = true;
    TuneWarningPanel::inst->WarningMessage(TuneWarningPanel::kEngineIntroduction);
  }
}

void CreateCar::Turn(int by) {
  GameSounds::MenuButton();
  if (showTabMenu) CreateCarTabMenu::inst->Main((ShownSection() + by + kSections) % kSections);
}

void CreateCar::OpenDynoFullScreen() {
  GameSounds::EntrySound();
  dynoFullScreen = !TutorialTunePanel::IsLeading();
}

void CreateCar::CloseDynoFullScreen() {
  GameSounds::EntrySound();
  dynoFullScreen = false;
}

void CreateCar::XRay() {
  if (auto model = CreateCarModel::inst) model->XRay();
}

void CreateCar::StartTestVexa() {
  if (GMS::loading) return;
  GameSounds::MenuButton();
  CameraRace::isAnimationFinish = false;
  LoadingPanel::inst->StartLoadingTestDrive();
}

void CreateCar::DisplayNotes() {
  GameSounds::MenuButton();
  GMS::displayNotesCreateCar = InstantiatePanel::createCarNotesPanel.Show();
}

void CreateCar::GoSaveTune() {
  auto& changes = *SaveTune::inst;
  changes.TotalCost();
  hitBackButton = true;
  SaveTune::totalTuneCost > SaveTune::kCounts ? changes.OpenSaveTune() : CreateCarBack();
}

void CreateCar::CreateCarBack() {
  if (GMS::loading) return;
  GameSounds::MenuButton();
  if (auto& car = CarControleScript::carScript) car->ResetPotential();
  LoadingPanel::inst->StartLoadingPlayerHome();
}

// ---------------------------------------------------------------- the build

void CreateCar::Change(int number, float to) {
  auto& value = BuildValue::Of(number);
  to = value.Rounded(to);
  value.Limit(to);
  value.field.Set(value.Rounded(to));
  CheckLimitAndCost();
}

void CreateCar::Explain(int number, float asked) {
  auto& value = BuildValue::Of(number);
  asked = value.Rounded(asked);
  auto* limit = value.Limit(asked);
  bool warnsAtLeast = number > Build::kGear1 && number <= Build::kFinalDrive;
  if (!limit && warnsAtLeast && value.field <= value.Least()) limit = &value.least[0];
  if (limit) TuneWarningPanel::inst->WarningMessage(limit->warning);
}

// Steps count from the minimum, unless that follows another value.
void CreateCar::Slide(int number, float to) {
  auto& value = BuildValue::Of(number);
  float origin = value.least[0].number;
  Change(number, origin + engine::RoundHalfEven((to - origin) / value.step) * value.step);
}

void CreateCar::Default(int section) {
  GameSounds::MenuButton();
  for (auto& value : BuildValue::All())
    if (value.section == section && value.TakesDefault()) value.field.Set(value.Default());
  CheckLimitAndCost();
}

void CreateCar::Reset(int section) {
  GameSounds::MenuButton();
  for (int number = 0; number < Build::kCount; ++number)
    if (auto& value = BuildValue::Of(number); value.section == section) value.field.Set(installed[number]);
  CheckLimitAndCost();
}

void CreateCar::CheckLimitAndCost() {
  if (!isChecking) Run(CheckLimiters());
}

// The build is clamped here too, since it may have been made under another career stage's limits.
engine::Sequence CreateCar::CheckLimiters() {
  isChecking = true;
  co_await GMS::frameDelay;
  isChecking = false;
  for (auto& value : BuildValue::All()) {
    float now = value.field;
    if (!open[value.section] || !value.Limit(now)) continue;
    value.field.Set(now);
    TuneWarningPanel::inst->WarningMessage(TuneWarningPanel::kAsFarAsItGoes);
  }
  DeriveValues();
  SaveTune::inst->TotalCost();
  if (auto& car = CarControleScript::carScript) {
    car->launchRpmLimiter = launchRpmLimiter;
    car->ResetPotential();
    car->RefreshMaxHp();
  }
  CreateCarTorqueCurve::redraw = true;
  if (auto panel = CarPanel::inst) panel->CreateCarUpgradesDisplay();
}

// The top gear is the last one whose ratio is lower than that of the gear before it.
void CreateCar::DeriveValues() {
  auto ratio = [](int gear) {
    auto& value = BuildValue::Of(Build::kGear1 + gear - 1);
    return value.Rounded(value.field);
  };
  topGear = 1;
  while (topGear < 6 && ratio(topGear) > ratio(topGear + 1) &&
         ratio(topGear + 1) > BuildValue::Of(Build::kGear1 + topGear - 1).Least())
    ++topGear;
  constexpr float kBreathing = 0.15f;
  VEStart = startTorque / indicatedTorque - kBreathing;
  VEFinish = finishTorque / indicatedTorque - kBreathing;
  FitLaunchLimiter();
}

}  // namespace game
