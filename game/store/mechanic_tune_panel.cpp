/*
 * Offers the player more mechanic boosts and leads to the store's loot page. Started opens the
 * panel by itself when the conditions hold; Frame then drives the animation and texts from
 * GMS::openMechanicTune and hides the panel where there is no shop.
 */
#include "game/store/mechanic_tune_panel.h"

#include "game/hub/player_home.h"
#include "game/hub/shared/black_screen.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "game/store/in_app.h"
#include "game/store/mv2_in_app.h"

namespace game {
BEHAVIOUR(MechanicTunePanel, AcceptMechanicTune, CancelMechanicTune)

void MechanicTunePanel::Started() {
  // More than two losses in a row and no boosts left, so the third loss is the first to open it.
  if ((GMS::playerHome || GMS::mainMenu) && GMS::losingStreak > 2 && GMS::mechanicTuneCount == 0) Open();
}

void MechanicTunePanel::Open() { InstantiatePanel::mechanicTunePanel.Join(object()); }

void MechanicTunePanel::Frame() {
  if (GMS::openMechanicTune && !MV2InApp::HasShop()) InstantiatePanel::mechanicTunePanel.Hide();
  // Holds the panel back until the black screen and the home animation are over.
  bool isArriving = !BlackScreen::isFinish || (PlayerHome::inst && !PlayerHome::inst->isAnimationFinish);
  anim->SetBool("Show", GMS::openMechanicTune && !isArriving && !InstantiatePanel::IsAPanelActive());
  if (!GMS::openMechanicTune) return;
  bool isFull = GMS::mechanicTuneCount >= GMS::mechanicTuneCountCapacity;
  countDownText->text = Tr("MechanicTuneCountText", {std::to_string(GMS::mechanicTuneCount)});
  descriptionText->text = Tr(isFull ? "MechanicTuneMaximumText" : "MechanicTuneDescriptionText");
  if (isFull) GMS::SetActiveSafe(acceptButton, false);
}

void MechanicTunePanel::AcceptMechanicTune() {
  GameSounds::AcceptSound();
  InstantiatePanel::mechanicTunePanel.Hide();
  InApp::Open(InApp::kLootPage);  // That is where the store has its boosts.
}

void MechanicTunePanel::CancelMechanicTune() {
  GameSounds::CancelSound();
  InstantiatePanel::mechanicTunePanel.Hide();
}
}  // namespace game
