#include <utility>

#include "engine/core/log.h"
#include "game/online/car_script.h"
#include "game/online/multiplayer_cars.h"
#include "game/online/multiplayer_info_panel.h"
#include "game/online/multiplayer_wait_script.h"
#include "game/online/my_lobby_manager.h"
#include "game/online/my_lobby_net_player.h"
#include "game/online/my_lobby_player_list.h"
#include "game/online/schema/my_room_protocol_token.h"
#include "game/race/race.h"
#include "game/race/race_finish.h"
#include "game/services/check_for_internet_script.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"

namespace game {
namespace {

// Turns what happens in a session into the game: the room, the cards and cars, the notices, and what a race
// hears from the other device.
class NetGlobalEventListener : public GlobalEventListener {
  using Manager = MyLobbyManager;
  using Notice = MultiplayerInfoPanel;

 public:
  // ---------------------------------------------------------------- the session

  void NetStartDone() override {
    Manager::inst->EnableCanvas();
    if (Network::IsServer()) Network::CreateRoom(Packet().Write(MyRoomProtocolToken::Own()).bytes);
  }
  void NetStartFailed() override { Manager::Disconnect(Manager::kOffline); }
  void SessionCreationFailed() override { Manager::Disconnect(Manager::kCreationFailed); }
  void ConnectFailed() override { Manager::Disconnect(Manager::kConnectionFailed); }

  void SessionListUpdated() override {
    engine::Log::Info("Session list updated: " + std::to_string(Network::Line().rooms.size()) +
                      " total sessions");
  }

  void SessionCreated() override {
    Notice::CloseInfo();
    Manager::isTryingToConnect = false;
  }

  void ConnectAttempt() override {
    Manager::isTryingToConnect = true;
    Notice::Display(Tr("Connecting"), Tr("Cancel"), {}, false);
  }

  void Connected() override {
    engine::Log::Info(Network::IsServer() ? "Connected Server: the guest" : "Connected Client: the host");
    Notice::CloseInfo();
    Manager::isTryingToConnect = Manager::lastQuarterMile = false;
    MultiplayerCars::isHost = Network::IsServer();
    if (Network::IsServer()) MyLobbyPlayerList::AddPlayer();
    if (auto& car = MultiplayerCars::playerCarControleScript; car && IsInLobby()) car->Announce();
  }

  // A host keeps his room, and a guest goes on searching.
  void Disconnected() override {
    bool wasInLobby = IsInLobby(), wasRemoved = MyLobbyNetPlayer::isRemovingChallenger;
    if (!Network::IsServer() && !wasInLobby) return Manager::Disconnect(Manager::kChallengerLeftRace);
    PartFromChallenger();
    if (!Network::IsServer()) {
      Manager::disconnectReason = Manager::kChallengerLeftRoom;
      return Manager::inst->IsCheckingInfo();
    }
    if (!wasInLobby) Manager::inst->IsCheckingInfo();
    if (wasInLobby && wasRemoved) return;
    Notice::Display(Tr(wasInLobby ? "ChallengerLeftRoomText" : "ChallengerLeftRaceText"), Tr("Okay"), {},
                    true);
  }

  void NetShutdownBegin() override {
    constexpr struct {
      const char *text, *button;
      bool hasButton;
    } kNotices[] = {
        {"CreatingNewRoomText", "Cancel", false},       {"DisconnectingText", "Okay", false},
        {"ChallengerLeftRoomText", "Okay", false},      {"ChallengerLeftRaceText", "Okay", false},
        {"MultiplayerNotAvailableText", "Okay", true},  {"FailedToCreateSessionText", "Okay", true},
        {"FailedToConnectToSessionText", "Okay", true}, {"Offline", "Okay", true}};
    auto reason = Manager::disconnectReason;
    Manager::shutDownNet = true;
    PartFromChallenger();
    if (reason != Manager::kNoSuitableRoom) MyLobbyNetPlayer::ready = false;
    if (reason != Manager::kNone)
      Notice::Display(Tr(kNotices[reason].text), Tr(kNotices[reason].button), {}, kNotices[reason].hasButton);
    // The lobby would close the notice before anybody has read it.
    if (reason > Manager::kLeft) Manager::inst->IsCheckingInfo();
    if (auto checker = CheckForInternetScript::inst) checker->CheckForInternetAndWeekEndOnly();
  }

  void NetShutdownDone() override { Manager::inst->ShutDownCallback(); }

  // ---------------------------------------------------------------- cards and cars

  void SceneLoadLocalDone(const std::string&) override {
    if (GMS::isMultiPlayer && (GMS::lobby || GMS::race) && !MultiplayerCars::inst->playerCar)
      InstantiateCar();
  }

  void EntitySpawned(const NetSpawn& spawn) override {
    if (spawn.templateId != NetObjectTemplates::PlayerInfo)
      arrival = Arrival{spawn};
    else if (!Network::IsServer())
      MyLobbyPlayerList::AddPlayer();
  }

  void StateUpdated(NetMessage& update) override {
    auto& car = MultiplayerCars::computerCarControleScript;
    if (update.id == LobbyPlayerInfoState::kTypeId)
      MyLobbyPlayerList::Update(update);
    else if (arrival || car)
      update.Update(arrival ? arrival->state : car->state);
  }

  void CommandReceived(const LobbyCommand& command) override {
    MyLobbyPlayerList::ExecuteCommand(MyLobbyPlayerList::kGuest, command);
  }

  // The challenger's car appears once this device is in the same scene and knows its wheels. In a race it is
  // never replaced.
  void Frame() override {
    if (!arrival || GMS::loading || !arrival->state.HasWheels() ||
        arrival->spawn.sceneIndex != NetScenes::GetSceneIndex(engine::Scenes::Current()))
      return;
    if (auto& before = MultiplayerCars::inst->computerCar) {
      if (GMS::race) return;
      before->Destroy();
    }
    CarScript::Spawn(arrival->spawn, &arrival->state);
    arrival.reset();
  }

  // ---------------------------------------------------------------- events

  using GlobalEventListener::OnEvent;
  void OnEvent(const LobbyPlayerKick& event) override { MyLobbyNetPlayer::OnEvent(event); }

  void OnEvent(const StartTimerCountDown& event) override {
    MultiplayerWaitScript::startTimeToDisplay = event.Time;
    if (event.Time == 0 && Race::inst) Race::inst->launchChristmasTreeForBothPlayers = true;
  }
  void OnEvent(const RaceFinishCountDown& event) override {
    MultiplayerWaitScript::raceFinishTimeToDisplay = event.Time;
  }
  void OnEvent(const EndTimerCountDown& event) override {
    MultiplayerWaitScript::endTimeToDisplay = event.Time;
  }

  // Only a car's first word counts, and nobody has finished before the lights have begun.
  void OnEvent(const CarReliableEvent& event) override {
    auto& car = MultiplayerCars::computerCarControleScript;
    if (!car || !GMS::race || !Race::christmasStart || RaceFinish::inst->readyToShowWinner) return;
    car->carFinish = event.CarFinish;
    car->carFalseStart = event.FalseStart;
    car->carTimerMultiplayer = event.CarTimer;
    RaceFinish::inst->readyToShowWinner = true;
  }

 private:
  struct Arrival {
    NetSpawn spawn;
    PlayerCarSetUp state;
  };
  std::optional<Arrival> arrival;  // the challenger's car, until it can appear here

  static bool IsInLobby() { return GMS::lobby && !GMS::loading; }

  static void InstantiateCar() { CarScript::Spawn(CarScript::OwnSpawn()); }

  void PartFromChallenger() {
    arrival.reset();
    MyLobbyPlayerList::RemovePlayer();
    MyLobbyNetPlayer::isRemovingChallenger = false;
    if (auto& car = MultiplayerCars::inst->computerCar) car->Destroy();
    MultiplayerCars::inst->SetToNull(false);
    if (!IsInLobby()) Manager::inst->GoTo(NetScenes::MultiPlayerLobby);
  }
};
BEHAVIOUR(NetGlobalEventListener)

}  // namespace
}  // namespace game
