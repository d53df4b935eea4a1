#include "game/race/quit_race_panel.h"

#include "game/career/lost_event_panel.h"
#include "game/career/main_menu.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/opponent/computer_design.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/presentation/game_sounds.h"
#include "game/race/instantiate_cars.h"
#include "game/race/pause_main_panel.h"
#include "game/race/race.h"
#include "game/state/gms.h"
#include "game/state/my_time_manager.h"

namespace game {
BEHAVIOUR(QuitRacePanel, HideQuitRacePanel, QuitRaceAccept)

namespace {
// The forfeited challenger is passed; after the last one the event is over.
void PassChallenger(EventChoice& menu, int& challenger, int total, void (*done)(), int& totalDone) {
  if (challenger == total) {
    done();
    menu = false;
    ++totalDone;
  } else {
    ++challenger;
  }
}
}  // namespace

void QuitRacePanel::Enabled() {
  mainText->SetKey(MainMenu::menuTournament   ? "QuitTournamentMainText"
                   : MainMenu::menuMV         ? "QuitMVMainText"
                   : MainMenu::menuDaily      ? "QuitDailyMainText"
                   : MainMenu::menuChallenger ? "QuitNewChallengerMainText"
                   : MainMenu::menuCarAttack  ? "QuitCarAttackMainText"
                                              : "QuitRaceMainText");
}

void QuitRacePanel::HideQuitRacePanel() {
  GameSounds::CancelSound();
  InstantiatePanel::DisableQuitRacePanel();
}

void QuitRacePanel::QuitRaceAccept() {
  GameSounds::AcceptSound();
  GMS::hasQuitRace = true;
  ++GMS::loses;
  GMS::winningStreak = 0;
  ++(GMS::raceByTime ? GMS::losesByTime : GMS::losesByDistance);

  if (MainMenu::menuTournament) LostEventPanel::LeaveTournament();
  if (MainMenu::menuMV) {
    ComputerDesign::ResetDesign(ComputerDesign::mvLastComputerDesign);
    GMS::openMVResults = GMS::bossChallenged[GMS::currentStage] = false;
    GMS::mvCurrentChallenger[GMS::currentStage] = 1;
  }
  if (MainMenu::menuDaily) {
    PassChallenger(MainMenu::menuDaily, GMS::dailyCurrentChallenger, GMS::dailyTotalChallengers,
                   MyTimeManager::DailyDone, GMS::totalDailyDone);
    InstantiateCars::resetDailyComputer = true;
  }
  if (MainMenu::menuCarAttack) {
    PassChallenger(MainMenu::menuCarAttack, GMS::carAttackCurrentChallenger, GMS::carAttackTotalChallengers,
                   MyTimeManager::CarAttackDone, GMS::totalCarAttackDone);
    InstantiateCars::resetCarAttackComputer = true;
  }
  if (MainMenu::menuChallenger) MainMenu::menuChallenger = GMS::openNewChallenger = false;

  InstantiatePanel::DisableQuitRacePanel();
  PauseMainPanel::inst->Resume();
  CameraRace::isAnimationFinish = false;
  if (GMS::xp >= GMS::xpForNextLvl) GMS::LevelUp();
  GMS::retryRace = false;
  Race::Leave();
  GMS::SaveProgress();
}

}  // namespace game
