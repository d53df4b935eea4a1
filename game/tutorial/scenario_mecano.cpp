/*
 * Runs the mechanic's dialogs. mecanoScenarioNumber is an index into kScenarios, which holds the
 * page count and the function to call afterwards. SelectScenario picks the number from the
 * introduction flag and the scene, while Say sets it directly. The introduction stands outside the
 * table as -1 and runs on into the scene's dialog.
 */
#include "game/tutorial/scenario_mecano.h"

#include "game/bodyshop/body_shop_tab_menu.h"
#include "game/builder/create_car_tab_menu.h"
#include "game/garage/garage_tab_menu.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "game/tutorial/tutorial_garage_panel.h"

namespace game {
BEHAVIOUR(ScenarioMecano, MecanoScenarioAccept, Skip)

namespace {
using Panels = InstantiatePanel;
struct Scenario {
  int pages;
  void (*then)();
};
void Tune() { Panels::InstantiateTuneTutorialPanel(); }
void Garage() { Panels::InstantiateGarageTutorialPanel(); }
void BodyShopTour() { Panels::InstantiateBodyshopTutorialPanel(); }
void CloseGaragePart() { GarageTabMenu::inst->MainTitleButton(); }
void GiveUpGarage() {
  TutorialGaragePanel::tutorialIsOn = false;
  GMS::SaveGarageTutorial();
}
void EndTestDrive() {
  ScenarioMecano::introTestDriveDone = true;
  GMS::SaveScenarioMecanoIntroduction();
}
// The row number is the scenario number and part of its text keys, so rows must keep their places.
// Row 7 has neither pages nor a function; it holds the later numbers in position and must not be
// shown.
constexpr Scenario kScenarios[] = {{7, Tune},
                                   {4, Tune},
                                   {6, Tune},
                                   {3, Tune},
                                   {5, [] { CreateCarTabMenu::inst->MainTitleButton(); }},
                                   {2, Garage},
                                   {1, CloseGaragePart},
                                   {0, nullptr},
                                   {1, GiveUpGarage},
                                   {5, EndTestDrive},
                                   {4, BodyShopTour},
                                   {1, BodyShopTour},
                                   {4, BodyShopTour},
                                   {2, BodyShopTour},
                                   {4, [] { BodyShopTabMenu::inst->MainTitleButton(); }}};
}  // namespace

void ScenarioMecano::Created() {
  inst = this;
  SelectScenario();
}

void ScenarioMecano::MecanoScenarioAccept() {
  if (GMS::openMecanoScenario) Accept();
}

void ScenarioMecano::SelectScenario() {
  // The introduction comes first, then the first scene flag that is set; with none set the number
  // stays. In the garage, a part of kCount leads to 8, which ends that tutorial, and any other to
  // 5, which opens it.
  if (!introductionDone)
    mecanoScenarioNumber = kIntroduction;
  else if (GMS::createCar)
    mecanoScenarioNumber = 0;
  else if (GMS::garage)
    mecanoScenarioNumber = TutorialGaragePanel::part == CarPart::kCount ? 8 : 5;
  else if (GMS::drive)
    mecanoScenarioNumber = 9;
  else if (GMS::bodyShop)
    mecanoScenarioNumber = 10;
}

void ScenarioMecano::Say(int scenario) {
  mecanoScenarioNumber = scenario;
  Panels::scenarioMecanoPanel.Show();
}

std::string ScenarioMecano::Speaker() { return GMS::mecanoName; }

int ScenarioMecano::Pages() {
  // The introduction's -1 must not reach the table.
  return mecanoScenarioNumber == kIntroduction ? 1 : kScenarios[mecanoScenarioNumber].pages;
}

std::string ScenarioMecano::Page(int page) {
  if (mecanoScenarioNumber == kIntroduction)
    return Introduce("ScenarioMecanoIntroduction0", GMS::mecanoName, "ScenarioMecanoIntroduction0_1");
  // Scenario 5, page 1 gives ScenarioMecano5Text1.
  return Tr("ScenarioMecano" + std::to_string(mecanoScenarioNumber) + "Text" + std::to_string(page));
}

void ScenarioMecano::Finish() {
  if (mecanoScenarioNumber == kIntroduction) {
    // The flag must be set before SelectScenario, which would otherwise choose the introduction
    // again. The panel stays open and Begin starts the new dialog in it.
    introductionDone = true;
    GMS::SaveScenarioMecanoIntroduction();
    SelectScenario();
    return Begin();
  }
  Panels::DisableScenarioMecanoPanel();
  kScenarios[mecanoScenarioNumber].then();
}

}  // namespace game
