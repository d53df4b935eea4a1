#include "game/online/lobby/lobby_scene.h"

#include <utility>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/core/utf8.h"
#include "game/hub/shared/black_screen.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/online/lobby/multiplayer_info_panel.h"
#include "game/online/lobby/my_lobby_manager.h"
#include "game/online/lobby/my_lobby_player_list.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"

namespace game {
BEHAVIOUR(LobbyScene, SearchGameInputFieldEnd, BackButton)

namespace {
// The password is masked, because the screen may be watched or shared.
std::string FriendText(const std::string& separator) {
  std::string name, dots;
  for (char c : LobbyScene::playerString) name += c == '<' ? "‹" : std::string(1, c);  // A name is not a tag.
  for (size_t i = engine::utf8::Decode(LobbyScene::passwordString).size(); i > 0; --i) dots += "•";
  return Tr("WaitingFor") + "<color=white>" + name + "</color> \n" + Tr("PasswordText") + separator +
         "<color=white>" + dots;
}
}  // namespace

std::string LobbyScene::DistanceText(bool isQuarterMile) {
  if (GMS::kph) return (isQuarterMile ? "402 " : "804 ") + GMS::fullDistanceText;
  return (isQuarterMile ? "1/4 " : "1/2 ") + Tr("mile");
}

void LobbyScene::Created() {
  inst = this;
  searchInputField->Set(playerString);
  passwordInputField->Set(passwordString);
  ChangeButtonState(lastButtonState);
  lanPanelRectTransform->anchoredPosition = engine::Vec2(GMS::rightPanelPosition);
  GMS::isMultiPlayer = true;
  InstantiatePanel::InstantiateMultiplayerInfoPanel();
}

void LobbyScene::SearchGameInputFieldEnd() {
  if (passwordInputField->text.empty()) return engine::Log::Info("Room password is empty");
  if (searchInputField->text.empty()) return engine::Log::Info("Player name is empty");
  playerString = searchInputField->text;
  passwordString = passwordInputField->text;
  waitingForChallenger->text = FriendText(" : ");
  lanPanelRectTransform->anchoredPosition = engine::Vec2(GMS::rightPanelPosition);
  GameSounds::MenuButton();
  MyLobbyManager::avoidedRooms.clear();  // Friends may try again.
  CreateGameInputFieldEnd();
}

void LobbyScene::CreateGameInputFieldEnd() { MyLobbyManager::inst->OnClickOpenServerList(); }

void LobbyScene::ChangeButtonState(bool isEmpty) {
  lanButton->interactable = !isEmpty;
  acceptText->color = lanImage->color = ColorsAndSprites::selectionColors[!isEmpty];
}

void LobbyScene::BackButton() { MyLobbyManager::inst->GoBackButton(); }

void LobbyScene::Frame() {
  bool isWaiting = MyLobbyManager::isInRoom && !MyLobbyPlayerList::Other();
  panels->enabled = !GMS::cameraCheck && !GMS::openRefill;
  ShowWaiting(isWaiting && panels->enabled);
  missingString = searchInputField->text.empty() || passwordInputField->text.empty();
  if (std::exchange(lastButtonState, missingString) != missingString) ChangeButtonState(missingString);
  if (!GMS::loading) ShowRace();
  if (!BlackScreen::isFinish) return;

  if (isWaiting && Network::IsConnected()) OfferPoints();
  bool asksForFriend = GMS::lanMode && !GMS::cameraCheck && !Network::IsRunning() &&
                       !MyLobbyManager::isTryingToConnect && !MultiplayerInfoPanel::IsShown();
  GMS::TranslatePanel(lanPanelRectTransform, GMS::rightPanelPosition, GMS::zeroPosition, asksForFriend, false,
                      GMS::normalPanelSpeed);
}

void LobbyScene::ShowRace() {
  GMS::SetActiveSafe(versus, MyLobbyPlayerList::Other());
  GMS::SetActiveSafe(sameDistanceNote, !GMS::lanMode);
  modeText->text = Tr(GMS::lanMode ? "PrivateRace" : "RankedRace");
  distanceText->text = DistanceText(MyLobbyManager::IsNextRaceAQuarterMile());
}

// A player who has to wait is offered a video ad that doubles his next ranked points.
void LobbyScene::OfferPoints() {
  constexpr float kPatience = 3;
  if (!waitDone) waitTime += engine::Clock::deltaTime;
  waitDone = waitTime >= kPatience;
  if (!waitDone || mvWatchAdOnlyOnce || !GMS::rankedMatch || !GMS::CanRefillOrOpenInAppOrWatchAd() ||
      GMS::loading || InstantiatePanel::IsAPanelActive() || GMS::openInApp || !GMS::openMVWatchAd ||
      GMS::totalTimePlayed <= GMS::timePlayedToShowAnyOffers)
    return;
  mvWatchAdOnlyOnce = true;
  MyLobbyManager::dontWantToAutoConnect = InstantiatePanel::mvWatchAdPanel.Show();
}

void LobbyScene::ShowWaiting(bool isShown) {
  // It fades in, because who joins a room is alone there until the host's card has arrived.
  if (isShown && !waitingPanel->object().activeSelf()) waitingPanel->Play();
  GMS::SetActiveSafe(waitingPanel->object(), isShown);
  bool waitsForFriend = isShown && GMS::lanMode && Network::IsServer();
  if (isShown && !waitsForFriend) waitingForChallenger->text = Tr("WaitingForChallengerMainText");
  if (!std::exchange(waitTextOnlyOnce, waitsForFriend) && waitsForFriend)
    waitingForChallenger->text =
        FriendText(" ") + "</color> \n" + Tr("VersionText") + " <color=white>" + GMS::version;
}

}  // namespace game
