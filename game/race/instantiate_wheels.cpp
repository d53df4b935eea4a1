#include "game/race/instantiate_wheels.h"

#include "engine/scene/templates.h"
#include "game/car/car_controle_script.h"
#include "game/car/wheel_script.h"

namespace game {
BEHAVIOUR(InstantiateWheels)

void InstantiateWheels::Created() {
  Mount(object(), wheelsSelected, CarControleScript::carScript->driveWheelType);
}

void InstantiateWheels::Mount(engine::Object& car, int wheels, int driveWheelType) {
  int corner = 0;
  for (auto* place : car.Find("CarBodyWithWheels/WheelColliders")->Children()) {
    auto wheel = engine::Templates::Create("WheelsHighRes/Wheel" + std::to_string(wheels), place);
    if (!wheel) return;
    auto& script = wheel->Add<WheelScript>();
    bool isFront = corner < 2, isDriven = driveWheelType == 2 || (driveWheelType == 1) == isFront;
    script.posOfWheel = WheelScript::wheelPos(corner++);
    script.typeOfWheel = isDriven ? WheelScript::Motor : WheelScript::Steer;
    script.WheelSpec(wheels);
  }
}

}  // namespace game
