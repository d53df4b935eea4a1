#include "game/tutorial/tutorial_main_menu_panel.h"

#include "game/hub/shared/instantiate_panel.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(TutorialMainMenuPanel, AcceptButton)

namespace {
constexpr TutorialPanel::Hint kSteps[] = {
    {"TutorialMainMenuHintStartText", "Zone1Marker", TutorialPanel::kLeft},
    {"TutorialMainMenuHint0Text", "Zone1Races", TutorialPanel::kLeft},
    {"TutorialMainMenuHint1Text", "GoRaceButton", TutorialPanel::kAbove}};
}

void TutorialMainMenuPanel::Enabled() {
  TutorialPanel::Enabled();
  if (number == kTier) Show(kSteps[0]);
}

void TutorialMainMenuPanel::AcceptButton() {
  CloseHint();
  if (++number < kDone) return Show(kSteps[number + 1]);
  tutorialIsOn = false;
  GMS::SaveMainMenuTutorial();
  InstantiatePanel::DisableMainMenuTutorialPanel();
}

}  // namespace game
