#include "game/race/hud/top_panel_race.h"

#include <utility>

#include "engine/core/clock.h"
#include "game/car/car_controle_script.h"
#include "game/car/cars_in_play.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/online/race/multiplayer_cars.h"
#include "game/opponent/computer_controle_script.h"
#include "game/presentation/cameras/camera_drive.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/presentation/cameras/camera_rotate.h"
#include "game/presentation/game_sounds.h"
#include "game/race/instantiate_cars.h"
#include "game/race/pause_main_panel.h"
#include "game/race/race.h"
#include "game/race/race_finish.h"
#include "game/race/race_solo.h"
#include "game/race/solo_challenge.h"
#include "game/state/gms.h"
#include "game/tutorial/tutorial_race_panel.h"
#include "game/tutorial/tutorials.h"

namespace game {
BEHAVIOUR(TopPanelRace, Pause, CameraAngle)

void TopPanelRace::Created() {
  inst = this;
  object().rectangle->anchoredPosition = engine::Vec2(GMS::topPanelPosition);
}

void TopPanelRace::Started() {
  for (auto& mark : halfMileImages) mark->SetActive(!GMS::quarterMile);
  bool isOnline = GMS::race && GMS::isMultiPlayer;
  timeDistanceForMultiplayerPanel->SetActive(isOnline);
  // Each bar stays on the side of its car's lane.
  if (isOnline)
    std::swap(playerProgression->object().rectangle->home, computerProgression->object().rectangle->home);
  distanceDisplayPanel->SetActive(GMS::race && !isOnline && !GMS::raceByTime);
  bool isTimed = GMS::race ? GMS::raceByTime && !isOnline : bool(RaceSolo::inst);
  timeDisplayPanel->SetActive(isTimed);
  progressionPanel->SetActive(GMS::race || RaceSolo::inst);
  if (GMS::drive) {
    Paint(*playerProgression, ColorsAndSprites::accent);
    computerProgression->object().SetActive(SoloChallenge::Is(SoloChallenge::kTime));
  }
}

void TopPanelRace::Refreshed() { distanceUnitText->text = GMS::distance4Text; }

void TopPanelRace::LateFrame() {
  pauseButton->interactable = !GMS::isMultiPlayer && !TutorialRacePanel::IsObligatory();
  if (GMS::race && CameraRace::isAnimationFinish) {
    if (GMS::isMultiPlayer)
      ProgressionBarMultiplayer();
    else
      ProgressionBar();
    if (!viewShown) cameraImage->sprite = CameraSprite(CameraRace::inst->cameraView);
    viewShown = true;
  }
  if (RaceSolo::inst && CameraRace::isAnimationFinish) ProgressionBarDrive();
  MovePanel();
}

void TopPanelRace::MovePanel() {
  bool isShown = CameraRace::isAnimationFinish;
  if (GMS::race) {
    auto* car = PlayerModel();
    if (!car) return;
    isShown &= !Race::IsOverFor(*car);
  } else {
    isShown &= RaceSolo::inst ? !RaceSolo::challengeFinish : !GMS::cameraCheck;
  }
  GMS::TranslatePanel(object().rectangle, GMS::topPanelPosition, GMS::zeroPosition, isShown, true,
                      GMS::upDownPanelSpeed);
}

// ---------------------------------------------------------------- how far they are

void TopPanelRace::Show(Slider& bar, float share) { bar.SetQuietly(share); }

void TopPanelRace::Paint(Slider& bar, engine::Color color) {
  bar.fill->color = bar.knob->object().Get<engine::Image>()->color = color;
}

void TopPanelRace::ProgressionBar() {
  auto& cars = *InstantiateCars::inst;
  if (!cars.playerCar || !cars.computerCar) return;
  float player = cars.playerCar->Position().z, computer = cars.computerCar->Position().z;
  // The positions freeze in the frame in which the first car finishes, because they decide the race.
  if (!progressionOnlyOnce) {
    progressionOnlyOnce = Race::isRaceFinish;
    CarControleScript::progression = player;
    ComputerControleScript::progression = computer;
    if (progressionOnlyOnce && std::min(player, computer) >= GMS::distance)
      RaceFinish::inst->WhoWonProgression();
    if (!GMS::raceByTime) ShowGap();
  }
  bool isFirst = cars.lane == 1;
  auto &own = isFirst ? *playerProgression : *computerProgression,
       &other = isFirst ? *computerProgression : *playerProgression;
  Show(own, player / GMS::distance);
  Show(other, computer / GMS::distance);
  Paint(own, Race::falseStartOn ? ColorsAndSprites::red : ColorsAndSprites::accent);
  Paint(other, ColorsAndSprites::white);
}

void TopPanelRace::ShowGap() {
  float player = CarControleScript::progression * GMS::distance4Conversion,
        computer = ComputerControleScript::progression * GMS::distance4Conversion;
  auto hundredths = [](float gap) { return engine::RoundHalfEven(gap * 100); };
  if (hundredths(player - computer) == hundredths(lastDistance)) return;
  lastDistance = player - computer;
  distanceText->text = GMS::SignedTextAndClampTwoDecimal(player, computer);
  if (Race::falseStartOn) distanceText->color = ColorsAndSprites::resultsColors[2];
}

void TopPanelRace::ProgressionBarMultiplayer() {
  auto &own = MultiplayerCars::playerCarControleScript, &other = MultiplayerCars::computerCarControleScript;
  if (!own || !other) {
    for (auto& bar : {playerProgression, computerProgression}) Show(*bar, 0);
    return;
  }
  float ownPlace = own->object().Position().z, otherPlace = other->object().Position().z;
  auto &ownBar = MultiplayerCars::isHost ? *computerProgression : *playerProgression,
       &otherBar = MultiplayerCars::isHost ? *playerProgression : *computerProgression;
  Show(ownBar, ownPlace / GMS::distance);
  Show(otherBar, otherPlace / GMS::distance);
  Paint(ownBar, own->carFalseStart ? ColorsAndSprites::red : ColorsAndSprites::accent);
  if (other->state.FalseStart) Paint(otherBar, ColorsAndSprites::red);
}

void TopPanelRace::ProgressionBarDrive() {
  auto& solo = RaceSolo::inst;
  auto show = [&](Slider& bar, const engine::Ref<Object>& runner) {
    if (runner && runner->Position().z <= solo->distance) Show(bar, runner->Position().z / solo->distance);
  };
  show(*playerProgression, InstantiateCars::inst->playerCar);
  show(*computerProgression, solo->runner);
}

// ---------------------------------------------------------------- camera and pause

void TopPanelRace::CameraAngle() {
  GameSounds::EntrySound();
  if (GMS::drive) return NextView(CameraDrive::inst->cameraView);
  if (!GMS::race || CameraRace::inst->cameraView > CameraRace::kAutomatic) return;
  if (!GMS::isMultiPlayer) {
    Tutorials::Found(Race::cameraFirstTime);
    if (TutorialRacePanel::IsAt(TutorialRacePanel::kMore) && !GMS::pause) {
      TutorialRacePanel::inst->AcceptButton();
      TutorialRacePanel::inst->EnableScrollFinger();
    }
  }
  if (Race::christmasStart || CameraRace::isAnimationFinish) NextView(CameraRace::inst->cameraView);
}

void TopPanelRace::NextView(int& view) {
  if (view > CameraRace::kAutomatic) return;
  view = view == CameraRace::kOrbit ? CameraRace::kAutomatic : CameraRace::kOrbit;
  cameraImage->sprite = CameraSprite(view);
  if (view == CameraRace::kOrbit && CameraRotate::inst) CameraRotate::inst->RecallRaceView();
}

void TopPanelRace::Pause() {
  auto& car = CarControleScript::carScript;
  if (car && !(GMS::race ? car->carFinish : RaceSolo::challengeFinish)) PauseGameAccepted();
}

void TopPanelRace::PauseGameAccepted() {
  GMS::pauseStartTime = float(engine::Clock::time);
  GameSounds::MenuButton();
  InstantiatePanel::InstantiatePausePanel();
  GMS::pause = true;
  PauseMainPanel::SwitchCanvases(true);
}

}  // namespace game
