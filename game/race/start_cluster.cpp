#include "game/race/start_cluster.h"

#include "game/car/car_controle_script.h"
#include "game/presentation/camera_race.h"
#include "game/race/race.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(StartCluster, Accelerate, Compression, GearUp, GearDown, Nitro)

void StartCluster::Accelerate() {
  if (GMS::pause) return;
  CarControleScript::carScript->accelerate = true;
  if (GMS::race) Race::inst->StartRace();
}

void StartCluster::Compression() {
  auto& car = *CarControleScript::carScript;
  if (car.gear == 1 || GMS::manualAcceleration) car.accelerate = false;
}

void StartCluster::GearUp() {
  auto& car = *CarControleScript::carScript;
  if (!car.carFinish && (GMS::drive || Race::canShift)) car.GearUpButton();
}

void StartCluster::GearDown() {
  if (GMS::drive || Race::canShift) CarControleScript::carScript->GearDownButton();
}

void StartCluster::Nitro() { CarControleScript::carScript->ActivateNitroButton(); }

void StartCluster::Frame() {
  auto car = CarControleScript::carScript;
  if (!car) return;
  GMS::TranslatePanel(object().rectangle, GMS::bottomPanelPosition, GMS::zeroPosition,
                      CameraRace::isAnimationFinish && !car->carFinish, true, GMS::upDownPanelSpeed);
  speedText->text = std::to_string(int(engine::RoundHalfEven(car->carSpeed * GMS::speedConversion)));
  gearText->text = car->gear == 0 ? "R" : car->gear == 1 ? "N" : std::to_string(car->gear - 1);
  revImage->fillAmount = car->rpm / car->engineMaxRpm;
}

}  // namespace game
