#include "game/online/race/car_controle_multiplayer_script.h"

#include <algorithm>
#include <utility>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "game/car/car_timer.h"
#include "game/car/race_time.h"
#include "game/online/race/car_multiplayer_acceleration.h"
#include "game/online/race/car_multiplayer_nitro.h"
#include "game/online/race/car_multiplayer_set_up.h"
#include "game/online/race/car_multiplayer_shift.h"
#include "game/online/race/car_script.h"
#include "game/online/race/multiplayer_cars.h"
#include "game/online/race/multiplayer_wait_script.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/race/race.h"
#include "game/race/race_finish.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(CarControleMultiplayerScript)

CarControleMultiplayerScript::CarControleMultiplayerScript(bool isOwner) : isOwner(isOwner) {
  topGear = 0;  // The set-up supplies these.
  defaultMechanicalEffiency = mechanicalEffiency = 0;
}

void CarControleMultiplayerScript::Created() {
  if (!isOwner) return;
  CarControleScript::Created();
  state.Potential = int(GMS::potential);
  TellName();
}

void CarControleMultiplayerScript::Refreshed() {
  if (!isOwner) return;
  CarControleScript::Refreshed();
  TellName();  // The player can rename himself in the lobby.
}

void CarControleMultiplayerScript::TellName() {
  state.LicensePlateName = GMS::playerName;
  state.ProfileName = GMS::playerProfileName;
}

void CarControleMultiplayerScript::Started() {
  flames = NitroFlames(object());
  if (isOwner) return CarControleScript::Started();
  if (auto body = object().Find("CarBodyWithWheels/CarBody/LicensePlate")) plate = body->Get<engine::Text>();
  if (plate) plate->plain = true;
  object().Add<CarMultiplayerAcceleration>().car = this;
}

void CarControleMultiplayerScript::Frame() {
  if (isOwner) {
    CarControleScript::Frame();
    Publish();
  } else {
    Follow();
  }
  constexpr float kUnheard = 2;  // s without a word from the owner, whose game may have crashed
  bool burns = state.NitroOn && ownersPlace - toldPlace <= state.CurrentSpeed * kUnheard;
  if (std::exchange(lastNitroState, burns) == burns) return;
  NitroParticlesCallBack();
  flames.ActivateOrDeactivateNitro(burns);
}

void CarControleMultiplayerScript::NitroParticlesCallBack() {
  auto isOn = [](auto& car) { return std::string(car && car->state.NitroOn ? "True" : "False"); };
  engine::Log::Info("PlayerCar nitro = " + isOn(MultiplayerCars::playerCarControleScript));
  engine::Log::Info("ComputerCar nitro = " + isOn(MultiplayerCars::computerCarControleScript));
}

// The own car moves by its speed of three frames ago, which makes up for some of the delay of the other one.
void CarControleMultiplayerScript::MoveCars() {
  constexpr size_t kKept = 4;
  if (!GMS::race || RaceFinish::stopCars) return;
  auto position = object().Position();
  if (isOwner) {
    currentSpeeds.push_back(currentSpeed);
    if (currentSpeeds.size() > kKept) currentSpeeds.pop_front();
    position.z += currentSpeeds.front() * RaceDeltaTime();
    if (!carFinish) state.CarProgression = position.z;
  } else {
    position.z += FollowingStep(position.z);
  }
  object().SetPosition(position);
}

// The copy moves by its owner's speed. What it has missed while the line hesitated, it makes up for within a
// second. But the slow motion of a close finish is each device's own: the copy doesn't hurry in this one's,
// and when only its owner is held up, it doesn't brake.
float CarControleMultiplayerScript::FollowingStep(float z) {
  constexpr float kNear = 3;     // m; messages never arrive quite evenly
  constexpr float kCatchUp = 3;  // of what is missing, in a second
  float step = state.CurrentSpeed * RaceDeltaTime();
  bool isNews = std::exchange(toldPlace, state.CarProgression) != state.CarProgression;
  ownersPlace = isNews ? toldPlace : ownersPlace + step;
  if (toldPlace <= kStartLine || GMS::myZoomTimeScale != 1) return step;
  float missing = ownersPlace - z - step;
  return step + std::max(missing - kNear, 0.f) * std::min(kCatchUp * RaceDeltaTime(), 1.f);
}

// ---------------------------------------------------------------- the owner's model

void CarControleMultiplayerScript::Assemble() {
  _carAcceleration = object().Add<CarMultiplayerAcceleration>();
  _carShift = object().Add<CarMultiplayerShift>();
  _carNitro = object().Add<CarMultiplayerNitro>();
  object().Add<CarMultiplayerSetUp>().SetupCar();
}

bool CarControleMultiplayerScript::IsMeasuringSpeed() const { return GMS::race && !Race::resultsPanelOn; }

bool CarControleMultiplayerScript::MayFinish() const {
  return MultiplayerWaitScript::raceFinishTimeToDisplay > 0;
}

void CarControleMultiplayerScript::CalculateSpeed() {
  CarControleScript::CalculateSpeed();
  if (canCheckForSpeedRecord && !carFinish) TakeSpeedRecord();
  requiredEnginePower *= LossFactor();
  std::fill(maxSpeedInGear.begin() + std::max(topGear, 1) + 1, maxSpeedInGear.end(), 0.f);
}

// The search goes up by 1 m/s in each frame.
void CarControleMultiplayerScript::MaxSpeed() {
  requiredEnginePowerMaxSpeed = LossFactor() * PowerToHold(myCurrentMaxSpeed);
  if (maxHp > requiredEnginePowerMaxSpeed) {
    myCurrentMaxSpeed += 1;
    return;
  }
  maxSpeed = myCurrentMaxSpeed * 3.6f;
  maxSpeedDone = true;
}

void CarControleMultiplayerScript::Move() {
  CheckAcceleration(RaceDeltaTime());
  if (gear == 0 && !accelerate)  // In reverse the engine brakes the other way.
    carAcceleration = totalResistance * finalRatio / carMassEquipped;
  MoveCars();
}

// ---------------------------------------------------------------- what the owner sends

void CarControleMultiplayerScript::Announce() {
  if (!isOwner) return;
  Network::Send(NetMessage::Of(object().Get<CarScript>()->spawned));
  replica = {};
  replica.Send(state, true);
}

void CarControleMultiplayerScript::ReadyToRace() {
  if (isOwner) readyToRace = state.ReadyToRace = true;
}

void CarControleMultiplayerScript::SendReliableEvents() {
  if (!isOwner) return;
  // Until the challenger tells where he was, his place is the one that is seen here.
  if (auto& other = MultiplayerCars::computerCarControleScript; other && carFinish && !other->carFinish)
    other->progression = std::min(other->object().Position().z, GMS::distance);
  replica.Send(state, true);  // The other device needs the timers for its results.
  Network::Post(CarReliableEvent{carFinish, carFalseStart, CarTimer::playTime, progression},
                GlobalTargets::kOthers);
  resultSent = Network::Line().Time();
}

bool CarControleMultiplayerScript::HasToldResult() const {
  auto& line = Network::Line();
  return line.Time() - line.silence > resultSent;
}

void CarControleMultiplayerScript::ChallengerFinished(float ago) {
  if (isOwner && !carFinish)
    progression = std::clamp(object().Position().z - currentSpeed * ago, 0.f, GMS::distance);
}

void CarControleMultiplayerScript::Publish() {
  carFalseStart = state.FalseStart = GMS::race && Race::falseStartOn;
  state.CarFinish = carFinish;
  state.CameraAnimationIsFinish = CameraRace::isAnimationFinish;

  if (auto& other = MultiplayerCars::computerCarControleScript) {
    state.CurrentSpeed = currentSpeed;
    state.WheelSpin = wheelSpin;
    constexpr float kInSight = 50;  // m
    if (glm::distance(object().Position(), other->object().Position()) < kInSight) {
      state.WheelRotationPerSeconds = wheelRotationPerSeconds;
      state.DriveWheelRotationPerSeconds = driveWheelRotationPerSeconds;
      state.Rpm = rpm;
      state.MaxRpm = engineMaxRpm;
      state.Tps = TPS;
    }
  }

  constexpr float kInterval = 1 / 31.f;  // s
  if ((sinceSent += engine::Clock::unscaledDeltaTime) < kInterval) return;
  sinceSent = 0;
  replica.Send(state, false);
}

// ---------------------------------------------------------------- the copy

void CarControleMultiplayerScript::Follow() {
  GMS::computerName = state.LicensePlateName;
  if (plate) plate->text = GMS::computerName;

  // Sounds, effects and cameras read these fields of any car.
  held = RaceFinish::stopCars;
  currentSpeed = held ? 0 : state.CurrentSpeed;
  carSpeed = currentSpeed * 3.6f;
  bool isRevving = GMS::race && state.MaxRpm > 0 && !held;
  rpm = isRevving ? state.Rpm : idle;
  if (isRevving) engineMaxRpm = std::max(state.MaxRpm, 1.f);
  TPS = state.Tps;
  accelerate = TPS > 0 && !state.CarFinish;
  canCheckForSpeedRecord = carStart = currentSpeed > 0;
  gear = currentSpeed > 0 ? 2 : 1;

  // Each device rolls the cars up to the line by itself, so until then the wheels follow what is seen here.
  float z = object().Position().z, measured = speedMeter.Measure(z, RaceDeltaTime());
  if (z < kStartLine && state.WheelRadius != 0) {
    carSpeed = measured;
    wheelRpm = carSpeed * kMetersPerSecond / (2 * state.WheelRadius * kRoundedPi) * 60;
    wheelRotationPerSeconds = wheelRpm / 60;
  }
  MoveCars();
}

}  // namespace game
