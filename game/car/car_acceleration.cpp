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

  float way = car->currentSpeed > 0 ? 1.f : -1.f;
  if (car->accelerate && !car->braked && car->gearUp) {
    if (car->gear != 1) {
      float travel = std::clamp(car->carAcceleration * car->TPS, -maxTravel, maxTravel);
      pos.x = Lerp(pos.x, -travel * way, Clock::deltaTime * speedTravel);
    }
  } else if (car->braked && !car->accelerate) {
    if (car->carSpeed > 1)
      pos.x = Lerp(pos.x, std::min(brakePower, maxTravel) * way, Clock::deltaTime * speedTravel);
  } else {
    pos.x = Lerp(pos.x, 0.f, Clock::deltaTime * 3.6f);
  }

  float revs = (car->rpm - car->idle) / car->engineMaxRpm;
  pos.y = Clock::deltaTime * revs * engine::Random::Range(-maxShake, maxShake);
  pos.z = Clock::deltaTime * revs * engine::Random::Range(-maxShake, maxShake);
  myCarBody->localRotation = pos;
}

}  // namespace game
