#include "game/race/quit_race_panel.h"

#include "game/career/map_event.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/presentation/game_sounds.h"
#include "game/race/pause_main_panel.h"
#include "game/race/race.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(QuitRacePanel, HideQuitRacePanel, QuitRaceAccept)

void QuitRacePanel::Enabled() { mainText->SetKey(MapEvent::Entered().forfeitText); }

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

  if (auto* pay = MapEvent::Entered().forfeit) pay();

  InstantiatePanel::DisableQuitRacePanel();
  PauseMainPanel::inst->Resume();
  CameraRace::isAnimationFinish = false;
  if (GMS::xp >= GMS::xpForNextLvl) GMS::LevelUp();
  GMS::retryRace = false;
  Race::Leave();
  GMS::SaveProgress();
}

}  // namespace game
