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
BEHAVIOUR(BuildRow, Plus, Minus, Slide, Choose)
BEHAVIOUR(BuildPage)

using Colors = ColorsAndSprites;

namespace {
// The one step of a value that the tutorial asks for.
bool MayStep(int number, int by) {
  using Tutorial = TutorialTunePanel;
  if (!Tutorial::IsLeading()) return true;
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

void BuildRow::Enabled() {
  auto& row = BuildValue::Of(number);
  titleText->text = row.Title();
  bool isLocked = row.IsLocked();
  for (auto* part : {controls.Get(), &valueText->object()}) part->SetActive(!isLocked);
  lockText->object().SetActive(isLocked);
  if (isLocked)
    lockText->text = Tr("RequirementStagePart1Text") + " " + GMS::bossName[row.opensAt - 1] +
                     Tr("RequirementStagePart2Text") + " " + GMS::stageName[row.opensAt - 1];
  shown = std::numeric_limits<float>::quiet_NaN();
}

void BuildRow::Frame() {
  auto& row = BuildValue::Of(number);
  float now = row.field;
  if (now != shown) valueText->text = row.Text(shown = now);
  if (row.step == 0) {
    for (int i = 0; i < int(choices.size()); ++i) choices[i]->color = Colors::selectionColors[i == int(now)];
    return;
  }

  float least = row.Least(), most = row.Most();
  slider->minValue = least;
  slider->maxValue = most;
  if (!slider->isPressed) slider->SetQuietly(now);
  minus->color = Colors::selectionColors[now > least];
  plus->color = Colors::selectionColors[now < most];
  titleText->color = valueText->color = Colors::specColors[IsGearGone() ? 3 : 0];
}

bool BuildRow::IsGearGone() const {
  return number >= Build::kGear1 && number <= Build::kGear6 && number - Build::kGear1 >= CreateCar::topGear;
}

void BuildRow::Step(int by) {
  GameSounds::EntrySound();
  if (!MayStep(number, by)) return;
  auto& row = BuildValue::Of(number);
  float to = row.field + float(by) * row.step;
  // The peak doesn't stop just above its lowest.
  if (number == Build::kPeakTorque && by < 0 && to - row.step < row.least[0].Now()) to -= row.step;
  CreateCar::inst->Change(number, to, true);
}

void BuildRow::Slide(float to) {
  if (!TutorialTunePanel::IsLeading()) CreateCar::inst->Slide(number, to);
}

void BuildRow::Choose(int choice) {
  if (TutorialTunePanel::IsLeading()) return;
  GameSounds::MenuButton();
  CreateCar::inst->Change(number, float(choice));
}

void BuildPage::Frame() {
  bool isDefault = true, isPaid = true;
  for (int number = 0; number < Build::kCount; ++number) {
    auto& value = BuildValue::Of(number);
    if (value.section != section || value.IsLocked()) continue;
    float now = value.Rounded(value.field);
    isDefault &= now == value.Default();
    isPaid &= now == SaveTune::start[number];
  }
  defaultButton->interactable = !isDefault;
  resetButton->interactable = !isPaid;
}

}  // namespace game
