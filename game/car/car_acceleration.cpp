#include "game/car/car_acceleration.h"

#include <algorithm>
#include <cmath>

#include "engine/core/clock.h"
#include "engine/core/random.h"
#include "game/car/drivetrain.h"
#include "game/presentation/cameras/camera_rotate.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(CarAcceleration)

using engine::Clock;
using engine::Lerp;

namespace {

// Eases the camera's zoom offset towards the target.
void PushCamera(float target) {
  if (!CameraRotate::inst) return;
  float& push = CameraRotate::inst->shiftZoomDif;
  push = Lerp(push, target, Clock::deltaTime * 3.6f);
}

}  // namespace

void CarAcceleration::AccelerateCar() {
  PushCamera(!car->gearUp ? 0 : car->gear == 1 ? CameraRotate::shiftZoom : -CameraRotate::shiftZoom);
  car->Accelerate(Clock::deltaTime);
}

void CarAcceleration::CompressionBrake() {
  PushCamera(0);
  car->CompressionBrake(Clock::deltaTime);
}

void CarAcceleration::Settle() {
  pos.x = pos.y = pos.z = 0;
  if (myCarBody) myCarBody->localRotation = pos;
  SetEnabled(false);
}

void CarAcceleration::Created() {
  myCarBody = object().Find("CarBodyWithWheels/CarBody");
  if (myCarBody) pos = myCarBody->localRotation;
}

void CarAcceleration::Frame() {
  if (GMS::pause || GMS::loading || !myCarBody || !car) return;
  if (GMS::garage || GMS::createCar || GMS::bodyShop || GMS::playerHome) SetEnabled(false);

  if (car->accelerate && !car->braked && car->gearUp) {
    if (car->gear != 1) Pitch(car->carAcceleration * car->TPS, car->currentSpeed);
  } else if (car->braked && !car->accelerate) {
    if (car->carSpeed > 1) Pitch(-brakePower, car->currentSpeed);
  } else {
    Pitch(0, car->currentSpeed);
  }
  Shake(car->rpm, car->engineMaxRpm);
}

void CarAcceleration::Pitch(float travel, float speed) {
  travel = std::clamp(travel, -maxTravel, maxTravel);
  pos.x = Lerp(pos.x, speed > 0 ? -travel : travel, Clock::deltaTime * speedTravel);
}

void CarAcceleration::Shake(float rpm, float maxRpm) {
  float revs = (rpm - car->idle) / maxRpm;
  pos.y = Clock::deltaTime * revs * engine::Random::Range(-maxShake, maxShake);
  pos.z = Clock::deltaTime * revs * engine::Random::Range(-maxShake, maxShake);
  myCarBody->localRotation = pos;
}

}  // namespace game
