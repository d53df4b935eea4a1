#include "game/tutorial/tutorial_garage_panel.h"

#include "game/car/part.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(TutorialGaragePanel, AcceptButton)

namespace {
struct Part {
  const char *text, *tab, *next;
};
constexpr Part kParts[CarPart::kCount] = {
    {"TutorialGarageHint0Text", "EngineMainSelectionPanel", "EngineNextButtonText"},
    {"TutorialGarageHint0Text1", "TransmissionMainSelectionPanel", "TransmissionNextButtonText"},
    {"TutorialGarageHint0Text2", "ChassisMainSelectionPanel", "ChassisNextButtonText"},
    {"TutorialGarageHint0Text3", "WheelsMainSelectionPanel", "TireNextButtonText"},
    {"TutorialGarageHint0Text4", "NitroMainSelectionPanel", "NitroNextButtonText"}};
const Part& Shown() { return kParts[TutorialGaragePanel::part % CarPart::kCount]; }
}  // namespace

TutorialGaragePanel::TutorialGaragePanel()
    : Lesson({{{Shown().text, Shown().tab, kAbove}},
              {{"TutorialGarageHint1Text", Shown().next, kLeft}},
              {{"TutorialTuneHint8Text", "CheckOutButtonForTutorial", kLeft}, 6}}) {}

void TutorialGaragePanel::Save() { GMS::SaveGarageTutorial(); }

}  // namespace game
