#include <algorithm>
#include <utility>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "game/online/lobby/multiplayer_info_panel.h"
#include "game/online/lobby/my_lobby_extensions.h"
#include "game/online/lobby/my_lobby_manager.h"
#include "game/online/race/car_script.h"
#include "game/online/race/multiplayer_cars.h"
#include "game/online/race/multiplayer_wait_script.h"
#include "game/race/instantiate_cars.h"
#include "game/race/race.h"
#include "game/race/race_finish.h"
#include "game/race/results/results_screen.h"
#include "game/records/car_upgrades.h"
#include "game/services/check_for_internet_script.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"

namespace game {
namespace {

// The game's side of a session. It creates the room, spawns the cards and cars, shows the notices, and passes
// the other device's events on to the race.
class NetGlobalEventListener : public GlobalEventListener {
  using Manager = MyLobbyManager;
  using Notice = MultiplayerInfoPanel;

 public:
  // ---------------------------------------------------------------- the session

  void NetStartDone() override {
    Manager::inst->EnableCanvas();
    if (Network::IsServer()) Network::CreateRoom(MyLobbyExtensions::Tokens().Bytes());
  }
  void NetStartFailed() override {
    OnEvent(RaceFinishCountDown{0});  // Nothing that the challenger has said can wait any longer.
    if (GMS::race) RaceFinish::inst->EndEarly(RaceEnd::kLineLost);
    Manager::Disconnect(Manager::kOffline);
  }
  void SessionCreationFailed() override { Manager::Disconnect(Manager::kCreationFailed); }
  void ConnectFailed() override { Manager::Disconnect(Manager::kConnectionFailed); }

  void SessionListUpdated() override {
    engine::Log::Info("Session list updated: " + std::to_string(Network::Line().rooms.size()) +
                      " total sessions");
  }

  // A host who reopens his room may still be reading why.
  void SessionCreated() override {
    if (std::exchange(Manager::isTryingToConnect, false)) Notice::CloseInfo();
    Manager::isInRoom = true;
  }

  void ConnectAttempt() override {
    Manager::isTryingToConnect = true;
    Notice::Display(Tr("Connecting"), Tr("Cancel"), {}, false);
  }

  void Connected(NetConnection& connection) override {
    engine::Log::Info((Network::IsServer() ? "Connected Server: " : "Connected Client: ") +
                      connection.ToString());
    Notice::CloseInfo();
    Manager::isTryingToConnect = Manager::lastQuarterMile = false;
    Manager::isInRoom = true;
    MultiplayerCars::isHost = Network::IsServer();
    if (Network::IsServer()) InstantiateGuestCard(connection);
    if (auto& car = MultiplayerCars::playerCarControleScript; car && IsInLobby()) car->Announce();
  }

  // The host's two cards replace the one that the guest had while he was alone. If he was ready for anybody
  // then, he still is.
  void PeerAnswered() override {
    if (!Network::IsServer()) RemoveCards();
  }

  // A host keeps his room, and a guest goes on searching.
  void Disconnected(const NetConnection& connection) override {
    auto card = MyLobbyExtensions::GetLobbyPlayer(&connection);
    bool wasInLobby = IsInLobby();
    if (card) card->RemovePlayer();
    // Whoever was away until his challenger gave him up hasn't finished.
    constexpr float kApart = 1;  // s; more than between the green lights of two devices
    TakeResult();
    if (result && SinceResult() < -kApart) MultiplayerWaitScript::raceFinishTimeToDisplay = 0;
    if (RaceGoesOn()) return Manager::Disconnect(Manager::kChallengerLeftRace);
    if (GMS::race) RaceFinish::inst->EndEarly(RaceEnd::kChallengerLeft);
    if (!Network::IsServer() && !wasInLobby) return Manager::Disconnect(Manager::kChallengerLeftRace);
    PartFromChallenger();
    if (!Network::IsServer()) {
      ResetCards();
      Manager::disconnectReason = Manager::kChallengerLeftRoom;
      Manager::inst->IsCheckingInfo();
      return Notice::Display(Tr("ChallengerLeftRoomText"), Tr("Okay"), {}, false);
    }
    if (!wasInLobby) Manager::inst->IsCheckingInfo();
    Notice::Display(Tr(wasInLobby ? "ChallengerLeftRoomText" : "ChallengerLeftRaceText") + Outcome(),
                    Tr("Okay"), {}, true);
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
    static_assert(std::size(kNotices) == Manager::kOffline + 1);
    auto reason = Manager::disconnectReason;
    Manager::shutDownNet = true;
    Manager::isInRoom = false;
    MultiplayerWaitScript::isAlone =
        (reason != Manager::kOffline || ResultsScreen::resultIsOn) && RaceGoesOn();
    if (MultiplayerWaitScript::isAlone) return;
    PartFromChallenger();
    ResetCards(reason == Manager::kNoSuitableRoom && MyLobbyNetPlayer::ready);
    if (reason != Manager::kNone)
      Notice::Display(Tr(kNotices[reason].text) + Outcome(), Tr(kNotices[reason].button), {},
                      kNotices[reason].hasButton);
    // The lobby would close the notice before anybody has read it.
    if (reason > Manager::kLeft) Manager::inst->IsCheckingInfo();
    if (auto checker = CheckForInternetScript::inst) checker->CheckForInternetAndWeekEndOnly();
  }

  void NetShutdownDone() override { Manager::inst->ShutDownCallback(); }

  // ---------------------------------------------------------------- cards and cars

  void SceneLoadLocalDone(const std::string& scene) override {
    if (!Network::HasPeer()) ResetCards();
    for (auto& card : MyLobbyPlayerList::inst->players) card->SceneLoaded(scene);
    if (!GMS::isMultiPlayer || !(GMS::lobby || GMS::race) || MultiplayerCars::inst->playerCar) return;
    InstantiateCar();
    engine::Log::Info("online: the own car is spawned in " + scene);
  }

  void EntitySpawned(const NetSpawn& spawn) override { arrival = Arrival{spawn}; }

  void StateUpdated(NetMessage& update) override {
    auto& car = MultiplayerCars::computerCarControleScript;
    if (arrival || car) update.Update(arrival ? arrival->state : car->state);
  }

  void Frame() override {
    TakeCar();
    TakeResult();
  }

  // The challenger's car appears once this device is in the same scene and knows its wheels, and in the lobby
  // together with his card. In a race it is never replaced.
  void TakeCar() {
    if (!arrival || GMS::loading || !arrival->state.HasWheels() ||
        (GMS::lobby && !MyLobbyPlayerList::Other()) ||
        arrival->spawn.sceneIndex != NetScenes::GetSceneIndex(engine::Scenes::Current()))
      return;
    if (MultiplayerCars::inst->computerCar) {
      constexpr double kBetweenCars = 1;  // s; building one takes a while
      if (GMS::race || engine::Clock::unscaledTime < lastArrival + kBetweenCars) return;
      RemoveCar();
    }
    lastArrival = engine::Clock::unscaledTime;
    CarScript::Spawn(arrival->spawn, &arrival->state);
    arrival.reset();
  }

  // ---------------------------------------------------------------- events

  using GlobalEventListener::OnEvent;
  void OnEvent(const StartTimerCountDown& event) override {
    Lower(MultiplayerWaitScript::startTimeToDisplay, event.Time);
    if (event.Time == 0 && Race::inst) Race::inst->launchChristmasTreeForBothPlayers = true;
  }
  // A race can't end before it begins, nor its results before they are there.
  void OnEvent(const RaceFinishCountDown& event) override {
    if (Race::christmasEnded) Lower(MultiplayerWaitScript::raceFinishTimeToDisplay, event.Time);
    TakeResult();  // What follows at once, such as the way back to the lobby, goes by it.
  }
  void OnEvent(const EndTimerCountDown& event) override {
    if (ResultsScreen::resultIsOn) Lower(MultiplayerWaitScript::endTimeToDisplay, event.Time);
  }

  void OnEvent(const CarReliableEvent& event) override {
    bool isPossible = !event.CarFinish || event.CarTimer * PlayerCarSetUp::kFastest > GMS::distance;
    if (isPossible) result = event;
  }

  // Only a car's first result counts, and not before its time has passed here, too. The race stands still on
  // a device that was away, but the finish countdown ends it all the same.
  void TakeResult() {
    auto &car = MultiplayerCars::computerCarControleScript, &own = MultiplayerCars::playerCarControleScript;
    if (!result) return;
    if (!GMS::race || RaceFinish::inst->readyToShowWinner) return result.reset();
    if (!car || !own || !Race::christmasEnded) return;
    car->carFalseStart = result->FalseStart;
    float ago = SinceResult();
    if (result->CarFinish && ago < 0 && MultiplayerWaitScript::raceFinishTimeToDisplay > 0) return;
    car->carFinish = result->CarFinish;
    car->carTimerMultiplayer = result->CarTimer;
    car->progression = result->CarProgression;
    if (car->carFinish) own->ChallengerFinished(std::max(ago, 0.f));
    RaceFinish::inst->readyToShowWinner = true;
  }

 private:
  struct Arrival {
    NetSpawn spawn;
    PlayerCarSetUp state;
  };
  std::optional<Arrival> arrival;          // The challenger's car, until it can appear here.
  double lastArrival = 0;                  // in the game's unscaled time
  std::optional<CarReliableEvent> result;  // What the challenger has reported, until it counts.
  std::optional<int> selectedCar;          // The template of the last spawn.

  // For how long the result has been due here. That is below 0 if this device was away.
  float SinceResult() const {
    auto& car = MultiplayerCars::computerCarControleScript;
    return car ? Race::sinceGreen - car->SinceGreen(result->CarTimer) : 0;
  }

  // A countdown only falls, whatever the host says.
  static void Lower(int& seconds, int received) { seconds = std::min(seconds, std::max(received, 0)); }

  // Once the challenger has told his result, the player can race it without him, and read the results until
  // he wants to go on.
  bool RaceGoesOn() const {
    return GMS::race && !GMS::loading && Race::christmasEnded &&
           (result || RaceFinish::inst->readyToShowWinner) &&
           !MultiplayerCars::playerCarControleScript->readyToLeaveRace;
  }

  static bool IsInLobby() { return GMS::lobby && !GMS::loading; }

  // A race that is decided but ends without its results is told in the notice.
  static std::string Outcome() {
    if (!GMS::race || !RaceFinish::inst->isDecided || ResultsScreen::resultIsOn) return "";
    return "\n" + Tr(RaceFinish::winner ? "YouHaveWonText" : "YouHaveLostText");
  }

  std::optional<int> SelectedCar() {
    int chassis = InstantiateCars::ModelOf(GMS::carSelected);
    if (CarUpgrades::Has(chassis))
      selectedCar = NetObjectTemplates::Car(chassis);
    else
      engine::Log::Info("Default Value");
    return selectedCar;
  }

  void InstantiateCar() {
    CarCustomization token(CarScript::OwnLook(), CarUpgrades::Of(GMS::carSelected).defaultChassisWidth);
    if (auto templateId = SelectedCar())
      CarScript::Spawn({*templateId, NetScenes::GetSceneIndex(engine::Scenes::Current()).value(), token});
  }

  static void RemoveCards() {
    auto cards = MyLobbyPlayerList::inst->players;
    for (auto& card : cards) card->RemovePlayer();
  }

  // A player who is alone has only his own card. If he is ready for anybody, he stays so in the room that he
  // opens next.
  static void ResetCards(bool isReady = false) {
    RemoveCards();
    MyLobbyNetPlayer::ready = isReady;
    if (GMS::isMultiPlayer) Network::TakeControl(Network::Instantiate(NetObjectTemplates::PlayerInfo));
  }

  static void InstantiateGuestCard(NetConnection& connection) {
    if (MyLobbyPlayerList::inst->players.size() != 1) return;
    auto& card = dynamic_cast<MyLobbyNetPlayer&>(Network::Instantiate(NetObjectTemplates::PlayerInfo));
    card.connection = &connection;
    connection.UserData = card;
    Network::AssignControl(card);
  }

  // What is destroyed is still drawn in that frame, unless it is switched off.
  static void RemoveCar() {
    if (auto& car = MultiplayerCars::inst->computerCar) car->SetActive(false), car->Destroy();
    MultiplayerCars::inst->SetToNull(false);
  }

  void PartFromChallenger() {
    arrival.reset();
    RemoveCar();
    if (!IsInLobby()) Manager::inst->GoTo(NetScenes::MultiPlayerLobby);
  }
};
BEHAVIOUR(NetGlobalEventListener)

}  // namespace
}  // namespace game
