#include "game/builder/build_row.h"

#include <algorithm>

#include "game/builder/build_value.h"
#include "game/builder/save_tune.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "game/tutorial/tutorial_tune_panel.h"

namespace game {
BEHAVIOUR(BuildRow, Plus, Minus, Slide, SlideEnded, Choose)
BEHAVIOUR(BuildPage)

using Colors = ColorsAndSprites;

namespace {
// On the pages that the tutorial visits, only the step that it asks for is unlocked. Returns true for an
// unlocked step.
bool LockUnlockForTutorial(int number, int by) {
  using Tutorial = TutorialTunePanel;
  auto section = BuildValue::Of(number).section;
  bool isTaught =
      section == CreateCar::kDyno || section == CreateCar::kChassis || section == CreateCar::kWheels;
  if (!Tutorial::IsLeading() || !isTaught) return true;
  constexpr struct {
    int number, by, step;
  } kAsked[] = {{Build::kEndTorque, 1, Tutorial::kEndTorque},
                {Build::kMaxRpm, 1, Tutorial::kMaxRpm},
                {Build::kMass, -1, Tutorial::kWeight},
                {Build::kGrip, 1, Tutorial::kGrip}};
  auto asked =
      std::ranges::find_if(kAsked, [&](auto& each) { return each.number == number && each.by == by; });
  return asked != std::end(kAsked) && Tutorial::Accept(asked->step);
}
}  // namespace

void BuildRow::Created() {
  auto& all = BuildValue::All();
  number = int(std::ranges::find(all, *value, &BuildValue::name) - all.begin());
}

void BuildRow::Refreshed() {
  titleText->text = BuildValue::Of(number).Title();
  LockPanel();
  shown = std::numeric_limits<float>::quiet_NaN();
}

void BuildRow::LockPanel() {
  auto& row = BuildValue::Of(number);
  bool isLocked = row.IsLocked();
  for (auto* part : {controls.Get(), &valueText->object()}) part->SetActive(!isLocked);
  lockText->object().SetActive(isLocked);
  if (isLocked)
    lockText->text = Tr("RequirementStagePart1Text") + " " + GMS::bossName[row.opensAt - 1] +
                     Tr("RequirementStagePart2Text") + " " + GMS::stageName[row.opensAt - 1];
}

void BuildRow::Frame() {
  auto& row = BuildValue::Of(number);
  float now = row.field;
  if (now != shown) valueText->text = row.Text(shown = now);
  if (row.step == 0) return DriveWheelTypeSelection();

  slider->minValue = row.BarStart();
  slider->maxValue = row.Most();
  if (!slider->isPressed) slider->SetQuietly(now);
  ShowHideArrows();
  TopGearColors();
}

void BuildRow::DriveWheelTypeSelection() {
  for (int i = 0; i < int(choices.size()); ++i)
    for (auto& part : choices[i]->object().GetAll<engine::Graphic>())
      part->color = Colors::selectionColors[i == CreateCar::driveWheelType];
}

void BuildRow::ShowHideArrows() {
  auto& row = BuildValue::Of(number);
  minus->color = Colors::selectionColors[row.field > row.Least()];
  plus->color = Colors::selectionColors[row.field < row.Most()];
}

// A gear is red when the gearbox ends before it.
void BuildRow::TopGearColors() {
  bool isGone = number >= Build::kGear1 + CreateCar::topGear && number <= Build::kGear6;
  titleText->color = valueText->color = isGone ? Colors::differenceColors[0] : Colors::white;
}

void BuildRow::Step(int by) {
  GameSounds::EntrySound();
  if (!LockUnlockForTutorial(number, by)) return;
  auto& row = BuildValue::Of(number);
  float to = row.field + float(by) * row.step;
  // A peak torque within one step of its minimum snaps to the minimum.
  if (number == Build::kPeakTorque && by < 0 && to - row.step < row.least[0].Now()) to -= row.step;
  CreateCar::inst->Change(number, to);
  CreateCar::inst->Explain(number, to);
}

void BuildRow::Slide(float to) {
  if (!TutorialTunePanel::IsLeading()) CreateCar::inst->Slide(number, to);
}

// The mechanic's warning waits until the slider is released.
void BuildRow::SlideEnded() { CreateCar::inst->Explain(number, slider->value); }

void BuildRow::Choose(int choice) {
  if (TutorialTunePanel::IsLeading()) return;
  GameSounds::MenuButton();
  CreateCar::inst->Change(number, float(choice));
}

void BuildPage::Frame() {
  bool isDefault = true, isPaid = true;
  for (int number = 0; number < Build::kCount; ++number) {
    auto& value = BuildValue::Of(number);
    if (value.section != section) continue;
    float now = value.Rounded(value.field);
    if (value.TakesDefault() && number != Build::kLaunchRpm) isDefault &= now == value.Default();
    isPaid &= SaveTune::Cost(number) == 0;
  }
  GMS::SetActiveSafe(defaultPanel, !isDefault);
  resetButton->interactable = !isPaid;
}

}  // namespace game
