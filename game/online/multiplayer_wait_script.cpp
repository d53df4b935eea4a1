#include "game/online/multiplayer_wait_script.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/core/clock.h"
#include "game/online/car_script.h"
#include "game/online/multiplayer_cars.h"
#include "game/online/my_lobby_manager.h"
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

// The plate behind a line goes with it.
void ShowLine(engine::Text& text, const std::string& line) {
  text.text = line;
  GMS::SetActiveSafe(text.object().Parent(), !line.empty());
}
}  // namespace

void MultiplayerWaitScript::Created() {
  startTimeToDisplay = raceFinishTimeToDisplay = endTimeToDisplay = kSeconds;
  ShowLine(*mainText, Tr("WaitingForChallengerToLoadGameText"));
  ShowLine(*textBottom, "");
}

void MultiplayerWaitScript::Frame() {
  if (GMS::loading) return;
  if (!OwnCar() || !OtherCar()) return WaitForCar();
  StartTimerDisplay();
  RaceFinishTimerDisplay();
  EndTimerDisplay();
  ShowLine(*mainText, MainLine());
  ShowLine(*textBottom, BottomLine());
}

void MultiplayerWaitScript::WaitForCar() {
  if ((waitTime += Clock::unscaledDeltaTime) > Network::roomJoinTimeout)
    MyLobbyManager::Disconnect(MyLobbyManager::kChallengerLeftRace);
}

// A guest counts along, and ends the countdown by himself if the host has fallen silent.
template <class Event>
void MultiplayerWaitScript::Count(Countdown& countdown, int received, bool hasBegun, bool isNeedless) {
  if (countdown.isDone || !hasBegun) return;
  countdown.remaining -= Clock::unscaledDeltaTime;
  if (Network::IsServer()) {
    int second = isNeedless ? 0 : std::max(int(std::floor(countdown.remaining)), 0);
    countdown.isDone = second == 0;
    if (std::exchange(countdown.lastSecond, second) != second) Network::Post(Event{second});
  } else if (received < countdown.lastSecond) {
    countdown.remaining = float(countdown.lastSecond = received);
    countdown.isDone = received == 0;
  } else if (countdown.remaining < -kGrace) {
    countdown.isDone = true;
    Network::Dispatch(Event{0});
  }
}

void MultiplayerWaitScript::StartTimerDisplay() {
  auto &own = OwnCar()->state, &other = OtherCar()->state;
  Count<StartTimerCountDown>(start, startTimeToDisplay,
                             CameraRace::isAnimationFinish || other.CameraAnimationIsFinish,
                             own.ReadyToRace && other.ReadyToRace);
  if (startTimeToDisplay < 1 && CameraRace::isAnimationFinish) OwnCar()->ReadyToRace();
}

void MultiplayerWaitScript::RaceFinishTimerDisplay() {
  bool own = OwnCar()->carFinish, other = OtherCar()->carFinish;
  Count<RaceFinishCountDown>(raceFinish, raceFinishTimeToDisplay, own || other, own && other);
  if (raceFinishTimeToDisplay > 0 || !CameraRace::isAnimationFinish) return;
  if (!RaceFinish::inst->bothCarsFinisedOnlyOnce) RaceFinish::inst->RaceMultiplayerTimerDone();
  // A challenger who doesn't tell how he finished hasn't.
  if ((unanswered += Clock::unscaledDeltaTime) > kGrace) RaceFinish::inst->readyToShowWinner = true;
}

void MultiplayerWaitScript::EndTimerDisplay() {
  bool own = OwnCar()->state.ReadyToLeaveRace, other = OtherCar()->state.ReadyToLeaveRace;
  Count<EndTimerCountDown>(end, endTimeToDisplay, own || other, own && other);
  if (!ResultsScreen::resultIsOn || !(own || other)) return;
  if ((own && other) || endTimeToDisplay < 1)
    for (auto* car : {&OwnCar()->object(), &OtherCar()->object()}) car->Get<CarScript>()->ReturnToLobby();
}

// ---------------------------------------------------------------- what is waited for

std::string MultiplayerWaitScript::MainLine() const {
  if (ResultsScreen::resultIsOn) return "";
  auto &own = *OwnCar(), &other = *OtherCar();
  if (startTimeToDisplay > 0 && !(own.state.ReadyToRace && other.state.ReadyToRace)) {
    bool hasIntro = !CameraRace::isAnimationFinish;
    auto counter = Counter("RaceStartsInText", startTimeToDisplay);
    if (hasIntro ? other.state.CameraAnimationIsFinish : other.state.ReadyToRace)
      return Tr("ChallengerIsReadyAndWaitingForYouText") + "\n" + counter;
    if (own.state.ReadyToRace) return Tr("WaitingForChallengerToBeReadyText") + "\n" + counter;
    return hasIntro ? "" : counter;
  }
  if (own.carFinish == other.carFinish || raceFinishTimeToDisplay < 1 || raceFinishTimeToDisplay >= kSeconds)
    return "";
  return Tr(own.carFinish ? "WaitingForChallengerToFinishRaceText" : "ChallengerFinishedRaceText") + "\n" +
         Counter("RaceIsFinishingInText", raceFinishTimeToDisplay);
}

std::string MultiplayerWaitScript::BottomLine() const {
  bool own = OwnCar()->state.ReadyToLeaveRace, other = OtherCar()->state.ReadyToLeaveRace;
  if (!ResultsScreen::resultIsOn || own == other) return "";
  return Tr(own ? "WaitingForChallengerToContinueText" : "ChallengerWaitingToContinueText") + "\n" +
         Counter("ReturningToLobbyText", endTimeToDisplay);
}

}  // namespace game
