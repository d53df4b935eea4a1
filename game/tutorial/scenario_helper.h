#pragma once
#include "game/tutorial/scenario_panel.h"

namespace game {

// The manager's dialogs: the welcome, and the world map. Each leads to a tutorial.
class ScenarioHelper : public ScenarioPanel {
 public:
  inline static engine::Ref<ScenarioHelper> inst;
  inline static int helperScenarioNumber = 0;  // The dialog to show.
  inline static int helperScenarioNumberTouch = 0, helperScenarioMaxNumberTouch = 0;
  inline static bool helperScenario0Done = false, helperScenario1Done = false, helperScenario2Done = false;
  inline static bool helperScenario3Done = false, helperScenario4Done = false, helperScenario5Done = false;

  ScenarioHelper() : ScenarioPanel(helperScenarioNumberTouch, helperScenarioMaxNumberTouch) {}
  void HelperScenarioAccept();
  void Created() override { inst = this; }

 protected:
  std::string Speaker() override;
  int Pages() override;
  std::string Page(int page) override;
  void Finish() override;
};

}  // namespace game
