#include "game/garage/display_spec_notes_panel.h"

#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"

namespace game {
BEHAVIOUR(DisplaySpecNotesPanel, CloseNotes)

void DisplaySpecNotesPanel::Enabled() {
  scrollRect->SetNormalizedPosition({0, 1});
  object().rectangle->anchoredPosition = engine::Vec2(GMS::rightPanelPosition);
}

// Writes the texts that depend on the player's units; the others are in the template.
void DisplaySpecNotesPanel::SpecsNoteText() {
  bool isMetric = GMS::kph;
  auto distance = [&](const char* metres, const char* miles) {
    return std::string(isMetric ? metres : miles) + " ";
  };
  std::string quarter = distance("402", "1/4"), half = distance("804", "1/2");
  std::string unit = isMetric ? GMS::fullDistanceText : Tr("mile");
  auto best = [&](const std::string& over) {
    return Tr("BestPart1") + " " + over + Tr(isMetric ? "meter" : "mile") + Tr("BestPart2");
  };
  potentialTitle->text = "<sprite=potential>" + Tr("Potential");
  gearRatioTitle->text = Tr("GearRatio") + " /\n" + Tr("FinalDrive");
  etTitle->text = quarter + unit;
  etMileTitle->text = half + unit;
  etDescription->text = best(quarter);
  etMileDescription->text = best(half);
  accelerationTitle->text = GMS::generalAccelerationText;
  accelerationDescription->text = Tr("BestPart1Acceleration") +
                                  Tr(isMetric ? "ZeroToHundredText" : "ZeroToSixtyTwoText") + " " +
                                  Tr(isMetric ? "kph" : "mph") + Tr("BestPart3");
}

void DisplaySpecNotesPanel::Frame() {
  GMS::TranslatePanel(object().rectangle, GMS::rightPanelPosition, GMS::zeroPosition, GMS::displayNotes,
                      false, GMS::normalPanelSpeed);
}

void DisplaySpecNotesPanel::CloseNotes() {
  GameSounds::EntrySound();
  GMS::displayNotes = false;
  InstantiatePanel::DisableSpecsNotesPanel();
}

}  // namespace game
