#include "game/garage/test_drive/test_drive_notes_panel.h"

#include "game/garage/test_drive/test_drive.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(TestDriveNotesPanel, CloseNotes)

void TestDriveNotesPanel::Enabled() {
  scrollRect->SetNormalizedPosition({0, 1});
  object().rectangle->anchoredPosition = engine::Vec2(GMS::rightPanelPosition);
}

void TestDriveNotesPanel::Frame() {
  if (GMS::pause) object().rectangle->anchoredPosition = engine::Vec2(GMS::zeroPosition);
  GMS::TranslatePanel(object().rectangle, GMS::rightPanelPosition, GMS::zeroPosition,
                      GMS::displayNotesTestDrive, false, GMS::normalPanelSpeed);
}

void TestDriveNotesPanel::CloseNotes() {
  GameSounds::EntrySound();
  GMS::displayNotesTestDrive = false;
  InstantiatePanel::DisableTestDriveNotesPanel();
  if (auto drive = TestDrive::inst) drive->PauseAndPanelAnimators();
}

}  // namespace game
