/*
 * Lets a developer choose between holding throttle and holding rpm, and step the value of either.
 * The choice and both values are static, so they outlast the panel, and Started() writes the
 * values into the fields of a new one. Buttons go through Choose() and Step(); Frame() then shows
 * the choice on the panels, hints and colours.
 */
#include "dev/test_drive_panel.h"

#include "engine/scene/scenes.h"
#include "engine/scene/templates.h"
#include "game/hub/shared/black_screen.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/presentation/game_sounds.h"

namespace game {
BEHAVIOUR(TestDrivePanel, ControlByTPS, ControlByRPM, PlusTPS, MinusTPS, PlusRPM, MinusRPM)

void TestDrivePanel::AddToEveryTestDrive() {
  engine::Scenes::OnLoaded(
      [](const std::string& scene) {
        if (scene == "TestDrive")
          engine::Templates::Create("UI/dev/TestDrivePanel", engine::Object::FindByName("topPanel").Get());
      },
      0);
}

void TestDrivePanel::Started() {
  tpsField->Set(std::to_string(testDriveTPS));
  rpmField->Set(std::to_string(testDriveRpm));
}

void TestDrivePanel::Choose(bool byThrottle) {
  GameSounds::MenuButton();
  controlByTPS = byThrottle;
}

void TestDrivePanel::Step(engine::InputField& field, int& value, int by, int least, int most) {
  // Editing ends first, so that the field isn't still in use when the new value is written.
  if (field.isFocused) field.Deactivate();
  // The first step up from an rpm of 0 gives 100, which the limits raise to 1000.
  value = Limiters(value + by, least, most);
  field.Set(std::to_string(value));
}

void TestDrivePanel::Frame() {
  tpsInput = tpsField->isFocused;
  rpmInput = rpmField->isFocused;
  for (size_t i = 0; i < panels.size(); ++i) {
    // Panel 0 is for throttle and panel 1 for rpm, so exactly one of the two is chosen. Hints and
    // choices are read by the same index and must be as many.
    bool isChosen = (i == 0) == controlByTPS;
    panels[i]->SetBool("Show", isChosen);
    hints[i]->SetBool("Show", isChosen && BlackScreen::isFinish);
    for (auto& part : choices[i]->object().GetAll<engine::Graphic>())
      part->color = ColorsAndSprites::selectionColors[isChosen];
  }
}

}  // namespace game
