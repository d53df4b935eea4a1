#pragma once
#include "game/tutorial/scenario_panel.h"

namespace game {

// The chief mechanic's dialogs, in the garage, the builder, the body shop and the test drive.
class ScenarioMecano : public ScenarioPanel {
 public:
  inline static engine::Ref<ScenarioMecano> inst;
  inline static int mecanoScenarioNumber = 0;  // The dialog to show. kIntroduction comes before all others.
  inline static int mecanoScenarioNumberTouch = 0, mecanoScenarioMaxNumberTouch = 0;
  inline static bool introductionDone = false, introTestDriveDone = false;
  static constexpr int kIntroduction = -1;

  ScenarioMecano() : ScenarioPanel(mecanoScenarioNumberTouch, mecanoScenarioMaxNumberTouch) {}
  static void Say(int scenario);  // Opens that dialog in the middle of a tutorial.
  void MecanoScenarioAccept();
  void Created() override;

 protected:
  std::string Speaker() override;
  int Pages() override;
  std::string Page(int page) override;
  void Finish() override;

 private:
  static void SelectScenario();  // Chooses the first dialog of the current scene.
};

}  // namespace game
