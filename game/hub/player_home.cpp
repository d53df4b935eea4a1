#include "game/hub/player_home.h"

#include <algorithm>
#include <utility>

#include "engine/core/clock.h"
#include "engine/graphics/camera.h"
#include "engine/input/input.h"
#include "engine/ui/costs.h"
#include "engine/ui/widgets.h"
#include "game/car/car_controle_script.h"
#include "game/car/cars_in_play.h"
#include "game/career/main_menu.h"
#include "game/career/requirement_script.h"
#include "game/garage/car_panel.h"
#include "game/hub/car_progress_panel.h"
#include "game/hub/player_home_tab_menu.h"
#include "game/hub/shared/black_screen.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/hub/shared/gms_panel.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/hub/shared/ui_panel_control_script.h"
#include "game/models/car_model.h"
#include "game/presentation/cameras/camera_target.h"
#include "game/presentation/game_sounds.h"
#include "game/presentation/render_texture_script.h"
#include "game/race/instantiate_cars.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "game/state/startup/loading_panel.h"
#include "game/tutorial/scenario_helper.h"
#include "game/tutorial/tutorial_home_panel.h"
#include "game/tutorial/tutorials.h"

namespace game {
BEHAVIOUR(PlayerHome, NextCar, BackCar, CarSelected, BuyWithMoney, BuyWithToken, BuyWithGoldMedal, Continue,
          GoGarage, GoBodyShop, GoTestDrive, OpenTransmissionNote, ManualTansmissionTrue,
          ManualTansmissionFalse, Cars, Leaderboards, Settings, RedeemMedal, TouchZoneTrue, TouchZonefalse,
          DontHaveEnoughMoney, PlayStartEngineSound)

using engine::Clock;
using Guide = TutorialHomePanel;

namespace {
bool AreFirstStepsDone() { return Guide::number >= Guide::kFirstStepsDone; }
}  // namespace

void PlayerHome::Created() {
  inst = this;
  mainSelectionPanel.MoveOut();
}

void PlayerHome::Destroyed() { inst = nullptr; }

void PlayerHome::Started() {
  helpFirstTime = true;
  showTabMenu = false;
  RequirementScript::ConstructAllRequirements();
  engine::Interface::dragThreshold = float(GMS::eventDragRatio);
  ShowMainCar();
}

// ---------------------------------------------------------------- the carousel

// A new player has no main car until the manager has spoken.
void PlayerHome::ShowMainCar() {
  if (!ScenarioHelper::helperScenario0Done) GMS::carSelected = -1;
  carDisplay = std::max(GMS::carSelected, 0);
  ShowCar();
}

void PlayerHome::ShowCar() {
  InstantiateCars::inst->InstantiateCarHome();
  GMS::potentialChecked = false;
  if (auto camera = CameraTarget::inst) camera->CamTargetPosition();
  RenderTextureScript::TakeShot();
  if (auto panel = CarPanel::inst) {
    panel->RefreshCarPotential();
    panel->RefreshCarSpecifications();
  }
  if (auto bar = GMSPanel::inst) bar->RefreshMaintenance();
  Refreshed();
}

void PlayerHome::Refreshed() {
  GetIn();
  Titles();
}

void PlayerHome::Titles() {
  carNameText->text = GMS::carName();
  RefreshCarTier();
}

void PlayerHome::RefreshCarTier() {
  carTierText->text = carDisplay == 0 ? Tr("Project") : Tr("Tier") + " " + std::to_string(GMS::carTier);
}

void PlayerHome::Browse(int step) {
  GameSounds::MenuButton();
  if (auto& car = CarControleScript::carScript) car->CompletePotential();  // The top bar goes on showing it.
  // A suggestion would darken the cars on offer. It comes again with the next visit.
  if (Guide::closeAnyways()) InstantiatePanel::DisablePlayerHomeTutorialPanel();
  carDisplay = Neighbour(step);
  ShowCar();
}

int PlayerHome::Neighbour(int step) {
  int places = GMS::numberOfCars + 1;
  return (carDisplay + step + places) % places;
}

void PlayerHome::NextCar() { Browse(1); }
void PlayerHome::BackCar() { Browse(-1); }

void PlayerHome::CarSelected() {
  RenderTextureScript::TakeShot();
  GameSounds::MenuButton();
  GameSounds::StartEngine();
  GMS::carSelected = carDisplay;
  Guide::Done(Guide::kMainCar);
  if (AreFirstStepsDone()) GMS::SaveCarSelected();
  ForgetLastValues();
  if (!checkForGarageTutorial) return;
  if (CanShowGarageTutorial())
    InstantiatePanel::InstantiatePlayerHomeTutorialPanel();
  else
    InstantiatePanel::DisablePlayerHomeTutorialPanel();
}

// The main car has changed, so whatever was derived from the previous one is out of date.
void PlayerHome::ForgetLastValues() {
  RenderTextureScript::TakeShot();
  if (auto bar = GMSPanel::inst) bar->RefreshPotential();
  GMS::potentialChecked = CarPanel::lastPotentialChecked = CarPanel::lastPowerChecked =
      CarPanel::lastMaxSpeedChecked = CarPanel::lastFinalDriveChecked = CarPanel::lastNitroChecked =
          CarPanel::lastTopGearChecked = CarPanel::lastWheelMassRatioChecked = false;
}

// ---------------------------------------------------------------- tabs and small buttons

void PlayerHome::ChooseTab(bool& tab) {
  GameSounds::MenuButton();
  cars = leaderboards = settings = redeemMedal = false;
  tab = true;
}

void PlayerHome::Cars() {
  ChooseTab(cars);
  CameraTarget::inst->CameraTargetCar();
}

void PlayerHome::TouchZoneTrue() { GMS::touchZone = true; }
void PlayerHome::TouchZonefalse() { GMS::touchZone = false; }

void PlayerHome::PlayStartEngineSound() { Run(StartEngineSoon()); }

engine::Sequence PlayerHome::StartEngineSoon() {
  co_await engine::Seconds(1);
  GameSounds::StartEngine();
}

void PlayerHome::OpenTransmissionNote() {
  GameSounds::EntrySound();
  InstantiatePanel::transmissionNotePanel.Join(*transmissionNote);
}

void PlayerHome::ManualTansmissionTrue() {
  GameSounds::MenuButton();
  GMS::manualTransmission = true;
}
void PlayerHome::ManualTansmissionFalse() {
  GameSounds::MenuButton();
  GMS::manualTransmission = false;
}

void PlayerHome::ShowTransmission() {
  struct Choice {
    engine::Image& button;
    bool isChosen;
  };
  for (auto& [button, isChosen] :
       {Choice{*sequential, !GMS::manualTransmission}, Choice{*manual, GMS::manualTransmission}}) {
    button.color = ColorsAndSprites::selectionColors[isChosen];
    button.object().Get<Text>()->color = button.color;
  }
}

// ---------------------------------------------------------------- leaving the hub

void PlayerHome::Leave() {
  showTabMenu = CarPanel::showTabMenu = false;
  if (carDisplay == GMS::carSelected) return;
  if (auto model = CarControleScript::carScript) model->startPotential = false;
  GMS::potentialChecked = false;
}

void PlayerHome::Continue() {
  if (GMS::loading) return;
  GameSounds::MenuButton();
  EnterMainMenu();
}

void PlayerHome::EnterMainMenu() {
  Leave();
  Guide::Done(Guide::kRace);
  if (AreFirstStepsDone()) GMS::SaveCarSelected();
  LoadingPanel::inst->StartLoadingMainMenu();
}

void PlayerHome::GoGarage() {
  if (GMS::loading) return;
  GameSounds::EntrySound();
  Leave();
  bool isProject = GMS::carSelected < 1;
  Tutorials::Found(isProject ? MainMenu::garageCreateCarFirstTime : MainMenu::garageFirstTime);
  if (isProject)
    LoadingPanel::inst->StartLoadingCreateCar();
  else
    LoadingPanel::inst->StartLoadingGarage();
  Guide::Done(isProject ? Guide::kBuilder : Guide::kGarage);
}

void PlayerHome::GoBodyShop() {
  if (GMS::loading) return;
  GameSounds::EntrySound();
  Leave();
  LoadingPanel::inst->StartLoadingBodyShop();
  Tutorials::Found(MainMenu::bodyshopFirstTime);
  Guide::Done(Guide::kBodyShop);
}

void PlayerHome::GoTestDrive() {
  if (GMS::loading) return;
  GameSounds::EntrySound();
  Leave();
  LoadingPanel::inst->StartLoadingTestDrive();
  Tutorials::Found(MainMenu::testDriveFirstTime);
  Guide::Done(Guide::kTestDrive);
}

// ---------------------------------------------------------------- each frame

void PlayerHome::Frame() {
  HasMoneyToUpgradeCar();
  skipHint->SetBool("Show", !isAnimationFinish && rideSeconds > 1);
  if (skipRide->activeSelf()) CoverMenu();
  if (!isAnimationFinish) {
    if (!BlackScreen::isFinish) return;
    rideSeconds += engine::Clock::deltaTime;
    if (!engine::Input::Touches().empty()) CameraTarget::inst->EndIntro();
    return;
  }
  showTabMenu = !GMS::loading;
  ShowTransmission();  // The settings can change it, too.
  scrims->SetBool("Show", !GMS::cameraCheck);
  mainSelectionPanel.Slide(cars);
  // Browsing doesn't have to wait for them.
  for (int step : {1, -1}) CarModel::Expect(InstantiateCars::ModelOf(Neighbour(step)));

  if (requestedPopups.AsksForGame()) return;
  Welcome();
  ChooseHint();
  requestedPopups.ShowNext(!AreFirstStepsDone() || GMS::cameraCheck);
  BackKey();
}

// Who taps on from the ride doesn't mean the menu that comes up below, but gets through in the end.
void PlayerHome::CoverMenu() {
  constexpr float kAtMost = 2;  // seconds
  untouchedFor = engine::Input::Touches().empty() ? untouchedFor + Clock::unscaledDeltaTime : 0;
  if (isAnimationFinish) menuSeconds += Clock::unscaledDeltaTime;
  if (menuSeconds > (untouchedFor > engine::kGlance ? 0 : kAtMost)) skipRide->SetActive(false);
}

void PlayerHome::HasMoneyToUpgradeCar() {
  totalUpgradesAvailable = 0;
  if (!GMS::potentialChecked || carDisplay == 0 || !alreadyBought) return;
  for (int part = 0; part < CarPart::kCount; ++part) {
    int next = GMS::carTopUpgrade[part] + 1;
    float base = GMS::BaseUpgradeCost(GMS::carTier, GMS::baseCost[part]);
    totalUpgradesAvailable += next <= GMS::maxCarStage && GMS::StageMultiplicator(next, base) <= GMS::money;
  }
}

// ---------------------------------------------------------------- hints and popups

void PlayerHome::Welcome() {
  if (ScenarioHelper::helperScenario0Done || std::exchange(helperOnlyOnce, true)) return;
  tutorialOnlyOnce = true;
  ScenarioHelper::helperScenarioNumber = 0;
  InstantiatePanel::scenarioHelperPanel.Show();
}

bool PlayerHome::CanShowGarageTutorial() const {
  return !(GMS::carSelected == 0 ? MainMenu::garageCreateCarFirstTime : MainMenu::garageFirstTime);
}

void PlayerHome::ChooseHint() {
  if (std::exchange(tutorialOnlyOnce, true)) return;
  if (Guide::tutorialIsOn && AreFirstStepsDone()) {
    checkForGarageTutorial = CanShowGarageTutorial();
    bool isTaught = carSpecFirstTime && helpFirstTime && fullScreenFirstTime && currencyFirstTime &&
                    GMS::licensePlateRename && MainMenu::bodyshopFirstTime && MainMenu::testDriveFirstTime;
    bool canRedeem = GMS::freeRedeemMedal || GMS::bronzeMedalNotification() > 0;
    if (!checkForGarageTutorial && isTaught && redeemFirstTime) {
      Guide::tutorialIsOn = false;
      GMS::SaveHomeTutorial();
    } else if (checkForGarageTutorial || !isTaught || canRedeem) {
      return InstantiatePanel::InstantiatePlayerHomeTutorialPanel();
    }
  }
  UI_PanelControlScript::canStartEffect = true;
}

void PlayerHome::BackKey() {
  if (!engine::Input::KeyDown("Escape") || GMS::loading || !BlackScreen::isFinish || !AreFirstStepsDone() ||
      Popup::TakesKeys() || GMS::cameraCheck)
    return;
  GMS::quitGame = InstantiatePanel::quitGamePanel.Show();
}

// ---------------------------------------------------------------- restored games and the tutorial reset

void PlayerHome::StartTutorialAgain() {
  if (auto guide = Guide::inst) guide->AboutToResetTutorial();
  CarPanel::showTabMenu = false;
  InstantiatePanel::DisablePlayerHomeTutorialPanel();
  InstantiatePanel::DisableScenarioHelperPanel();
  tutorialOnlyOnce = helperOnlyOnce = false;
}

void PlayerHome::HandleTutorialCauseOfLoadedGame() {
  StartTutorialAgain();
  ShowMainCar();
}

void PlayerHome::RefreshCarAfterSavedGames() {
  ShowCar();
  if (carDisplay == GMS::carSelected) ForgetLastValues();
}

}  // namespace game
