#include <utility>

#include "engine/core/clock.h"
#include "engine/graphics/particles.h"
#include "game/car/car_acceleration.h"
#include "game/car/car_nitro.h"
#include "game/car/car_set_up.h"
#include "game/car/car_timer.h"
#include "game/online/multiplayer_cars.h"
#include "game/online/multiplayer_wait_script.h"
#include "game/online/network.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/race/race.h"
#include "game/race/race_finish.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(CarControleMultiplayerScript)

using engine::Clock;

namespace {
constexpr float kRadius = 0.334f, kWidth = 0.235f;  // of the wheel models, m
}

void CarControleMultiplayerScript::Created() {
  if (isOwner) CarControleScript::Created();
}

void CarControleMultiplayerScript::Started() {
  if (isOwner) return CarControleScript::Started();
  object().Add<CarAcceleration>().car = this;
  for (auto& flame : object().GetAllInChildren<engine::Particles>())
    if (flame->object().tag == "Nitro Particles") flames.push_back(flame);
}

void CarControleMultiplayerScript::PhysicsStep() {
  if (isOwner) CarControleScript::PhysicsStep();
}

void CarControleMultiplayerScript::Frame() {
  if (!isOwner) return Follow();
  CarControleScript::Frame();
  Tell();
}

void CarControleMultiplayerScript::ReadyToRace() {
  if (isOwner) state.ReadyToRace = true;
}

bool CarControleMultiplayerScript::MayFinish() const {
  return !MultiplayerWaitScript::IsOver(MultiplayerWaitScript::kRaceFinish);
}

void CarControleMultiplayerScript::SendReliableEvents() {
  if (!isOwner) return;
  Network::Send(state);
  Network::Send(CarReliableEvent{carFinish, carFalseStart, CarTimer::playTime, progression});
}

// ---------------------------------------------------------------- the owner's

void CarControleMultiplayerScript::Tell() {
  carFalseStart = state.FalseStart = GMS::race && Race::falseStartOn;
  state.CurrentSpeed = RaceFinish::stopCars ? 0 : currentSpeed;
  state.CarProgression = object().Position().z;
  state.WheelRotationPerSeconds = wheelRotationPerSeconds;
  state.DriveWheelRotationPerSeconds = driveWheelRotationPerSeconds;
  state.DriveWheelType = driveWheelType;
  state.WheelSpin = wheelSpin || wheelSpinFront || wheelSpinRear;
  state.NitroOn = CarNitro::nitroOn;
  state.MaxRpm = engineMaxRpm;
  state.Rpm = rpm;
  state.Tps = TPS;
  state.CameraAnimationIsFinish = CameraRace::isAnimationFinish;
  if (wheelDiameterChecked) {
    state.WheelRadius = defaultWheelDiameter * kInch * 0.5f;
    float size = state.WheelRadius / kRadius, width = defaultTireWidth * 0.001f / kWidth;
    state.WheelRearSize = {width, size, size};
    state.WheelFrontSize =
        state.WheelRearSize *
        engine::Vec3(frontRearTireWidthRatio, frontRearWheelDiameterRatio, frontRearWheelDiameterRatio);
  }
  constexpr float kInterval = 1 / 31.f;  // s
  if ((untold += Clock::unscaledDeltaTime) < kInterval) return;
  untold = 0;
  Network::Send(state, false);
}

// ---------------------------------------------------------------- the other player's

void CarControleMultiplayerScript::Follow() {
  currentSpeed = RaceFinish::stopCars ? 0 : state.CurrentSpeed;
  carSpeed = currentSpeed * 3.6f;
  rpm = state.Rpm;
  engineMaxRpm = std::max(state.MaxRpm, 1.f);
  TPS = state.Tps;
  accelerate = TPS > 0;
  carAcceleration = TPS;
  driveWheelType = state.DriveWheelType;
  wheelSpin = state.WheelSpin;
  wheelRotationPerSeconds = state.WheelRotationPerSeconds;
  driveWheelRotationPerSeconds = state.DriveWheelRotationPerSeconds;
  canCheckForSpeedRecord = carStart = currentSpeed > 0;
  gear = currentSpeed > 0 ? 2 : 1;
  FollowWheels();
  if (std::exchange(isBurning, state.NitroOn) != state.NitroOn)
    for (auto& flame : flames)
      if (flame) state.NitroOn ? flame->Play() : flame->Stop();

  if (!GMS::race || !CameraRace::isAnimationFinish || RaceFinish::stopCars) return;
  constexpr float kCatchUp = 4;  // share of a second's way
  auto place = object().Position();
  place.z += currentSpeed * Clock::deltaTime * GMS::myZoomTimeScale;
  place.z = engine::Lerp(place.z, std::max(place.z, state.CarProgression), Clock::deltaTime * kCatchUp);
  object().SetPosition(place);
}

void CarControleMultiplayerScript::FollowWheels() {
  if (wheelDiameterChecked || state.WheelRadius == 0) return;
  wheelDiameterChecked = true;
  auto &front = state.WheelFrontSize, &rear = state.WheelRearSize;
  defaultWheelDiameter = state.WheelRadius * 2 / kInch;
  defaultTireWidth = rear.x * kWidth * 1000;
  frontRearTireWidthRatio = front.x / rear.x;
  frontRearWheelDiameterRatio = front.y / rear.y;
}

}  // namespace game
