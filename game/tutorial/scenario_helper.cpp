/*
 * Supplies the pages of the manager's two dialogs and starts a tutorial after each. The static
 * helperScenarioNumber selects the dialog: Texts lists its keys, from which Pages and Page answer
 * the base class, and Finish picks the follow-up.
 */
#include "game/tutorial/scenario_helper.h"

#include <utility>
#include <vector>

#include "game/career/planet.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "game/tutorial/tutorial_home_panel.h"
#include "game/tutorial/tutorial_main_menu_panel.h"

namespace game {
BEHAVIOUR(ScenarioHelper, HelperScenarioAccept, Skip)

namespace {
const std::vector<const char*>& Texts() {
  // The keys are listed because they have gaps: dialog 1 goes from Text1 to Text3.
  // helperScenarioNumber indexes this array, so it must be 0 or 1.
  static const std::vector<const char*> texts[] = {
      {"ScenarioHelper0Text0", "ScenarioHelper0Text1", "ScenarioHelper0Text2", "ScenarioHelper0Text3",
       "ScenarioHelper0Text4", "ScenarioHelper0Text5", "ScenarioHelper0Text6"},
      {"ScenarioHelper1Text0", "ScenarioHelper1Text1", "ScenarioHelper1Text3"}};
  return texts[ScenarioHelper::helperScenarioNumber];
}
}  // namespace

void ScenarioHelper::HelperScenarioAccept() {
  if (GMS::openHelperScenario) Accept();
}

std::string ScenarioHelper::Speaker() { return GMS::managerName; }
int ScenarioHelper::Pages() { return int(Texts().size()); }

std::string ScenarioHelper::Page(int page) {
  if (helperScenarioNumber == 1 && Planet::inst) Planet::SelectTier1ForTutorial();
  const std::string text = Texts()[size_t(page)];
  // This page has the name between two texts, the second keyed ScenarioHelper0Text1_0.
  return text == "ScenarioHelper0Text1" ? Introduce(text, GMS::managerName, text + "_0") : Tr(text);
}

void ScenarioHelper::Finish() {
  InstantiatePanel::DisableScenarioHelperPanel();
  // The exchange sets the flag and returns its old value, so the tutorial opens once; after a
  // repeat the dialog just closes.
  if (helperScenarioNumber == 0 && !std::exchange(helperScenario0Done, true)) {
    TutorialHomePanel::number = TutorialHomePanel::kStart;
    InstantiatePanel::InstantiatePlayerHomeTutorialPanel();
  }
  if (helperScenarioNumber == 1 && !std::exchange(helperScenario1Done, true)) {
    TutorialMainMenuPanel::number = TutorialMainMenuPanel::kTier;
    InstantiatePanel::InstantiateMainMenuTutorialPanel();
  }
}

}  // namespace game
