#include "game/tutorial/tutorials.h"

#include "engine/storage/preferences.h"
#include "game/career/main_menu.h"
#include "game/hub/player_home.h"
#include "game/race/race.h"
#include "game/state/gms.h"
#include "game/state/stored.h"
#include "game/tutorial/scenario_helper.h"
#include "game/tutorial/scenario_mecano.h"
#include "game/tutorial/tutorial_body_shop_panel.h"
#include "game/tutorial/tutorial_garage_panel.h"
#include "game/tutorial/tutorial_home_panel.h"
#include "game/tutorial/tutorial_main_menu_panel.h"
#include "game/tutorial/tutorial_race_panel.h"
#include "game/tutorial/tutorial_tune_panel.h"

namespace game {
using engine::Preferences;

// The order is that of the snapshot.
const std::vector<Tutorials::Field>& Tutorials::Fields() {
  // clang-format off
  static const std::vector<Field> fields{
      {kHome, "TutorialHomeNumber", "tutorialHomePanelNumber", &TutorialHomePanel::number, 0, TutorialHomePanel::kFirstStepsDone},
      {kHome, "HelperScenario0Done", "scenarioHelperHelperScenario0Done", &ScenarioHelper::helperScenario0Done, false, true},
      {kHome, "TutorialHome", "tutorialHomePanelTutorialIsOn", &TutorialHomePanel::tutorialIsOn, true, false},
      {kHome, "ChangeNameFirstTime", "licensePlateRename", &GMS::licensePlateRename},
      {kHome, "CarSpecFirstTime", "playerHomeCarSpecFirstTime", &PlayerHome::carSpecFirstTime},
      {kHome, "FullScreenFirstTime", "playerHomeFullScreenFirstTime", &PlayerHome::fullScreenFirstTime},
      {kHome, "CurrencyFirstTime", "playerHomeCurrencyFirstTime", &PlayerHome::currencyFirstTime},
      {kHome, "RedeemFirstTime", "playerHomeRedeemFirstTime", &PlayerHome::redeemFirstTime},
      {kHome, "HelpFirstTime", "playerHomeHelpFirstTime", &PlayerHome::helpFirstTime},
      {kMainMenu, "HelperScenario1Done", "scenarioHelperHelperScenario1Done", &ScenarioHelper::helperScenario1Done, false, true},
      {kMainMenu, "TutorialMainMenu", "tutorialMainMenuPanelTutorialIsOn", &TutorialMainMenuPanel::tutorialIsOn, true, false},
      {kMainMenu, "TutorialMainMenuNumber", "tutorialMainMenuPanelNumber", &TutorialMainMenuPanel::number, -1, TutorialMainMenuPanel::kDone},
      {kVisited, "BodyShopFirstTime", "mainMenuBodyshopFirstTime", &MainMenu::bodyshopFirstTime},
      {kVisited, "GarageCreateCarFirstTime", "mainMenuGarageCreateCarFirstTime", &MainMenu::garageCreateCarFirstTime},
      {kVisited, "GarageFirstTime", "mainMenuGarageFirstTime", &MainMenu::garageFirstTime},
      {kVisited, "TestDriveFirstTime", "mainMenuTestDriveFirstTime", &MainMenu::testDriveFirstTime},
      {kRace, "TutorialRace", "tutorialRacePanelTutorialIsOn", &TutorialRacePanel::tutorialIsOn, true, false},
      {kRace, "TutorialRaceObligatedPart", "tutorialRacePanelObligatedPartDone", &TutorialRacePanel::obligatedPartDone, false, true},
      {kRace, "TutorialRaceNumber", "tutorialRacePanelNumber", &TutorialRacePanel::number},
      {kRace, "TutorialRaceBoostFirstTime", "raceBoostFirstTime", &Race::boostFirstTime},
      {kRace, "TutorialRaceCameraFirstTime", "raceCameraFirstTime", &Race::cameraFirstTime},
      {kRace, "TutorialRaceDetailsFirstTime", "raceDetailsFirstTime", &Race::detailsFirstTime},
      {kTune, "TutorialTune", "tutorialTunePanelTutorialIsOn", &TutorialTunePanel::tutorialIsOn, true, false},
      {kNone, nullptr, "tutorialTunePanelNumber", &TutorialTunePanel::number},
      {kGarage, "TutorialGarage", "tutorialGaragePanelTutorialIsOn", &TutorialGaragePanel::tutorialIsOn, true, false},
      {kNone, nullptr, "tutorialGaragePanelNumber", &TutorialGaragePanel::number},
      {kBodyShop, "TutorialBodyshop", "tutorialBodyShopPanelTutorialIsOn", &TutorialBodyShopPanel::tutorialIsOn, true, false},
      {kNone, nullptr, "tutorialBodyShopPanelNumber", &TutorialBodyShopPanel::number},
      {kMecano, "ScenarioMecanoIntroductionDone", "scenarioMecanoIntroductionDone", &ScenarioMecano::introductionDone, false, true},
      {kMecano, "ScenarioMecanoIntroTestDrive", "scenarioMecanoIntroTestDriveDone", &ScenarioMecano::introTestDriveDone, false, true},
      {kStory, "HelperScenarioNumber", nullptr, &ScenarioHelper::helperScenarioNumber},
      {kStory, "HelperScenario2Done", nullptr, &ScenarioHelper::helperScenario2Done},
      {kStory, "HelperScenario3Done", nullptr, &ScenarioHelper::helperScenario3Done},
      {kStory, "HelperScenario4Done", nullptr, &ScenarioHelper::helperScenario4Done},
      {kStory, "HelperScenario5Done", nullptr, &ScenarioHelper::helperScenario5Done},
  };
  // clang-format on
  return fields;
}

void Tutorials::Save(unsigned groups) {
  for (auto& field : Fields())
    if (field.group & groups) std::visit([&](auto* place) { Store{}(field.key, *place); }, field.place);
}

void Tutorials::Load() {
  // In a group that was ever stored, a missing key reads as 0: its lesson doesn't start over.
  unsigned stored = kNone;
  for (auto& field : Fields())
    if (field.key && Preferences::HasKey(field.key)) stored |= field.group;
  for (auto& field : Fields()) {
    if (!(field.group & stored)) continue;
    std::visit([&](auto* place) { Restore{}(field.key, *place = 0); }, field.place);
  }
}

void Tutorials::Reset() {
  for (auto& field : Fields())
    if (field.group != kStory) std::visit([&](auto* place) { *place = field.initial; }, field.place);
  Save(~kStory);
}

void Tutorials::Know() {
  for (auto& field : Fields())
    if (field.known && !Preferences::HasKey(field.key))
      std::visit([&](auto* place) { *place = *field.known; }, field.place);
}
}  // namespace game
