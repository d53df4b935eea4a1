#include "game/garage/display_spec_notes_panel.h"

namespace game {
BEHAVIOUR(DisplaySpecNotesPanel, CloseNotes)

void DisplaySpecNotesPanel::CloseNotes() {}

}  // namespace game
