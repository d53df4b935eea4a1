#include "game/race/move_car_cinematic.h"

#include <algorithm>
#include <cmath>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/graphics/particles.h"
#include "game/car/cars_in_play.h"
#include "game/car/drivetrain.h"
#include "game/hub/player_home.h"
#include "game/online/race/multiplayer_cars.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(MoveCarCinematic)
BEHAVIOUR(MoveCarCinematicMultiplayer)

using engine::Object;

void MoveCarCinematic::Started() {
  endPosition = Object::FindByName("EndPosition");
  auto start = Object::FindByName("StartPosition");
  if (!endPosition || !start) return SetEnabled(false);
  auto place = object().Position();
  place.z = start->Position().z + float(engine::Random::Range(-1, 2));
  object().SetPosition(place);
  engine::Log::Info("Car rb = null");
}

void MoveCarCinematic::Frame() {
  constexpr float kTopSpeed = 2;  // In m/s. The car slows down over the last two metres.
  constexpr float kJump = 1;      // m, which only a tap leaves to go
  auto place = object().Position();
  float end = endPosition->Position().z;
  bool isOver = GMS::playerHome ? PlayerHome::inst && PlayerHome::inst->isAnimationFinish
                                : CameraRace::isAnimationFinish;
  float way = std::abs(end - place.z), speed = std::min(way, kTopSpeed);
  place.z = isOver ? end : engine::MoveTowards(place.z, end, speed * engine::Clock::deltaTime);
  object().SetPosition(place);
  if (!isOver) return;
  SetEnabled(false);
  if (auto* model = ModelOf(object())) {  // The jump to the line must not be measured as speed.
    model->speedMeter = {};
    model->carSpeed = 0;
  }
  if (way < kJump) return;
  for (auto& smoke : object().GetAllInChildren<engine::Particles>())  // It would hang along the way.
    if (smoke->isPlaying()) smoke->Stop(true), smoke->Play();
}

void MoveCarCinematicMultiplayer::Frame() {
  if (!GMS::race || !PlayerCar() || !OpponentCar()) return;
  if (!hasLane) {
    hasLane = true;
    StartPositionXForMultiplayer();
    MoveCarCinematic::Started();
  }
  engine::Log::Info("Multiplayer EndPosition != null");
  MoveCarCinematic::Frame();
}

// The host's car takes the first lane on both devices, and keeps it to the end of the roll.
void MoveCarCinematicMultiplayer::StartPositionXForMultiplayer() {
  bool isHosts = (PlayerCar() == &object()) == MultiplayerCars::isHost;
  auto place = object().Position();
  place.x = Object::FindByName(isHosts ? "StartPosition1" : "StartPosition2")->Position().x;
  object().SetPosition(place);
}

}  // namespace game
