/*
 * Drives an online session from the first connection to the return from a race. PhysicsStep works
 * the lobby on timers: it counts down, connects, then searches the rooms or opens one. Frame
 * updates the line, hands the peer's messages to Hear and detects arrivals, departures and silence
 * by comparing the remembered peer with the line's. The host decides when a race starts and on
 * which strip; a guest follows its LoadLevel and LoadScene. End closes a session: it disconnects,
 * clears the peer's traces in Part and shows a notice.
 */
#include "game/online/my_lobby_manager.h"

#include <algorithm>
#include <random>
#include <utility>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/scene/scenes.h"
#include "game/hub/shared/black_screen.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/online/multiplayer_cars.h"
#include "game/online/multiplayer_info_panel.h"
#include "game/online/multiplayer_wait_script.h"
#include "game/online/my_lobby_player_list.h"
#include "game/online/my_room_protocol_token.h"
#include "game/online/network.h"
#include "game/presentation/game_sounds.h"
#include "game/race/race.h"
#include "game/race/race_finish.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "game/state/startup/loading_panel.h"

namespace game {
BEHAVIOUR(MyLobbyManager)

using engine::Clock, engine::Log;
using engine::Scenes;
using platform::Relay;
using Cards = MyLobbyPlayerList;

namespace {
// After a session has ended, its notice holds up connecting and searching for three seconds. A
// peer that stays mute for more than fifteen counts as gone.
constexpr float kNoticeTime = 3, kSilence = 15;  // s
void Notice(const char* key, bool hasButton = false) {
  if (auto& panel = MultiplayerInfoPanel::inst) panel->Display(Tr(key), Tr("Okay"), {}, hasButton);
}
}  // namespace

bool MyLobbyManager::HasNetwork() { return GMS::internetConnection || Network::Line().IsAvailable(); }

void MyLobbyManager::Created() {
  inst = this;
  dontWantToAutoConnect = false;
  // The hook is set once per run, however often a manager is created. It looks up inst at each
  // load instead of capturing this, so it reaches the current manager and not a former one.
  static bool isHooked = false;
  if (isHooked) return;
  isHooked = true;
  Scenes::OnLoaded(
      [](const std::string&) {
        if (inst && GMS::isMultiPlayer) inst->SceneLoaded();
      },
      0);
}

// The scene that brought it here was loaded before it listened.
void MyLobbyManager::Started() { SceneLoaded(); }

void MyLobbyManager::SceneLoaded() {
  // No load is under way any more, so GoTo accepts every scene again, even the one it went to
  // last.
  destination = -1;
  if (MeetingPlace() < 0) return;
  wait = waitForAutomaticReconnection = silence = 0;
  if (GMS::lobby) Cards::TellOwn(false);
  MultiplayerCars::inst->SpawnOwn();
}

// ---------------------------------------------------------------- meeting somebody

bool MyLobbyManager::MayConnect() {
  if (HasNetwork() && GMS::multiplayerAvailable) return true;
  MultiplayerInfoPanel::CloseInfo();
  // Connect leaves its countdown expired when this fails, so the question returns at each physics
  // step. The two open flags keep the panels from piling up.
  if (!HasNetwork()) {
    if (!GMS::openConnection) InstantiatePanel::InstantiateConnectionPanel();
  } else if (!GMS::openNoMultiplayerAvailable) {
    InstantiatePanel::InstantiateNoMultiplayerAvailablePanel();
  }
  return false;
}

void MyLobbyManager::Connect() {
  if (!MayConnect()) return;
  wait = waitForAutomaticReconnection = 0;
  dontWantToAutoConnect = false;
  auto& line = Network::Line();
  // The index is held within the relay's list: with three regions, the private index 3 becomes 2.
  line.region = std::clamp(GMS::lanMode ? regionIndex : GMS::fixedMultiplayerRegionIndex, 0,
                           int(Relay::Regions().size()) - 1);
  line.Connect();
  Notice("Connecting");
}

void MyLobbyManager::PhysicsStep() {
  if (!GMS::lobby || GMS::loading) return;
  // The step in which the time runs out closes the panel, once. Until then nothing below runs.
  if (holdNotice > 0 && (holdNotice -= Clock::fixedDeltaTime) <= 0) MultiplayerInfoPanel::CloseInfo();
  if (holdNotice > 0 || !BlackScreen::isFinish) return;
  // Compared as the whole number that the card carries. A raw 612.4 would differ from 612 forever
  // and send the card at each step.
  bool isOutdated = int(engine::RoundHalfEven(GMS::potential)) != Cards::own.Potential;
  if (isOutdated || GMS::playerName != Cards::own.Name) Cards::TellOwn(Cards::own.Ready);
  auto& line = Network::Line();
  if (line.state == Relay::kOff) {
    if (!GMS::lanMode && !dontWantToAutoConnect) CountDownToConnect();
  } else if (line.state == Relay::kOpen) {
    // The search doesn't reset wait, so after the first five seconds it runs at each step until
    // the line leaves this state.
    if ((wait += Clock::fixedDeltaTime) > refreshTime) MySessionListUpdate();
  } else if (Network::IsInRoom()) {
    // Only the first step in a room still finds wait above zero, so the notice of the search is
    // closed once and later ones stay.
    if (wait > 0) MultiplayerInfoPanel::CloseInfo();
    wait = 0;
    if (line.isHost && !line.peer) MySessionListUpdate();
  }
}

void MyLobbyManager::CountDownToConnect() {
  waitForAutomaticReconnection += Clock::fixedDeltaTime;
  // This comes before the check of the network, so that Connect can tell the player what is
  // missing.
  if (waitForAutomaticReconnection > refreshTime) return Connect();
  if (!HasNetwork() || !GMS::multiplayerAvailable) return;
  // Whole seconds on both sides: nothing shows during the first second, when 5 are left, then 4,
  // 3, 2 and 1 appear, and 0 is skipped.
  int left = int(refreshTime) - int(waitForAutomaticReconnection);
  if (left < int(refreshTime) && left > 0)
    MultiplayerInfoPanel::inst->Display(Tr("AutoConnectIn") + std::to_string(left) + " s", Tr("Cancel"),
                                        MultiplayerInfoPanel::StopAutoConnect, true);
}

// The first room that suits, or an own one. Two who have opened theirs at the same time still meet: the later
// one goes to the other.
void MyLobbyManager::MySessionListUpdate() {
  auto& line = Network::Line();
  auto own = MyRoomProtocolToken::Own();
  for (auto& room : line.rooms) {
    // A host stops at its own room and so joins only those listed before it. With A's room ahead
    // of B's, B goes to A while A stays; without this stop they could swap places and miss each
    // other.
    if (line.isHost && room.name == ownRoom) return;
    MyRoomProtocolToken token;
    if (room.CanJoin() && Packet(room.token).Read(token) && token.Suits(own))
      return line.Join(std::string(room.name));
  }
  if (line.isHost) return;
  std::random_device chance;
  ownRoom.clear();
  // Four random numbers, as in "17.4.902.33.", make a name that two devices hardly ever share. The
  // host needs that to recognise its own room in the list.
  for (int i = 0; i < 4; ++i) ownRoom += std::to_string(chance()) + ".";
  line.CreateRoom(ownRoom, Packet().Write(own).bytes);
  Notice("CreatingNewRoomText");
}

// ---------------------------------------------------------------- the other device

void MyLobbyManager::Frame() {
  if (!Network::IsRunning()) return;
  auto& line = Network::Line();
  auto messages = line.Update();
  // The update itself can bring the line down. The messages that came with it are dropped then.
  if (!Network::IsRunning())
    return End(line.problem == Relay::kNoRoom      ? kNoRoom
               : line.problem == Relay::kNotJoined ? kNotJoined
                                                   : kOffline);
  // An arrival is handled before the messages, so that its first words meet a prepared lobby, and
  // a departure after them, so that its last words still count.
  if (line.peer && line.peer != peer) PeerCame();
  for (auto& message : messages) Hear(message);
  if (peer && !line.peer) PeerLeft();
  if (!Network::HasPeer()) return;

  // A scene that doesn't come counts as silence, too.
  if (!messages.empty() && !GMS::loading) silence = 0;
  // Unscaled time keeps the limit at fifteen real seconds even if the game's clock is slowed.
  if ((silence += Clock::unscaledDeltaTime) > kSilence)
    return End(GMS::lobby ? kChallengerLeftRoom : kChallengerLeftRace);

  auto& cars = *MultiplayerCars::inst;
  // The peer may announce its car while this device is still loading. The arrival is kept until
  // both are in the same scene and no other car stands there.
  if (arrival && arrival->Scene == MeetingPlace() && !cars.computerCar) cars.SpawnOther(*arrival);
  // StartLevel clears both Ready flags, so one agreement starts one race.
  if (line.isHost && GMS::lobby && !GMS::loading && Cards::own.Ready && Cards::other.Ready) {
    Network::Send(LoadLevel{});
    StartLevel();
  }
}

void MyLobbyManager::Hear(const std::string& message) {
  if (message.empty()) return;
  Packet packet(message);
  // The first byte is the type, so the body is read from bit 8 on.
  packet.bit = 8;
  // Tries one type of message. A body that can't be read matches none and is dropped; Tame runs
  // before the caller uses a value.
  auto is = [&](auto& told) {
    if (message[0] != told.kType || !packet.Read(told)) return false;
    told.Tame();
    return true;
  };
  auto& car = MultiplayerCars::computerCarControleScript;
  if (LobbyPlayerInfoState card; is(card)) return Cards::Change(card);
  if (CarArrival car; is(car)) return arrival = car, void();
  if (PlayerCarSetUp state; is(state)) {
    if (car) car->state = state;
    return;
  }
  // Its first word counts, and nobody has finished before green.
  if (CarReliableEvent end; is(end)) {
    if (!car || !Race::christmasEnded || RaceFinish::inst->readyToShowWinner) return;
    car->carFinish = end.CarFinish;
    car->carFalseStart = end.FalseStart;
    car->carTimerMultiplayer = end.CarTimer;
    RaceFinish::inst->readyToShowWinner = true;
    return;
  }
  if (Network::IsHost()) return;  // the rest is the host's to say
  if (LoadLevel level; is(level)) {
    if (GMS::lobby && level.Ready && Cards::own.Ready) StartLevel();
  } else if (LoadScene scene; is(scene)) {
    // The lobby, scene 0, is expected only out of a race, and a strip only after StartLevel has
    // begun to load. The range check guards the index into kMeetingPlaces.
    bool isExpected = scene.Scene == 0 ? GMS::race : GMS::lobby && GMS::loading;
    if (isExpected && scene.Scene >= 0 && scene.Scene < int(kMeetingPlaces.size())) GoTo(scene.Scene);
  } else if (CountDown count; is(count)) {
    if (auto& waiting = MultiplayerWaitScript::inst) waiting->Hear(count);
  }
}

void MyLobbyManager::PeerCame() {
  peer = Network::Line().peer;
  Log::Info(std::string("online: a challenger is there, this is the ") +
            (Network::IsHost() ? "host" : "guest"));
  MultiplayerCars::isHost = Network::IsHost();
  silence = 0;
  // Both devices start from the same value here, which lets StartLevel take turns without a
  // message.
  lastQuarterMile = false;
  MultiplayerInfoPanel::CloseInfo();
  GameSounds::PanelSound();
  Cards::TellOwn(false);
  MultiplayerCars::inst->SpawnOwn();
}

// The host keeps its room, a guest looks for another one.
void MyLobbyManager::PeerLeft() {
  Log::Info("online: the challenger is gone");
  // Read before Part, which may start a load and change the answer.
  bool wasInLobby = GMS::lobby && !GMS::loading;
  Part();
  Tell(wasInLobby ? kChallengerLeftRoom : kChallengerLeftRace);
}

void MyLobbyManager::Part() {
  // This also stops a pending StartRacing, which would otherwise send a strip to nobody and go
  // there alone.
  StopAll();
  peer = 0;
  // A kept arrival would put the old car beside the next challenger.
  arrival.reset();
  Cards::RemoveOther();
  if (auto& car = MultiplayerCars::inst->computerCar) car->Destroy();
  GMS::lobby && !GMS::loading ? Cards::TellOwn(false) : GoTo(0);
}

// Without its host the room is over.
void MyLobbyManager::RemoveChallenger() {
  if (Network::IsHost()) End(kChallengerLeftRoom);
}

// ---------------------------------------------------------------- the end

void MyLobbyManager::Tell(Reason reason) {
  constexpr struct {
    const char* text;
    bool hasButton;
  } kNotices[] = {{"DisconnectingText", false},           {"ChallengerLeftRoomText", false},
                  {"ChallengerLeftRaceText", false},      {"FailedToCreateSessionText", true},
                  {"FailedToConnectToSessionText", true}, {"RelayOfflineText", true}};
  Notice(kNotices[reason].text, kNotices[reason].hasButton);
  holdNotice = kNoticeTime;
}

void MyLobbyManager::End(Reason reason) {
  Log::Info("online: the end, reason " + std::to_string(reason));
  Network::Line().Disconnect();
  // The automatic connection gets its full five seconds again.
  wait = waitForAutomaticReconnection = 0;
  Part();
  Tell(reason);
}

void MyLobbyManager::GoBackButton() {
  if (GMS::loading || Network::Line().state == Relay::kEntering) return;
  GameSounds::EntrySound();
  // Each press peels off one layer: the notice, then the session, then the lobby itself. Zeroing
  // holdNotice lets PhysicsStep go on at once.
  if (std::exchange(holdNotice, 0.f) > 0) return MultiplayerInfoPanel::CloseInfo();
  if (Network::IsRunning()) return End(kLeft);
  GMS::isMultiPlayer = dontWantToAutoConnect = false;
  MultiplayerInfoPanel::CloseInfo();
  LoadingPanel::inst->StartLoadingMainMenu();
}

// ---------------------------------------------------------------- to the strip and back

// Whose wishes differ take turns.
void MyLobbyManager::StartLevel() {
  if (GMS::loading) return;
  if (GMS::lanMode || !GMS::rankedMatch) {
    bool agree = Cards::own.QuarterMile == Cards::other.QuarterMile;
    // Each device flips its own flag. The first disagreement gives a quarter mile, the second
    // doesn't, and so on in step.
    GMS::quarterMile = agree ? Cards::own.QuarterMile : (lastQuarterMile = !lastQuarterMile);
  }
  Cards::own.Ready = Cards::other.Ready = false;
  silence = 0;
  LoadingPanel::inst->StartLoadingMultiplayer();
  if (Network::IsHost()) Run(StartRacing());
}

engine::Sequence MyLobbyManager::StartRacing() {
  // A guest accepts a LoadScene only while it is loading, so it gets time to act on LoadLevel
  // first.
  co_await GMS::secondDelay;
  // The added 1 skips the lobby at index 0.
  LoadScene scene{engine::Random::Range(0, GMS::maxStage + 1) + 1};
  Network::Send(scene);
  GoTo(scene.Scene);
}

void MyLobbyManager::ReturnToLobby() {
  if (Network::IsHost()) Network::Send(LoadScene{0});
  GoTo(0);
}

void MyLobbyManager::GoTo(int scene) {
  // A second request for the scene under way is dropped: the host's LoadScene{0} and the guest's
  // own return to the lobby cause one load.
  if (std::exchange(destination, scene) == scene) return;
  Log::Info(std::string("online: to ") + kMeetingPlaces[scene]);
  LoadingPanel::inst->StartLoadingMultiplayer();
  Scenes::LoadAsync(kMeetingPlaces[scene]);
}

}  // namespace game
