#include "game/tutorial/tutorials.h"

#include "engine/storage/preferences.h"
#include "game/tutorial/scenario_helper.h"
#include "game/tutorial/scenario_mecano.h"
#include "game/tutorial/tutorial_body_shop_panel.h"
#include "game/tutorial/tutorial_garage_panel.h"
#include "game/tutorial/tutorial_home_panel.h"
#include "game/tutorial/tutorial_main_menu_panel.h"
#include "game/tutorial/tutorial_race_panel.h"
#include "game/tutorial/tutorial_tune_panel.h"

namespace game {

void Tutorials::Know() {
  auto set = [](const char* key, auto& progress, auto value) {
    if (!engine::Preferences::HasKey(key)) progress = value;
  };
  set("HelperScenario0Done", ScenarioHelper::helperScenario0Done, true);
  set("HelperScenario1Done", ScenarioHelper::helperScenario1Done, true);
  set("ScenarioMecanoIntroductionDone", ScenarioMecano::introductionDone, true);
  set("ScenarioMecanoIntroTestDrive", ScenarioMecano::introTestDriveDone, true);
  set("TutorialHomeNumber", TutorialHomePanel::number, int(TutorialHomePanel::kFirstStepsDone));
  set("TutorialMainMenuNumber", TutorialMainMenuPanel::number, int(TutorialMainMenuPanel::kDone));
  set("TutorialRaceObligatedPart", TutorialRacePanel::obligatedPartDone, true);
  set("TutorialHome", TutorialHomePanel::tutorialIsOn, false);
  set("TutorialMainMenu", TutorialMainMenuPanel::tutorialIsOn, false);
  set("TutorialRace", TutorialRacePanel::tutorialIsOn, false);
  set("TutorialTune", TutorialTunePanel::tutorialIsOn, false);
  set("TutorialGarage", TutorialGaragePanel::tutorialIsOn, false);
  set("TutorialBodyshop", TutorialBodyShopPanel::tutorialIsOn, false);
}

}  // namespace game
