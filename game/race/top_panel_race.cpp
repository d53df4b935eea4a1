#include "game/race/top_panel_race.h"

#include "game/car/car_controle_script.h"
#include "game/opponent/computer_controle_script.h"
#include "game/presentation/camera_race.h"
#include "game/race/instantiate_cars.h"
#include "game/race/race.h"
#include "game/race/race_finish.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(TopPanelRace)

void TopPanelRace::LateFrame() {
  auto& cars = *InstantiateCars::inst;
  if (!cars.playerCar) return;
  GMS::TranslatePanel(object().rectangle, GMS::topPanelPosition, GMS::zeroPosition,
                      CameraRace::isAnimationFinish && !CarControleScript::carScript->carFinish, true,
                      GMS::upDownPanelSpeed);
  if (!cars.computerCar || progressionOnlyOnce || !CameraRace::isAnimationFinish) return;
  progressionOnlyOnce = Race::isRaceFinish;
  float player = CarControleScript::progression = cars.playerCar->Position().z;
  float computer = ComputerControleScript::progression = cars.computerCar->Position().z;
  if (progressionOnlyOnce && std::min(player, computer) >= GMS::distance)
    RaceFinish::inst->WhoWonProgression();
}

}  // namespace game
