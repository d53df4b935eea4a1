#include "game/online/race/multiplayer_wait_script.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/core/clock.h"
#include "game/online/lobby/my_lobby_manager.h"
#include "game/online/race/car_script.h"
#include "game/online/race/multiplayer_cars.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/race/race_finish.h"
#include "game/race/results/results_screen.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"

namespace game {
BEHAVIOUR(MultiplayerWaitScript)

using engine::Clock;

namespace {
auto& OwnCar() { return MultiplayerCars::playerCarControleScript; }
auto& OtherCar() { return MultiplayerCars::computerCarControleScript; }

std::string Counter(const char* key, int seconds) {
  return Tr(key) + std::to_string(std::max(seconds, 0)) + " s";
}

// An empty line also hides the plate behind it.
void ShowLine(engine::Text& text, const std::string& line) {
  text.text = line;
  GMS::SetActiveSafe(text.object().Parent(), !line.empty());
}
}  // namespace

void MultiplayerWaitScript::Created() {
  startTimeToDisplay = raceFinishTimeToDisplay = endTimeToDisplay = kSeconds;
  raceFinishTimerDone = isAlone = false;
  ShowLine(*mainText, Tr("WaitingForChallengerToLoadGameText"));
  ShowLine(*textBottom, "");
}

void MultiplayerWaitScript::Frame() {
  if (GMS::loading) return;
  if (IsChallengerLost() && !std::exchange(disconnectOnlyOnce, true)) {
    MyLobbyManager::Disconnect(MyLobbyManager::kChallengerLeftRace);
    return MyLobbyManager::inst->GoTo(NetScenes::MultiPlayerLobby);
  }
  if (!OwnCar() || !OtherCar()) return;
  StartTimerDisplay();
  RaceFinishTimerDisplay();
  EndTimerDisplay();
  ShowLine(*mainText, MainLine());
  ShowLine(*textBottom, GMS::cameraCheck ? "" : BottomLine());
}

bool MultiplayerWaitScript::IsChallengerLost() {
  if (isAlone) return OwnCar()->readyToLeaveRace;
  waitTime = OtherCar() ? 0 : waitTime + Clock::unscaledDeltaTime;
  return !Network::IsConnected() || waitTime > Network::roomJoinTimeout;
}

// The host sends every whole second and closes with a 0. A guest counts along, and goes on by himself if the
// host has fallen silent.
template <class Event>
void MultiplayerWaitScript::Count(Countdown& countdown, int received, bool hasBegun, bool& isDone) {
  if (countdown.isClosed || !hasBegun) return;
  countdown.remaining -= Clock::unscaledDeltaTime;
  if (Network::IsServer() || isAlone) {
    int second = int(std::floor(countdown.remaining));
    if (!isDone && std::exchange(countdown.lastSecond, second) != second) Network::Post(Event{second});
    countdown.isClosed = isDone || countdown.remaining <= 0;
    if (countdown.isClosed) Network::Post(Event{0});
  } else if (received < countdown.lastSecond) {
    countdown.remaining = std::min(countdown.remaining, float(countdown.lastSecond = received));
    countdown.isClosed = received < 1;
  } else if (countdown.remaining < -kGrace) {
    countdown.isClosed = true;
    Network::Dispatch(Event{0});
  } else if (int second = int(std::ceil(countdown.remaining)); second > 0 && second < received) {
    Network::Dispatch(Event{second});
  }
  isDone |= countdown.isClosed;
}

void MultiplayerWaitScript::StartTimerDisplay() {
  auto& other = OtherCar()->state;
  startTimerDone |= OwnCar()->readyToRace && other.ReadyToRace;
  Count<StartTimerCountDown>(start, startTimeToDisplay,
                             CameraRace::isAnimationFinish || other.CameraAnimationIsFinish, startTimerDone);
  if (startTimeToDisplay < 1 && CameraRace::isAnimationFinish) OwnCar()->ReadyToRace();
}

void MultiplayerWaitScript::RaceFinishTimerDisplay() {
  bool own = OwnCar()->carFinish, other = OtherCar()->carFinish;
  raceFinishTimerDone |= own && other;
  Count<RaceFinishCountDown>(raceFinish, raceFinishTimeToDisplay, own || other, raceFinishTimerDone);
  auto& finish = *RaceFinish::inst;
  bool isTimeOver = raceFinishTimeToDisplay < 1 && CameraRace::isAnimationFinish;
  if (isTimeOver && !finish.bothCarsFinisedOnlyOnce) finish.RaceMultiplayerTimerDone();
  if (!finish.bothCarsFinisedOnlyOnce || finish.isDecided) return;
  if ((unanswered += Clock::unscaledDeltaTime) < kGrace) return;
  if (Network::IsLineDead()) return Network::Line().Disconnect();
  // A challenger who never reports his result hasn't finished, and nobody waits for him in the results.
  finish.readyToShowWinner = true;
  MyLobbyManager::Disconnect(MyLobbyManager::kChallengerLeftRace);
}

void MultiplayerWaitScript::EndTimerDisplay() {
  bool own = OwnCar()->readyToLeaveRace, other = OtherCar()->state.ReadyToLeaveRace;
  if (isAlone || !ResultsScreen::resultIsOn || !(own || other)) return;
  endTimerDone |= own && other;
  Count<EndTimerCountDown>(end, endTimeToDisplay, true, endTimerDone);
  if (endTimerDone || endTimeToDisplay < 1)
    for (auto* car : {&OwnCar()->object(), &OtherCar()->object()}) car->Get<CarScript>()->ReturnToLobby();
}

// ---------------------------------------------------------------- the two lines of text

std::string MultiplayerWaitScript::MainLine() const {
  if (ResultsScreen::resultIsOn) return "";
  auto &own = *OwnCar(), &other = *OtherCar();
  if (startTimeToDisplay > 0 && !startTimerDone) {
    bool hasIntro = !CameraRace::isAnimationFinish;
    auto counter = Counter("RaceStartsInText", startTimeToDisplay);
    if (hasIntro ? other.state.CameraAnimationIsFinish : other.state.ReadyToRace)
      return Tr("ChallengerIsReadyAndWaitingForYouText") + "\n" + counter;
    if (own.readyToRace) return Tr("WaitingForChallengerToBeReadyText") + "\n" + counter;
    return hasIntro ? "" : counter;
  }
  if (own.carFinish == other.carFinish || raceFinishTimeToDisplay < 1 || raceFinishTimeToDisplay >= kSeconds)
    return "";
  return Tr(own.carFinish ? "WaitingForChallengerToFinishRaceText" : "ChallengerFinishedRaceText") + "\n" +
         Counter("RaceIsFinishingInText", raceFinishTimeToDisplay);
}

std::string MultiplayerWaitScript::BottomLine() {
  if (!GMS::canCheckForResult || !OwnCar() || !OtherCar()) return "";  // Comments on the race need the room.
  bool own = OwnCar()->readyToLeaveRace, other = OtherCar()->state.ReadyToLeaveRace;
  if (isAlone)
    return Tr(MyLobbyManager::disconnectReason == MyLobbyManager::kOffline ? "Offline"
                                                                           : "ChallengerLeftRoomText");
  if (own == other) return "";
  return Tr(own ? "WaitingForChallengerToContinueText" : "ChallengerWaitingToContinueText") + "\n" +
         Counter("ReturningToLobbyText", endTimeToDisplay);
}

}  // namespace game
