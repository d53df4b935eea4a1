#include "game/online/race/wheel_multiplayer_script.h"

#include "engine/core/log.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/race/race_finish.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(WheelMultiplayerScript)

using engine::Log;

void WheelMultiplayerScript::WheelSpec(int wheelSelected) {
  if (wheelSelected >= 1 && wheelSelected <= kCatalogueItems) WheelScript::WheelSpec(wheelSelected);
}

void WheelMultiplayerScript::TireSpec(int tire) {
  if (tire >= 1 && tire <= 8) WheelScript::TireSpec(tire);
}

void WheelMultiplayerScript::Started() {
  carScript = object().GetInParents<CarControleMultiplayerScript>();
  WheelScript::Started();
}

bool WheelMultiplayerScript::CanResize(const Drivetrain& model) const {
  return isOwner ? model.wheelDiameterChecked : carScript->state.HasWheels();
}

void WheelMultiplayerScript::WheelSize(Drivetrain& model) {
  auto& state = carScript->state;
  auto& size = IsFront() ? state.WheelFrontSize : state.WheelRearSize;
  if (!isOwner) {
    object().localScale = size;
    wheelRadius = IsFront() ? size.y * startRadius : state.WheelRadius;
    wheelResizeFinish = true;
    return Log::Info("computer wheel resize finish");
  }
  state.WheelRadius = model.defaultWheelDiameter * kInch * 0.5f;
  Log::Info("check Wheel size = " + std::to_string(model.defaultWheelDiameter));
  Log::Info("Wheel radius = " + std::to_string(state.WheelRadius));
  WheelScript::WheelSize(model);
  size = object().localScale;
  Log::Info("Owner wheel resize finish");
}

// No panel shows the mass of an online car's wheels.
void WheelMultiplayerScript::WheelMass(Drivetrain& model) {
  model.wheelMass = wheelWeight * OwnMassRatio(model);
  model.extraTireGrip = extraTireGrip;
}

void WheelMultiplayerScript::WheelPosition(Drivetrain& model) {
  WheelScript::WheelPosition(model);
  if (posOfWheel != RR) return;
  Log::Info("position.y = " + std::to_string(object().Position().y) +
            "-------wheelRadius = " + std::to_string(wheelRadius));
}

bool WheelMultiplayerScript::Spins(const Drivetrain& model) const {
  if (isOwner) return WheelScript::Spins(model);
  return !RaceFinish::stopCars && carScript->state.CurrentSpeed > 0 && carScript->state.WheelSpin;
}

bool WheelMultiplayerScript::IsFast(const Drivetrain& model) const {
  float turns = isOwner ? model.wheelRotationPerSeconds : carScript->state.WheelRotationPerSeconds;
  return turns > 3 && !RaceFinish::stopCars;
}

float WheelMultiplayerScript::Roll(const Drivetrain& model) {
  bool isDriven = typeOfWheel == Motor;
  if (isOwner) return isDriven && model.gear == 0 ? 0 : WheelScript::Roll(model);
  if (!GMS::race || RaceFinish::stopCars) return blend = 0;

  auto& state = carScript->state;
  bool hasStarted = carScript->object().Position().z > CarControleScript::kStartLine;
  float turns = hasStarted && isDriven && state.WheelSpin ? state.DriveWheelRotationPerSeconds
                                                          : state.WheelRotationPerSeconds;
  if (isDriven) blend = turns / 10;
  return hasStarted ? turns : model.wheelRotationPerSeconds;
}

bool WheelMultiplayerScript::IsAtStart() const {
  return GMS::race && (isOwner ? CameraRace::isAnimationFinish : carScript->state.ReadyToRace);
}

}  // namespace game
