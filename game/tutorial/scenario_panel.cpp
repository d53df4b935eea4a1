/*
 * Pages through a dialog whose content a subclass supplies. Begin and Accept lead to Scenarios,
 * which draws the current page through Refreshed and replays its animation; after the last page,
 * Accept calls Finish.
 */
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
  GMS::SetActiveSafe(showRest, animation->IsPlaying());
  if (mainPanel)
    GMS::TranslatePanel(mainPanel, GMS::leftSubPanelPosition, GMS::zeroPosition, true, false,
                        GMS::subPanelSpeed);
}

void ScenarioPanel::Begin() {
  page = 0;
  Scenarios();
}

void ScenarioPanel::Scenarios() {
  Refreshed();
  animation->ResetAnimation();
  animation->PlayAnimation(pageDelay);
}

void ScenarioPanel::Refreshed() {
  // Pages returns a count, while page starts at 0: with 7 pages lastPage is 6, and the counter
  // runs from 1/7 to 7/7.
  lastPage = Pages() - 1;
  nameText->text = Speaker();
  scenarioText->text = Page(page);
  scenarioTouchText->text = std::to_string(page + 1) + "/" + std::to_string(lastPage + 1);
  skipButton->SetActive(page < lastPage);
}

void ScenarioPanel::Accept() {
  GameSounds::EntrySound();
  if (++page <= lastPage) return Scenarios();
  page = 0;
  Finish();
}

void ScenarioPanel::Skip() {
  // Accept steps past the last page from here, so Finish runs as usual.
  page = lastPage;
  Accept();
}

}  // namespace game
