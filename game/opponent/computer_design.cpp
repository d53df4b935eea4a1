#include "game/opponent/computer_design.h"

#include "engine/core/random.h"
#include "game/bodyshop/car_logos.h"
#include "game/race/instantiate_cars.h"
#include "game/race/instantiate_wheels.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(ComputerDesign)

int ComputerDesign::RandomizeDesign() { return engine::Random::Range(1, 11); }
void ComputerDesign::ResetDesign(PerTier<int>& designs) { designs[GMS::currentStage] = 0; }

void ComputerDesign::RefreshComputerDesign() {
  auto& car = InstantiateCars::inst->computerCar;
  CarLogos::AddTo(*car, InstantiateCars::computerCarBodyNumber);
  InstantiateWheels::Mount(*car, 1, 0);
}
}  // namespace game
