#include "game/garage/garage_stage.h"

#include <algorithm>
#include <cmath>

#include "engine/core/clock.h"
#include "game/car/car_controle_script.h"
#include "game/garage/car_panel.h"
#include "game/garage/garage_part_panel.h"
#include "game/garage/garage_tab_menu.h"
#include "game/garage/mechanical_model.h"
#include "game/garage/save_tune_regular_car.h"
#include "game/garage/tune_warning_panel.h"
#include "game/hub/shared/black_screen.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/presentation/cameras/camera_rotate.h"
#include "game/presentation/cameras/camera_target_garage.h"
#include "game/presentation/game_sounds.h"
#include "game/records/car_upgrades.h"
#include "game/services/mv2_achievements_and_leaderboards.h"
#include "game/state/gms.h"
#include "game/state/startup/loading_panel.h"
#include "game/tutorial/tutorial_garage_panel.h"

namespace game {
BEHAVIOUR(GarageStage, OpenPart, NextMode, BackMode, XRay, ShowAll, HelpButton, GoSaveTuneRegularCars,
          StartTest, NextStage, BackStage, BuyWithMoney, BuyWithToken, SliderTouched, ChooseWheels, Reset,
          Default, BuyTuneMedal)

using engine::Clock;

namespace {
constexpr float kPulse = 8;  // per second
constexpr engine::Vec3 kShake(0.008f, 0.02f, 0);
}  // namespace

// ---------------------------------------------------------------- life cycle

void GarageStage::Created() {
  inst = this;
  particlesTarget = engine::Object::FindByName("GarageParticlesTarget");
}

void GarageStage::Started() {
  currentUpgrade = Record().upgrade;
  StageKitText();
  MaxPurchasableUpgrades();
  ResetScrollRectPosition();

  auto unfinished = std::ranges::find_if(topUpgrade, [](int stage) { return stage < GMS::maxCarStage; });
  TutorialGaragePanel::part = int(unfinished - topUpgrade.begin());
  MV2AchievementsAndLeaderboards::RevealTuningKitStages();
}

void GarageStage::Disabled() {
  inst = nullptr;
  open = {};
  showTabMenu = false;
  showAll = true;
  GMS::potentialChecked = false;  // The kits that were looked at needn't be installed.
}

void GarageStage::Frame() {
  glowSpeed = kPulse * Clock::deltaTime;
  bool isOpen = std::ranges::count(open, true) > 0;
  ShowPanels(isOpen, TutorialGaragePanel::tutorialIsOn,
             TutorialGaragePanel::IsLeading() || GMS::openTuneWarning || GMS::openSaveTuneRegularCars);
  // How large each part shows on the canvas, and then the whole car.
  constexpr engine::Vec2 kSubjects[] = {{520, 360}, {620, 420}, {900, 380},
                                        {760, 440}, {900, 540}, {900, 640}};
  constexpr float kFarEnd = 110;  // On the overview the camera aims at the near end of the car.
  MakeRoom(isOpen, kSubjects[showAll ? CarPart::kCount : ShownPart()], isOpen ? 0 : kFarEnd);

  for (auto& page : pages) GMS::SetActiveSafe(page->object(), open[page->part]);
  showAllButton->interactable = isOpen;
  buyPanel->SetBool("Show", alreadyBought);
  if (!alreadyBought) buyPanel->progress = 0;  // It goes at once, as the page that it is about.
  GMS::SetActiveSafe(saveTunePanel, GMS::openSaveTuneRegularCars && !GMS::openRedeemMedal);
  for (int part = 0; part < CarPart::kCount; ++part)
    if (open[part]) GMS::SetActiveSafe(helpButton, canTune[part]);
  for (size_t type = 0; type < wheelTypes.size(); ++type)
    for (auto& part : wheelTypes[type]->object().GetAll<engine::Graphic>())
      part->color = ColorsAndSprites::selectionColors[float(type) == currentTune[CarPart::kTires]];

  if (!CameraRotate::inst) return;
  if (startShakeCamera)
    ShakeCamera();
  else
    startCameraOffSet = CameraRotate::inst->targetOffset;
}

void GarageStage::ShakeCamera() {
  CameraRotate::inst->targetOffset = startCameraOffSet + kShake * std::sin(time * 60);
}

engine::Sequence GarageStage::WaitAfterUpgrade() {
  startShakeCamera = true;
  co_await GMS::halfSecondDelay;
  startShakeCamera = false;
  if (auto orbit = CameraRotate::inst) orbit->targetOffset = startCameraOffSet;
  if (auto model = MechanicalModel::inst) model->ShowHideMechanicalModel();
  if (auto camera = CameraTargetGarage::inst) camera->CamTarget();
  ResetScrollRectPosition();
}

void GarageStage::ResetScrollRectPosition() {
  for (auto& page : pages) page->ScrollToTop();
}

// ---------------------------------------------------------------- parts and views

int GarageStage::ShownPart() { return int(std::ranges::find(open, true) - open.begin()); }

void GarageStage::OpenPart(int part) {
  GameSounds::MenuButton();
  open = {};
  open[part] = true;
  ResetScrollRectPosition();
  ReSetupCar();
}

void GarageStage::ClosePart() {
  open = {};
  showTabMenu = false;
  showAll = true;
  ReSetupCar();
}

void GarageStage::Turn(int by) {
  if (auto black = BlackScreen::inst) black->CameraChange();
  GameSounds::MenuButton();
  if (showTabMenu) GarageTabMenu::inst->Main((ShownPart() + by + CarPart::kCount) % CarPart::kCount);
}

void GarageStage::XRay() {
  GameSounds::MenuButton();
  xray = (xray + 1) % 3;
  if (auto model = MechanicalModel::inst) model->XRay();
}

void GarageStage::ShowAll() {
  GameSounds::MenuButton();
  showAll = !showAll;
  if (auto model = MechanicalModel::inst) model->ShowHideMechanicalModel();
  if (auto camera = CameraTargetGarage::inst) camera->CamTarget();
}

void GarageStage::HelpButton() {
  GameSounds::EntrySound();
  if (auto mechanic = TuneWarningPanel::inst) mechanic->InfoMessage(ShownPart());
}

// ---------------------------------------------------------------- leaving

void GarageStage::GoSaveTuneRegularCars() {
  GameSounds::EntrySound();
  backPressed = true;
  if (SaveTuneRegularCar::TotalTuneCost() > 0)
    SaveTuneRegularCar::inst->PayNewTuneNow();
  else
    GarageBack();
}

void GarageStage::GarageBack() {
  if (GMS::loading) return;
  GameSounds::MenuButton();
  CarControleScript::carScript->ResetPotential();
  CarPanel::lastPotentialChecked = false;
  LoadingPanel::inst->StartLoadingPlayerHome();
}

void GarageStage::StartTest() {
  if (GMS::loading) return;
  GameSounds::MenuButton();
  CameraRace::isAnimationFinish = false;
  LoadingPanel::inst->StartLoadingTestDrive();
}

}  // namespace game
