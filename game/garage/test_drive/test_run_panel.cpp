#include "game/garage/test_drive/test_run_panel.h"

#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"
#include "game/store/dont_have_enough_panel.h"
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
  if (GMS::token < testRunCost) return DontHaveEnoughPanel::Show(InApp::kTokenPage);
  GameSounds::BuySound();
  GMS::token -= testRunCost;
  CloseTestRun();
  InstantiatePanel::InstantiateTestDriveTimePanel();
  InstantiatePanel::InstantiateChristmasTreePanel();
  GMS::SaveCurrency();
}

void TestRunPanel::InAppTestRun() {
  InstantiatePanel::DisableTestRunPanel();
  InApp::Open(InApp::kBundlePage);
}

}  // namespace game
