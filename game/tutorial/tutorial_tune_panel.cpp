/*
 * Teaches the car builder through a fixed row of hints, which stand in the order of Step because
 * Frame looks one up by that number. Created records the build's values, and CancelForTutorial
 * writes them back. While a list is hinted, Frame holds it and moves the lesson on once the wanted
 * row is in view; Begin releases it when the chassis step starts.
 */
#include "game/tutorial/tutorial_tune_panel.h"

#include <utility>

#include "game/builder/build_value.h"
#include "game/hub/shared/my_ui_check_visibility.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(TutorialTunePanel, AcceptButton, PlaySound)

TutorialTunePanel::TutorialTunePanel()
    : Lesson({{{"TutorialTuneHint0Text", "DynoMainSelectionPanel", kDownLeft}},
              {{"TutorialTuneHint1Text", "DynoScrollPanel", kRight, kScrolled}},
              {{"TutorialTuneHint2Text", "DynoPoint31PlusButton", kRight, kAlone, "Point31TunePanel"}},
              {{"TutorialTuneHint3Text", "DynoPoint32PlusButton", kRight, kAlone, "Point32TunePanel"},
               1,
               [] { return bool(GMS::potentialChecked); }},
              {{"TutorialTuneHint4Text", "ChassisMainSelectionPanel", kDownRight}},
              {{"TutorialTuneHint5Text", "CarWeightMinusButton", kRight, kAlone, "CarWeightTunePanel"}, 2},
              {{"TutorialTuneHint6Text", "WheelsMainSelectionPanel", kDownRight}},
              {{"TutorialTuneHint7Text", "GripPlusButton", kRight, kAlone, "GripTunePanel"}, 3},
              {{"TutorialTuneHint8Text", "CheckOutButtonForTutorial", kLeft}, 4}}) {}

void TutorialTunePanel::Created() {
  Lesson::Created();
  // CancelForTutorial reads these by build number, so All must list the values in that order.
  for (auto& value : BuildValue::All()) before.push_back(value.field);
}

void TutorialTunePanel::CancelForTutorial() {
  for (int number = 0; number < Build::kCount; ++number)
    BuildValue::Of(number).field.Set(before[size_t(number)]);
  // This runs once, after the last value is back, so it sees no half restored build.
  CreateCar::inst->CheckLimitAndCost();
}

void TutorialTunePanel::Save() { GMS::SaveTuneTutorial(); }

void TutorialTunePanel::Begin() {
  // Height 0 is the end of the list, as the test in Frame shows. The pointer is null until Frame
  // has held a list.
  if (myScrollRect && number == kEndTorque) myScrollRect->SetNormalizedPosition({0, 0});
  if (myScrollRect && number == kOpenChassis) {
    myScrollRect->movement = engine::ScrollView::kElastic;
    myScrollRect->inertia = inertia;
  }
  Lesson::Begin();
}

// The list follows the finger and nothing else, until its last row is in view.
void TutorialTunePanel::Frame() {
  constexpr float kAtTheEnd = 0.05f;
  auto list = HintedList();
  if (!list) return;
  // The exchange yields null only the first time. On a later frame the inertia is already 0, and
  // storing it again would lose the value that Begin restores.
  if (!std::exchange(myScrollRect, list)) {
    list->movement = engine::ScrollView::kClamped;
    inertia = std::exchange(list->inertia, 0);
  }
  auto lastArrow = engine::FindNear(list->object(), steps[kMaxRpm].hint.control);
  // Either is enough: at a height of 0.04 the step ends even if the arrow isn't fully visible.
  if (list->normalizedPosition().y <= kAtTheEnd ||
      MyUICheckVisibility::IsFullyVisibleFromRectTransform(list->object().rectangle, lastArrow->rectangle))
    AcceptButton();
}

}  // namespace game
