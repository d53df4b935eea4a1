#include "game/online/lobby_scene.h"

#include "engine/core/clock.h"
#include "game/hub/shared/black_screen.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/online/multiplayer_info_panel.h"
#include "game/online/my_lobby_manager.h"
#include "game/online/my_lobby_player_list.h"
#include "game/online/network.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"

namespace game {
BEHAVIOUR(LobbyScene, Search, BackButton)

void LobbyScene::Created() {
  inst = this;
  searchInputField->Set(playerString);
  passwordInputField->Set(passwordString);
  lanPanel->anchoredPosition = engine::Vec2(GMS::rightPanelPosition);
  GMS::isMultiPlayer = true;
  InstantiatePanel::InstantiateMultiplayerInfoPanel();
  InstantiatePanel::InstantiateLobbyManager();
}

void LobbyScene::Search() {
  playerString = searchInputField->text;
  passwordString = passwordInputField->text;
  GameSounds::MenuButton();
  MyLobbyManager::inst->Connect();
}

void LobbyScene::BackButton() { MyLobbyManager::inst->GoBackButton(); }

void LobbyScene::Frame() {
  bool hasOther = MyLobbyPlayerList::isOtherThere, isOff = !Network::IsRunning();
  GMS::SetActiveSafe(alone, !hasOther);
  GMS::SetActiveSafe(versus, hasOther);
  bool isWaiting = Network::IsInRoom() && !hasOther && !GMS::loading;
  if (isWaiting != waitingForChallenger->object().activeSelf()) {
    waitingForChallenger->object().SetActive(isWaiting);
    waitingForChallenger->text = WaitingText();
  }
  lanButton->interactable = !searchInputField->text.empty() && !passwordInputField->text.empty();
  waitTime = isWaiting ? waitTime + engine::Clock::deltaTime : 0;
  OfferPoints();
  if (BlackScreen::isFinish)
    GMS::TranslatePanel(lanPanel, GMS::rightPanelPosition, GMS::zeroPosition,
                        isOff && GMS::lanMode && !GMS::cameraCheck && !MultiplayerInfoPanel::IsShown(), false,
                        GMS::normalPanelSpeed);
}

// Whoever waits can get more out of the coming races meanwhile.
void LobbyScene::OfferPoints() {
  constexpr float kPatience = 3;
  if (waitTime < kPatience || hasOffered || !GMS::rankedMatch || !GMS::openMVWatchAd || GMS::openInApp ||
      InstantiatePanel::IsAPanelActive() || GMS::totalTimePlayed <= GMS::timePlayedToShowAnyOffers)
    return;
  hasOffered = true;
  InstantiatePanel::mvWatchAdPanel.Show();
}

std::string LobbyScene::WaitingText() const {
  if (!GMS::lanMode) return Tr("WaitingForChallengerMainText");
  return Tr("WaitingFor") + " " + playerString + "\n" + Tr("PasswordText") + ": " + passwordString;
}

}  // namespace game
