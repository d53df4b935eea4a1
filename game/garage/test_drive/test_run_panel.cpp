#include "game/garage/test_drive/test_run_panel.h"

#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"
#include "game/store/in_app.h"

namespace game {
BEHAVIOUR(TestRunPanel, CloseTestRun, BuyTokenTestRun, InAppTestRun)

void TestRunPanel::Started() {
  nameText->text = GMS::mecanoName;
  tokenCostText->text = "<sprite=tokens>" + GMS::CurrencyFormat(testRunCost);
}

void TestRunPanel::CloseTestRun() {
  GameSounds::EntrySound();
  InstantiatePanel::DisableTestRunPanel();
}

void TestRunPanel::BuyTokenTestRun() {
  if (!GMS::Spend(GMS::token, testRunCost, "Test run")) return;
  GameSounds::BuySound();
  CloseTestRun();
  InstantiatePanel::InstantiateTestDriveTimePanel();
  InstantiatePanel::InstantiateChristmasTreePanel();
}

void TestRunPanel::InAppTestRun() {
  InstantiatePanel::DisableTestRunPanel();
  InApp::Open(InApp::kBundlePage);
}

}  // namespace game
