#include "game/online/multiplayer_wait_script.h"

#include <algorithm>
#include <cmath>

#include "engine/core/clock.h"
#include "game/online/multiplayer_cars.h"
#include "game/online/my_lobby_manager.h"
#include "game/online/network.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/race/race.h"
#include "game/race/race_finish.h"
#include "game/race/results/results_screen.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"

namespace game {
BEHAVIOUR(MultiplayerWaitScript)

using engine::Clock;

namespace {
constexpr float kGrace = 5;  // s for the host's word
auto& OwnCar() { return MultiplayerCars::playerCarControleScript; }
auto& OtherCar() { return MultiplayerCars::computerCarControleScript; }
}  // namespace

bool MultiplayerWaitScript::IsOver(Phase phase) { return inst && inst->counts[phase].isOver; }

void MultiplayerWaitScript::Frame() {
  if (GMS::loading) return;
  if (!OwnCar() || !OtherCar()) {
    Show("WaitingForChallengerToLoadGameText", nullptr, kStart);
    if ((waitTime += Clock::unscaledDeltaTime) > GMS::multiplayerRoomJoinTimeout || !Network::HasPeer())
      MyLobbyManager::inst->End(MyLobbyManager::kChallengerLeftRace);
    return;
  }
  auto &own = *OwnCar(), &other = *OtherCar();
  auto both = [&](bool PlayerCarSetUp::*flag) { return own.state.*flag && other.state.*flag; };
  CountFor(kStart, CameraRace::isAnimationFinish || other.state.CameraAnimationIsFinish,
           both(&PlayerCarSetUp::ReadyToRace));
  CountFor(kRaceFinish, own.carFinish || other.carFinish, own.carFinish && other.carFinish);
  CountFor(kEnd, own.state.ReadyToLeaveRace || other.state.ReadyToLeaveRace,
           both(&PlayerCarSetUp::ReadyToLeaveRace));

  // Who doesn't tell how he finished hasn't.
  if (counts[kRaceFinish].isOver && (unanswered += Clock::unscaledDeltaTime) > kGrace)
    RaceFinish::inst->readyToShowWinner = true;
  ShowPhase();
}

void MultiplayerWaitScript::CountFor(Phase phase, bool hasBegun, bool isDone) {
  auto& count = counts[phase];
  if (count.isOver || !hasBegun) return;
  count.left -= Clock::unscaledDeltaTime;
  if (isDone) count.left = std::min(count.left, 0.f);
  if (!Network::IsHost()) {
    if (count.left < -kGrace) End(phase);
    return;
  }
  int second = std::max(int(std::floor(count.left)), 0);
  if (std::exchange(count.told, second) != second) Network::Send(CountDown{phase, second});
  if (second == 0) End(phase);
}

void MultiplayerWaitScript::Hear(const CountDown& told) {
  if (told.Phase < 0 || told.Phase >= kPhases || !OwnCar() || !OtherCar()) return;
  counts[told.Phase].left = float(std::clamp(told.Time, 0, 12));
  if (told.Time <= 0) End(Phase(told.Phase));
}

void MultiplayerWaitScript::End(Phase phase) {
  if (std::exchange(counts[phase].isOver, true)) return;
  if (phase == kStart) {
    OwnCar()->ReadyToRace();
    Race::inst->launchChristmasTreeForBothPlayers = true;
  } else if (phase == kRaceFinish) {
    RaceFinish::inst->RaceMultiplayerTimerDone();
  } else {
    MyLobbyManager::inst->ReturnToLobby();
  }
}

// ---------------------------------------------------------------- what is waited for

void MultiplayerWaitScript::Show(const char* key, const char* whatFollows, Phase phase) {
  auto& text = phase == kEnd ? textBottom : mainText;
  std::string words = key ? Tr(key) : "";
  if (whatFollows) {
    int left = std::max(int(std::floor(counts[phase].left)), 0);
    words += (words.empty() ? "" : "\n") + Tr(whatFollows) + std::to_string(left) + " s";
  }
  text->text = words;
  GMS::SetActiveSafe(mainBack, !mainText->text.empty());
}

void MultiplayerWaitScript::ShowPhase() {
  auto &own = *OwnCar(), &other = *OtherCar();
  mainText->text = textBottom->text = "";
  const char* key = nullptr;
  if (ResultsScreen::resultIsOn) {
    if (own.state.ReadyToLeaveRace != other.state.ReadyToLeaveRace)
      return Show(own.state.ReadyToLeaveRace ? "WaitingForChallengerToContinueText"
                                             : "ChallengerWaitingToContinueText",
                  "ReturningToLobbyText", kEnd);
  } else if (!counts[kStart].isOver) {
    bool isOwnReady = own.state.ReadyToRace, isOtherReady = other.state.ReadyToRace;
    if (!CameraRace::isAnimationFinish) isOtherReady = other.state.CameraAnimationIsFinish;
    if (isOwnReady != isOtherReady)
      key = isOwnReady ? "WaitingForChallengerToBeReadyText" : "ChallengerIsReadyAndWaitingForYouText";
    if (key || CameraRace::isAnimationFinish) return Show(key, "RaceStartsInText", kStart);
  } else if (own.carFinish != other.carFinish && !counts[kRaceFinish].isOver) {
    return Show(own.carFinish ? "WaitingForChallengerToFinishRaceText" : "ChallengerFinishedRaceText",
                "RaceIsFinishingInText", kRaceFinish);
  }
  GMS::SetActiveSafe(mainBack, false);
}

}  // namespace game
