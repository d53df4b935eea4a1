#include "game/race/race.h"

#include "engine/core/clock.h"
#include "engine/scene/scenes.h"
#include "engine/ui/widgets.h"
#include "game/car/car_nitro.h"
#include "game/car/car_timer.h"
#include "game/car/cars_in_play.h"
#include "game/car/race_time.h"
#include "game/career/main_menu.h"
#include "game/hub/shared/black_screen.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/opponent/computer_controle_script.h"
#include "game/opponent/computer_timer.h"
#include "game/presentation/game_sounds.h"
#include "game/race/hud/christmas_tree_panel.h"
#include "game/race/hud/comment_panel.h"
#include "game/race/race_finish.h"
#include "game/services/mv2_achievements_and_leaderboards.h"
#include "game/state/gms.h"
#include "game/state/startup/loading_panel.h"
#include "game/tutorial/tutorial_race_panel.h"

namespace game {
BEHAVIOUR(Race, StartRace)

namespace {
void PlayText(const char* name) {
  if (auto text = engine::Object::FindByName(name))
    if (auto animation = text->Get<engine::Animator>()) animation->Play();
}
}  // namespace

void Race::ResetPhases() {
  christmasStart = christmasEnded = ready = go = tree = two = one = start = isRaceFinish = finish = false;
  isFinishingRace = resultsPanelOn = falseStart = falseStartOn = canShift = launch = nitroUsed = false;
  sinceGreen = 0;
}

void Race::Created() {
  inst = this;
  ResetPhases();
}

void Race::Destroyed() {
  inst = nullptr;
  ResetPhases();
}

void Race::Started() {
  engine::Clock::timeScale = 1;
  engine::Interface::dragThreshold = float(GMS::eventDragRatio);
  CarNitro::nitroOn = false;
  MV2AchievementsAndLeaderboards::RevealRecordQuarterMile();
  MV2AchievementsAndLeaderboards::RevealRecordMile();
  MV2AchievementsAndLeaderboards::RevealAccelerationRecord();
}

void Race::Frame() {
  if (christmasEnded) sinceGreen += RaceDeltaTime();
  if (GMS::loading || !BlackScreen::isFinish) return;
  if (GMS::isMultiPlayer) {
    if (launchChristmasTreeForBothPlayers && PlayerCar() && OpponentCar()) StartLights();
  } else if (MainMenu::menuRace && TutorialRacePanel::tutorialIsOn && !tutorialOnlyOnce) {
    OpenTutorial();
  }
}

void Race::OpenTutorial() {
  tutorialOnlyOnce = true;
  if (boostFirstTime && cameraFirstTime && detailsFirstTime) {
    TutorialRacePanel::tutorialIsOn = false;
    GMS::SaveRaceTutorial();
  } else {
    InstantiatePanel::InstantiateRaceTutorialPanel();
  }
}

// ---------------------------------------------------------------- the lights

void Race::StartRace() {
  if (!GMS::isMultiPlayer && GMS::race) StartLights();
}

void Race::StartLights() {
  if (christmasStart || christmasEnded) return;
  christmasStart = true;
  Run(ChristmasTree());
}

// After a false start the lamps stay dark, but the race goes on: the opponent still gets its green.
engine::Sequence Race::ChristmasTree() {
  co_await GMS::secondDelay;
  ready = true;
  GameSounds::PanelSound();
  co_await GMS::twoSecondDelay;
  ready = false;
  ChristmasTreePanel::isChristmasTreeOn = true;
  co_await GMS::halfSecondDelay;
  canShift = true;
  co_await ChristmasTreePanel::CountDown(&falseStart);
  if (!falseStart) {
    CarTimerReaction::inst->StartTimer();
    PlayText("GoText");
  }
  christmasEnded = start = true;
  ChristmasTreePanel::inst->ResetWithDelay();
  if (!GMS::isMultiPlayer) {
    ComputerTimerReaction::inst->StartTimer();
    ComputerControleScript::computerScript->ComputerReactionStart();
  }
  co_await GMS::halfSecondDelay;
  go = true;
}

void Race::RedLightOffStart() {
  PlayText("FalseStartText");
  falseStartOn = tree = two = one = true;
  ready = go = false;
  ChristmasTreePanel::inst->ShowFalseStart();
}

// ---------------------------------------------------------------- the winner

void Race::DisplayWhoWon() {
  bool isDisqualified = falseStartOn && !GMS::raceByTime;
  ShowWinner(isDisqualified ? 2 : RaceFinish::winner ? 0 : 1);
}

void Race::DisplayWhoWonMultiplayer() { ShowWinner(RaceFinish::winner ? 0 : 1); }

void Race::ShowWinner(int comment) {
  if (displayWinnerOnlyOnce) return;
  displayWinnerOnlyOnce = true;
  CommentPanel::WhoWonComment(comment);
  if (GMS::newPersonalBest)
    CommentPanel::PersonalBest(0);
  else if (GMS::newCarBest)
    CommentPanel::PersonalBest(1);
}

bool Race::IsOverFor(const Drivetrain& player) { return player.carFinish || finish; }

void Race::Leave() {
  if (TutorialRacePanel::obligatedPartDone && engine::Scenes::Exists("MainMenu"))
    LoadingPanel::inst->StartLoadingMainMenu();
  else
    LoadingPanel::inst->StartLoadingPlayerHome();
}

}  // namespace game
