#include "game/garage/display_spec_notes_panel.h"

#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"

namespace game {
BEHAVIOUR(DisplaySpecNotesPanel, CloseNotes)

namespace {
std::string Translate(const std::string& key) { return Localizatron::TranslateOrKey(key); }
}  // namespace

void DisplaySpecNotesPanel::Enabled() {
  scrollRect->SetNormalizedPosition({0, 1});
  object().rectangle->anchoredPosition = engine::Vec2(GMS::rightPanelPosition);
  Titles();
}

// Those that follow the player's units; the others are keys.
void DisplaySpecNotesPanel::Titles() {
  bool isMetric = GMS::kph;
  auto distance = [&](const char* metres, const char* miles) {
    return std::string(isMetric ? metres : miles) + " ";
  };
  std::string quarter = distance("402", "1/4"), half = distance("804", "1/2");
  std::string unit = isMetric ? GMS::fullDistanceText : Translate("mile");
  auto best = [&](const std::string& over) {
    return Translate("BestPart1") + " " + over + Translate(isMetric ? "meter" : "mile") +
           Translate("BestPart2");
  };
  potentialTitle->text = "<sprite=7>" + Translate("Potential");
  etTitle->text = quarter + unit;
  etMileTitle->text = half + unit;
  etDescription->text = best(quarter);
  etMileDescription->text = best(half);
  accelerationTitle->text = GMS::generalAccelerationText;
  accelerationDescription->text = Translate("BestPart1Acceleration") +
                                  Translate(isMetric ? "ZeroToHundredText" : "ZeroToSixtyTwoText") + " " +
                                  Translate(isMetric ? "kph" : "mph") + Translate("BestPart3");
}

void DisplaySpecNotesPanel::Frame() {
  GMS::TranslatePanel(object().rectangle, GMS::rightPanelPosition, GMS::zeroPosition, GMS::displayNotes,
                      false, GMS::normalPanelSpeed);
}

void DisplaySpecNotesPanel::CloseNotes() {
  GameSounds::inst->EntrySound();
  GMS::displayNotes = false;
  InstantiatePanel::DisableSpecsNotesPanel();
}

}  // namespace game
