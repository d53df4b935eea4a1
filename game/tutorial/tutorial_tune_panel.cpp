#include "game/tutorial/tutorial_tune_panel.h"

#include "game/state/gms.h"

namespace game {
BEHAVIOUR(TutorialTunePanel, AcceptButton)

TutorialTunePanel::TutorialTunePanel()
    : Lesson({{{"TutorialTuneHint0Text", "DynoMainSelectionPanel", kAbove}},
              {{"TutorialTuneHint1Text", "DynoScrollPanel", kLeft}},
              {{"TutorialTuneHint2Text", "DynoPoint31PlusButton", kLeft}},
              {{"TutorialTuneHint3Text", "DynoPoint32PlusButton", kLeft}, 1},
              {{"TutorialTuneHint4Text", "ChassisMainSelectionPanel", kAbove}},
              {{"TutorialTuneHint5Text", "CarWeightMinusButton", kLeft}, 2},
              {{"TutorialTuneHint6Text", "WheelsMainSelectionPanel", kAbove}},
              {{"TutorialTuneHint7Text", "GripPlusButton", kLeft}, 3},
              {{"TutorialTuneHint8Text", "CheckOutButtonForTutorial", kLeft}, 4}}) {}

void TutorialTunePanel::Save() { GMS::SaveTuneTutorial(); }

void TutorialTunePanel::Frame() {
  constexpr float kAtTheEnd = 0.05f;
  if (number != kScroll) return;
  auto list = engine::Object::FindByName("DynoScrollPanel");
  if (list && list->Get<engine::ScrollView>()->normalizedPosition().y <= kAtTheEnd) AcceptButton();
}

}  // namespace game
