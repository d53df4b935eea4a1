#include "game/state/career.h"

#include "game/car/car_set_up.h"
#include "game/career/map_event.h"
#include "game/state/gms.h"

namespace game {
bool Career::IsCarLent() { return MapEvent::CarLent(); }
std::string Career::carName() { return CarSetUp::CarName(GMS::CarToDisplay()); }
int Career::carStage() { return IsCarLent() ? 0 : CarUpgrades::InPlay().CarStage(); }
float Career::carStageForPotential() { return IsCarLent() ? 0 : CarUpgrades::InPlay().StageForPotential(); }
Rated::Car Rated::InPlay() { return {GMS::CarToDisplay(), GMS::IsCarLent()}; }
}  // namespace game
