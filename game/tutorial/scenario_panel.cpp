#include "game/tutorial/scenario_panel.h"

#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"

namespace game {

std::string ScenarioPanel::Introduce(const std::string& before, const std::string& name,
                                     const std::string& after) {
  return Tr(before) + "<color=accent>" + name + "</color>" + Tr(after);
}

void ScenarioPanel::Enabled() {
  if (mainPanel) mainPanel->anchoredPosition = engine::Vec2(GMS::leftPanelPosition);
  Begin();
}

void ScenarioPanel::Frame() {
  if (mainPanel)
    GMS::TranslatePanel(mainPanel, GMS::leftSubPanelPosition, GMS::zeroPosition, true, false,
                        GMS::subPanelSpeed);
}

void ScenarioPanel::Begin() {
  page = 0;
  Show();
}

void ScenarioPanel::Show() {
  nameText->text = Speaker();
  scenarioText->text = Page(page);
  scenarioTouchText->text = std::to_string(page + 1) + "/" + std::to_string(Pages());
  skipButton->SetActive(page + 1 < Pages());
  animation->ResetAnimation();
  animation->PlayAnimation(pageDelay);
}

void ScenarioPanel::Accept() {
  GameSounds::EntrySound();
  if (++page < Pages()) return Show();
  page = 0;
  Finish();
}

void ScenarioPanel::Skip() {
  page = Pages() - 1;
  Accept();
}

}  // namespace game
