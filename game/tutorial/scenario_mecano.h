#pragma once
#include "game/tutorial/scenario_panel.h"

namespace game {

// The chief mechanic's dialogs, in the garage, the builder, the body shop and the test drive.
class ScenarioMecano : public ScenarioPanel {
 public:
  inline static int mecanoScenarioNumber = 0;  // the one to show; kIntroduction comes before all others
  inline static bool introductionDone = false, introTestDriveDone = false;
  static constexpr int kIntroduction = -1;

  static void Say(int scenario);  // in the middle of a tutorial
  void Created() override { SelectScenario(); }

 protected:
  std::string Speaker() override;
  int Pages() override;
  std::string Page(int page) override;
  void Finish() override;

 private:
  static void SelectScenario();  // by the scene
};

}  // namespace game
