#include "game/store/dont_have_enough_panel.h"

#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"
#include "game/store/in_app.h"

namespace game {
BEHAVIOUR(DontHaveEnoughPanel, OpenMoneyInApp, CancelDontHaveEnough)

void DontHaveEnoughPanel::Show(int page) {
  if (auto sounds = GameSounds::inst) sounds->CancelSound();
  GMS::openDontHaveEnough = true;
  InApp::inAppPage = page;
  InstantiatePanel::InstantiateDontHaveEnoughPanel();
}

void DontHaveEnoughPanel::Close() {
  GMS::openDontHaveEnough = false;
  InstantiatePanel::DisableDontHaveEnoughPanel();
}

void DontHaveEnoughPanel::OpenMoneyInApp() {
  Close();
  if (auto sounds = GameSounds::inst) sounds->AcceptSound();
  InApp::Open(InApp::inAppPage);
}

void DontHaveEnoughPanel::CancelDontHaveEnough() {
  if (auto sounds = GameSounds::inst) sounds->EntrySound();
  Close();
}
}  // namespace game
