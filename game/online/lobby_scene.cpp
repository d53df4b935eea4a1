#include "game/online/lobby_scene.h"

#include "engine/core/clock.h"
#include "engine/input/input.h"
#include "game/hub/shared/black_screen.h"
#include "game/hub/shared/gms_panel.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/online/multiplayer_info_panel.h"
#include "game/online/my_lobby_manager.h"
#include "game/online/my_lobby_player_list.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"

namespace game {
BEHAVIOUR(LobbyScene, SearchGameInputFieldEnd, BackButton)

std::string LobbyScene::DistanceText(bool isQuarterMile) {
  if (GMS::kph) return (isQuarterMile ? "402 " : "804 ") + GMS::fullDistanceText;
  return (isQuarterMile ? "1/4 " : "1/2 ") + Tr("mile");
}

void LobbyScene::Created() {
  inst = this;
  searchInputField->Set(playerString);
  passwordInputField->Set(passwordString);
  lanPanelRectTransform->anchoredPosition = engine::Vec2(GMS::rightPanelPosition);
  backButton->key = cameraButton->key = "";  // The notice comes before them: see Escape().
  GMS::isMultiPlayer = true;
  InstantiatePanel::InstantiateMultiplayerInfoPanel();
}

void LobbyScene::SearchGameInputFieldEnd() {
  if (searchInputField->text.empty() || passwordInputField->text.empty()) return;
  playerString = searchInputField->text;
  passwordString = passwordInputField->text;
  lanPanelRectTransform->anchoredPosition = engine::Vec2(GMS::rightPanelPosition);
  GameSounds::MenuButton();
  MyLobbyManager::removedFrom.clear();  // Friends may try again.
  MyLobbyManager::inst->OnClickOpenServerList();
}

void LobbyScene::BackButton() { MyLobbyManager::inst->GoBackButton(); }

void LobbyScene::Frame() {
  bool isWaiting = Network::IsServer() && !MyLobbyManager::isTryingToConnect && !MyLobbyPlayerList::Other();
  panels->enabled = !GMS::cameraCheck;
  GMS::SetActiveSafe(waitingPanel, isWaiting && !GMS::openRefill);
  if (isWaiting) waitingForChallenger->text = WaitingText();
  lanButton->interactable = !searchInputField->text.empty() && !passwordInputField->text.empty();
  if (!GMS::loading) ShowRace();
  if (!BlackScreen::isFinish) return;

  if (isWaiting) OfferPoints();
  bool asksForFriend = GMS::lanMode && !GMS::cameraCheck && !Network::IsRunning() &&
                       !MyLobbyManager::isTryingToConnect && !MultiplayerInfoPanel::IsShown();
  GMS::TranslatePanel(lanPanelRectTransform, GMS::rightPanelPosition, GMS::zeroPosition, asksForFriend, false,
                      GMS::normalPanelSpeed);
  if (engine::Input::KeyDown("Escape") && !GMS::loading) Escape();
}

// Popups have taken the key before, each with its own button.
void LobbyScene::Escape() {
  if (InstantiatePanel::IsAPanelActive() || GMS::openInformation) return;
  if (MultiplayerInfoPanel::IsShown())
    MultiplayerInfoPanel::inst->Press();
  else if (GMS::cameraCheck)
    cameraButton->object().GetInParents<TopPanel>()->CameraButton();
  else
    BackButton();
}

void LobbyScene::ShowRace() {
  GMS::SetActiveSafe(versus, MyLobbyPlayerList::Other());
  GMS::SetActiveSafe(sameDistanceNote, !GMS::lanMode);
  modeText->text = Tr(GMS::lanMode ? "PrivateRace" : "RankedRace");
  distanceText->text = DistanceText(MyLobbyManager::IsNextRaceAQuarterMile());
}

// Whoever waits can get more out of the coming races meanwhile.
void LobbyScene::OfferPoints() {
  constexpr float kPatience = 3;
  if ((waitTime += engine::Clock::deltaTime) < kPatience || mvWatchAdOnlyOnce || !GMS::rankedMatch ||
      !GMS::CanRefillOrOpenInAppOrWatchAd() || GMS::loading || InstantiatePanel::IsAPanelActive() ||
      GMS::openInApp || !GMS::openMVWatchAd || GMS::totalTimePlayed <= GMS::timePlayedToShowAnyOffers)
    return;
  mvWatchAdOnlyOnce = true;
  MyLobbyManager::dontWantToAutoConnect = InstantiatePanel::mvWatchAdPanel.Show();
}

std::string LobbyScene::WaitingText() {
  if (!GMS::lanMode) return Tr("WaitingForChallengerMainText");
  return Tr("WaitingFor") + "<color=white>" + playerString + "</color> \n" + Tr("PasswordText") +
         " <color=white>" + passwordString + "</color> \n" + Tr("VersionText") + " <color=white>" +
         GMS::version;
}

}  // namespace game
