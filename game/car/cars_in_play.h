#pragma once
#include "engine/core/object.h"

namespace game {
class Drivetrain;

// The car that this device drives in the current scene, online or not, and the one beside it; empty while
// there is none.
engine::Ref<engine::Object> PlayerCar();
engine::Ref<engine::Object> OpponentCar();
Drivetrain* PlayerModel();
Drivetrain* OpponentModel();
Drivetrain* ModelOf(const engine::Object& part);  // Returns the model of the car that contains this object.
}  // namespace game
