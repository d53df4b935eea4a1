#include "game/builder/notes_panel.h"

#include "game/builder/create_car.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(NotesPanel, CloseDisplayNotes)

void NotesPanel::Enabled() {
  for (int section = 0; section < CreateCar::kSections; ++section) {
    sections[section]->SetActive(CreateCar::open[section]);
    titles[section]->SetActive(CreateCar::open[section]);
  }
  scrollRect->SetNormalizedPosition({0, 1});
  object().rectangle->anchoredPosition = engine::Vec2(GMS::rightPanelPosition);
}

void NotesPanel::Frame() {
  GMS::TranslatePanel(object().rectangle, GMS::rightPanelPosition, GMS::zeroPosition,
                      GMS::displayNotesCreateCar, false, GMS::normalPanelSpeed);
}

void NotesPanel::CloseDisplayNotes() {
  GameSounds::EntrySound();
  GMS::displayNotesCreateCar = false;
  InstantiatePanel::DisableCreateCarNotesPanel();
}

}  // namespace game
