#include "game/tutorial/tutorial_garage_panel.h"

#include "game/car/part.h"
#include "game/hub/shared/logger.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(TutorialGaragePanel, AcceptButton, PlaySound)

namespace {
struct Part {
  const char *text, *tab, *next, *stage;
  TutorialPanel::Pivot pivot = TutorialPanel::kDownLeft;
};
constexpr Part kParts[CarPart::kCount] = {
    {"TutorialGarageHint0Text", "EngineMainSelectionPanel", "EngineNextButtonText",
     "EngineStageSubSelectionPanel"},
    {"TutorialGarageHint0Text1", "TransmissionMainSelectionPanel", "TransmissionNextButtonText",
     "TransmissionStageSubSelectionPanel"},
    {"TutorialGarageHint0Text2", "ChassisMainSelectionPanel", "ChassisNextButtonText",
     "ChassisStageSubSelectionPanel"},
    {"TutorialGarageHint0Text3", "WheelsMainSelectionPanel", "TireNextButtonText",
     "TireStageSubSelectionPanel", TutorialPanel::kDownRight},
    {"TutorialGarageHint0Text4", "NitroMainSelectionPanel", "NitroNextButtonText",
     "NitroStageSubSelectionPanel", TutorialPanel::kDownRight}};
const Part& Shown() { return kParts[TutorialGaragePanel::part % CarPart::kCount]; }
}  // namespace

TutorialGaragePanel::TutorialGaragePanel()
    : Lesson({{{Shown().text, Shown().tab, Shown().pivot}},
              {{"TutorialGarageHint1Text", Shown().next, kRight, kAlone, Shown().stage}},
              {{"TutorialTuneHint8Text", "CheckOutButtonForTutorial", kLeft}, 6}}) {}

void TutorialGaragePanel::AcceptButton() {
  auto hinted = HintedControl();
  Logger::Log("Tutorial Garage objectDetached = " + (hinted ? hinted->name : ""));
  Logger::Log("Tutorial Garage last parent = " + (hinted ? hinted->Parent()->name : ""));
  Lesson::AcceptButton();
}

void TutorialGaragePanel::Save() { GMS::SaveGarageTutorial(); }

}  // namespace game
