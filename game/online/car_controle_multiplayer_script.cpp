#include "game/online/car_controle_multiplayer_script.h"

#include <utility>

#include "engine/core/clock.h"
#include "engine/graphics/particles.h"
#include "game/car/car_acceleration.h"
#include "game/car/car_nitro.h"
#include "game/car/car_timer.h"
#include "game/online/car_script.h"
#include "game/online/multiplayer_cars.h"
#include "game/online/multiplayer_wait_script.h"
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
  if (!isOwner) return;
  CarControleScript::Created();
  state.Potential = int(GMS::potential);
  state.LicensePlateName = GMS::playerName;
  state.ProfileName = GMS::playerProfileName;
}

void CarControleMultiplayerScript::Started() {
  if (isOwner) {
    CarControleScript::Started();
    state.DriveWheelType = driveWheelType;
    return replica.Send(state, true);
  }
  object().Add<CarAcceleration>().car = this;
  for (auto& flame : object().GetAllInChildren<engine::Particles>())
    if (flame->object().tag == "Nitro Particles") nitroList.push_back(flame);
  if (state.HasWheels()) TakeWheelSizes();
}

void CarControleMultiplayerScript::Frame() {
  if (!isOwner) return Follow();
  CarControleScript::Frame();
  Publish();
  constexpr float kInterval = 1 / 31.f;  // s
  if ((sinceSent += Clock::unscaledDeltaTime) < kInterval) return;
  sinceSent = 0;
  replica.Send(state, false);
}

// ---------------------------------------------------------------- the owner's

void CarControleMultiplayerScript::Announce() {
  if (!isOwner) return;
  Network::Send(NetMessage::Of(CarScript::OwnSpawn()));
  replica = {};
  replica.Send(state, true);
}

void CarControleMultiplayerScript::ReadyToRace() {
  if (isOwner) state.ReadyToRace = true;
}

void CarControleMultiplayerScript::SendReliableEvents() {
  if (!isOwner) return;
  replica.Send(state, true);  // The results need its timers.
  Network::Post(CarReliableEvent{carFinish, carFalseStart, CarTimer::playTime, progression});
}

bool CarControleMultiplayerScript::IsInTheRace() const {
  return MultiplayerWaitScript::raceFinishTimeToDisplay > 0;
}

// The speed of three frames ago makes up for some of the time that it takes to reach the other device.
float CarControleMultiplayerScript::SpeedToMoveBy() {
  constexpr size_t kKept = 4;
  if (!GMS::race || RaceFinish::stopCars) return 0;
  currentSpeeds.push_back(currentSpeed);
  if (currentSpeeds.size() > kKept) currentSpeeds.pop_front();
  return currentSpeeds.front();
}

void CarControleMultiplayerScript::Publish() {
  carFalseStart = state.FalseStart = GMS::race && Race::falseStartOn;
  state.CarFinish = carFinish;
  state.NitroOn = CarNitro::nitroOn;
  state.CameraAnimationIsFinish = CameraRace::isAnimationFinish;
  state.WheelRadius = defaultWheelDiameter * kInch * 0.5f;
  float size = state.WheelRadius / kRadius, width = defaultTireWidth * 0.001f / kWidth;
  state.WheelRearSize = {width, size, size};
  state.WheelFrontSize =
      state.WheelRearSize *
      engine::Vec3(frontRearTireWidthRatio, frontRearWheelDiameterRatio, frontRearWheelDiameterRatio);

  auto& other = MultiplayerCars::computerCarControleScript;
  if (!other) return;
  state.CurrentSpeed = currentSpeed;
  state.WheelSpin = wheelSpin;
  constexpr float kInSight = 50;  // m
  if (glm::distance(object().Position(), other->object().Position()) >= kInSight) return;
  state.WheelRotationPerSeconds = wheelRotationPerSeconds;
  state.DriveWheelRotationPerSeconds = driveWheelRotationPerSeconds;
  state.Rpm = rpm;
  state.MaxRpm = engineMaxRpm;
  state.Tps = TPS;
}

// ---------------------------------------------------------------- the copy

void CarControleMultiplayerScript::Follow() {
  currentSpeed = RaceFinish::stopCars ? 0 : state.CurrentSpeed;
  carSpeed = currentSpeed * 3.6f;
  if (GMS::race && state.MaxRpm > 0) {
    rpm = state.Rpm;
    engineMaxRpm = std::max(state.MaxRpm, 1.f);
  } else {
    rpm = idle;
  }
  carAcceleration = TPS = state.Tps;
  accelerate = TPS > 0;
  driveWheelType = state.DriveWheelType;
  wheelSpin = state.WheelSpin;
  wheelRotationPerSeconds = state.WheelRotationPerSeconds;
  driveWheelRotationPerSeconds = state.DriveWheelRotationPerSeconds;
  canCheckForSpeedRecord = carStart = currentSpeed > 0;
  gear = currentSpeed > 0 ? 2 : 1;
  if (std::exchange(lastNitroState, state.NitroOn) != state.NitroOn)
    for (auto& flame : nitroList)
      if (flame) state.NitroOn ? flame->Play() : flame->Stop();
  if (!GMS::race) return;

  float time = Clock::deltaTime * GMS::myZoomTimeScale;
  auto place = object().Position();
  // Each device rolls the cars up to the line by itself, so until then the wheels follow what is seen here.
  float measured = speedMeter.Measure(place.z, time) * kMetersPerSecond;
  if (place.z < 0.02f && state.WheelRadius != 0)
    wheelRotationPerSeconds = measured / (2 * state.WheelRadius * kRoundedPi);
  place.z += currentSpeed * time;
  object().SetPosition(place);
}

void CarControleMultiplayerScript::TakeWheelSizes() {
  auto &front = state.WheelFrontSize, &rear = state.WheelRearSize;
  defaultWheelDiameter = state.WheelRadius * 2 / kInch;
  defaultTireWidth = rear.x * kWidth * 1000;
  frontRearTireWidthRatio = front.x / rear.x;
  frontRearWheelDiameterRatio = front.y / rear.y;
  wheelDiameterChecked = true;
}

}  // namespace game
