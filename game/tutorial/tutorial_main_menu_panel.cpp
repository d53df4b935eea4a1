#include "game/tutorial/tutorial_main_menu_panel.h"

#include "game/hub/shared/instantiate_panel.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(TutorialMainMenuPanel, AcceptButton, PlaySound)

namespace {
constexpr TutorialPanel::Hint kSteps[] = {
    {"TutorialMainMenuHintStartText", "TutorialTier1ToDetach", TutorialPanel::kRight},
    {"TutorialMainMenuHint0Text", "Zone1Races", TutorialPanel::kRight},
    {"TutorialMainMenuHint1Text", "GoRaceButton", TutorialPanel::kDownRight}};
}

void TutorialMainMenuPanel::Enabled() {
  TutorialPanel::Enabled();
  if (number == kTier) ShowCurrentHint(kSteps[0]);
}

bool TutorialMainMenuPanel::Accept(int step) {
  if (IsLeading() && step != kGo && !inst->IsPointing()) return false;
  return TutorialOf::Accept(step);
}

void TutorialMainMenuPanel::AcceptButton() {
  CloseHint();
  constexpr float kFlight = 1;  // Seconds that the camera gets to reach the zone.
  if (++number < kDone) return ShowCurrentHint(kSteps[number + 1], number == kRace ? kFlight : 0);
  tutorialIsOn = false;
  GMS::SaveMainMenuTutorial();
  InstantiatePanel::DisableMainMenuTutorialPanel();
}

}  // namespace game
