/*
 * Leads a player who can't pay to the store. Show leaves the wanted page in InApp::inAppPage, and
 * accepting reads it back from there once the panel has closed, so nothing may change it in
 * between.
 */
#include "game/store/dont_have_enough_panel.h"

#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"
#include "game/store/in_app.h"

namespace game {
BEHAVIOUR(DontHaveEnoughPanel, OpenMoneyInApp, CancelDontHaveEnough)

void DontHaveEnoughPanel::Show(int page) {
  GameSounds::CancelSound();
  InApp::inAppPage = page;
  InstantiatePanel::InstantiateDontHaveEnoughPanel();
}

void DontHaveEnoughPanel::Close() { InstantiatePanel::DisableDontHaveEnoughPanel(); }

void DontHaveEnoughPanel::OpenMoneyInApp() {
  Close();
  GameSounds::AcceptSound();
  InApp::Open(InApp::inAppPage);
}

void DontHaveEnoughPanel::CancelDontHaveEnough() {
  GameSounds::EntrySound();
  Close();
}
}  // namespace game
