#include "game/online/lobby/my_lobby_manager.h"

#include <algorithm>
#include <utility>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/core/random.h"
#include "game/hub/shared/black_screen.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/online/lobby/multiplayer_info_panel.h"
#include "game/online/lobby/my_lobby_extensions.h"
#include "game/online/race/multiplayer_cars.h"
#include "game/presentation/game_sounds.h"
#include "game/race/race_finish.h"
#include "game/services/standings_panel.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "game/state/startup/loading_panel.h"

namespace game {
BEHAVIOUR(MyLobbyManager)

using engine::Clock, engine::Log;
using platform::Relay;

namespace {
constexpr std::array kOnlineStrips{"Race1", "Race2",           "Race3", "Race4",
                                   "Race5", "RaceMultiplayer", "Race6", "Race7"};

bool PlayersDisagree() {
  return (GMS::lanMode || !GMS::rankedMatch) && MyLobbyPlayerList::Other() &&
         MyLobbyPlayerList::Other()->QuarterMile != MyLobbyPlayerList::Own().QuarterMile;
}
}  // namespace

bool MyLobbyManager::HasNetwork() { return GMS::internetConnection || Network::Line().IsAvailable(); }

void MyLobbyManager::Created() {
  inst = this;
  dontWantToAutoConnect = isTryingToConnect = wantToQuit = shutDownNet = false;
  DisableCanvas();
}

void MyLobbyManager::LateFrame() {
  if (load) load->allowActivation = LoadingPanel::inst->HasBeenSeen();
  if (!std::exchange(clearComputer, false)) return;
  for (bool isPlayer : {true, false}) MultiplayerCars::inst->SetToNull(isPlayer);
}

// ---------------------------------------------------------------- matchmaking

void MyLobbyManager::PhysicsStep() {
  if (!GMS::lobby) return;
  GMS::TranslatePanel(myRectTransform, GMS::bottomPanelPosition, GMS::zeroPosition,
                      !GMS::cameraCheck && !GMS::openRefill, true, GMS::upDownPanelSpeed);
  if (wantToQuit || shutDownNet || GMS::loading || isCheckingInfo || !BlackScreen::isFinish) return;

  if (Network::IsRunning()) {
    waitForAutomaticReconnection = 0;
    DropSilentPeer();
    bool isChoosing = roomList->activeSelf();  // The player looks for a room himself.
    if (isChoosing && !Network::IsConnected() && !isTryingToConnect) MultiplayerInfoPanel::CloseInfo();
    // Where there is none, he opens his own. Otherwise two players could look at empty lists for ever.
    bool hasChoice = isChoosing && !SuitableRooms().empty();
    wait = Network::IsConnected() || hasChoice ? 0 : wait + Clock::fixedDeltaTime;
    if (wait > refreshTime && MayConnect()) MySessionListUpdate();
    if (Network::IsServer() && !isChoosing) JoinAnEarlierRoom();
  } else if (GMS::lanMode) {
    MultiplayerInfoPanel::CloseInfo();
  } else if (!dontWantToAutoConnect) {
    wait = 0;
    CountDownToConnect();
  }
}

bool MyLobbyManager::MayConnect() {
  if (HasNetwork() && GMS::multiplayerAvailable) return true;
  MultiplayerInfoPanel::CloseInfo();
  auto& notice =
      HasNetwork() ? InstantiatePanel::noMultiplayerAvailablePanel : InstantiatePanel::connectionPanel;
  if (!notice.IsActive()) notice.Show();
  return false;
}

void MyLobbyManager::CountDownToConnect() {
  waitForAutomaticReconnection += Clock::fixedDeltaTime;
  if (waitForAutomaticReconnection > refreshTime) return OnClickOpenServerList();
  if (GMS::openConnection || !GMS::multiplayerAvailable) return;
  int left = int(refreshTime) - int(waitForAutomaticReconnection);
  if (left == 0 || left == int(refreshTime)) return MultiplayerInfoPanel::CloseInfo();
  MultiplayerInfoPanel::Display(Tr("AutoConnectIn") + std::to_string(left) + " s", Tr("Cancel"),
                                MultiplayerInfoPanel::StopAutoConnect, true);
}

void MyLobbyManager::ResumeAutoConnect() {
  dontWantToAutoConnect = false;
  if (inst) inst->waitForAutomaticReconnection = 0;
}

void MyLobbyManager::OnClickOpenServerList() {
  if (Network::IsRunning() || !MayConnect()) return;
  waitForAutomaticReconnection = 0;
  Network::Line().key.reset();
  try {
    if (GMS::lanMode) Network::Line().key.emplace(MyRoomProtocolToken::PrivateKey());
    Network::StartClient();
  } catch (const std::runtime_error& ex) {
    HandleException("The session didn't start: ", ex);
    MultiplayerInfoPanel::Display(Tr("FailedToConnectToSessionText"), Tr("Okay"), {}, true);
    IsCheckingInfo();
  }
}

void MyLobbyManager::HandleException(const std::string& message, const std::exception& ex) {
  Log::Warning(message + ex.what());
}

void MyLobbyManager::NetStartBegin() {
  Packet::RegisterTokenClasses<MyRoomProtocolToken, RoomHostToken, CarCustomization>();
  MultiplayerInfoPanel::Display(Tr("Connecting"), Tr("Cancel"), {}, false);
}

void MyLobbyManager::EntityAttached(EntityEventListener<>& entity) {
  auto* card = dynamic_cast<MyLobbyNetPlayer*>(&entity);
  if (card && !card->entity.hasControl) card->SetupOtherPlayer();
}

std::vector<Relay::Room> MyLobbyManager::SuitableRooms() {
  std::vector<Relay::Room> rooms;
  for (auto& room : Network::Line().rooms) {
    bool isOwn = Network::IsServer() && room.name == Network::RoomName();
    if (isOwn || avoidedRooms.contains(room.name) || !MyLobbyExtensions::CanJoin(room)) continue;
    if (auto tokens = MyLobbyExtensions::TokensOf(room); tokens && tokens->room.Suits())
      rooms.push_back(room);
  }
  return rooms;
}

void MyLobbyManager::MySessionListUpdate() {
  if (Network::Line().state != Relay::kOpen) return;
  wait = 0;
  if (auto rooms = SuitableRooms(); !rooms.empty()) return Network::JoinRoom(rooms[0].name);
  Disconnect(kNoSuitableRoom);
  OnClickCreateMatchmakingGame();
}

// Two players who opened their rooms at the same time still meet: the host of the later room joins the other.
void MyLobbyManager::JoinAnEarlierRoom() {
  auto& all = Network::Line().rooms;
  auto position = [&](const std::string& name) { return std::ranges::find(all, name, &Relay::Room::name); };
  auto own = position(Network::RoomName());
  if (own == all.begin() || own == all.end()) return;
  if (auto rooms = SuitableRooms(); !rooms.empty() && position(rooms[0].name) < own)
    Network::JoinRoom(rooms[0].name);
}

// Nobody occupies a room without a word, nor for long after his host has removed him.
void MyLobbyManager::DropSilentPeer() {
  constexpr float kTimeToGo = 5;
  bool isRemoved =
      std::ranges::any_of(MyLobbyPlayerList::inst->players, [](auto& card) { return card->isBeingRemoved; });
  bool isOverdue = Network::HasPeer() && (isRemoved || !MyLobbyPlayerList::Other());
  silence = isOverdue ? silence + Clock::fixedDeltaTime : 0;
  if (silence <= (isRemoved ? kTimeToGo : Network::roomJoinTimeout)) return;
  silence = 0;
  if (Network::IsServer()) return Network::ReopenRoom(MyLobbyExtensions::Tokens().Bytes());
  avoidedRooms.insert(Network::RoomName());
  Disconnect(kConnectionFailed);
}

engine::Sequence MyLobbyManager::WaitBeforeStartingServer() {
  wait = waitForAutomaticReconnection = 0;
  co_await waitForShutdown;
  isTryingToConnect = true;
  co_await engine::Seconds(0.2f);
  Network::StartServer();
}

// ---------------------------------------------------------------- the end of a session

void MyLobbyManager::Disconnect(Reason reason) {
  disconnectReason = reason;
  Network::Shutdown();
}

void MyLobbyManager::ShutDownCallback() {
  wait = waitForAutomaticReconnection = 0;
  wantToQuit = shutDownNet = isTryingToConnect = dontWantToAutoConnect = false;
  DisableCanvas();
  Log::Info("online: the session is over, reason " + std::to_string(disconnectReason));
}

void MyLobbyManager::IsCheckingInfo() {
  isCheckingInfo = true;
  Stop(closingInfo);
  closingInfo = Run(WaitBeforeClosingInfo());
}

// The loading screen hides the notice, so its time begins afterwards.
engine::Sequence MyLobbyManager::WaitBeforeClosingInfo() {
  co_await engine::Until([] { return !GMS::loading; });
  co_await GMS::twoSecondDelay;
  co_await GMS::secondDelay;
  isCheckingInfo = false;
}

void MyLobbyManager::GoBackButton() {
  if (wantToQuit || isTryingToConnect || shutDownNet || isCheckingInfo || GMS::loading) return;
  GameSounds::EntrySound();
  if (Network::IsRunning()) {
    wantToQuit = true;
    return Disconnect(kLeft);
  }
  if (GMS::openStandings) {
    if (StandingsPanel::inst->IsFilling()) return;
    InstantiatePanel::DisableStandingsPanel();
  }
  GMS::isMultiPlayer = dontWantToAutoConnect = false;
  LoadingPanel::inst->StartLoadingMainMenu();
  MultiplayerInfoPanel::CloseInfo();
}

// ---------------------------------------------------------------- to the strip and back

bool MyLobbyManager::IsNextRaceAQuarterMile() {
  if (PlayersDisagree()) return !lastQuarterMile;
  return GMS::lanMode || !GMS::rankedMatch ? MyLobbyPlayerList::Own().QuarterMile : GMS::quarterMile;
}

// The event arrives twice. Only the first one counts, and only if this device's player has pressed GO.
void MyLobbyManager::OnEvent(const LoadLevel& event) {
  Log::Info("Received " + event.ToString() + (Network::IsServer() ? " as the host" : " as the guest"));
  if (!event.Ready || !GMS::lobby || GMS::loading || !MyLobbyPlayerList::AreBothReady() ||
      !MyLobbyNetPlayer::ready)
    return;
  GMS::quarterMile = IsNextRaceAQuarterMile();
  if (PlayersDisagree()) lastQuarterMile = GMS::quarterMile;
  DisableCanvas();
  LoadingPanel::inst->StartLoadingMultiplayer();
  loadingRace = Run(WaitForLoading());
  if (Network::IsServer())
    for (auto& card : MyLobbyPlayerList::inst->players) card->state->Ready = false;
  MyLobbyNetPlayer::ready = false;
  clearComputer = true;
}

engine::Sequence MyLobbyManager::WaitForLoading() {
  if (Network::IsServer()) {
    co_await GMS::secondDelay;
    MyLobbyPlayerList::inst->players.back()->ResetClientForServer();
    StartRacing();
  } else {
    co_await engine::Seconds(Network::roomJoinTimeout);  // The host never named the strip.
    Disconnect(kChallengerLeftRace);
  }
}

void MyLobbyManager::StartRacing() {
  Log::Info("LoadMyLevel");
  int strips = std::min(GMS::maxStage + 1, int(kOnlineStrips.size()));
  Network::LoadScene(kOnlineStrips[size_t(engine::Random::Range(0, strips))]);
}

// A host can take his guest only to a strip once both are ready, and from there back to the lobby. If he does
// so before the results, he has left the race.
void MyLobbyManager::SceneRequested(const std::string& scene) {
  bool isStrip = std::ranges::count(kOnlineStrips, scene) > 0;
  if (!(isStrip ? GMS::lobby && GMS::loading && !load : GMS::race && scene == NetScenes::MultiPlayerLobby))
    return;
  if (GMS::race) RaceFinish::inst->EndEarly(RaceEnd::kChallengerLeft);
  GoTo(scene);
}

void MyLobbyManager::GoTo(const std::string& scene) {
  if (load && load->name == scene) return;
  Log::Info("online: to " + scene);
  if (load) load->allowActivation = false;
  LoadingPanel::inst->StartLoadingMultiplayer();
  load = engine::Scenes::LoadAsync(scene);
  Stop(loadingRace);
}

void MyLobbyManager::SceneLoadLocalDone(const std::string&) {
  load.reset();
  wait = waitForAutomaticReconnection = 0;
  GMS::lobby ? EnableCanvas() : DisableCanvas();
  if (GMS::lobby) GMS::CheckUserGlobalRanking();  // A ranked race moves both players.
}

}  // namespace game
