#include <utility>

#include "engine/core/behaviour.h"
#include "engine/input/input.h"
#include "game/car/car_controle_script.h"
#include "game/garage/test_drive/test_drive.h"
#include "game/hub/shared/black_screen.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/race/hud/start_cluster.h"
#include "game/race/hud/top_panel_race.h"
#include "game/race/race.h"
#include "game/race/results/results_screen.h"
#include "game/state/gms.h"
#include "game/tutorial/tutorial_race_panel.h"

namespace game {
namespace {
using engine::Input;

// The keyboard controls of a race. The driving keys press the cluster's buttons.
class RaceControls : public engine::Behaviour {
 public:
  void Frame() override {
    if (Input::KeyDown("Escape") && !GMS::loading && BlackScreen::isFinish && !TestDrive::isInTestDrive)
      Back();
    auto& cluster = StartCluster::inst;
    if (!cluster) return;
    if (!Popup::TakesKeys()) {
      if (Input::KeyDown("P")) cluster->GearUpByKey();
      if (Input::KeyDown("O")) cluster->GearDown();
      if (Input::KeyDown("Space")) cluster->Nitro();
      if (Input::KeyUp("C") && TopPanelRace::inst) TopPanelRace::inst->CameraAngle();
    }
    cluster->HoldPedal(Input::Key("Up") && !Popup::TakesKeys());
    if (Input::KeyUp("Up")) cluster->Compression();  // The pedal must not stick when a popup has opened.
  }

  // The race pauses when the window is minimised or loses focus.
  void Paused(bool paused) override {
    if (paused) PauseIfDriving();
  }
  void Focused(bool focused) override {
    if (!focused) PauseIfDriving();
  }

 private:
  static bool IsDriving() {
    return CarControleScript::carScript && !Race::IsOverFor(*CarControleScript::carScript);
  }

  static void PauseIfDriving() {
    if (!GMS::pause && !GMS::loading && !GMS::isMultiPlayer && !TutorialRacePanel::IsObligatory() &&
        IsDriving() && TopPanelRace::inst)
      TopPanelRace::inst->Pause();
  }

  static void Back() {
    if (TutorialRacePanel::IsObligatory() || GMS::pause || GMS::isTakingScreenshot || Popup::TakesKeys())
      return;
    if (!IsDriving())
      ResultsScreen::inCharge->Back();
    else if (!GMS::isMultiPlayer)
      TopPanelRace::inst->Pause();
  }
};
BEHAVIOUR(RaceControls)
}  // namespace
}  // namespace game
