#include "game/builder/create_car_tab_menu.h"

#include "game/builder/create_car.h"
#include "game/builder/create_car_model.h"
#include "game/hub/shared/main_selection_panel.h"
#include "game/presentation/game_sounds.h"
#include "game/tutorial/tutorial_tune_panel.h"

namespace game {
BEHAVIOUR(CreateCarTabMenu, Main, MainTitleButton)

void CreateCarTabMenu::Main(int section) {
  using Tutorial = TutorialTunePanel;
  constexpr int kUngated = -1;
  constexpr int kSteps[CreateCar::kSections] = {
      kUngated, Tutorial::kOpenDyno, kUngated, Tutorial::kOpenChassis, Tutorial::kOpenWheels, kUngated};
  if (kSteps[section] != kUngated && !Tutorial::Accept(kSteps[section])) return;
  if (!CreateCar::open[section]) return CreateCar::inst->OpenPage(section);
  GameSounds::EntrySound();
  MainTitleButton();
}

void CreateCarTabMenu::MainTitleButton() {
  CreateCar::open = {};
  CreateCar::showTabMenu = false;
  if (auto model = CreateCarModel::inst) model->Show();
}

// The highlight follows the open page, which a button on the model can open too.
void CreateCarTabMenu::Frame() {
  for (int section = 0; section < CreateCar::kSections; ++section)
    MainSelectionPanel::Light(*tabs[section], CreateCar::open[section]);
}

}  // namespace game
