/*
 * Keeps one table of all tutorial progress, in which each row ties a variable of some class to its
 * storage group, its names and its values for a reset and for Know. The variables stay in their
 * classes, and the table only points at them. Load, Reset and Know walk the same rows, so a value
 * that is added there is handled by all three. Found is the exception: it gets the variable itself
 * and saves the group of hints that the player has discovered.
 */
#include "game/tutorial/tutorials.h"

#include <set>

#include "engine/storage/preferences.h"
#include "game/career/main_menu.h"
#include "game/hub/player_home.h"
#include "game/race/race.h"
#include "game/state/gms.h"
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
  using enum Stored::Group;
  // clang-format off
  static const std::vector<Field> fields{
      {kHomeTutorial, "TutorialHomeNumber", "tutorialHomePanelNumber", &TutorialHomePanel::number, 0, TutorialHomePanel::kFirstStepsDone},
      {kHomeTutorial, "HelperScenario0Done", "scenarioHelperHelperScenario0Done", &ScenarioHelper::helperScenario0Done, false, true},
      {kHomeTutorial, "TutorialHome", "tutorialHomePanelTutorialIsOn", &TutorialHomePanel::tutorialIsOn, true, false},
      {kFound, "ChangeNameFirstTime", "licensePlateRename", &GMS::licensePlateRename},
      {kFound, "CarSpecFirstTime", "playerHomeCarSpecFirstTime", &PlayerHome::carSpecFirstTime},
      {kFound, "FullScreenFirstTime", "playerHomeFullScreenFirstTime", &PlayerHome::fullScreenFirstTime},
      {kFound, "CurrencyFirstTime", "playerHomeCurrencyFirstTime", &PlayerHome::currencyFirstTime},
      {kFound, "RedeemFirstTime", "playerHomeRedeemFirstTime", &PlayerHome::redeemFirstTime},
      {kFound, "HelpFirstTime", "playerHomeHelpFirstTime", &PlayerHome::helpFirstTime},
      {kMapTutorial, "HelperScenario1Done", "scenarioHelperHelperScenario1Done", &ScenarioHelper::helperScenario1Done, false, true},
      {kMapTutorial, "TutorialMainMenu", "tutorialMainMenuPanelTutorialIsOn", &TutorialMainMenuPanel::tutorialIsOn, true, false},
      {kMapTutorial, "TutorialMainMenuNumber", "tutorialMainMenuPanelNumber", &TutorialMainMenuPanel::number, -1, TutorialMainMenuPanel::kDone},
      {kFound, "BodyShopFirstTime", "mainMenuBodyshopFirstTime", &MainMenu::bodyshopFirstTime},
      {kFound, "GarageCreateCarFirstTime", "mainMenuGarageCreateCarFirstTime", &MainMenu::garageCreateCarFirstTime},
      {kFound, "GarageFirstTime", "mainMenuGarageFirstTime", &MainMenu::garageFirstTime},
      {kFound, "TestDriveFirstTime", "mainMenuTestDriveFirstTime", &MainMenu::testDriveFirstTime},
      {kRaceTutorial, "TutorialRace", "tutorialRacePanelTutorialIsOn", &TutorialRacePanel::tutorialIsOn, true, false},
      {kRaceTutorial, "TutorialRaceObligatedPart", "tutorialRacePanelObligatedPartDone", &TutorialRacePanel::obligatedPartDone, false, true},
      {kRaceTutorial, "TutorialRaceNumber", "tutorialRacePanelNumber", &TutorialRacePanel::number},
      {kFound, "TutorialRaceBoostFirstTime", "raceBoostFirstTime", &Race::boostFirstTime},
      {kFound, "TutorialRaceCameraFirstTime", "raceCameraFirstTime", &Race::cameraFirstTime},
      {kFound, "TutorialRaceDetailsFirstTime", "raceDetailsFirstTime", &Race::detailsFirstTime},
      {kTuneTutorial, "TutorialTune", "tutorialTunePanelTutorialIsOn", &TutorialTunePanel::tutorialIsOn, true, false},
      {kNowhere, nullptr, "tutorialTunePanelNumber", &TutorialTunePanel::number},
      {kGarageTutorial, "TutorialGarage", "tutorialGaragePanelTutorialIsOn", &TutorialGaragePanel::tutorialIsOn, true, false},
      {kNowhere, nullptr, "tutorialGaragePanelNumber", &TutorialGaragePanel::number},
      {kBodyShopTutorial, "TutorialBodyshop", "tutorialBodyShopPanelTutorialIsOn", &TutorialBodyShopPanel::tutorialIsOn, true, false},
      {kNowhere, nullptr, "tutorialBodyShopPanelNumber", &TutorialBodyShopPanel::number},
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

// Works by whole groups in three passes: find those with a stored key, clear their variables, then
// read them. If TutorialRaceNumber is the only race key, the race's tutorialIsOn goes from true to
// false before the read.
void Tutorials::Load() {
  // In a group that was ever stored, a missing key reads as 0: its lesson doesn't start over.
  std::set<Stored::Group> stored;
  // Rows without a key can't mark their group. The kNowhere rows have none, so their numbers are
  // neither cleared nor read here.
  for (auto& field : Fields())
    if (field.key && Preferences::HasKey(field.key)) stored.insert(field.group);
  // The variant holds a bool or an int pointer, and 0 becomes false for a bool. Groups without a
  // stored key keep their starting values, as a new player needs.
  for (auto& field : Fields())
    if (stored.contains(field.group)) std::visit([](auto* place) { *place = 0; }, field.place);
  // Reading must come after the clearing, which would otherwise wipe the values just read.
  for (auto group : stored) Stored::Load(group);
}

// The flag must belong to a kFound row, because that is the group that gets saved.
void Tutorials::Found(bool& hint) {
  // True means that the first time is over, although the names in the table end in FirstTime.
  // These rows start at 0, so their hints are still open.
  hint = true;
  Stored::Save(Stored::kFound);
}

// Changes both the variables and the stored values, unlike Know, which leaves the preferences
// alone.
void Tutorials::Reset() {
  for (auto& field : Fields()) {
    // The story's progress survives a reset.
    if (field.group == Stored::kStory) continue;
    // The initial value is an int for both types: 1 turns a tutorialIsOn to true, while the main
    // menu's number becomes -1.
    std::visit([&](auto* place) { *place = field.initial; }, field.place);
    // A group with several rows is saved once for each. Its early saves can still hold old values,
    // but the one after its last row has them all reset.
    Stored::Save(field.group);
  }
}

// Decides row by row, not by group as Load does, so a stored key protects its own variable and no
// other.
void Tutorials::Know() {
  // The first test asks whether there is a known value, not whether it is true: for a tutorialIsOn
  // it is false, which still counts and turns the lesson off. Each row with a known value has a
  // key, so HasKey gets no null here.
  for (auto& field : Fields())
    if (field.known && !Preferences::HasKey(field.key))
      std::visit([&](auto* place) { *place = *field.known; }, field.place);
}
}  // namespace game
